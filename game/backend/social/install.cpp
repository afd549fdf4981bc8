#include "backend/hub/FirebaseHelper.h"
#include "backend/social/FacebookHandler.h"
#include "shared/Ranks.h"
#include "shared/services/SocialNetwork.h"

namespace {

struct FriendPictures : Object, SocialPictures {
    FriendPictures() { provide<SocialPictures>(*this); }
    std::string pictureOf(const std::string& socialId) override { return facebook().pictureOf(socialId); }
};

void refreshProfile() {
    if (!facebook().isFbLoggedIn() || !hub().isUserFbLoggedIn()) return;
    facebook().downloadFb_profileImage();
    facebook().GetFriendsPlayingGame();
}

} // namespace

void installSocial(App& app) {
    app.make<FacebookHandler>();
    app.make<FriendPictures>();
    afterSignIn().add(AfterSignIn::SocialProfile, [](auto&) { refreshProfile(); });
    afterSignedInStart().add(AfterSignIn::SocialProfile, [](bool) { refreshProfile(); });
}
