#pragma once

#include "shell/popups/PopupAnimation.h"

/// Offers to sign in with the social network, and shows the gems that the player gets for that.
class LoginPopup : public PopupAnimation {
public:
    enum class Answer { Closed, MainButton, SignedIn };
    /// `done` gets the player's answer when the popup closes. `covered` is hidden until then.
    explicit LoginPopup(Reply<Answer> done = {}, Node* covered = nullptr);

    /// True if the player could sign in with the social network, but hasn't.
    static bool isWorthOffering();
    /// Opens the home screen after a sign-in, because the player gets the gems for the sign-in there.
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
