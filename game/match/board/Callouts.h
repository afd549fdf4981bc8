#pragma once

#include "platform/Controls.h"
#include "rules/Decision.h"

/// Banners that comment on a shot, such as "FOUL". Small banners appear at a pocket, one at a time. Wide
/// banners cross the whole board.
class Callouts : public Node {
public:
    explicit Callouts(Node& board);

    /// Plays the sound of a banner and shows the banner. Returns false if the banner isn't shown, for example
    /// because the computer plays the seat. `count` is a number for the text, such as the length of a streak.
    bool show(Callout callout, int seat, int count = 0);
    /// True if a banner is visible.
    bool alreadyAToast() const { return small.shown() || wide.shown(); }
    /// Index of the pocket into which the last piece fell. The next small banner appears at this pocket.
    int pocketName = -1;

private:
    struct Banner : Node {
        Banner(Node& parent, const char* name) : Node(parent, name) { hide(); }

        Prop<std::string> look{*this, "look"};
        Prop<int> pocket{*this, "pocket", -1};
        /// Height of the dark strip behind the banner, in design pixels. 0 means no strip.
        Prop<int> strip{*this, "strip", 0};
        /// Increases with each banner, so that the same banner twice in a row is animated twice.
        Prop<int> number{*this, "number", 0};
        Text text{*this, "text"};
    };
    bool canShowToast(int seat) const;

    Banner small{*this, "small"}, wide{*this, "wide"};
};
