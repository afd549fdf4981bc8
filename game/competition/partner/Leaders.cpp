#include "competition/partner/Leaders.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/UserRecords.h"
#include "competition/partner/Amounts.h"
#include "platform/CleanLine.h"
#include "platform/Texts.h"

namespace {

/// Returns one of the default portraits for a player whose portrait isn't known. It is always the same for
/// the same player.
std::string defaultAvatar(const std::string& uid) {
    constexpr unsigned DefaultAvatars = 20;
    unsigned hash = 0;
    for (unsigned char c : uid) hash = hash * 31 + c;
    return std::to_string(1 + hash % DefaultAvatars);
}

} // namespace

Leaders::Leaders(Node& parent, const char* name, Podium podium) : RankList(parent, name), podium(podium) {}

int Leaders::ownRank(const KestroLeaderBoardResponse& board) {
    auto& players = board.KestroLeaderboardDatas;
    auto ownEntry = std::ranges::find(players, hub().getCurrentUserId(), &KestroLeaderboardData::uid);
    return ownEntry == players.end() ? 0 : int(ownEntry - players.begin()) + 1;
}

void Leaders::set(const KestroLeaderBoardResponse& board) {
    auto unknownName = ::app().singleton<Texts>().translate("PLAYER").value_or("");
    auto ownId = hub().getCurrentUserId();
    // Only the full ranking of a finished tournament has the podium above the list. It also shows prizes, and
    // coins with two decimals.
    auto rewards = podium == Podium::Above ? board.rewards() : std::map<std::string, double>();
    ranking.clear();
    for (auto& player : board.KestroLeaderboardDatas) {
        auto reward = rewards[player.uid];
        auto name = cleanLine(player.username);
        if (name.empty()) name = unknownName;
        if (player.uid == ownId) name.clear(); // the own row shows "You"
        ranking.push_back(withUserData(
            {.uid = player.uid,
             .name = name,
             .avatarId = defaultAvatar(player.uid),
             .country = "",
             .rank = int(ranking.size()) + 1,
             .score = podium == Podium::Above ? twoDecimals(player.coins) : amountText(player.coins),
             .prize = reward > 0 ? amountText(reward) : ""}));
    }
    if (podium == Podium::Alone) ranking.resize(std::min(PodiumSize, ranking.size()));
    RankList::set(ranking, podium != Podium::None);
}

/// Loads the names and portraits of the players in the visible rows.
void Leaders::frame() {
    RankList::frame();
    for (auto* list : {&topWinnerDatas, &rows, &own})
        for (auto& row : *list) {
            if (!row.shown() || row.uid().empty()) continue;
            bool isNew = users.try_emplace(row.uid()).second; // so that each player is requested only once
            if (isNew) loadUser(row.uid());
        }
}

void Leaders::loadUser(const std::string& uid) {
    getUserInfo(uid, {this, [this, uid](std::optional<AuthUser> user) {
                          auto entry = std::ranges::find(ranking, uid, &RankEntry::uid);
                          if (!user || entry == ranking.end()) return;
                          users[uid] = *user;
                          *entry = withUserData(*entry);
                          updateEntry(*entry);
                      }});
}

RankEntry Leaders::withUserData(RankEntry entry) const {
    auto user = users.find(entry.uid);
    if (user == users.end() || user->second.name.empty()) return entry;
    bool showsYou = entry.name.empty(); // the player's own entry
    if (!showsYou) entry.name = user->second.name;
    entry.avatarId = user->second.avatarId;
    entry.country = user->second.countryId;
    return entry;
}
