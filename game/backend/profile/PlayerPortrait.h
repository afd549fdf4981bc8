#pragma once

#include "platform/Controls.h"

/// Calls `onChange` whenever account data that screens show may have changed.
void listenToAccount(Object& listener, std::function<void()> onChange);

/// Shows the player's picture, frame and name, and updates them when the account changes.
class PlayerPortrait : public Node {
public:
    explicit PlayerPortrait(Node& parent);

    Picture portrait{*this, "portrait"}, frameImg{*this, "frameImg"};
    Text userName{*this, "userName"};

    void refresh();
    /// Raised by `refresh`. Screens then update the values that they show next to the portrait, such as the
    /// level.
    Signal<> onRefresh;
};
