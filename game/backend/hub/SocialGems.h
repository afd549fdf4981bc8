#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "shared/services/Backend.h"

/// Requests the gems that players get for signing in with the social network. The app writes a request to the
/// database. The server grants the gems, and changes a status that the app listens to.
class SocialGems : public Object, public SignInGift {
public:
    SocialGems();

    void Add_FB_Gem_Listner(Reply<> done) override;
    void Claim_FB_Login_Gems(Reply<bool> done) override;
    void UpdateNumberOfFacebookFriends(int friendsCount);

private:
    void started() override;
    void listenToGemStatus();

    Subscription FBGEMSTATUS_Ref;
    std::vector<Reply<>> gemStatusCallbacks;
    std::vector<Reply<bool>> claimCallbacks;
};

inline SocialGems& socialGems() { return *find<SocialGems>(); }
