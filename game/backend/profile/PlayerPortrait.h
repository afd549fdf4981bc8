#pragma once

#include "platform/Controls.h"

/// Tells `listener` whenever something of the account that screens show may be new.
void followAccount(Object& listener, std::function<void()> follow);

/// The player's picture, frame and name. It follows the account by itself.
class PlayerPortrait : public Node {
public:
    explicit PlayerPortrait(Node& parent);

    Picture portrait{*this, "portrait"}, frameImg{*this, "frameImg"};
    Text userName{*this, "userName"};

    void refresh();
    /// After each refresh: whatever else is shown of the account may be new too.
    Signal<> onRefresh;
};
