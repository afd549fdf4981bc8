#include "competition/ranking/RankList.h"

#include "backend/social/FacebookHandler.h"
#include "shared/AvatarsList.h"
#include "shared/Formatter.h"
#include "shared/Portrait.h"
#include "shared/services/Backend.h"
#include "shared/services/PlayerCards.h"
#include "shared/session/PlayerIdentity.h"

namespace {

/// Heights in design pixels. They must match `RankView.qml`.
constexpr double RowHeight = 152, PodiumHeight = 640;

bool isPlayer(const std::string& uid) {
    auto* account = find<Account>();
    return account && !uid.empty() && uid == account->getCurrentUserId();
}

/// Fills a place on the podium with an entry of the ranking. The podium shows the player's own name, while
/// the list shows "You".
void crown(RankRow& winner, const Ranked& who) {
    winner.tell(who);
    if (winner.isOwn && who.name.empty()) winner.name = PlayerIdentity::MyName();
}

} // namespace

// --- A row

RankRow::RankRow() {
    card.onClick = [this] {
        if (auto* cards = find<PlayerCards>())
            cards->ShowCard({.uid = who.uid,
                             .name = who.name,
                             .avatarId = who.avatarId,
                             .countryId = who.country,
                             .level = who.level,
                             .worn = who.worn,
                             .isOnlyShown = true});
    };
    hide();
}

void RankRow::tell(const Ranked& now) {
    who = now;
    rank = who.rank;
    level = who.level > 0 ? who.level : -1;
    isOwn = isPlayer(who.uid);
    zone = isOwn ? who.zone : RankZone::Stays;
    name = who.name;
    if (isOwn && who.name.empty()) name.term("YOU");
    card.interactable = who.hasCard;
    flag = FlagList::GetFlag(who.country);
    flag.show(!who.country.empty() && who.country != "OT");
    coins = who.score.empty() ? Formatter::AbbreviateNumber(who.coins) : who.score;
    gems = who.prize.empty() ? std::to_string(who.gems) : who.prize;
    gems.show(who.gems > 0 || !who.prize.empty());
    refreshPicture();
    show();
}

void RankRow::refreshPicture() {
    auto look = isPlayer(who.uid) ? ownPortrait()
                                  : portraitOf({.avatarId = who.avatarId, .equippedAssets = who.worn});
    portrait.source = look.avatar;
    frame.source = look.frame;
}

// --- The list

RankList::RankList(Node& parent, const char* name) : LongList(parent, name) {
    fill = [this](RankRow& row) { row.tell(entries[size_t(row.place)]); };
    for (auto* moves : {&scroll, &sight}) moves->value.onChange.connect(this, [this](double) { follow(); });
    own.add();
    for (size_t i = 0; i < OnPodium; ++i) topWinnerDatas.add();
    facebook().onPicture.connect(this, [this] {
        for (auto* list : {&rows, &own, &topWinnerDatas})
            for (auto& row : *list)
                if (row.shown()) row.refreshPicture();
    });
}

void RankList::set(std::vector<Ranked> all, bool hasPodium) {
    size_t winners = hasPodium ? std::min(OnPodium, all.size()) : 0;
    for (size_t i = 0; i < OnPodium; ++i) {
        i < winners ? crown(topWinnerDatas[i], all[i]) : topWinnerDatas[i].hide();
    }
    all.erase(all.begin(), all.begin() + long(winners));
    bool isSame = !all.empty() && std::ranges::equal(all, entries, {}, &Ranked::uid, &Ranked::uid);
    entries = std::move(all);
    if (!isSame) scroll.value = 0;
    std::vector<double> tops;
    ownTop = -1;
    double end = winners ? PodiumHeight : 0;
    for (auto& one : entries) {
        if (isPlayer(one.uid)) own[0].tell(one), ownTop = end;
        tops.push_back(end);
        end += RowHeight;
    }
    layOut(std::move(tops), end, [isSame](auto& row) { return isSame ? row.place : -1; });
    follow();
}

void RankList::renew(const Ranked& one) {
    for (auto& entry : entries)
        if (entry.uid == one.uid) entry = one;
    for (auto& winner : topWinnerDatas)
        if (winner.shown() && winner.uid() == one.uid) crown(winner, one);
    for (auto& row : rows)
        if (row.shown() && row.uid() == one.uid) row.tell(one);
    if (own[0].uid() == one.uid) own[0].tell(one), follow();
}

void RankList::follow() {
    bool isAbove = ownTop < scroll.value;
    bool isBelow = ownTop + RowHeight > scroll.value + sight.value;
    edge = ownTop < 0 ? Edge::None : isAbove ? Edge::Top : isBelow ? Edge::Bottom : Edge::None;
    own[0].show(edge != Edge::None);
}
