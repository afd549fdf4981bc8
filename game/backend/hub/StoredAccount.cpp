#include "backend/hub/StoredAccount.h"

#include "backend/hub/HubPrefs.h"
#include "platform/Connection.h"
#include "platform/PreferenceStore.h"
#include "platform/Record.h"
#include "platform/TextMap.h"
#include "records/ChallengeStats_Node.h"
#include "records/SoloStats_Node.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/prefs/LeaguePrefs.h"
#include "shared/prefs/PrefsRow.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/StoredMatch.h"

namespace {

/// Preferences whose values are valid only for one server, such as the player's friends.
const PrefRow* const ofTheServer[] = {
    &Prefs::PlayerInfo.row,
    &Prefs::PlayerStats.row,
    &Prefs::StatsLoadedFor.row,
    &Prefs::SoloInCommon.row,
    &Prefs::CampaignInCommon.row,
    &Prefs::WornInCommon.row,
    &Prefs::HasSignedOut.row,
    &Prefs::IsAndroidIdSynced.row,
    &Prefs::AppleUserId.row,
    &Prefs::MapUser.row,
    &Prefs::AppleMapUser.row,
    &Prefs::FcmToken.row,
    &Prefs::isFcmTokenRegister.row,
    &Prefs::LastTokenRefreshDay.row,
    &Prefs::Recieved_FB_Gem.row,
    &Prefs::FriendsCounForFb.row,
    &Prefs::Daily_Bonus.row,
    &Prefs::LastDateAds.row,
    &Prefs::SavedLockedDealsData.row,
    &Prefs::SavedPiggyBankData.row,
    &StoredMatch::PsNodeData.row,
    &Prefs::MY_FB_Friends.row,
    &Prefs::My_Buddies.row,
    &Prefs::Buddy_Friends_Request.row,
    &Prefs::Recent_Players.row,
    &Prefs::FB_IDs.row,
    &SocialClass::CanAdd_Buddy_Count.row,
    &SocialClass::CanAdd_Recent_Count.row,
    &LeaguePrefs::LeagueStatusJson.row,
    &LeaguePrefs::LeagueClearId.row,
    &LeaguePrefs::LeagueCurrentData.row,
    &LeaguePrefs::LastLeagueRewarded.row,
    &Prefs_LeaderBoard::FriendOfFriend_LeaderBoard.row,
};

std::string textOf(const PrefRow::Value& value) {
    return std::visit(
        []<class T>(const T& plain) {
            if constexpr (std::is_same_v<T, std::string>)
                return plain;
            else if constexpr (std::is_same_v<T, bool>)
                return std::string(plain ? "true" : "false");
            else
                return std::to_string(plain);
        },
        value);
}

} // namespace

void StoredAccount::keepOnlyOfflinePlay() {
    auto played = PlayerStats();
    for (auto* row : ofTheServer) row->remove();
    SetPlayerStats({});
    soloStats() = played.soloStats;
    campaignStats() = played.challengeStats;
    StorePlayerStats();
}

void StoredAccount::followServer() {
    auto* connector = find<ServerConnector>();
    if (!connector) return;
    std::string before = Prefs::LastServer, now = connector->address();
    Prefs::LastServer = now;
    if (before.empty() || before == now) return;

    auto& store = app().preferences();
    TextMap<std::string> aside;
    for (auto* row : ofTheServer) aside[row->name] = textOf(row->value());
    store.setSecret("account@" + before, recordText(aside));
    keepOnlyOfflinePlay();
    if (auto known = readRecordText<TextMap<std::string>>(store.getText("account@" + now)))
        for (auto* row : ofTheServer)
            if (auto* value = known->find(row->name)) row->storeText(*value);
    SetPlayerStats({});
}

void StoredAccount::handChoicesTo(const std::string& uid) {
    auto& store = app().preferences();
    for (auto* row : prefsTables().rows()) {
        auto* missing = std::get_if<int>(&row->missing);
        std::string key(row->key);
        if (!row->traits.perUser || !missing || !store.has(key) || store.has(uid + key)) continue;
        store.setInt(uid + key, store.getInt(key, *missing));
        store.remove(key);
    }
}
