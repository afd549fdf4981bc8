#pragma once

#include "backend/profile/PlayerPortrait.h"

/// Who is signed in, and with what.
class AccountPlate : public PlayerPortrait {
public:
    explicit AccountPlate(Node& screen);

    Text AccountText{*this, "AccountText"};
};
