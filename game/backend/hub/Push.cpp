#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/push/FriendTokens.h"
#include "backend/push/PushMessages.h"
#include "backend/push/roles.h"
#include "platform/Crypto.h"
#include "platform/Json.h"
#include "platform/Numbers.h"
#include "records/Relay.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/UserPrefs.h"
#include "shell/home/HomePage.h"

namespace {

struct TokenDocument {
    std::string t;

    template <class Me> static inline const Field<Me> fields[] = {{"t", &Me::t}};
};

/// Whole days. Older versions stored a date and time as the device's region writes it.
std::optional<int64_t> daysSince(const std::string& stored) {
    using namespace std::chrono;
    if (auto then = numberOf<int64_t>(stored); then >= 0) return milliseconds(app().utc() - *then) / days(1);
    auto local = Dates::ReadDateTime(stored);
    if (!local) local = Dates::GetParsedTime(stored);
    return local ? std::optional((Dates::getLocalTime() - *local) / days(1)) : std::nullopt;
}

/// From the player to a friend, about no room.
Relay::Request requestTo(const std::string& friendsId) {
    auto& chosen = chosenMatch();
    auto me = UserPrefs::UserData().value_or(AuthUser{});
    const char* oneAgainstOne = chosen.IsCarrom() ? "1" : "2";
    return {.callName = chosen.PrivateRoomType == 1   ? "4"
                        : chosen.PrivateRoomType == 2 ? "3"
                                                      : oneAgainstOne,
            .appName = "Carrom",
            .uid = hub().getCurrentUserId(),
            .token = FriendTokens::of(friendsId),
            .avtar = me.avatarId,
            .roomId = "",
            .matchFee = "",
            .userName = me.name,
            .freindUid = friendsId,
            .Coins = "0",
            .mode = std::string(nameOf(chosen.GameMode))};
}

void PostChallengeRequest(const std::string& url, const Relay::Request& request, Reply<bool> sent) {
    if (request.token == "") return sent(false);
    auto take = [friendsId = *request.freindUid, sent](HttpResponse reply) {
        auto response = readRecordText<Relay::Response>(reply.body).value_or(Relay::Response{});
        if (!response.status && response.code == Relay::Response::StaleToken) {
            FriendTokens::set(friendsId, "");
            hub().FetchFriendsFcmToken(friendsId);
        }
        sent(reply.ok() && response.status);
    };
    cloud().send(
        {.url = url, .method = "POST", .headers = {{"Content-Type", "json"}}, .body = recordText(request)},
        {&hub(), take});
}

} // namespace

// --- This device's token

void FirebaseHelper::UpdateFCM_Token() {
    pushMessages().fcmData.reset();
    OnTokenReceived(newSecret());
}

void FirebaseHelper::OnTokenReceived(const std::string& token) {
    Prefs::FcmToken = token;
    Prefs::isFcmTokenRegister = "0";
    SendFcmToken(token);
}

void FirebaseHelper::SendFcmToken(const std::string& token) {
    auto uid = getCurrentUserId();
    if (token.empty() || uid.empty() || isPause) return;
    auto written = [this, token](bool kept) {
        // A newer token may be on its way by now.
        if (!kept || Prefs::FcmToken != token) return;
        Prefs::isFcmTokenRegister = "1";
        Prefs::LastTokenRefreshDay = std::to_string(app().utc());
    };
    cloud().document("T", uid).set(recordJson(TokenDocument{token}), {this, written});
}

void FirebaseHelper::UpdateTokenAfterCertainDays() {
    if (Prefs::LastTokenRefreshDay != "") {
        auto days = daysSince(Prefs::LastTokenRefreshDay);
        if (!days || *days >= Prefs::FcmTokenResetMinDays) return UpdateFCM_Token();
    }
    if (Prefs::FcmToken == "")
        OnTokenReceived(newSecret());
    else if (Prefs::isFcmTokenRegister != "1")
        SendFcmToken(Prefs::FcmToken);
}

// --- Receiving

void FirebaseHelper::showFcmMessages(const PushMessage& message, Reply<bool> stays) {
    pushMessages().showFcmMessages(message, stays);
}

void FirebaseHelper::LoadFriendList() {
    if (auto* pager = find<HomePager>()) pager->LerpToPage(TabNumber::Friends);
}

// --- Sending

void FirebaseHelper::FetchFriendsFcmToken(const std::string& uid, Reply<bool> known) {
    if (getCurrentUserId().empty() || isPause) return known(false);
    cloud().document("T", uid).get({this, [uid, known](Snapshot document) {
                                        auto token = document.as<TokenDocument>().value_or(TokenDocument{}).t;
                                        if (!token.empty()) FriendTokens::set(uid, token);
                                        known(!token.empty());
                                    }});
}

void FirebaseHelper::SendOnlinePresenceFCM(const std::string& friendsId, Reply<bool> sent) {
    PostChallengeRequest(addresses().OnlineFcmNotification, requestTo(friendsId), sent);
}

void FirebaseHelper::SendFriendRequestFCM(const std::string& friendsId, Reply<bool> sent) {
    PostChallengeRequest(addresses().FriendRequestFcmNotification, requestTo(friendsId), sent);
}

void FirebaseHelper::SendChallengeCancelFCM(const std::string& friendsId, const std::string& roomId,
                                            Reply<bool> sent) {
    auto request = requestTo(friendsId);
    request.roomId = roomId;
    PostChallengeRequest(addresses().ChallengeCancelFcmNotification, request, sent);
}

void FirebaseHelper::ChallengedTo(const std::string& friendsId, Reply<bool> sent, const std::string& roomId) {
    auto request = requestTo(friendsId);
    request.avtar = UserPrefs::getUserAvatarOld();
    request.roomId = roomId.empty() ? chosenMatch().RoomId : roomId;
    request.matchFee = std::to_string(chosenMatch().Selected_BetID);
    request.Coins = std::to_string(CommonUtill::getCoinFromBetId(chosenMatch().Selected_BetID).value_or(0));
    PostChallengeRequest(addresses().inviteFcmNotification, request, sent);
}
