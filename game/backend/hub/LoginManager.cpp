#include "backend/hub/LoginManager.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/StatsSync.h"
#include "platform/Json.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/time/Countdown.h"

namespace {

struct GuestProfile {
    std::string stats, user;
    std::optional<int> rewardCount;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"stats", &Me::stats}, {"user", &Me::user}, {"rewardCount", &Me::rewardCount}};
};

Json deviceIds() {
    auto id = CommonUtill::getAndroidId();
    Json ids = {{"aId", id.empty() ? Json() : Json(id)}};
    if (auto& advertisingId = app().device().advertisingId; !advertisingId.empty())
        ids["advertisingId"] = advertisingId;
    return ids;
}

} // namespace

/// Registers a guest on the server, and merges the statistics that the server has for this account.
void LoginManager::onAuthentication(Reply<std::string> done) {
    // The fields of an `AuthUser` record: provider, avatar, id at the social network, all providers, country
    // and name. The operating system follows.
    Json guest = {{"p", AuthUser::Guest},
                  {"a", PlayerIdentity::RandomAvatar()},
                  {"f", ""},
                  {"ap", AuthUser::Guest},
                  {"c", CommonUtill::GetCountryCode()},
                  {"n", PlayerIdentity::RandomName()},
                  {"os", CommonUtill::getOsName()}};
    guest.update(deviceIds());
    auto onReply = [done, uid = hub().getCurrentUserId()](Snapshot reply) {
        auto profile = reply.as<GuestProfile>().value_or(GuestProfile{});
        bool isValid = outcomeOf(reply).is(FunctionReply::Done) && readRecordText<AuthUser>(profile.user);
        bool isSameAccount = uid == hub().getCurrentUserId();
        if (!isValid || !isSameAccount) return done("");
        bool isMerged = statsSync().mergeStats(Snapshot(Json::parse(profile.stats, nullptr, false)));
        if (!isMerged) return done("");
        if (profile.rewardCount) // the number of today's reward videos
            Prefs::LastDateAds = serverDay() + "," + std::to_string(*profile.rewardCount);
        Prefs::IsAndroidIdSynced = true; // the request contained the device's ids
        done(profile.user);
    };
    cloud().call("onAuthentication", guest, {&hub(), onReply});
}

void LoginManager::SyncAndroidId(Reply<bool> done) {
    cloud().call("addAndUpdateAndroidId", deviceIds(),
                 {&hub(), [done](Snapshot reply) { done(outcomeOf(reply).is(FunctionReply::Done)); }});
}
