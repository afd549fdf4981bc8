#include "online/hud/GameMultiplayerUI.h"

#include "backend/analytics/AnalyticsEvents.h"
#include "backend/hub/StatsSync.h"
#include "board/Tokens.h"
#include "match/GameAudioHolder.h"
#include "match/aim/AimPrefs.h"
#include "match/aim/PendingPowerUps.h"
#include "online/hud/MatchExit.h"
#include "online/hud/OnlineSeating.h"
#include "online/hud/ThemePopup.h"
#include "online/link/RealTimeMultiplayer.h"
#include "online/roles.h"
#include "platform/Device.h"
#include "records/BetRoom.h"
#include "rules/Seats.h"
#include "shared/Formatter.h"
#include "shared/SupportMail.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/LevelCelebration.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shell/popups/PopupAnimation.h"
#include "store/looks/AssetSetter.h"
#include "store/shop/ShopPopup.h"

#include <algorithm>
#include <cmath>

namespace {

/// Seconds from the start of the match until the entry fees fly to the pot. By then the player panels are in
/// place, and nothing covers the board.
constexpr double PaymentDelay = 1.2;
/// Seconds from the end of the match until the prize flies to the winner. By then the win banner has been
/// read, and the result isn't open yet.
constexpr double PayOutDelay = 2.9;

} // namespace

GameMultiplayerUI::GameMultiplayerUI(GameManager& match)
    : GameUI(match, "GameMultiplayerUI"),
      status(readRecordText<PlayerStatus>(localStorage().getPsNodeData()).value_or(PlayerStatus())),
      matchExit(find<MatchExit>() ? *find<MatchExit>() : parent()->make<MatchExit>()) {
    // The seats are numbered in the order of the turns. Partners in a match of four face each other.
    int ownSeat = std::max(0, localStorage().online_me_playerIndex);
    player1UI.playerIndex = ownSeat;
    player2UI.playerIndex = fourSeats ? (ownSeat + 1) % 4 : 2 - ownSeat; // a match of two has seats 0 and 2
    if (fourSeats) {
        panels.push_back(&partnerUI.emplace(*this, "partnerUI", match, (ownSeat + 2) % 4));
        panels.push_back(&secondOpponentUI.emplace(*this, "secondOpponentUI", match, (ownSeat + 3) % 4));
    }

    auto bets = readRecordText<Bets>(Prefs::GetBetData());
    if (auto* bet = bets ? findBet(*bets, chosenMatch().Selected_BetID) : nullptr) {
        entryFee = bet->fee;
        prizePool = bet->prize();
    }
    fee = Formatter::AbbreviateNumber(entryFee);
    prize = Formatter::AbbreviateNumber(prizePool);
    prize.show(prizePool > 0);
    localInfo.showStakes(entryFee, prizePool);

    matchExit.onLeft.connect(this, [this] { gameManager.reports.reportLeft(); });
    themeBtnRef.onClick = [this] { ShowThemePopup(); };
    GemButton.onClick = [] {
        auto* link = find<RealTimeMultiplayer>();
        // Without a connection, the server couldn't credit bought gems.
        if (!link || link->isConnected()) openShop(ShopPanel::Gems);
    };
    // `ExitBtn` opens the menu, so the separate menu button isn't needed.
    localInfo.MenuBtn.hide();
    ExitBtn.onClick = [this] { localInfo.ShowCallout(); };
    localInfo.ReportBtn.onClick = [this] { Report(); };
    localInfo.LeaveBtn.onClick = [this] { ShowPauseUi(); };
    if (auto* link = find<RealTimeMultiplayer>()) subscribeTo(*link);
}

/// Opens a support mail with a screenshot. Closes the menu first, so that the screenshot doesn't show it.
void GameMultiplayerUI::Report() {
    localInfo.enable_MenuCallout(false);
    auto* device = find<DeviceActions>();
    if (!device) return;
    SharedContent mail{.subject = "Carrom | " + app().device().version,
                       .text = SupportMail::reportText(),
                       .app = SupportMail::MAIL_APP,
                       .mailTo = SupportMail::CONTACT_US_EMAIL};
    auto file = app().dataFolder() + "/bugReport.png";
    device->capture(file, {this, [device, file, mail](bool isCaptured) mutable {
                               if (isCaptured) mail.file = file;
                               device->share(mail);
                           }});
}

/// Updates the HUD with what the server reports about the match. At the start of a new match, also shows how
/// the players pay their entry fees.
void GameMultiplayerUI::subscribeTo(RealTimeMultiplayer& link) {
    link.onUsers.connect(this, [this](auto&) { setProfile(); });
    link.onPlayers.connect(this, [this] { updateLives(); });
    link.onWinner.connect(this,
                          [this](auto& winner, int privateType) { on_node_W_response(winner, privateType); });
    // A player who returns to a running match has already seen how the entry fees were paid.
    if (!link.isNewMatch || prizePool == 0) return;
    prize = "0"; // counts up when the entry fees fly to the pot
    later("Start_CoinDeductionAnim", PaymentDelay, [this] { Start_CoinDeductionAnim(); });
}

void GameMultiplayerUI::started() {
    statsSync().set_Coin_Event.connect(this, [this] { setGems(); }); // reports new balances of gems, too
    setGems();
    setProfile();
    LoadThemeCardData();
    updateLives();
    if (auto* voice = find<MatchVoice>()) voice->open(*parent());
    // Shows a small notification if the player has reached a new level in the previous match, but left its
    // result screen early.
    if (auto* feast = find<LevelCelebration>()) feast->showNotification();
}

// --- Players

void GameMultiplayerUI::setProfile() {
    gameManager.players = seatOnlinePlayers(status);
    GameUI::setProfile();
    updateScores();
}

/// Shows how many tokens of each colour each side has pocketed.
void GameMultiplayerUI::updateScores() {
    auto& scores = gameManager.scores;
    for (auto* panel : {&player1UI, &player2UI}) {
        // In a match of four, the panel shows the tokens of both team partners.
        auto pottedTokens = [&](int colour) {
            int total = 0;
            for (auto* member : panels)
                if (tokenPanelOf(member->playerIndex) == panel)
                    total += scores.getPlayerCoinCountForColor(member->playerIndex, colour);
            return total;
        };
        panel->blackCoinScore.value = pottedTokens(Tokens::Black);
        panel->whiteCoinScore.value = pottedTokens(Tokens::White);
        panel->SetRedActive(pottedTokens(Tokens::Red) > 0);
    }
}

void GameMultiplayerUI::LoadThemeCardData() {
    auto* assetSetter = find<AssetSetter>();
    auto themes = assetSetter ? assetSetter->themes() : std::vector<UserTheme>();
    bool hasChoice =
        std::ranges::any_of(themes, [&](auto& each) { return each.theme != themes.front().theme; });
    themeBtnRef.show(hasChoice);
}

void GameMultiplayerUI::ShowThemePopup() {
    if (!themePopup) themePopup = &parent()->make<ThemePopup>(*find<AssetSetter>());
    themePopup->show();
}

/// Shows how many hearts each player has lost.
void GameMultiplayerUI::updateLives() {
    auto& players = localStorage().node_P;
    if (!players) return;
    for (auto* panel : panels) {
        // A match of two has the seats 0 and 2, but the entries 0 and 1.
        int entry = fourSeats ? panel->playerIndex : panel->playerIndex / 2;
        if (auto* player = players->player(entry)) panel->updateHearts(player->total_heart);
    }
}

void GameMultiplayerUI::setGems() {
    auto gems = std::max(0ll, onlineStats().totalGems);
    Gems = Formatter::AbbreviateNumber(gems);
    int nextPrice = PendingPowerUps::NextGemsCharge(Prefs::Last_Used_Gem_Index);
    bool isShortOfGems = 2 * gems <= 3 * nextPrice; // at most 1.5 times the price of the next power aim
    GemButton.show(powerUpBtn.shown() && isShortOfGems);
}

// --- Entry fee and prize

void GameMultiplayerUI::Start_CoinDeductionAnim() {
    payments += 1; // lets the coins fly to the pot
    if (auto* sounds = find<GameAudioHolder>()) sounds->CoinCollect_OnStart();
    run("countPrize", animatePrize());
}

/// Counts the displayed prize up from 0 when the entry fees have flown to the pot.
Routine GameMultiplayerUI::animatePrize() {
    constexpr double FlightSeconds = 0.45, CountSeconds = 0.8;
    co_await seconds(FlightSeconds);
    for (double startTime = app().time(), progress = 0; progress < 1;) {
        progress = std::min(1.0, (app().time() - startTime) / CountSeconds);
        prize = Formatter::AbbreviateNumber(std::llround(double(prizePool) * progress));
        co_await nextFrame();
    }
}

void GameMultiplayerUI::payPrize() {
    if (!prize.shown()) return; // a match without a bet has no prize
    paysOut = true;             // lets the coins fly to the winners
    if (auto* sounds = find<GameAudioHolder>()) sounds->CoinCollect_OnStart();
}

// --- Leaving

void GameMultiplayerUI::ShowPauseUi() {
    localInfo.enable_MenuCallout(false);
    matchExit.clickOnLeave();
}

void GameMultiplayerUI::hideExit() {
    GameUI::hideExit();
    matchExit.CloseExitPopup();
    if (themePopup) themePopup->hide();
    talk.HideExit();
    if (coveringPopup) coveringPopup->ClosePopup();
    if (auto* shop = find<ShopRedirection>()) shop->Hide_ShopRedirection();
}

/// Closes the popup when the player's turn begins, because it covers the board.
void GameMultiplayerUI::handlePopup(PopupAnimation& popup) {
    coveringPopup = &popup;
    gameManager.onTurnStart.connect(&popup, [this, &popup](int seat) {
        if (gameManager.isLocalPlayer(seat)) popup.ClosePopup();
    });
}

// --- The end

/// Shows the end of the match, after the server has reported the winner.
void GameMultiplayerUI::on_node_W_response(const WinnerNode& winner, int privateType) {
    node_WGlo = winner;
    privategameovertype = privateType; // 1 if the player came from a private room
    constexpr bool HasBanner = true;
    int winnerSeat = Seats::getPlayerId(winner.winner_id, chosenMatch().IsGame2VS2());
    bool isWon = tokenPanelOf(winnerSeat) == &player1UI; // the panel of the local player's side
    if (isWon) {
        confetti += 1; // each increase starts a burst of confetti
        later("payOut", PayOutDelay, [this] { payPrize(); });
    }
    showEnd(isWon ? Won : Lost, HasBanner);
}

/// Shows the win banner. If all opponents have left, the banner has no praise for the player's shots.
void GameMultiplayerUI::showYouWinPanel() {
    auto& hasLeft = node_WGlo.hasLeft; // by seat, in a match of four
    int ownSeat = localStorage().online_me_playerIndex;
    size_t nextSeat = size_t(ownSeat + 1) % 4, previousSeat = size_t(ownSeat + 3) % 4; // the opponents' seats
    bool haveOpponentsLeft =
        chosenMatch().IsGame2VS2() ? hasLeft[nextSeat] && hasLeft[previousSeat] : node_WGlo.opponentLeft;
    if (haveOpponentsLeft)
        gameManager.showYouWinPanel(Callout::YouWin);
    else
        gameManager.showYouWinPanel();
}

void GameMultiplayerUI::showResult() {
    hideExit(); // also closes open panels, which would cover the result
    // Logs matches to which the player was invited during an offline match.
    if (chosenMatch().isMatchStartFromOfflineToOnlineNotify)
        logEvent(AnalyticsEvents::ONLINE_NOTIFICATION_GC);
    auto* results = find<OnlineResults>();
    if (!results) return matchExit.GotoHome();
    int winnerSeat = Seats::getPlayerId(node_WGlo.winner_id, chosenMatch().IsGame2VS2());
    results->gameOver(*parent(), gameManager, winnerSeat, node_WGlo, privategameovertype);
}
