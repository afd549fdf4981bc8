#pragma once

#include "platform/Screen.h"

/// Asks whether to leave the game. No and the back key lead to where the player came from.
class ExitApp : public Screen {
public:
    ExitApp();

    Text TitleText{*this, "TitleText", "Exit_game"}, message{*this, "message", "Exit_game_message"};
    Text NoText{*this, "NoText", "No"}, YesText{*this, "YesText", "YES"};
    Button NoBtn{*this, "NoBtn"}, YesBtn{*this, "YesBtn"};

private:
    void started() override;
    void destroyed() override;
    bool back() override;
    void yes();
};
