#pragma once

#include "shell/popups/PopupAnimation.h"

/// Offers to sign in with the social network, and shows the gems that the player gets for that.
class LoginPopup : public PopupAnimation {
public:
    enum class Answer { Closed, MainButton, SignedIn };
    /// `done` gets the player's answer when the popup closes. `hiddenPanel` is hidden until then.
    explicit LoginPopup(Reply<Answer> done = {}, Node* hiddenPanel = nullptr);

    /// True if the player could sign in with the social network, but hasn't.
    static bool canOfferLogin();
    /// Opens the home screen after a sign-in, because the player gets the gems for the sign-in there.
    static void goHomeForGems();

    Text Heading{*this, "Heading", "Login_With_Facebook_Setting"};
    Text Bonus{*this, "Bonus", "login_benefit"}, Get_Gem{*this, "Get_Gem"};
    Text FbText{*this, "FbText", "Login_With_Facebook_Setting"}, btnTxt{*this, "btnTxt", "LATER"};
    Button FbButton{*this, "FbButton"}, mainBtn{*this, "mainBtn"}, closeBtn{*this, "closeBtn"};

private:
    void closeWith(Answer newAnswer);
    void destroyed() override;

    const Reply<Answer> done;
    const Ref<Node> hiddenPanel;
    Answer answer = Answer::Closed;
};
