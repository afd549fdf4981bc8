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

Ranked rankedOf(const LeaderBoardUserInfo& row) {
    Ranked one{.uid = row.uid,
               .name = row.name,
               .avatarId = row.avatarId,
               .country = row.country,
               .level = numberOf<int>(row.level).value_or(0),
               .coins = row.coins,
               .rank = int(row.rank),
               .hasCard = !row.uid.empty()};
    if (auto collected = numberOf<int>(row.collectedAvatarId))
        one.worn[equippedKey(AssetType::AVATAR)] = *collected;
    return one;
}

std::vector<Ranked> rowsOf(const LeaderBoardResponse& reply) {
    std::vector<Ranked> rows;
    for (auto& row : reply.data) rows.push_back(rankedOf(row));
    auto& own = reply.user;
    if (own && own->rank > 0 && !std::ranges::count(rows, own->uid, &Ranked::uid) && !rows.empty())
        rows.push_back(rankedOf(*own));
    return rows;
}

/// Returns the URL of a leaderboard.
std::string addressOf(LeaderBoardType type) {
    auto uid = "uid=" + urlComponent(hub().getCurrentUserId());
    auto rest = "&fresh=True&versionName=" + urlComponent(app().device().version) + "&" + uid;
    if (type == FriendOfFriendBoard) return addresses().FriendsLeaderBoardURL + "?" + uid + rest;
    constexpr const char* Calls[] = {"", "d_ldb", "w_ldb", "m_ldb", "a_ldb"};
    return addresses().LeaderBoardURL + "?call=" + Calls[int(type)] + rest;
}

} // namespace

LeaderBoardManager::LeaderBoardManager() {
    provide(*this);
    provide<LeaderBoards>(*this);
}

void LeaderBoardManager::started() {
    if (auto* friends = find<FriendLists>())
        friends->onChange.connect(this, [this](FriendList which) {
            if (which == FriendList::Social) Update_FOF_Ids_OnServer();
        });
}

bool LeaderBoardManager::isExpired(LeaderBoardType type) const {
    return !board(type) || app().realTime() >= of(type).freshUntil;
}

void LeaderBoardManager::expire() {
    for (auto& board : boards) board.freshUntil = 0;
}

void LeaderBoardManager::forget() {
    ++accounts;
    boards = {};
    Prefs_LeaderBoard::FriendOfFriend_LeaderBoard = "";
}

void LeaderBoardManager::Fetch_LeaderBoardsData_By_type(LeaderBoardType type, Reply<bool> done) {
    if (!Prefs::IsLeaderBoardActive) return done(false);
    auto take = [this, type, done, account = accounts](HttpResponse response) {
        auto reply = readRecordText<LeaderBoardResponse>(response.body);
        bool isGood = response.ok() && reply && reply->code == LeaderBoardResponse::Success;
        if (isGood && account == accounts)
            boards[size_t(type)] = {rowsOf(*reply),
                                    app().realTime() + 60 * Prefs_LeaderBoard::LeaderBoard_CacheTime};
        done(isGood);
    };
    cloud().send({.url = addressOf(type)}, {this, take});
}

void LeaderBoardManager::Update_FOF_Ids_OnServer() {
    auto* lists = find<FriendLists>();
    if (!lists || !hub().isUserFbLoggedIn() || lists->list(FriendList::Social).empty()) return;
    FOF_Record told{.uid = hub().getCurrentUserId()};
    std::string ids;
    for (auto& [uid, info] : lists->list(FriendList::Social)) {
        told.friends.push_back(uid);
        ids += uid + ",";
    }
    if (Prefs_LeaderBoard::FriendOfFriend_LeaderBoard == ids) return;
    auto take = [this, ids, account = accounts](HttpResponse response) {
        if (!response.ok() || account != accounts) return;
        Prefs_LeaderBoard::FriendOfFriend_LeaderBoard = ids;
        boards[size_t(FriendOfFriendBoard)].freshUntil = 0;
        onFriendsTold();
    };
    cloud().send({.url = addresses().FriendsLeaderBoardURL,
                  .method = "POST",
                  .headers = {{"Content-Type", "application/json"}},
                  .body = recordText(told)},
                 {this, take});
}
