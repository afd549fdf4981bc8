#pragma once

#include "backend/cloud/Session.h"
#include "backend/social/SocialSdk.h"
#include "platform/Controls.h"

#include <set>

/// Provides what the app needs from the social network: the player's login, name, pictures and friends.
///
/// User ids can be passed with or without the prefix "fb_". Pictures are returned as values for
/// `Picture::source`.
class FacebookHandler : public Object {
public:
    FacebookHandler() { provide<FacebookHandler>(*this); }

    /// 1 if the social network is available, 0 if not, -1 if that isn't known yet. Checked again after each
    /// new connection.
    int fbSdkStatus = -1;
    Event<> onStatusChanged;
    void initializeFacebook();

    // --- The login

    /// `done` gets true if the player has logged in.
    void loginWithFacebook(Reply<bool> done) { sdk.login({"public_profile", "user_friends"}, done); }
    bool isFbLoggedIn() const { return sdk.currentToken().has_value(); }
    bool userHasFriendsPermission() const;
    // `accessToken` and `userId` return an empty text if the player has no social login.
    std::string accessToken() const { return sdk.currentToken().value_or(SocialSdk::AccessToken{}).token; }
    std::string userId() const { return sdk.currentToken().value_or(SocialSdk::AccessToken{}).userId; }

    /// Removes the social login from this device. The player stays signed in to the account.
    void forgetLogin();
    /// Removes the social login because the player signs out.
    void logout();
    /// Removes the social login because the player has switched to an account with an Apple login.
    void logoutFromFacebook();
    /// Undoes the last social login, and restores the previous one if there was one.
    void undoLogin() { sdk.undoLogin(); }
    /// Raised by `logout`. Features then delete data that depends on the social login, such as the list of
    /// friends.
    Event<> onLogout;

    /// Loads the player's name into `FbName`. `done` is called even if that fails.
    void FetchFBProfile(Reply<> done);
    /// The first name, shortened to fit on a name plate, and the full first name.
    std::string FbName, firstName;

    // --- Pictures. The player's own is stored for the next start, all others only for this run.

    /// Loads the player's own picture into `avatar`, and raises `onAvatar`.
    void downloadFb_profileImage();
    /// Loads the player's own picture for `done`. If the player has no social login yet, `done` is called
    /// after the login.
    void downloadFb_profileImage(Reply<std::string> done);
    std::string avatar;
    Event<> onAvatar;

    /// Shows a user's picture in `image`: immediately if it is cached, otherwise when it is loaded.
    void Download_Friend_FB_Pic(const std::string& socialId, Picture& image);
    /// `done` gets the user's picture, or an empty text if it can't be loaded.
    void downloadFb_profileImageOpponent(const std::string& socialId, Reply<std::string> done);
    void downloadFb_profileImageOpponent(const std::string& socialId);
    std::string opponentAvatar;
    Event<> opponentAvatarEvent;

    /// Returns a user's picture. If it isn't loaded yet, starts to load it and returns an empty text.
    std::string pictureOf(const std::string& socialId);
    /// Raised whenever a requested picture has been loaded.
    Event<> onPicture;
    /// Returns the path of a request for a picture. A size of 0 and an empty `type` are left out.
    std::string GetPictureQuery(const std::string& socialId, int width, int height,
                                const std::string& type = "", bool onlyUrl = false) const;

    // --- Friends

    /// Loads the list of friends. `done` is called only if that succeeds.
    void GetFriendsPlayingGame(Reply<> done = {});
    /// Raised when the list of friends has been loaded.
    Event<const std::vector<SocialProfile>&> onFriendsListed;

    void Invite_Friend(const std::string& /*title*/, const std::string& link) {
        sdk.shareLink(link, "Carrom Zelvar");
    }

private:
    void started() override;
    std::string requestToken() const;
    std::string largePicturePath(const std::string& socialId) const;
    void downloadPicture(const std::string& socialId, const std::string& path, Reply<std::string> done);

    SocialSdk sdk{*this};
    Subscription connectionListener;
    bool isInitializing = false;

    Reply<std::string> AvatarEvent;
    /// Loaded pictures, by user id without "fb_".
    std::map<std::string, std::string> FB_Pic_DIC;
    std::set<std::string> requestedIds;
};

inline FacebookHandler& facebook() { return *find<FacebookHandler>(); }
