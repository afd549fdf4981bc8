#pragma once

#include "shell/popups/PopupAnimation.h"

/// Offers the social sign-in with its gems, on any screen that has more for players who are signed in.
class LoginPopup : public PopupAnimation {
public:
    enum class Answer { Closed, MainButton, SignedIn };
    /// `covered` is hidden for as long as the popup is open: a screen's own ways to sign in.
    explicit LoginPopup(Reply<Answer> done = {}, Node* covered = nullptr);

    /// The player could sign in, and hasn't.
    static bool isWorthOffering();
    /// After a sign-in: his gems are handed out at home.
    static void goToGems();

    Text Heading{*this, "Heading", "Login_With_Facebook_Setting"};
    Text Bonus{*this, "Bonus", "login_benefit"}, Get_Gem{*this, "Get_Gem"};
    Text FbText{*this, "FbText", "Login_With_Facebook_Setting"}, btnTxt{*this, "btnTxt", "LATER"};
    Button FbButton{*this, "FbButton"}, mainBtn{*this, "mainBtn"}, closeBtn{*this, "closeBtn"};

private:
    void leave(Answer with);
    void destroyed() override;

    const Reply<Answer> done;
    const Ref<Node> covered;
    Answer answer = Answer::Closed;
};
