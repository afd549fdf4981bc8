#pragma once

#include "platform/Controls.h"
#include "rules/Decision.h"

/// Banners that comment on a shot, such as "FOUL". Small banners appear at a pocket, one at a time. Wide
/// banners cross the whole board.
class Callouts : public Node {
public:
    explicit Callouts(Node& board);

    /// Shows a banner for a seat and plays its sound. Returns false if the banner isn't shown, because
    /// another one is visible or the computer plays the seat. Lessons and trick shots show no small banners.
    ///
    /// The sound is played even if the banner isn't shown. The only exception is a wide banner that isn't
    /// shown because another one is visible.
    bool show(Callout callout, int seat, int count = 0);
    /// True if a banner is visible.
    bool alreadyAToast() const { return small.shown() || wide.shown(); }
    /// The pocket at which the next small banner appears: the last one into which a piece fell. 0 to 3 stand
    /// for "PT1" to "PT4".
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
