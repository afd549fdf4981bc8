#pragma once

#include "platform/App.h"
#include "platform/Controls.h"
#include "shared/services/PlayerCards.h"

/// A player's face, which leads to his card. It isn't there where there is none.
class CardButton : public Button {
public:
    CardButton(Node& parent, const char* name) : Button(parent, name) {
        hide();
        onClick = [this] { find<PlayerCards>()->ShowCard(whose); };
    }
    /// Nobody's where that has no name.
    void leadTo(const CardSubject& player) {
        whose = player;
        show(!player.name.empty() && find<PlayerCards>());
    }

private:
    CardSubject whose;
};
