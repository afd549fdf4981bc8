#pragma once

#include "shared/session/ChosenMatch.h"
#include "shell/popups/PopupAnimation.h"

/// Nobody was found to play with: what now?
class TimeoutPopup : public PopupAnimation {
public:
    enum class Answer { Closed, ContinueSearch, PlayWithBots, SignIn };
    explicit TimeoutPopup(Reply<Answer> done = {});

    Text TitleText{*this, "TitleText", "serachTimeOut"}, message{*this, "message"};
    Text againText{*this, "againText", "Search_again"}, botsText{*this, "botsText", "Play_with_computer"};
    Button ContinueSearch{*this, "ContinueSearch"}, PlayWithBots{*this, "PlayWithBots"};
    /// Two friends who looked for opponents together: the first button leads home.
    Prop<bool> isPair{*this, "isPair", chosenMatch().PrivateRoomType == 1};
    /// For who could, with the gems that it brings.
    Button LoginBtn{*this, "LoginBtn"};
    Text loginText{*this, "loginText", "Login_With_Facebook_Setting"}, Get_Gem{*this, "Get_Gem"};
    Button closeBtn{*this, "closeBtn"};

private:
    void leave(Answer with);
    void destroyed() override;

    const Reply<Answer> done;
    Answer answer = Answer::Closed;
};
