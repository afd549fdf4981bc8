/*
 * Opens a player's statistics in several states: outside a match, with chat switched on, and
 * blocked. Each row calls the same helper, which makes the popup, fills it and returns a reference
 * to it. The row then changes only what differs in its state.
 */
#include "Game.h"
#include "app/ScreenRows.h"
#include "records/PublicRecord.h"
#include "shared/prefs/ShopPrefs.h"
#include "social/card/OpponetStatsPopup.h"

namespace {

/// Opens a player's statistics with large numbers and all buttons. `hasChatOn` tells whether that player has
/// chat switched on. It is empty outside a match.
OpponetStatsPopup& openLongCard(std::optional<bool> hasChatOn = {}) {
    Prefs::ActiveAssetStore = true;
    auto& popup = app().make<OpponetStatsPopup>(CardSubject{.hasChatOn = hasChatOn});
    popup.card.showPlayer({.uid = "x4Hf0qPbW2mZkT9vLc7R",
                           .name = "Maximiliane W",
                           .avatarId = "5",
                           .countryId = "DE",
                           .equippedAssets = {{"a1", 13}, {"a0", 6}}});
    // The numbers fit together: 10234 wins in 12345 matches are about 83 percent. Keep the wins at
    // or below the matches when changing them.
    popup.card.showStats(
        {.multiplayerStats = {.level = 104,
                              .xp = 12345,
                              .totalWinAmount = 123'456'789,
                              .totalCoins = 98'765'432,
                              .totalPlayed = 12345,
                              .totalWon = 10234,
                              .streak = 12,
                              .bestStreak = 104,
                              .totalGems = 123'456},
         .soloStats = {.total_Pot = 123'456, .playedCount = 12345, .total_win = 10234},
         .challengeStats =
             {.totalPottedToken = 777, .totalStrikeHit = 1234, .level = 118, .starCollected = 321},
         .UserAssets = {{"a0", 6}, {"a1", 13}},
         .extras = PurchaseableItems{.friendSlots = SocialBuddies{.friendCount = 123, .buddyCount = 200}},
         .league = CurrentLeagueData{.tier = 5}});
    // These buttons are shown whatever the relation to the player is, so a row that needs fewer
    // must hide them afterwards.
    popup.Add_Buddy_Btn.show();
    popup.Block_Btn.show();
    return popup;
}

const ScreenRows cardScreens{
    {"OpponetStatsPopup", [] { openLongCard(); }},
    {"OpponetStatsPopup/Online",
     [] { openLongCard(true).card.records.tab = PlayerRecords::Tab::Multiplayer; }},
    {"OpponetStatsPopup/Blocked",
     [] {
         // `false` means that chat is switched off, unlike the empty value in the first row. The
         // blocked state is set by hand here.
         auto& popup = openLongCard(false);
         popup.Add_Buddy_Btn.hide();
         popup.relation.term("Player_is_blocked");
         popup.relation.show();
         popup.missing.show();
     }},
};

} // namespace
