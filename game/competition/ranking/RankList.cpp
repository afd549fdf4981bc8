#include "competition/ranking/RankList.h"

#include "backend/social/FacebookHandler.h"
#include "shared/AvatarsList.h"
#include "shared/Formatter.h"
#include "shared/Portrait.h"
#include "shared/services/Backend.h"
#include "shared/services/PlayerCards.h"

namespace {

/// As the picture draws them, in design pixels.
constexpr double RowHeight = 152;
/// As many as a long screen shows, with the next ones on both sides.
constexpr size_t MostRows = 18;

bool isPlayer(const std::string& uid) {
    auto* account = find<Account>();
    return account && !uid.empty() && uid == account->getCurrentUserId();
}

} // namespace

// --- A row

RankRow::RankRow() {
    card.onClick = [this] {
        auto* cards = find<PlayerCards>();
        if (cards && !who.uid.empty())
            cards->ShowCard({.uid = who.uid,
                             .name = who.name,
                             .avatarId = who.avatarId,
                             .countryId = who.country,
                             .level = who.level,
                             .worn = who.worn});
    };
    hide();
}

void RankRow::tell(const Ranked& now, double at) {
    who = now;
    top = at;
    rank = who.rank;
    zone = who.zone;
    isOwn = isPlayer(who.uid);
    if (isOwn)
        name.term("YOU");
    else
        name = shortName(who.name);
    flag = FlagList::GetFlag(who.country);
    flag.show(!who.country.empty() && who.country != "OT");
    coins = Formatter::AbbreviateNumber(who.coins);
    gems = std::to_string(who.gems);
    gems.show(who.gems > 0);
    refreshPicture();
    show();
}

void RankRow::clear() {
    who = {};
    hide();
}

void RankRow::refreshPicture() {
    auto look = isPlayer(who.uid) ? ownPortrait() : portraitOf({.a = who.avatarId, .z = who.worn});
    portrait.source = look.avatar;
    frame.source = look.frame;
}

// --- The list

RankList::RankList(Node& parent, const char* name) : Group(parent, name) {
    scroll.value.onChange.connect(this, [this](double) { follow(); });
    sight.value = 1200;
    sight.value.onChange.connect(this, [this](double) { follow(); });
    own.add();
    facebook().onPicture.connect(this, [this] {
        for (auto* list : {&rows, &own})
            for (auto& row : *list)
                if (row.shown()) row.refreshPicture();
    });
}

void RankList::set(std::vector<Ranked> all) {
    bool isOther = !std::ranges::equal(all, entries, {}, &Ranked::uid, &Ranked::uid);
    entries = std::move(all);
    auto mine = std::ranges::find_if(entries, [](auto& one) { return isPlayer(one.uid); });
    ownPlace = mine == entries.end() ? -1 : int(mine - entries.begin());
    if (ownPlace >= 0) own[0].tell(*mine, 0);
    places.assign(rows.size(), -1);
    for (auto& row : rows) row.clear();
    length = double(entries.size()) * RowHeight;
    if (isOther) scroll.value = 0;
    follow();
}

void RankList::follow() {
    scroll.max = std::max(0.0, length - sight.value);
    double top = ownPlace * RowHeight;
    bool isAbove = top<scroll.value, isBelow = top + RowHeight> scroll.value + sight.value;
    edge = ownPlace < 0 ? Edge::None : isAbove ? Edge::Top : isBelow ? Edge::Bottom : Edge::None;
    own[0].show(edge != Edge::None);
}

/// One row a frame: all at once would hold up a list that is flung.
void RankList::frame() {
    auto first = size_t(std::max(0.0, scroll.value / RowHeight - 2));
    auto end = std::min(entries.size(), first + MostRows);
    if (rows.size() < std::min(MostRows, entries.size())) {
        rows.add();
        places.push_back(-1);
    }
    for (size_t at = first; at < end; ++at) {
        auto row = at % MostRows;
        if (row >= rows.size() || places[row] == int(at)) continue;
        rows[row].tell(entries[at], double(at) * RowHeight);
        places[row] = int(at);
        return;
    }
}
