#include "competition/partner/Leaders.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/UserRecords.h"
#include "competition/partner/Amounts.h"
#include "platform/CleanLine.h"
#include "platform/Texts.h"

namespace {

/// For whom no portrait is known: one of the usual ones, and always the same.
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
    all.clear();
    asked.clear();
    for (auto& one : board.KestroLeaderboardDatas) {
        auto reward = podium == Podium::Above ? board.rewardOf(one.uid) : 0;
        auto name = cleanLine(one.username);
        all.push_back({.uid = one.uid,
                       .name = name.empty() ? unknown : name,
                       .avatarId = faceOf(one.uid),
                       .country = "",
                       .rank = int(all.size()) + 1,
                       .score = podium == Podium::Above ? twoDecimals(one.coins) : amountText(one.coins),
                       .prize = reward > 0 ? amountText(reward) : ""});
    }
    if (podium == Podium::Alone) all.resize(std::min(OnPodium, all.size()));
    RankList::set(all, podium != Podium::None);
}

void Leaders::frame() {
    RankList::frame();
    for (auto* places : {&topWinnerDatas, &rows, &own})
        for (auto& row : *places)
            if (row.shown() && !row.uid().empty() && asked.insert(row.uid()).second) lookUp(row.uid());
}

void Leaders::lookUp(const std::string& uid) {
    getUserInfo(uid, {this, [this, uid](std::optional<AuthUser> user) {
                          auto one = std::ranges::find(all, uid, &Ranked::uid);
                          if (!user || user->name.empty() || one == all.end()) return;
                          one->name = user->name;
                          one->avatarId = user->avatarId;
                          one->country = user->countryId;
                          renew(*one);
                      }});
}
