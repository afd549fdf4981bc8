#include "rooms/result/ResultGifts.h"

#include "match/GameAudioHolder.h"
#include "shared/Formatter.h"
#include "shared/GameTerms.h"
#include "shared/services/Clips.h"
#include "shared/services/League.h"
#include "shared/services/MatchGifts.h"
#include "shared/session/LocalStorage.h"

ResultGifts::ResultGifts(Node& result, const OnlineOutcome& outcome, bool isInCity)
    : Node(result, "gifts"), outcome(outcome), matchId(localStorage().getLastGameId()) {
    saved.hide();
    // Selects the winner's or the loser's card for the gifts. A match in a private room brings none.
    isForWinner = outcome.hasWon && !outcome.isBetweenFriends();
    auto* chests = find<WonChests>();
    // Explains to the winner that there is no chest because all slots are full. Only public matches, which
    // are named after cities, bring chests. A win that brings no experience points brings no chest either,
    // unless a pair of friends has won.
    bool hasEarnedChest = isInCity && isForWinner && (outcome.winXP > 0 || outcome.isOfPair);
    noChest.show(hasEarnedChest && outcome.chest.empty() && chests && chests->isFull());
    if (chests && !outcome.chest.empty()) chests->chestWon();
    leagueBtn.hide();
    if (isInCity && !outcome.isPrivate) showLeague();
}

void ResultGifts::showLeague() {
    auto* league = find<League>();
    if (!league) return;
    auto refresh = [this, league] {
        auto standing = league->standing();
        leagueBtn.show(standing.tier > 0);
        if (standing.tier > 0) badge.source = leaguePicture(standing.tier);
        rank = standing.rank > 0 ? std::to_string(standing.rank) : "-";
        passed = standing.overtaken;
    };
    refresh();
    isRankComing = true;
    league->rank_Event.connect(this, [this, refresh] {
        isRankComing = false;
        refresh();
    });
    leagueBtn.onClick = [league] { league->openOnTop(); };
    league->Fetch_Rank();
}

void ResultGifts::showChest() {
    chestName.term(chestTerm(outcome.chest));
    chest = outcome.chest;
    isChestLarge = true;
    playClip(Clip::ChestAchieveGameOver);
    later("PlayChestRecievedSound", 0.5, [] {
        if (auto* sounds = find<GameAudioHolder>()) sounds->PlayChestRecievedSound();
    });
}

void ResultGifts::showSavings() {
    auto* savings = find<MatchSavings>();
    if (!savings) return;
    auto showCoins = [this, savings] {
        int coins = savings->coinsFrom(matchId);
        if (saved.shown() || coins <= 0) return;
        box.source = savings->picture();
        saved = "+" + Formatter::AbbreviateNumber(coins);
        saved.show();
        playClip(Clip::PiggyPop);
        // Plays the closing sound of the money box when the last coin has dropped in.
        later("PlayDoorSound", 1.5, [] { playClip(Clip::PiggyDoor); });
        later("PlayLeverSound", 1.8, [] { playClip(Clip::PiggyLever); });
        savings->markShown();
    };
    // The server may report the saved coins before or after this step of the animation.
    savings->onSaved.connect(this, showCoins);
    showCoins();
}
