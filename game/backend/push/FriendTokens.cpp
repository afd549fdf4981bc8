#include "backend/push/FriendTokens.h"

#include "platform/Record.h"
#include "shared/prefs/SocialPrefs.h"

namespace {

struct FCMToken {
    std::string userId, FcmToken;

    template <class Me>
    static inline const Field<Me> fields[] = {{"userId", &Me::userId}, {"FcmToken", &Me::FcmToken}};
};

struct UserFCMToken {
    std::vector<FCMToken> FcmTokenList;

    template <class Me> static inline const Field<Me> fields[] = {{"FcmTokenList", &Me::FcmTokenList}};
};

UserFCMToken storedTokens() {
    return readRecordText<UserFCMToken>(Prefs::Friends_FcmToken.get()).value_or(UserFCMToken{});
}

} // namespace

std::string FriendTokens::tokenOf(const std::string& uid) {
    for (auto& entry : storedTokens().FcmTokenList)
        if (entry.userId == uid) return entry.FcmToken;
    return {};
}

void FriendTokens::set(const std::string& uid, const std::string& token) {
    auto tokens = storedTokens();
    std::erase_if(tokens.FcmTokenList, [&](auto& entry) { return entry.userId == uid; });
    if (!token.empty()) tokens.FcmTokenList.push_back({uid, token});
    Prefs::Friends_FcmToken = recordText(tokens);
}
