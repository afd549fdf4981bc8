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
    /// Calls others to the game with these words, whether there is something to tell or not.
    void invite(std::string term, Text::Parameters parameters);
    /// Shares a picture of the result, one at a time.
    void GenericShare();
    /// No other match like it can follow: the button for that shares, and `ShareBtn` isn't needed.
    Prop<bool> replacesReplay{*this, "replacesReplay", false};

    /// Sign in, share the game there, share a picture of the result anywhere.
    Button FacebookBtn{*this, "FacebookBtn"}, FbShareBtn{*this, "FbShareBtn"}, ShareBtn{*this, "ShareBtn"};
    /// Sends an invitation, without a picture.
    Button InviteBtn{*this, "InviteBtn"};

private:
    void CheckFbLogIn();
    void FbLogin();
    void showWelcomePopup();
    void FbShare();

    std::string message;
    Text::Parameters parameters;
    bool isWelcomed = false;
    NativeShareScript& nativeShare = make<NativeShareScript>();
};
