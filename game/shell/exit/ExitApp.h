#pragma once

#include "platform/Screen.h"

/// A screen that asks whether to close the app. The No button and the back key return to the previous scene.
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
    void closeApp();
};
