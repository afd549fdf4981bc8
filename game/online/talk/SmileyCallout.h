#pragma once

#include "online/talk/TalkPanel.h"
#include "platform/List.h"
#include "platform/Signal.h"

/// The emoji to choose from: the free ones, and below them the paid ones that the others' games know.
class SmileyCallout : public TalkPanel {
public:
    /// `withPaid`: those that cost something too.
    explicit SmileyCallout(bool withPaid);

    struct Smiley : Row {
        /// `onResult`: what it costs over a match's result.
        explicit Smiley(int index, bool onResult = false);

        const int index;
        Button button{*this, "button"};
        Picture picture{*this, "picture"};
        Text price{*this, "price"};
        Prop<bool> inGems{*this, "inGems", false};
    };
    List<Smiley> free{*this, "free"}, paid{*this, "paid"};

    /// The index of the chosen one; the panel has closed.
    Signal<int> onChosen;

    Event<bool> onOpen; ///< or closed

private:
    void enabled() override { onOpen(true); }
    void disabled() override { onOpen(false); }
    void add(List<Smiley>& list, int index);
};
