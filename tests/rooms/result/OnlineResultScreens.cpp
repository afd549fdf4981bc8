/*
 * Builds the result screen in a number of states, each under a name in one table. Most rows
 * describe an ended match and pass it to `openResult`, which opens the screen, lets 7.5 seconds of
 * its animation pass and then sets the league, rank and opponents' messages by hand. The rows work
 * on the current `app()`, and they set boosters and chest slots before the screen opens.
 */
#include "app/ScreenRows.h"
#include "online/talk/Emoji.h"
#include "records/UserStats_Node.h"
#include "rewards/chests/ChestSlots.h"
#include "rooms/result/EndedMatch.h"
#include "shared/GameTerms.h"

namespace {

GameOverMultiplayer& openResult(const EndedMatch& match) {
    auto& result = match.open();
    // The details below are set only after these 25 ticks of 0.3 seconds, so that the animation
    // doesn't change them.
    for (int i = 0; i < 25; ++i) app().tick(0.3, 0);
    if (!match.isPrivate && !match.isOfPair) {
        result.gifts.leagueBtn.show();
        result.gifts.isRankComing = false;
        result.gifts.badge.source = leaguePicture(3);
        result.gifts.rank = "1234";
        result.gifts.passed = match.won ? 12 : -12;
    }
    auto& opponent = match.won ? result.golProfileJ : result.golProfileI;
    if (match.fourSeats) {
        for (auto* player : {&opponent.bubble, &opponent.partner.bubble}) Emoji::showIn(*player, 31);
    } else if (!match.isPrivate) {
        opponent.bubble.showChat("Wants_to_play_again");
        result.talk.isRematchWanted = true;
    }
    return result;
}

const ScreenRows onlineResultScreens{
    {"GameOverMultiplayer",
     [] { openResult({.chest = EndedMatch::GrandMasterChest, .moneyBoxCoins = 12345}); }},
    {"GameOverMultiplayer/NoPrize", [] { openResult({.prize = 0}); }},
    {"GameOverMultiplayer/Boosted",
     [] {
         PlayerStats().extras = PurchaseableItems{.boosters = booster{.count = 1}};
         openResult({.chest = EndedMatch::EliteChest, .moneyBoxCoins = 200});
     }},
    {"GameOverMultiplayer/SignedIn",
     [] {
         auto& sharing = openResult({.moneyBoxCoins = 200}).sharing;
         for (auto* button : {&sharing.FbShareBtn, &sharing.ShareBtn}) button->show();
     }},
    {"GameOverMultiplayer/Lost", [] { openResult({.won = false, .moneyBoxCoins = 200}); }},
    {"GameOverMultiplayer/LostToAFriend", [] { openResult({.won = false, .isPrivate = true}); }},
    {"GameOverMultiplayer/OfTeams",
     [] { openResult({.fourSeats = true, .chest = EndedMatch::EliteChest, .moneyBoxCoins = 200}); }},
    {"GameOverMultiplayer/OfAPair",
     [] {
         openResult(
             {.fourSeats = true, .isOfPair = true, .chest = EndedMatch::EliteChest, .moneyBoxCoins = 200});
     }},
    {"GameOverMultiplayer/OfTeamsLost", [] { openResult({.won = false, .fourSeats = true}); }},
    {"GameOverMultiplayer/Chest",
     [] {
         // Doesn't use `openResult`, whose 7.5 seconds would run past the moment when the chest is
         // large.
         auto& result = EndedMatch{.chest = EndedMatch::GrandMasterChest}.open();
         for (int i = 0; i < 2; ++i) app().tick(0.1, 0);
         result.skipBtn.press();
         // Set after the press, since skipping makes the chest small.
         result.gifts.isChestLarge = true;
     }},
    {"GameOverMultiplayer/ChestsFull",
     [] {
         // Indexing alone fills a slot, since `operator[]` adds a missing entry, as in a
         // `std::map`.
         for (auto* slot : {"0", "1", "2"}) chestSlots().slots[slot];
         openResult({.moneyBoxCoins = 12345});
     }},
};

} // namespace
