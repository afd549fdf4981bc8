#include "backend/social/FacebookHandler.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/OwnPresence.h"
#include "backend/hub/RoomRecords.h"
#include "backend/hub/SocialGems.h"
#include "platform/Characters.h"
#include "platform/Crypto.h"
#include "shared/Pictures.h"
#include "shared/Url.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/RewardPrefs.h"

namespace {

struct OwnProfile {
    std::string firstName;

    template <class Me> static inline const Field<Me> fields[] = {{"first_name", &Me::firstName}};
};

std::string withoutPrefix(const std::string& id) {
    constexpr std::string_view Prefix = "fb_";
    return id.starts_with(Prefix) ? id.substr(Prefix.size()) : id;
}

constexpr const char* OthersFolder = "people";

/// Returns a file name for a user's picture. The id is hashed because ids come from other players, and so
/// must not become part of a path.
std::string pictureFile(const std::string& id) {
    auto name = sha256Text(cloud().session.preferenceKey(id)).substr(0, 32);
    return id == facebook().userId() ? name : std::string(OthersFolder) + "/" + name;
}

} // namespace

void FacebookHandler::started() {
    Pictures::deleteFolder(OthersFolder); // pictures from the previous run, because each match adds new ones
    initializeFacebook();
    connectionListener = cloud().session.whenConnected(this, [this] {
        requestedIds.clear();
        initializeFacebook();
    });
}

/// Checks whether the social network is available.
void FacebookHandler::initializeFacebook() {
    if (isInitializing) return;
    isInitializing = true;
    sdk.init({this, [this](bool isAvailable) {
                  isInitializing = false;
                  // The status is -1 before the first answer, so this answer always counts as a change.
                  bool isChanged = fbSdkStatus != int(isAvailable);
                  fbSdkStatus = isAvailable;
                  if (isChanged) onStatusChanged();
              }});
}

// --- The login

bool FacebookHandler::userHasFriendsPermission() const {
    auto login = sdk.currentToken();
    return login && std::ranges::count(login->permissions, "user_friends") > 0;
}

void FacebookHandler::forgetLogin() {
    sdk.logout();
    FbName.clear();
    Prefs::FriendsCounForFb = 0;
    Prefs::MapUser = "1";
}

void FacebookHandler::logout() {
    forgetLogin();
    if (!hub().getCurrentUserId().empty()) ownPresence().CancelPresence();
    removeRoomData();
    onLogout();
}

void FacebookHandler::logoutFromFacebook() { forgetLogin(); }

/// Loads the player's first name from the social network.
void FacebookHandler::FetchFBProfile(Reply<> done) {
    auto onReply = [this, done](HttpResponse response) {
        if (auto profile = readRecordText<OwnProfile>(response.body); response.ok() && profile) {
            firstName = profile->firstName;
            constexpr int LongestName = 10, CutLength = 9; // `FbName` must fit on a name plate
            bool isTooLong = characterCount(firstName) > LongestName;
            FbName = isTooLong ? firstCharacters(firstName, CutLength) : firstName;
        }
        done();
    };
    sdk.graph("/me?fields=first_name", {this, onReply});
}

// --- Pictures

std::string FacebookHandler::requestToken() const {
    return isFbLoggedIn() ? accessToken() : addresses().socialAppId + "|" + addresses().socialClientToken;
}

/// Returns the path of a user's picture at the social network, with the parameters that are set.
std::string FacebookHandler::GetPictureQuery(const std::string& socialId, int width, int height,
                                             const std::string& type, bool onlyUrl) const {
    // The parameter "g" has no value. The others can all begin with "&" after it.
    auto path = "/" + urlComponent(withoutPrefix(socialId)) + "/picture?g";
    if (width) path += "&width=" + std::to_string(width);
    if (height) path += "&height=" + std::to_string(height);
    if (!type.empty()) path += "&type=" + type;
    if (onlyUrl) path += "&redirect=false"; // the reply then contains the picture's address
    return path + "&access_token=" + requestToken();
}

std::string FacebookHandler::largePicturePath(const std::string& socialId) const {
    return "/" + urlComponent(withoutPrefix(socialId)) +
           "/picture?width=240&height=240&type=square&redirect=true&access_token=" + requestToken();
}

/// Loads a user's picture and stores it on the device. `done` gets its URL, or an empty text after an error.
void FacebookHandler::downloadPicture(const std::string& socialId, const std::string& path,
                                      Reply<std::string> done) {
    sdk.graph(path, {this, [this, done, id = withoutPrefix(socialId)](HttpResponse response) {
                         if (!response.ok() || response.body.empty()) return done("");
                         auto picture = Pictures::store(pictureFile(id), response.body);
                         FB_Pic_DIC[id] = picture;
                         done(picture);
                         onPicture();
                     }});
}

void FacebookHandler::downloadFb_profileImage() {
    auto onLoaded = [this](std::string picture) {
        if (picture.empty()) return;
        avatar = picture;
        AvatarEvent(picture); // answers the caller that has asked for the picture, if there is one
        onAvatar();           // informs all other features
    };
    downloadPicture(userId(), "/me/picture?type=square&height=512&width=512", {this, onLoaded});
}

void FacebookHandler::downloadFb_profileImage(Reply<std::string> done) {
    AvatarEvent = done;
    if (isFbLoggedIn()) downloadFb_profileImage();
}

void FacebookHandler::Download_Friend_FB_Pic(const std::string& socialId, Picture& image) {
    if (auto cached = FB_Pic_DIC.find(withoutPrefix(socialId)); cached != FB_Pic_DIC.end()) {
        image.source = cached->second;
        return;
    }
    downloadPicture(socialId, largePicturePath(socialId), {&image, [&image](std::string picture) {
                                                               if (!picture.empty()) image.source = picture;
                                                           }});
}

void FacebookHandler::downloadFb_profileImageOpponent(const std::string& socialId, Reply<std::string> done) {
    sdk.isInitialized() ? downloadPicture(socialId, GetPictureQuery(socialId, 128, 128), done) : done("");
}

void FacebookHandler::downloadFb_profileImageOpponent(const std::string& socialId) {
    downloadPicture(socialId, largePicturePath(socialId), {this, [this](std::string picture) {
                                                               if (picture.empty()) return;
                                                               opponentAvatar = picture;
                                                               opponentAvatarEvent();
                                                           }});
}

std::string FacebookHandler::pictureOf(const std::string& socialId) {
    auto id = withoutPrefix(socialId);
    if (auto cached = FB_Pic_DIC.find(id); cached != FB_Pic_DIC.end()) return cached->second;
    bool isFirstRequest = requestedIds.insert(id).second;
    if (isFirstRequest) downloadPicture(id, largePicturePath(id), {});
    return Pictures::storedUrl(pictureFile(id));
}

// --- Friends

/// Loads the player's friends at the social network who play the game, too.
void FacebookHandler::GetFriendsPlayingGame(Reply<> done) {
    auto onReply = [this, done, userIdBefore = userId()](HttpResponse response) {
        auto friends = readRecordText<SocialProfiles>(response.body);
        bool isSameLogin = userIdBefore == userId();
        // `done` only reports success.
        if (!response.ok() || !friends || !friends->data || !isSameLogin) return;
        socialGems().UpdateNumberOfFacebookFriends(int(friends->data->size()));
        onFriendsListed(*friends->data);
        done();
    };
    sdk.graph("/me/friends", {this, onReply});
}
