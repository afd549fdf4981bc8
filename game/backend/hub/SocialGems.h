#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "shared/services/Backend.h"

/// Requests the gems that a player gets for signing in with the social network. The game writes a claim. The
/// server grants the gems and sends the new status.
class SocialGems : public Object, public SignInGift {
public:
    SocialGems();

    void Add_FB_Gem_Listner(Reply<> known) override;
    void Claim_FB_Login_Gems(Reply<bool> granted) override;
    void UpdateNumberOfFacebookFriends(int friendsCount);

private:
    void started() override;
    void listenToGemStatus();

    Listening FBGEMSTATUS_Ref;
    std::vector<Reply<>> gemStatusAskers;
    std::vector<Reply<bool>> gemClaimers;
};

/// Returns the instance of the running game.
inline SocialGems& socialGems() { return *find<SocialGems>(); }
