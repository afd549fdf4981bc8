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

bool isCurrentUser(const std::string& uid) {
    auto* account = find<Account>();
    return account && !uid.empty() && uid == account->getCurrentUserId();
}

/// Fills a place on the podium with an entry of the ranking. The podium shows the player's own name, while
/// the list shows "You".
void showWinner(RankRow& row, const RankEntry& entry) {
    row.setEntry(entry);
    if (row.isOwn && entry.name.empty()) row.name = PlayerIdentity::MyName();
}

} // namespace

// --- A row

RankRow::RankRow() {
    card.onClick = [this] {
        if (auto* cards = find<PlayerCards>())
            cards->ShowCard({.uid = entry.uid,
                             .name = entry.name,
                             .avatarId = entry.avatarId,
                             .countryId = entry.country,
                             .level = entry.level,
                             .equippedAssets = entry.equippedAssets,
                             .isReadOnly = true}); // without buttons, for example to block the player
    };
    hide();
}

void RankRow::setEntry(const RankEntry& newEntry) {
    entry = newEntry;
    rank = entry.rank;
    level = entry.level > 0 ? entry.level : -1; // -1: the row shows no level
    isOwn = isCurrentUser(entry.uid);
    zone = isOwn ? entry.zone : RankZone::Stays; // only the own row shows a promotion or relegation
    name = entry.name;
    if (isOwn && entry.name.empty()) name.term("YOU");
    card.interactable = entry.hasCard;
    // "OT" stands for any other country.
    bool isCountryKnown = !entry.country.empty() && entry.country != "OT";
    flag = FlagList::GetFlag(entry.country);
    flag.show(isCountryKnown);
    // Rankings that don't count coins and gems have texts instead.
    coins = entry.score.empty() ? Formatter::AbbreviateNumber(entry.coins) : entry.score;
    gems = entry.prize.empty() ? std::to_string(entry.gems) : entry.prize;
    gems.show(entry.gems > 0 || !entry.prize.empty());
    refreshPicture();
    show();
}

void RankRow::refreshPicture() {
    auto look = isCurrentUser(entry.uid)
                    ? ownPortrait()
                    : portraitOf({.avatarId = entry.avatarId, .equippedAssets = entry.equippedAssets});
    portrait.source = look.avatar;
    frame.source = look.frame;
}

// --- The list

RankList::RankList(Node& parent, const char* name) : LongList(parent, name) {
    fill = [this](RankRow& row) { row.setEntry(entries[size_t(row.entryIndex)]); };
    // `scroll` is the scroll position, and `sight` the height of the visible part.
    for (auto* slider : {&scroll, &sight})
        slider->value.onChange.connect(this, [this](double) { updateOwnRow(); });
    own.add(); // a copy of the player's own row, shown while the original is out of sight
    for (size_t i = 0; i < PodiumSize; ++i) topWinnerDatas.add();
    facebook().onPicture.connect(this, [this] {
        for (auto* list : {&rows, &own, &topWinnerDatas})
            for (auto& row : *list)
                if (row.shown()) row.refreshPicture();
    });
}

void RankList::set(std::vector<RankEntry> newEntries, bool hasPodium) {
    size_t winnerCount = hasPodium ? std::min(PodiumSize, newEntries.size()) : 0;
    for (size_t i = 0; i < PodiumSize; ++i)
        if (i < winnerCount)
            showWinner(topWinnerDatas[i], newEntries[i]);
        else
            topWinnerDatas[i].hide();
    newEntries.erase(newEntries.begin(), newEntries.begin() + long(winnerCount)); // they are on the podium
    bool hasSamePlayers =
        !newEntries.empty() && std::ranges::equal(newEntries, entries, {}, &RankEntry::uid, &RankEntry::uid);
    entries = std::move(newEntries);
    if (!hasSamePlayers) scroll.value = 0;
    std::vector<double> rowTops;
    ownTop = -1; // no own row yet
    double totalHeight = winnerCount ? PodiumHeight : 0;
    for (auto& entry : entries) {
        if (isCurrentUser(entry.uid)) {
            own[0].setEntry(entry);
            ownTop = totalHeight;
        }
        rowTops.push_back(totalHeight);
        totalHeight += RowHeight;
    }
    // Rows for the same players keep their places, and show the new entries at once. Otherwise, -1 hides each
    // row until the list fills it again.
    auto newIndexOf = [hasSamePlayers](auto& row) { return hasSamePlayers ? row.entryIndex : -1; };
    setPositions(std::move(rowTops), totalHeight, newIndexOf);
    updateOwnRow();
}

void RankList::updateEntry(const RankEntry& updated) {
    for (auto& entry : entries)
        if (entry.uid == updated.uid) entry = updated;
    for (auto& winner : topWinnerDatas)
        if (winner.shown() && winner.uid() == updated.uid) showWinner(winner, updated);
    for (auto& row : rows)
        if (row.shown() && row.uid() == updated.uid) row.setEntry(updated);
    if (own[0].uid() == updated.uid) {
        own[0].setEntry(updated);
        updateOwnRow(); // `setEntry` has made the row visible
    }
}

/// If the player's own row is scrolled out of sight, shows a copy of it at the nearer edge of the list.
void RankList::updateOwnRow() {
    bool hasOwnRow = ownTop >= 0;
    bool isAbove = ownTop < scroll.value;
    bool isBelow = ownTop + RowHeight > scroll.value + sight.value;
    auto nearerEdge = isAbove ? Edge::Top : Edge::Bottom;
    edge = hasOwnRow && (isAbove || isBelow) ? nearerEdge : Edge::None;
    own[0].show(edge != Edge::None);
}
