#pragma once

#include "backend/cloud/Session.h"
#include "backend/social/SocialSdk.h"
#include "platform/Controls.h"

#include <set>

/// The one place where the game talks to the social network: login, name, pictures and friends. Signing in to
/// the game's server with that login is the hub's part.
///
/// A picture is an address that a `Picture` can show. Ids may come with "fb_" before them, as records have
/// them. What fails is silent.
class FacebookHandler : public Object {
public:
    FacebookHandler() { provide<FacebookHandler>(*this); }

    /// -1 not known yet, 1 there is a network, 0 there is none. It is asked again with each new line.
    int fbSdkStatus = -1;
    Event<> onStatusChanged;
    void initializeFacebook();

    // --- The login

    /// Answers whether the player has logged in.
    void loginWithFacebook(Reply<bool> done) { sdk.login({"public_profile", "user_friends"}, done); }
    bool isFbLoggedIn() const { return sdk.currentToken().has_value(); }
    bool userHasFriendsPermission() const;
    // Both are empty without a login.
    std::string accessToken() const { return sdk.currentToken().value_or(SocialSdk::AccessToken{}).token; }
    std::string userId() const { return sdk.currentToken().value_or(SocialSdk::AccessToken{}).userId; }

    /// The login goes, the account stays.
    void forgetLogin();
    /// The player signs out.
    void logout();
    /// Another account takes the place of his.
    void logoutFromFacebook();
    /// He stays with his account after all: all is as before the last login.
    void giveUpLogin() { sdk.undoLogin(); }
    /// For who keeps his room, his social friends, and the claim of the seven days' reward.
    Event<> onLogout;

    /// Sets `FbName` if the network tells it, and answers either way.
    void FetchFBProfile(Reply<> done);
    /// The first name, short enough for a name plate, and the whole of it.
    std::string FbName, firstName;

    // --- Pictures. The player's own is kept on the device for the next start, all others for this run.

    /// The player's own, into `avatar`.
    void downloadFb_profileImage();
    /// `done` gets the next one that comes; without a login none is asked for.
    void downloadFb_profileImage(Reply<std::string> done);
    std::string avatar;
    Event<> onAvatar;

    /// Shows it in `image`: at once if this run has had it, else when it comes.
    void Download_Friend_FB_Pic(const std::string& socialId, Picture& image);
    /// Answers the picture, or none.
    void downloadFb_profileImageOpponent(const std::string& socialId, Reply<std::string> done);
    void downloadFb_profileImageOpponent(const std::string& socialId);
    std::string opponentAvatar;
    Event<> opponentAvatarEvent;

    /// What the device has of it; what it lacks is asked for, once for each line.
    std::string pictureOf(const std::string& socialId);
    /// One has come that was asked for, by whatever way.
    Event<> onPicture;
    /// 0 and empty are left out.
    std::string GetPictureQuery(const std::string& socialId, int width, int height,
                                const std::string& type = "", bool onlyUrl = false) const;

    // --- Friends

    /// `done` is answered only when the list has come.
    void GetFriendsPlayingGame(Reply<> done = {});
    /// For who keeps the friends' list.
    Event<const std::vector<SocialProfile>&> onFriendsListed;

    void Invite_Friend(const std::string& /*title*/, const std::string& link) {
        sdk.shareLink(link, "Carrom Zelvar");
    }

private:
    void started() override;
    std::string anyToken() const;
    std::string largePicturePath(const std::string& socialId) const;
    void download(const std::string& socialId, const std::string& path, Reply<std::string> done);

    SocialSdk sdk{*this};
    Listening connection;
    bool isInitializing = false;

    Reply<std::string> AvatarEvent;
    /// By the id without its prefix.
    std::map<std::string, std::string> FB_Pic_DIC;
    std::set<std::string> asked;
};

/// That of the running game.
inline FacebookHandler& facebook() { return *find<FacebookHandler>(); }
