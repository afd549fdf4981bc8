#pragma once

#include "platform/Controls.h"
#include "shared/NativeShareScript.h"

/// The buttons to share a result. If the player can sign in to a social network, a button to sign in is shown
/// instead.
class ResultSharing : public Group {
public:
    explicit ResultSharing(Node& result);

    /// Shows the buttons to share the result with this text. They are hidden before the first call.
    void offerShare(std::string term, Text::Parameters parameters = {});
    /// Shows the button to invite others to the game with this text.
    void invite(std::string term, Text::Parameters parameters);
    /// Shares a screenshot of the result. Ignored while another screenshot is being shared.
    void GenericShare();
    /// True after a private match: `ReplayBtn` then shares the result instead of starting a new match.
    Prop<bool> replacesReplay{*this, "replacesReplay", false};

    /// Buttons to sign in to the social network, to share the game there, and to share a screenshot
    /// elsewhere.
    Button FacebookBtn{*this, "FacebookBtn"}, FbShareBtn{*this, "FbShareBtn"}, ShareBtn{*this, "ShareBtn"};
    /// Sends an invitation without a screenshot.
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
