#include "online/hud/GameMultiplayerUI.h"

#include "backend/analytics/AnalyticsEvents.h"
#include "backend/hub/StatsSync.h"
#include "board/Tokens.h"
#include "match/GameAudioHolder.h"
#include "match/aim/AimPrefs.h"
#include "match/aim/PendingPowerUps.h"
#include "online/hud/OnlineSeating.h"
#include "online/hud/ThemePopup.h"
#include "online/hud/WayOut.h"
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
#include "shared/services/LevelFeast.h"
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
      way(find<WayOut>() ? *find<WayOut>() : parent()->make<WayOut>()) {
    int own = std::max(0, localStorage().online_me_playerIndex);
    player1UI.playerIndex = own;
    player2UI.playerIndex = fourSeats ? (own + 1) % 4 : 2 - own;
    if (fourSeats) {
        panels.push_back(&partnerUI.emplace(*this, "partnerUI", match, (own + 2) % 4));
        panels.push_back(&secondOpponentUI.emplace(*this, "secondOpponentUI", match, (own + 3) % 4));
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

    way.onLeft.connect(this, [this] { gameManager.reports.left(); });
    themeBtnRef.onClick = [this] { ShowThemePopup(); };
    GemButton.onClick = [] {
        auto* link = find<RealTimeMultiplayer>();
        if (!link || link->isConnected()) openShop(ShopPanel::Gems);
    };
    // `ExitBtn` opens the menu, so the separate menu button isn't needed.
    localInfo.MenuBtn.hide();
    ExitBtn.onClick = [this] { localInfo.ShowCallout(); };
    localInfo.ReportBtn.onClick = [this] { Report(); };
    localInfo.LeaveBtn.onClick = [this] { ShowPauseUi(); };
    if (auto* link = find<RealTimeMultiplayer>()) follow(*link);
}

/// Opens a support mail with a screenshot. Closes the menu first, so that the screenshot doesn't show it.
void GameMultiplayerUI::Report() {
    localInfo.enable_MenuCallout(false);
    auto* device = find<DeviceActions>();
    if (!device) return;
    Sharing mail{.subject = "Carrom | " + app().device().version,
                 .text = SupportMail::reportText(),
                 .app = SupportMail::MAIL_APP,
                 .mailTo = SupportMail::CONTACT_US_EMAIL};
    auto file = app().dataFolder() + "/bugReport.png";
    device->capture(file, {this, [device, file, mail](bool taken) mutable {
                               if (taken) mail.file = file;
                               device->share(mail);
                           }});
}

void GameMultiplayerUI::follow(RealTimeMultiplayer& link) {
    link.onUsers.connect(this, [this](auto&) { setProfile(); });
    link.onPlayers.connect(this, [this] { updateLives(); });
    link.onWinner.connect(this,
                          [this](auto& winner, int privateType) { on_node_W_response(winner, privateType); });
    if (!link.isNewMatch || prizePool == 0) return;
    prize = "0"; // counts up when the entry fees fly to the pot
    later("Start_CoinDeductionAnim", PaymentDelay, [this] { Start_CoinDeductionAnim(); });
}

void GameMultiplayerUI::started() {
    statsSync().set_Coin_Event.connect(this, [this] { setGems(); });
    setGems();
    setProfile();
    LoadThemeCardData();
    updateLives();
    if (auto* voice = find<MatchVoice>()) voice->open(*parent());
    // Shows a small notification if the player has reached a new level in the previous match, but left its
    // result screen early.
    if (auto* feast = find<LevelFeast>()) feast->mention();
}

// --- Players

void GameMultiplayerUI::setProfile() {
    gameManager.players = seatOnlinePlayers(status);
    GameUI::setProfile();
    updateScores();
}

void GameMultiplayerUI::updateScores() {
    auto& scores = gameManager.scores;
    for (auto* panel : {&player1UI, &player2UI}) {
        auto count = [&](int kind) {
            int all = 0;
            for (auto* each : panels)
                if (counterOf(each->playerIndex) == panel)
                    all += scores.getPlayerCoinCountForColor(each->playerIndex, kind);
            return all;
        };
        panel->blackCoinScore.value = count(Tokens::Black);
        panel->whiteCoinScore.value = count(Tokens::White);
        panel->SetRedActive(count(Tokens::Red) > 0);
    }
}

void GameMultiplayerUI::LoadThemeCardData() {
    auto* looks = find<AssetSetter>();
    auto themes = looks ? looks->themes() : std::vector<UserTheme>();
    themeBtnRef.show(
        std::ranges::any_of(themes, [&](auto& each) { return each.theme != themes.front().theme; }));
}

void GameMultiplayerUI::ShowThemePopup() {
    if (!themePopup) themePopup = &parent()->make<ThemePopup>(*find<AssetSetter>());
    themePopup->show();
}

void GameMultiplayerUI::updateLives() {
    auto& players = localStorage().node_P;
    if (!players) return;
    for (auto* panel : panels) {
        auto* player = players->player(fourSeats ? panel->playerIndex : panel->playerIndex / 2);
        if (player) panel->updateHearts(player->total_heart);
    }
}

void GameMultiplayerUI::setGems() {
    auto gems = std::max(0ll, onlineStats().totalGems);
    Gems = Formatter::AbbreviateNumber(gems);
    int nextAim = PendingPowerUps::NextGemsCharge(Prefs::Last_Used_Gem_Index);
    GemButton.show(powerUpBtn.shown() && 2 * gems <= 3 * nextAim);
}

// --- Entry fee and prize

void GameMultiplayerUI::Start_CoinDeductionAnim() {
    payments += 1;
    if (auto* sounds = find<GameAudioHolder>()) sounds->CoinCollect_OnStart();
    run("countPrize", countPrize());
}

Routine GameMultiplayerUI::countPrize() {
    constexpr double Flight = 0.45, Length = 0.8;
    co_await seconds(Flight);
    for (double begun = app().time(), part = 0; part < 1;) {
        part = std::min(1.0, (app().time() - begun) / Length);
        prize = Formatter::AbbreviateNumber(std::llround(double(prizePool) * part));
        co_await nextFrame();
    }
}

void GameMultiplayerUI::payOut() {
    if (!prize.shown()) return;
    paysOut = true;
    if (auto* sounds = find<GameAudioHolder>()) sounds->CoinCollect_OnStart();
}

// --- Leaving

void GameMultiplayerUI::ShowPauseUi() {
    localInfo.enable_MenuCallout(false);
    way.clickOnLeave();
}

void GameMultiplayerUI::hideExit() {
    GameUI::hideExit();
    way.CloseExitPopup();
    if (themePopup) themePopup->hide();
    talk.HideExit();
    if (card) card->ClosePopup();
    if (auto* shop = find<ShopRedirection>()) shop->Hide_ShopRedirection();
}

/// Closes the popup when the player's turn begins, because it covers the board.
void GameMultiplayerUI::coveredBy(PopupAnimation& popup) {
    card = &popup;
    gameManager.onTurn.connect(&popup, [this, &popup](int seat) {
        if (gameManager.isPlayedHere(seat)) popup.ClosePopup();
    });
}

// --- The end

void GameMultiplayerUI::on_node_W_response(const WinnerNode& winner, int privateType) {
    node_WGlo = winner;
    privategameovertype = privateType;
    int seat = Seats::getPlayerId(winner.winner_id, chosenMatch().IsGame2VS2());
    bool won = counterOf(seat) == &player1UI;
    if (won) {
        confetti += 1;
        later("payOut", PayOutDelay, [this] { payOut(); });
    }
    end(won ? Won : Lost, true);
}

/// Shows the win banner. If all opponents have left, the banner has no praise for the player's shots.
void GameMultiplayerUI::showYouWinPanel() {
    auto& left = node_WGlo.hasLeft;
    int own = localStorage().online_me_playerIndex;
    bool isDeserted = chosenMatch().IsGame2VS2() ? left[size_t(own + 1) % 4] && left[size_t(own + 3) % 4]
                                                 : node_WGlo.opponentLeft;
    if (isDeserted)
        gameManager.showYouWinPanel(Callout::YouWin);
    else
        gameManager.showYouWinPanel();
}

void GameMultiplayerUI::showResult() {
    hideExit(); // panels opened since the end of the match would cover the result
    if (chosenMatch().isMatchStartFromOfflineToOnlineNotify)
        logEvent(AnalyticsEvents::ONLINE_NOTIFICATION_GC);
    auto* results = find<OnlineResults>();
    if (!results) return way.GotoHome();
    results->gameOver(*parent(), gameManager,
                      Seats::getPlayerId(node_WGlo.winner_id, chosenMatch().IsGame2VS2()), node_WGlo,
                      privategameovertype);
}
