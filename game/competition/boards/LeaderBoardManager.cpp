#include "competition/boards/LeaderBoardManager.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Numbers.h"
#include "records/AssetConfig.h"
#include "records/LeaderBoardRecords.h"
#include "shared/Url.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/services/Friends.h"

using enum LeaderBoardType;

namespace {

/// Converts a row of the server's leaderboard.
RankEntry entryOf(const LeaderBoardUserInfo& row) {
    RankEntry entry{.uid = row.uid,
                    .name = row.name,
                    .avatarId = row.avatarId,
                    .country = row.country,
                    .level = numberOf<int>(row.level).value_or(0),
                    .coins = row.coins,
                    .rank = int(row.rank),
                    .hasCard = !row.uid.empty()}; // a press on the row then opens the player's card
    // The portrait shows a collected avatar instead of `avatarId`.
    if (auto collected = numberOf<int>(row.collectedAvatarId))
        entry.equippedAssets[equippedKey(AssetType::AVATAR)] = *collected;
    return entry;
}

/// Returns the players of a leaderboard, as the list shows them.
std::vector<RankEntry> entriesOf(const LeaderBoardResponse& reply) {
    std::vector<RankEntry> entries;
    for (auto& row : reply.data) entries.push_back(entryOf(row));
    // The server lists only the best players, and sends the player's own row separately.
    auto& ownRow = reply.user;
    bool isOwnRowMissing = ownRow && ownRow->rank > 0 && !entries.empty() &&
                           !std::ranges::count(entries, ownRow->uid, &RankEntry::uid);
    if (isOwnRowMissing) entries.push_back(entryOf(*ownRow));
    return entries;
}

/// Returns the URL of a leaderboard.
std::string urlOf(LeaderBoardType type) {
    auto uid = "uid=" + urlComponent(hub().getCurrentUserId());
    auto parameters = "&fresh=True&versionName=" + urlComponent(app().device().version) + "&" + uid;
    if (type == FriendOfFriendBoard) return addresses().FriendsLeaderBoardURL + "?" + uid + parameters;
    // By `LeaderBoardType`. The friends' leaderboard has a URL of its own.
    constexpr const char* CallNames[] = {"", "d_ldb", "w_ldb", "m_ldb", "a_ldb"};
    return addresses().LeaderBoardURL + "?call=" + CallNames[int(type)] + parameters;
}

} // namespace

LeaderBoardManager::LeaderBoardManager() {
    provide(*this);
    provide<LeaderBoards>(*this);
}

void LeaderBoardManager::started() {
    if (auto* friends = find<FriendLists>())
        friends->onChange.connect(this, [this](FriendList changedList) {
            if (changedList == FriendList::Social) Update_FOF_Ids_OnServer();
        });
}

bool LeaderBoardManager::isExpired(LeaderBoardType type) const {
    return !board(type) || app().realTime() >= cachedBoard(type).expiresAt;
}

void LeaderBoardManager::expire() {
    for (auto& board : boards) board.expiresAt = 0;
}

void LeaderBoardManager::clearData() {
    ++accountNumber;
    boards = {};
    Prefs_LeaderBoard::FriendOfFriend_LeaderBoard = "";
}

void LeaderBoardManager::Fetch_LeaderBoardsData_By_type(LeaderBoardType type, Reply<bool> done) {
    if (!Prefs::IsLeaderBoardActive) return done(false);
    // An answer that arrives after the player has changed to another account isn't stored.
    auto onReply = [this, type, done, account = accountNumber](HttpResponse response) {
        auto reply = readRecordText<LeaderBoardResponse>(response.body);
        bool isSuccess = response.ok() && reply && reply->code == LeaderBoardResponse::Success;
        bool isSameAccount = account == accountNumber;
        if (isSuccess && isSameAccount) {
            auto cacheSeconds = 60 * Prefs_LeaderBoard::LeaderBoard_CacheTime;
            boards[size_t(type)] = {.rows = entriesOf(*reply), .expiresAt = app().realTime() + cacheSeconds};
        }
        done(isSuccess);
    };
    cloud().send({.url = urlOf(type)}, {this, onReply});
}

/// Sends the list of the player's friends. The server needs this list for the friends' leaderboard.
void LeaderBoardManager::Update_FOF_Ids_OnServer() {
    auto* friends = find<FriendLists>();
    if (!friends || !hub().isUserFbLoggedIn() || friends->list(FriendList::Social).empty()) return;
    FOF_Record record{.uid = hub().getCurrentUserId()};
    std::string ids;
    for (auto& [uid, info] : friends->list(FriendList::Social)) {
        record.friends.push_back(uid);
        ids += uid + ",";
    }
    bool isAlreadySent = Prefs_LeaderBoard::FriendOfFriend_LeaderBoard == ids;
    if (isAlreadySent) return;
    auto onReply = [this, ids, account = accountNumber](HttpResponse response) {
        if (!response.ok() || account != accountNumber) return;
        Prefs_LeaderBoard::FriendOfFriend_LeaderBoard = ids;
        boards[size_t(FriendOfFriendBoard)].expiresAt = 0; // must be loaded again
        onFriendsSent();
    };
    cloud().send({.url = addresses().FriendsLeaderBoardURL,
                  .method = "POST",
                  .headers = {{"Content-Type", "application/json"}},
                  .body = recordText(record)},
                 {this, onReply});
}
