#include "app/ScreenRows.h"
#include "online/talk/Emoji.h"
#include "records/UserStats_Node.h"
#include "rewards/chests/ChestSlots.h"
#include "rooms/result/EndedMatch.h"
#include "shared/GameTerms.h"

namespace {

GameOverMultiplayer& open(const EndedMatch& match) {
    auto& result = match.open();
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
    {"GameOverMultiplayer", [] { open({.chest = "gm", .saved = 12345}); }},
    {"GameOverMultiplayer/NoPrize", [] { open({.prize = 0}); }},
    {"GameOverMultiplayer/Boosted",
     [] {
         PlayerStats().extras = PurchaseableItems{.boosters = booster{.count = 1}};
         open({.chest = "e", .saved = 200});
     }},
    {"GameOverMultiplayer/SignedIn",
     [] {
         auto& sharing = open({.saved = 200}).sharing;
         for (auto* button : {&sharing.FbShareBtn, &sharing.ShareBtn}) button->show();
     }},
    {"GameOverMultiplayer/Lost", [] { open({.won = false, .saved = 200}); }},
    {"GameOverMultiplayer/LostToAFriend", [] { open({.won = false, .isPrivate = true}); }},
    {"GameOverMultiplayer/OfTeams", [] { open({.fourSeats = true, .chest = "e", .saved = 200}); }},
    {"GameOverMultiplayer/OfAPair",
     [] { open({.fourSeats = true, .isOfPair = true, .chest = "e", .saved = 200}); }},
    {"GameOverMultiplayer/OfTeamsLost", [] { open({.won = false, .fourSeats = true}); }},
    {"GameOverMultiplayer/Chest",
     [] {
         auto& result = EndedMatch{.chest = "gm"}.open();
         for (int i = 0; i < 2; ++i) app().tick(0.1, 0);
         result.skipBtn.press();
         result.gifts.isChestLarge = true;
     }},
    {"GameOverMultiplayer/ChestsFull",
     [] {
         for (auto* slot : {"0", "1", "2"}) chestSlots().slots[slot];
         open({.saved = 12345});
     }},
};

} // namespace
