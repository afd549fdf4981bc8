#include "rooms/result/GameOverMultiplayer.h"

#include "backend/hub/FirebaseHelper.h"
#include "match/GameAudioHolder.h"
#include "match/striker/StrikerReports.h"
#include "online/link/RealTimeMultiplayer.h"
#include "shared/AvatarsList.h"
#include "shared/CommonUtill.h"
#include "shared/Formatter.h"
#include "shared/XpBar.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

#include <algorithm>

GameOverMultiplayer::GameOverMultiplayer(const GameManager& match, OnlineOutcome outcome)
    : ResultScreen("GameOverMultiplayer"), outcome(std::move(outcome)) {
    userPrefs().IsGameRunning = false;
    Prefs::LastChatData = "";
    ReplayBtn.onClick = [this] { ReplayBtn_OnClick(); };
    ReplayBtn.show(!this->outcome.isPrivate);
    replayCallout.chat.term("Wants_to_play_again");
    replayCallout.hide();

    fill(golProfileI, this->outcome.winners, match);
    fill(golProfileJ, this->outcome.losers, match);
    announce();
    setStatsInfo();
    hub().set_Coin_Event.connect(this, [this] { setStatsInfo(); });
    if (auto* link = find<RealTimeMultiplayer>())
        link->sideChannels.onReplayCall.connect(this, [this] { ShowReplayCall(); });
}

void GameOverMultiplayer::fill(Side& side, const OnlineOutcome::Side& with, const GameManager& match) {
    constexpr int AllHearts = 3;
    auto show = [&](Player& shown, const OnlineOutcome::Player& player) {
        shown.name = Formatter::FormatName(player.name);
        shown.avatar.source = AvatarsList::getImage(player.avatarid);
        shown.frame.source = match.players[size_t(player.seat)].frame;
        if (!player.countryid.empty()) shown.flag = FlagList::GetFlag(player.countryid);
        if (player.level > 0) shown.level = player.level;

        auto& seats = localStorage().node_P;
        auto* hearts = seats ? seats->player(player.key) : nullptr;
        shown.Left_txt.show(player.hasLeft);
        if (hearts && hearts->total_heart >= AllHearts) shown.Left_txt.term("out");
    };
    show(side, with.players.front());
    side.partner.show(with.players.size() > 1);
    if (side.partner.shown()) show(side.partner, with.players.back());
    side.streak.term("Matches_won_in_a_row", {{"X", std::to_string(with.streak)}});
    side.streak.show(with.streak > 1);

    auto board = match.outcome();
    bool isFirst = std::ranges::count(board.sides[0].seats, with.players.front().seat) > 0;
    showPotted(side, board.sides[isFirst ? 0 : 1]);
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

void GameOverMultiplayer::started() {
    report();
    run("Show", Show());
}

void GameOverMultiplayer::report() const {
    logEvent("GAME_COMPLETE", {{"mode", Prefs::IsGold ? "LiveMatch_G" : "LiveMatch"},
                               {"submode", "Bet " + std::to_string(Prefs::Selected_BetID)},
                               {"result", outcome.hasWon ? "Win" : "Lose"},
                               {"gmode", std::string(nameOf(userPrefs().GameMode))}});
    if (auto* analytics = find<Analytics>(); analytics && outcome.hasWon)
        analytics->logEarnedVirtualCurrencyEvent(Constants::CURRENCY_NAME::COINS, outcome.winAmount,
                                                 Constants::PLACEMENT_CURRENCY::GAME_WON,
                                                 Constants::SOURCE_CURRENCY::FREE);
    reportFirstGameComplete();
    if (!Prefs::TutorialSession || Prefs::TutorialAB != "A") return;
    logEvent("FTU_First_LM_complete");
    Prefs::TutorialSession = false;
}

Routine GameOverMultiplayer::Show() {
    constexpr double Looking = 1, FirstArrives = 0.5, AllArrive = 0.9;
    co_await StartAnim();
    co_await seconds(Looking);
    if (!outcome.hasWon) co_return;
    entrance = CoinsFly;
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
    cancel("ReplayContinue");
    ResultScreen::goHome();
    if (!isLeaving) return;
    if (auto* link = find<RealTimeMultiplayer>()) link->UserLeftGame();
    hub().Current_Presence(1);
}

void GameOverMultiplayer::ReplayBtn_OnClick() {
    auto missing = CommonUtill::getCoinFromBetId(Prefs::Selected_BetID).value_or(0) -
                   userPrefs().PlayerStats().multiplayerStats.totalCoins;
    if (missing > 0) {
        showToast("Not_enough_coins_FirebaseHelper");
        if (auto* shop = find<ShopRedirection>())
            shop->Show_ShopRedirection(ShopRedirection::Currency::Coins, missing);
        return;
    }
    ReplayBtn.interactable = false;
    if (auto* link = find<RealTimeMultiplayer>()) link->sideChannels.MarkReplay();
    // The opponent should have a moment to see it.
    later("ReplayContinue", 1, [this] { ReplayContinue(); });
}

void GameOverMultiplayer::ReplayContinue() {
    isLeaving = sceneManager().GoToOnlineMatch();
    ReplayBtn.interactable = !isLeaving;
    if (auto* link = find<RealTimeMultiplayer>(); link && isLeaving) link->UserLeftGame();
}
