#pragma once

#include "platform/App.h"
#include "platform/Controls.h"
#include "shared/services/PlayerCards.h"

/// A button that shows a player's avatar and opens a card with the player's profile.
class CardButton : public Button {
public:
    CardButton(Node& parent, const char* name) : Button(parent, name) {
        hide();
        onClick = [this] { find<PlayerCards>()->ShowCard(subject); };
    }
    /// Sets the player whose card the button opens. Hides the button if the player has no name.
    void setPlayer(const CardSubject& player) {
        subject = player;
        show(!player.name.empty() && find<PlayerCards>());
    }

private:
    CardSubject subject;
};
