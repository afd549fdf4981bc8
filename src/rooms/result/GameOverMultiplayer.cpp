#include "rooms/result/GameOverMultiplayer.h"

#include "backend/hub/FirebaseHelper.h"
#include "match/GameAudioHolder.h"
#include "online/hud/WayOut.h"
#include "online/link/RealTimeMultiplayer.h"
#include "shared/CommonUtill.h"
#include "shared/Formatter.h"
#include "shared/XpBar.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

#include <algorithm>

GameOverMultiplayer::GameOverMultiplayer(const GameManager& match, OnlineOutcome outcome)
    : ResultScreen("GameOverMultiplayer"), outcome(std::move(outcome)) {
    userPrefs().IsGameRunning = false;
    Prefs::LastChatData = "";
    match.reports.completedOnline(this->outcome.hasWon, this->outcome.winAmount);

    ReplayBtn.onClick = [this] { ReplayBtn_OnClick(); };
    ReplayBtn.show(!this->outcome.isPrivate);
    replayCallout.chat.term("Wants_to_play_again");
    replayCallout.hide();
    showSide(golProfileI, this->outcome.winners, match);
    showSide(golProfileJ, this->outcome.losers, match);
    announce();
    setStatsInfo();

    hub().set_Coin_Event.connect(this, [this] { setStatsInfo(); });
    if (auto* talk = find<SideChannels>()) {
        talk->onReplayCall.connect(this, [this] { ShowReplayCall(); });
        if (talk->isReplayWanted) ShowReplayCall();
    }
}

void GameOverMultiplayer::showSide(Side& side, const OnlineOutcome::Side& with, const GameManager& match) {
    auto potted = match.outcome().sides[match.rules.match.isBlackSeat(with.seats.front()) ? 0 : 1];
    potted.seats = with.seats;
    fill(side, potted, match.players);
    side.streak.term("Matches_won_in_a_row", {{"X", std::to_string(with.streak)}});
    side.streak.show(with.streak > 1);

    for (int seat : with.left) {
        Player& player = seat == with.seats.front() ? side : side.partner;
        player.Left_txt.show();
        auto& seats = localStorage().node_P;
        auto* record = seats ? seats->player(userPrefs().HasFourSeats() ? seat : seat / 2) : nullptr;
        if (record && record->total_heart >= ConstantsMp::HEARTS) player.Left_txt.term("out");
    }
}

void GameOverMultiplayer::announce() {
    isCheerful = outcome.hasWon;
    WinnerTxt.term(outcome.hasWon ? "You_Win" : "You_Lose");
    WinAmount = Formatter::AbbreviateNumber(outcome.winAmount);
    level.Win_XP = "+" + std::to_string(outcome.winXP) + " XP";
    level.Win_XP.show(outcome.winXP > 0);
    if (outcome.hasWon)
        sharing.offer("Share_Link_By_Winner", {{"X_Name", golProfileJ.name.text()}});
    else if (outcome.isPrivate)
        sharing.offer("I_just_played_a_match_against_X_Name_Lets_play_together_link",
                      {{"X_Name", golProfileI.name.text()}});
}

Routine GameOverMultiplayer::Show() {
    constexpr double Looking = 1, FirstArrives = 0.6, AllArrive = 0.7;
    co_await StartAnim();
    co_await seconds(Looking);
    if (!outcome.hasWon) co_return;
    coinsFly = true;
    co_await seconds(FirstArrives);
    if (auto* sounds = find<GameAudioHolder>()) sounds->CoinCollect();
    const double begun = app().time();
    while (received < 1) {
        received = std::min(1.0, (app().time() - begun) / AllArrive);
        setStatsInfo();
        co_await nextFrame();
    }
}

void GameOverMultiplayer::setStatsInfo() {
    auto& account = userPrefs().PlayerStats().multiplayerStats;
    auto missing = outcome.hasWon ? int64_t(outcome.winAmount * (1 - received)) : 0;
    coins = Formatter::AbbreviateNumber(std::max<int64_t>(0, account.totalCoins - missing));
    gems = Formatter::AbbreviateNumber(std::max(0ll, account.totalGems));

    bool isBefore = received < 1 && outcome.winnerLevel > 0;
    int reached = isBefore ? outcome.winnerLevel : std::max(1, account.level);
    XpBar bar(reached, isBefore ? outcome.levelXp : account.xp);
    level.level = reached;
    (outcome.hasWon ? golProfileI : golProfileJ).level = reached;
    level.xp = bar.text;
    level.xpProgress = bar.filled;
}

void GameOverMultiplayer::ShowReplayCall() {
    replayCallout.show();
    cancel("HideReplayCallout");
    later("HideReplayCallout", 6, [this] { replayCallout.hide(); });
}

// --- Ways out

void GameOverMultiplayer::goHome() {
    if (isLeaving) return;
    isLeaving = true;
    cancel("ReplayContinue");
    if (auto* link = find<RealTimeMultiplayer>()) link->UserLeftGame();
    auto* way = find<WayOut>();
    (way ? *way : make<WayOut>()).GotoHome();
}

void GameOverMultiplayer::ReplayBtn_OnClick() {
    if (isLeaving) return;
    auto fee = CommonUtill::getCoinFromBetId(Prefs::Selected_BetID).value_or(0);
    if (!canPay(ShopRedirection::Currency::Coins, fee)) return;
    ReplayBtn.interactable = false;
    if (auto* talk = find<SideChannels>()) talk->MarkReplay();
    // The opponent should have a moment to see it.
    later("ReplayContinue", 1, [this] { ReplayContinue(); });
}

void GameOverMultiplayer::ReplayContinue() {
    isLeaving = sceneManager().GoToOnlineMatch();
    ReplayBtn.interactable = !isLeaving;
}
