#pragma once

#include "shared/session/ChosenMatch.h"
#include "shell/popups/PopupAnimation.h"

/// Asks the player how to continue when no opponent was found.
class TimeoutPopup : public PopupAnimation {
public:
    enum class Answer { Closed, ContinueSearch, PlayWithBots, SignIn };
    explicit TimeoutPopup(Reply<Answer> onAnswer = {});

    Text TitleText{*this, "TitleText", "serachTimeOut"}, message{*this, "message"};
    Text againText{*this, "againText", "Search_again"}, botsText{*this, "botsText", "Play_with_computer"};
    Button ContinueSearch{*this, "ContinueSearch"}, PlayWithBots{*this, "PlayWithBots"};
    /// True for two friends who have searched for opponents together. Their popup has the button "Home"
    /// instead of "Search again".
    Prop<bool> isPair{*this, "isPair", chosenMatch().PrivateRoomType == 1};
    /// Offers to sign in, and shows how many gems that brings. Hidden if the player can't sign in.
    Button LoginBtn{*this, "LoginBtn"};
    Text loginText{*this, "loginText", "Login_With_Facebook_Setting"}, Get_Gem{*this, "Get_Gem"};
    Button closeBtn{*this, "closeBtn"};

private:
    void closeWith(Answer newAnswer);
    void destroyed() override;

    const Reply<Answer> onAnswer;
    Answer answer = Answer::Closed;
};
