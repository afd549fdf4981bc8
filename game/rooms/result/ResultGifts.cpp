#include "rooms/result/ResultGifts.h"

#include "match/GameAudioHolder.h"
#include "shared/Formatter.h"
#include "shared/GameTerms.h"
#include "shared/services/Clips.h"
#include "shared/services/League.h"
#include "shared/services/MatchGifts.h"
#include "shared/session/LocalStorage.h"

ResultGifts::ResultGifts(Node& result, const OnlineOutcome& outcome, bool isInCity)
    : Node(result, "gifts"), outcome(outcome), match(localStorage().getLastGameId()) {
    saved.hide();
    isForWinner = outcome.hasWon && (!outcome.isPrivate || outcome.isOfPair);
    auto* chests = find<WonChests>();
    // Tells a winner that they got no chest because their slots are full. A win without experience never
    // brings a chest, unless a pair of friends has won.
    noChest.show(chests && isInCity && isForWinner && (outcome.winXP > 0 || outcome.isOfPair) &&
                 outcome.chest.empty() && chests->isFull());
    if (chests && !outcome.chest.empty()) chests->chestWon();
    leagueBtn.hide();
    if (isInCity && !outcome.isPrivate) followLeague();
}

void ResultGifts::followLeague() {
    auto* league = find<League>();
    if (!league) return;
    auto show = [this, league] {
        auto now = league->standing();
        leagueBtn.show(now.tier > 0);
        if (now.tier > 0) badge.source = leaguePicture(now.tier);
        rank = now.rank > 0 ? std::to_string(now.rank) : "-";
        passed = now.passed;
    };
    show();
    isRankComing = true;
    league->rank_Event.connect(this, [this, show] {
        isRankComing = false;
        show();
    });
    leagueBtn.onClick = [league] { league->showOver(); };
    league->Fetch_Rank();
}

void ResultGifts::bringChest() {
    chestName.term(chestTerm(outcome.chest));
    chest = outcome.chest;
    isChestLarge = true;
    playClip(Clip::ChestAchieveGameOver);
    later("PlayChestRecievedSound", 0.5, [] {
        if (auto* sounds = find<GameAudioHolder>()) sounds->PlayChestRecievedSound();
    });
}

void ResultGifts::save() {
    auto* savings = find<MatchSavings>();
    if (!savings) return;
    auto show = [this, savings] {
        int coins = savings->savedBy(match);
        if (saved.shown() || coins <= 0) return;
        box.source = savings->picture();
        saved = "+" + Formatter::AbbreviateNumber(coins);
        saved.show();
        playClip(Clip::PiggyPop);
        // Plays the closing sound of the money box when the last coin has dropped in.
        later("PlayDoorSound", 1.5, [] { playClip(Clip::PiggyDoor); });
        later("PlayLeverSound", 1.8, [] { playClip(Clip::PiggyLever); });
        savings->seen();
    };
    savings->onSaved.connect(this, show);
    show();
}
