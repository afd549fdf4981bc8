#pragma once

#include "online/talk/TalkPanel.h"
#include "platform/List.h"
#include "platform/Signal.h"

/// The panel to choose an emoji. It shows the free emoji. Below them, it shows the paid ones if the other
/// players' versions of the app know them.
class SmileyCallout : public TalkPanel {
public:
    /// `hasPaid` adds the emoji that cost something.
    explicit SmileyCallout(bool hasPaid);

    struct Smiley : Row {
        /// `isOnResultScreen` selects the higher price of the result screen.
        explicit Smiley(int index, bool isOnResultScreen = false);

        const int index;
        Button button{*this, "button"};
        Picture picture{*this, "picture"};
        Text price{*this, "price"};
        Prop<bool> inGems{*this, "inGems", false};
    };
    List<Smiley> free{*this, "free"}, paid{*this, "paid"};

    /// Emitted with the index of the chosen emoji, after the panel has closed.
    Signal<int> onChosen;

    Event<bool> onOpen; ///< true when the panel opens, false when it closes

private:
    void enabled() override { onOpen(true); }
    void disabled() override { onOpen(false); }
    void add(List<Smiley>& list, int index);
};
