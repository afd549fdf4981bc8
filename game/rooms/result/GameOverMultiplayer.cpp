#include "rooms/result/GameOverMultiplayer.h"

#include "backend/hub/MatchRecord.h"
#include "backend/hub/RoomRecords.h"
#include "online/hud/MatchExit.h"
#include "online/link/RealTimeMultiplayer.h"
#include "rules/ConstantsMp.h"
#include "shared/Formatter.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Clips.h"
#include "shared/services/League.h"
#include "shared/services/LevelCelebration.h"
#include "shared/services/RatingPrompt.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/queue/HomePopupQueue.h"
#include "store/sales/OneTimeSaleManager.h"
#include "store/sales/SaleManager.h"
#include "store/shop/ShopPopup.h"

GameOverMultiplayer::GameOverMultiplayer(const GameManager& match, OnlineOutcome ended)
    : ResultScreen("GameOverMultiplayer"), outcome(std::move(ended)),
      gifts(*this, outcome, /*isInCity=*/match.board.city >= 0),
      steps(ResultShow::schedule(outcome.hasWon, chosenMatch().HasFourSeats(), outcome.isPrivate,
                                 !outcome.chest.empty())) {
    userPrefs().IsGameRunning = false;
    city = match.board.city.get();
    Prefs::LastChatData = "";
    match.reports.reportOnlineEnd(outcome.hasWon, outcome.winAmount);
    removeRoomData();
    // A match between friends doesn't change the leaderboards.
    if (auto* boards = find<LeaderBoards>(); boards && !outcome.isBetweenFriends()) boards->expire();
    // Matches in private rooms don't count for tournaments, because friends could let each other win.
    bool countsForTournaments = chosenMatch().IsGame1VS1() && !outcome.isPrivate;
    markResultSeen(localStorage().getLastGameId(), outcome.hasWon, countsForTournaments);

    skipBtn.onClick = [this] { skipAnimation(); };
    CoinShopBtn.onClick = [] { openShop(ShopPanel::Coins); };
    GemShopBtn.onClick = [] { openShop(ShopPanel::Gems); };
    ReplayBtn.onClick = [this] {
        // A private match has no rematch, so the button shares the result instead.
        if (outcome.isPrivate)
            sharing.GenericShare();
        else
            ReplayBtn_OnClick();
    };
    // The winners always have the first card.
    showSide(golProfileI, outcome.winners, match);
    showSide(golProfileJ, outcome.losers, match);
    showOutcome();
    player.refresh();

    auto& ownSide = outcome.hasWon ? golProfileI : golProfileJ;
    ownSide.level = gains.level.get();
    gains.level.onChange.connect(this, [&ownSide](int level) { ownSide.level = level; });
    talk.isRematchWanted.onChange.connect(
        this, [this](bool isWanted) { ReplayText.term(isWanted ? "Rematch" : "REPLAY"); });
    talk.begin(players, outcome.isPrivate);
}

void GameOverMultiplayer::showSide(Side& side, const OnlineOutcome::Side& sideOutcome,
                                   const GameManager& match) {
    auto score = match.outcome().sideOf(sideOutcome.seats.front()); // the side's pocketed tokens
    score.seats = sideOutcome.seats; // the same seats, but the local player's comes first
    fill(side, score, match.players);
    side.streak.term("Matches_won_in_a_row", {{"X", std::to_string(sideOutcome.streak)}});
    side.streak.show(sideOutcome.streak > 0);
    if (chosenMatch().HasFourSeats()) {
        auto& ownOutcome = outcome.hasWon ? outcome.winners : outcome.losers;
        bool isOwnSide = &sideOutcome == &ownOutcome;
        side.team.term(isOwnSide ? "team_a" : "team_b");
        side.team.show();
    }

    for (int seat : sideOutcome.seats) {
        bool isFirst = seat == sideOutcome.seats.front(); // `side` itself shows its first player
        players[size_t(seat)] = isFirst ? &static_cast<Player&>(side) : &side.partner;
    }
    for (int seat : sideOutcome.leftSeats) {
        auto& player = *players[size_t(seat)];
        player.Left_txt.show();
        auto& records = localStorage().node_P;
        // A match of two has the seats 0 and 2, but the entries 0 and 1.
        int entry = chosenMatch().HasFourSeats() ? seat : seat / 2;
        auto* record = records ? records->player(entry) : nullptr;
        // `total_heart` is the number of lost hearts.
        bool hasLostAllHearts = record && record->total_heart >= ConstantsMp::HEARTS;
        if (hasLostAllHearts) player.Left_txt.term("out");
    }
}

void GameOverMultiplayer::showOutcome() {
    isCheerful = outcome.hasWon;
    WinnerTxt.term(outcome.hasWon ? "You_Win" : "You_Lose");
    WinAmount = Formatter::AbbreviateNumber(outcome.winAmount);
    // Only a winner sees the message that their daily limit of coins is reached. A loser would think that it
    // is their own limit.
    noPrize.show(outcome.hasWon && !outcome.winAmount);
    WinAmount.show(!noPrize.shown());
    Win_XP = "+" + std::to_string(outcome.winXP) + " XP";
    Win_XP.show(outcome.winXP > 0);
    isBoosted = outcome.hasWon && outcome.winXP > 0 && !chosenMatch().HasFourSeats() && hasBooster();

    sharing.replacesReplay = outcome.isPrivate;
    if (outcome.isPrivate) ReplayText.term("Share_Main_Menu");
    auto* shareTerm = outcome.hasWon ? "Share_Link_By_Winner"
                                     : "I_just_played_a_match_against_X_Name_Lets_play_together_link";
    // `golProfileI` is the card of the winners, and `golProfileJ` that of the losers.
    auto& opponent = outcome.hasWon ? golProfileJ : golProfileI;
    Text::Parameters parameters{{"X_Name", opponent.name.text()}, {"X_Amount", WinAmount.text()}};
    // `invite` shows a button that sends only this text. `offerShare` shows buttons that share the result.
    sharing.invite(shareTerm, parameters);
    if (outcome.hasWon || outcome.isPrivate) sharing.offerShare(shareTerm, parameters);
    if (!outcome.hasWon) { // only a win is shared on the social network
        sharing.FacebookBtn.hide();
        sharing.FbShareBtn.hide();
    }
}

// --- The animation

Routine GameOverMultiplayer::Show() {
    playClip(Clip::Swoosh);
    const double startTime = app().time();
    while (nextStep < steps.size()) {
        double waitSeconds = startTime + steps[nextStep].time - app().time();
        co_await seconds(waitSeconds);
        playStep(steps[nextStep++].moment);
    }
}

void GameOverMultiplayer::playStep(ResultShow::Moment moment) {
    switch (moment) {
    case ResultShow::Sides:
        return startPhase(Phase::Sides);
    case ResultShow::Blow: // the two sides clash
        return startPhase(Phase::Flash);
    case ResultShow::Crown:
        isCrowned = true;
        return;
    case ResultShow::Names:
        return startPhase(Phase::Names);
    case ResultShow::Emoji:
        talk.isOpen = true; // shows the emoji that the player can send
        return;
    case ResultShow::Shine:
        return shine();
    case ResultShow::Coins:
        if (outcome.winAmount) gains.collectCoins();
        return;
    case ResultShow::Savings:
        return gifts.showSavings();
    case ResultShow::Chest:
        return gifts.showChest();
    case ResultShow::ChestRests:
        gifts.isChestLarge = false;
        return;
    case ResultShow::Experience:
        gains.experienceFlies = Win_XP.shown();
        return;
    case ResultShow::Growth:
        return gains.addExperience();
    case ResultShow::Streak:
        if (!golProfileJ.streak.shown()) return; // the losers had no streak
        golProfileJ.isStreakBroken = true;
        return playClip(Clip::Swoosh);
    case ResultShow::End:
        skipBtn.hide();
        return run("CheckLevelUp", CheckLevelUp());
    }
}

/// Skips the rest of the animation, and shows its final state.
void GameOverMultiplayer::skipAnimation() {
    stop("Show");
    while (nextStep < steps.size()) playStep(steps[nextStep++].moment);
    gains.finish();
}

/// Asks the player to rate the game, if the match was played to its end.
void GameOverMultiplayer::ShowRatingPopup() {
    auto* prompt = find<RatingPrompt>();
    if (prompt && !outcome.losers.hasLeft() && !isLeaving) prompt->ShowReviewPopup();
}

/// Celebrates the new level of a winner who stays on this screen. Otherwise, the home screen celebrates it.
Routine GameOverMultiplayer::CheckLevelUp() {
    constexpr double LookSeconds = 0.8;
    if (!outcome.hasWon || outcome.isPrivate) co_return;
    co_await seconds(LookSeconds);
    auto* feast = find<LevelCelebration>();
    // `ReplayBtn` is disabled after the player has asked for a rematch.
    bool isStaying = !isLeaving && ReplayBtn.interactable;
    bool isCelebrating = feast && isStaying && feast->celebrate(gains.level);
    if (isCelebrating) {
        co_await until([] { return !homePopupQueue().isPopupOpen(); }); // the celebration is closed
        // A new level may bring a new special offer.
        limitedSale().getSaleData();
        oneTimeSale().getOneTimeSale();
    }
    ShowRatingPopup();
}

// --- Leaving

void GameOverMultiplayer::goHome() {
    if (isLeaving) return;
    isLeaving = true;
    cancel("ReplayContinue");
    // Deletes the match's data on this device. `GotoHome` deletes the player's match record on the server.
    if (auto* link = find<RealTimeMultiplayer>()) link->UserLeftGame();
    auto* matchExit = find<MatchExit>();
    (matchExit ? *matchExit : make<MatchExit>()).GotoHome();
}

void GameOverMultiplayer::ReplayBtn_OnClick() {
    if (isLeaving) return;
    if (!requireFee(chosenMatch().Fee)) return;
    ReplayBtn.interactable = false;
    talk.reportActivity(); // friends continue to see the player as busy
    // Tells the opponent that the player wants a rematch.
    if (auto* channels = find<SideChannels>()) channels->MarkReplay();
    // The opponent gets a second to see the request for a rematch, unless they have already asked for one
    // themselves.
    double waitSeconds = talk.isRematchWanted ? 0 : 1;
    later("ReplayContinue", waitSeconds, [this] { ReplayContinue(); });
}

void GameOverMultiplayer::ReplayContinue() {
    // Starts an ordinary search with the settings of the last match.
    auto& lastMatch = chosenMatch();
    isLeaving = sceneManager().startMatch({.GameType = lastMatch.GameType,
                                           .GameMode = lastMatch.GameMode,
                                           .GameVsType = lastMatch.GameVsType,
                                           .Selected_BetID = lastMatch.Selected_BetID,
                                           .Fee = lastMatch.Fee});
    ReplayBtn.interactable = !isLeaving;
}
