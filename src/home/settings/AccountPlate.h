#pragma once

#include "platform/Controls.h"

/// Who is signed in, and with what. It follows the account by itself.
class AccountPlate : public Node {
public:
    explicit AccountPlate(Node& screen);

    Picture portrait{*this, "portrait"}, frameImg{*this, "frameImg"};
    Text userName{*this, "userName"}, AccountText{*this, "AccountText"};

private:
    void refresh();
};
