#pragma once

#include "platform/Controls.h"
#include "rules/Decision.h"

/// The banners that cheer or blame a shot. Small ones stand over the pocket where it happened, wide ones
/// across the board; small ones come one at a time.
class Callouts : public Node {
public:
    explicit Callouts(Node& board);

    /// Shows what a seat earned, with its sound. False when it is dropped because another one is up (then the
    /// queen's is silent, too), or is not for the eyes of whoever sits at the device: the computer earns no
    /// banners.
    bool show(Callout callout, int seat, int count = 0);
    /// One is up.
    bool alreadyAToast() const { return small.shown() || wide.shown(); }
    /// Where the next small one stands, 0 for PT1: the pocket that anything last fell into.
    int pocketName = -1;

private:
    struct Banner : Node {
        Banner(Node& parent, const char* name) : Node(parent, name) { hide(); }

        Prop<std::string> look{*this, "look"};
        Prop<int> pocket{*this, "pocket", -1};
        /// Height of the dark strip behind it, in design pixels; 0 without one.
        Prop<int> strip{*this, "strip", 0};
        /// Grows with each callout, so that the same one twice is seen twice.
        Prop<int> number{*this, "number", 0};
        Text text{*this, "text"};
    };
    bool canShowToast(int seat) const;

    Banner small{*this, "small"}, wide{*this, "wide"};
};
