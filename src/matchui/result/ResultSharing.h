#pragma once

#include "platform/Controls.h"
#include "shared/NativeShareScript.h"

/// How a player tells others of a result. Where there is a social network, who isn't signed in there is asked
/// to do that first, and greeted with a gift.
class ResultSharing : public Group {
public:
    explicit ResultSharing(Node& result);

    /// There is something to tell, with these words. Before, nothing is offered.
    void offer(std::string term, Text::Parameters parameters = {});
    /// No other match can follow: `ShareBtn` stands in the place of the button for that.
    Prop<bool> replacesReplay{*this, "replacesReplay", false};

    /// Sign in, share the game there, share a picture of the result anywhere.
    Button FacebookBtn{*this, "FacebookBtn"}, FbShareBtn{*this, "FbShareBtn"}, ShareBtn{*this, "ShareBtn"};
    Text ShareText{*this, "ShareText", "Share_Main_Menu"};

private:
    void CheckFbLogIn();
    void FbLogin();
    void showWelcomePopup();
    void FbShare();
    void GenericShare();

    std::string message;
    Text::Parameters parameters;
    bool isWelcomed = false;
    NativeShareScript& nativeShare = make<NativeShareScript>();
};
