#pragma once

#include "backend/profile/PlayerPortrait.h"

/// Shows the player's portrait and name, and the login that the account uses.
class AccountPlate : public PlayerPortrait {
public:
    explicit AccountPlate(Node& screen);

    Text AccountText{*this, "AccountText"};
};
