#pragma once

#include "platform/Screen.h"

#include <functional>

/// What another player wants of this one.
struct FriendCall {
    enum class Kind { BuddyRequest, OnlineStatus, Challenge }; ///< the most urgent last

    Kind kind;
    std::string uid, name, avatarId;
    /// How long it stays, in seconds; 0 is until it is answered. Going by itself is no answer.
    double stay = 0;
    /// Does what he has answered. It stays when that says false.
    std::function<bool(bool yes)> answer;
    int64_t coins = 0; ///< that a challenge is for
};

/// A card that slides in from above and says what somebody wants.
class BuddyRequestPopup : public Screen {
public:
    explicit BuddyRequestPopup(const FriendCall& call);

    /// Slides out, and is gone.
    void Hide();

    const FriendCall call;

    Prop<FriendCall::Kind> what{*this, "what", call.kind};
    Picture ProfilePic{*this, "ProfilePic"}, frameImg{*this, "frameImg"};
    Text Name{*this, "Name"}, message{*this, "message"};
    Button Accept{*this, "Accept"}, Decline{*this, "Decline"};
    Text acceptText{*this, "acceptText"}, declineText{*this, "declineText"};
    Prop<double> stay{*this, "stay", call.stay};
    Prop<bool> leaving{*this, "leaving", false};
    /// A request, which may stay for long, during a match: it lies where it covers nothing of that.
    Prop<bool> inMatch{*this, "inMatch", false};

private:
    void frame() override;
    bool takesTouches() const override;
};
