#include "competition/partner/Leaders.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/UserRecords.h"
#include "competition/partner/Amounts.h"
#include "platform/CleanLine.h"
#include "platform/Texts.h"

namespace {

/// Returns one of the default portraits for a player whose portrait isn't known. It is always the same for
/// the same player.
std::string faceOf(const std::string& uid) {
    unsigned sum = 0;
    for (unsigned char c : uid) sum = sum * 31 + c;
    return std::to_string(1 + sum % 20);
}

} // namespace

Leaders::Leaders(Node& parent, const char* name, Podium podium) : RankList(parent, name), podium(podium) {}

int Leaders::ownRank(const KestroLeaderBoardResponse& board) {
    auto& ranked = board.KestroLeaderboardDatas;
    auto own = std::ranges::find(ranked, hub().getCurrentUserId(), &KestroLeaderboardData::uid);
    return own == ranked.end() ? 0 : int(own - ranked.begin()) + 1;
}

void Leaders::set(const KestroLeaderBoardResponse& board) {
    auto unknown = ::app().the<Texts>().translate("PLAYER").value_or("");
    auto me = hub().getCurrentUserId();
    auto rewards = podium == Podium::Above ? board.rewards() : std::map<std::string, double>();
    all.clear();
    for (auto& one : board.KestroLeaderboardDatas) {
        auto reward = rewards[one.uid];
        auto name = cleanLine(one.username);
        all.push_back(
            introduced({.uid = one.uid,
                        .name = one.uid == me  ? ""
                                : name.empty() ? unknown
                                               : name,
                        .avatarId = faceOf(one.uid),
                        .country = "",
                        .rank = int(all.size()) + 1,
                        .score = podium == Podium::Above ? twoDecimals(one.coins) : amountText(one.coins),
                        .prize = reward > 0 ? amountText(reward) : ""}));
    }
    if (podium == Podium::Alone) all.resize(std::min(OnPodium, all.size()));
    RankList::set(all, podium != Podium::None);
}

void Leaders::frame() {
    RankList::frame();
    for (auto* places : {&topWinnerDatas, &rows, &own})
        for (auto& row : *places)
            if (row.shown() && !row.uid().empty() && asked.try_emplace(row.uid()).second) lookUp(row.uid());
}

void Leaders::lookUp(const std::string& uid) {
    getUserInfo(uid, {this, [this, uid](std::optional<AuthUser> user) {
                          auto one = std::ranges::find(all, uid, &Ranked::uid);
                          if (!user || one == all.end()) return;
                          asked[uid] = *user;
                          *one = introduced(*one);
                          renew(*one);
                      }});
}

Ranked Leaders::introduced(Ranked one) const {
    auto user = asked.find(one.uid);
    if (user == asked.end() || user->second.name.empty()) return one;
    if (!one.name.empty()) one.name = user->second.name;
    one.avatarId = user->second.avatarId;
    one.country = user->second.countryId;
    return one;
}
