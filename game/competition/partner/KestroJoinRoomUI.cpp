#include "competition/partner/KestroJoinRoomUI.h"

#include "competition/partner/Amounts.h"
#include "competition/partner/KestroManager.h"
#include "competition/partner/KestroTime.h"
#include "platform/CleanLine.h"
#include "platform/Scenes.h"
#include "shared/Portrait.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

namespace {

template <class Popup, class... Args> void openPopup(Args&&... args) {
    ::app().scenes().root()->make<Popup>(std::forward<Args>(args)...);
}

} // namespace

// --- The current tournament

KestroLeaderBoardUI::KestroLeaderBoardUI(Node& screen) : Group(screen, "leaderBoard") {
    note.retry.onClick = [this] { FetchLeaderBoardData(); };
    _lastWeekRank.hide();
}

void KestroLeaderBoardUI::open() {
    TimeInvoke();
    if (!_lastWeekRank.shown()) SetLastWeekRank();
    if (leaders.empty()) FetchLeaderBoardData();
}

void KestroLeaderBoardUI::SetLastWeekRank() {
    auto onReply = [this](std::optional<KestroLeaderBoardResponse> board) {
        int rank = board ? Leaders::ownRank(*board) : 0;
        _lastWeekRank.term("leagueRankFiller", {{"param1", rank > 0 ? std::to_string(rank) : "-"}});
        _lastWeekRank.show();
    };
    kestro().GetLeaderBoardData(Prefs::KestroLastTournamentId, {this, onReply});
}

/// Loads the ranking of the tournament that the player is in.
void KestroLeaderBoardUI::FetchLeaderBoardData() {
    note.showLoading();
    auto onReply = [this](std::optional<KestroLeaderBoardResponse> board) {
        if (board && !board->KestroLeaderboardDatas.empty()) {
            note.clear();
            leaders.set(*board);
        } else if (board) {
            note.showMessage("partner_no_scores");
        } else {
            note.showError();
        }
    };
    kestro().GetLeaderBoardData(Prefs::KestroCurrentTournamentId, {this, onReply});
}

bool KestroLeaderBoardUI::TimeInvoke() {
    auto end = parseStoredTime(Prefs::KestroTournamentEndTime);
    _timerText = end ? timeLeftText(*end - serverNow(), TimeForms::Tournament) : "";
    return !end || !IsTournamentEnded(*end);
}

// --- Statistics

KestroProfileUI::KestroProfileUI(Node& screen) : Group(screen, "profile") {
    note.retry.onClick = [this] { open(); };
}

/// Loads the player's statistics from the tournament partner.
void KestroProfileUI::open() {
    if (!stats.empty()) return; // already loaded
    note.showLoading();
    kestro().GetUserStats({this, [this](std::optional<std::vector<KestroStatsData>> newStats) {
                               if (!newStats) return note.showError();
                               if (newStats->empty()) return note.showMessage("partner_nothing_yet");
                               note.clear();
                               stats.clear();
                               for (auto& stat : *newStats) {
                                   auto& row = stats.add();
                                   row._heading = cleanLine(stat.name);
                                   row._value = amountText(stat.value);
                               }
                           }});
}

// --- The wallet

KestroWalletUI::KestroWalletUI(Node& screen) : Group(screen, "wallet") {
    note.retry.onClick = [this] { open(); };
    infoBtn.onClick = [] { openPopup<KestroInfoPopup>(); };
    // Only one of the next two buttons is visible, depending on the balance.
    _transferBtn.onClick = [] { openPopup<KestroWalletRechargeUI>(); };
    _addBtn.onClick = [] {
        kestro().logAction(&KestroConfig::TOURNAMENT_LOBBY_BUY_BUTTON_CLICK, "Quib_trmnt_buy");
        openPopup<KestroWalletRechargeUI>();
    };
    showBalance();
}

void KestroWalletUI::showBalance() {
    constexpr float _minimumThreshold = 100;
    bool canTransfer = Prefs::KestroWalletBalance >= _minimumThreshold;
    _thresholdText.term(canTransfer ? "partner_can_transfer" : "Not_enough_coins_FirebaseHelper");
    _transferBtn.show(canTransfer);
    _addBtn.show(!canTransfer);
}

/// Loads the payments of the wallet.
void KestroWalletUI::open() {
    if (!history.empty()) return; // already loaded
    note.showLoading();
    kestro().GetHistoryData({this, [this](std::optional<std::vector<KestroWalletHistoryData>> newHistory) {
                                 if (!newHistory) return note.showError();
                                 if (newHistory->empty()) return note.showMessage("partner_nothing_yet");
                                 note.clear();
                                 history.clear();
                                 for (auto& entry : *newHistory) {
                                     auto& row = history.add();
                                     row._headingText = cleanLine(entry.type);
                                     row._resultText = cleanLine(entry.result);
                                     row._occuredAtText = cleanLine(entry.occurredAtText);
                                     row._amountWonText = twoDecimals(entry.amountWon);
                                 }
                             }});
}

// --- The lobby

KestroJoinRoomUI::KestroJoinRoomUI() : Screen("KestroJoinRoomUI", Layer::Scene) {
    logEvent("Quib_tr_joined");
    auto look = ownPortrait();
    _profileImg.source = look.avatar;
    frameImg.source = look.frame;
    _name = PlayerIdentity::PlayerName();
    backBtn.onClick = [this] { back(); };
    _leaderBoardBtn.onClick = [this] { selectTab(Tab::Leaderboard); };
    _profileToggle.onClick = [this] { selectTab(Tab::Profile); };
    _infoToggle.onClick = [this] { selectTab(Tab::Info); };
    _walletToggle.onClick = [this] { selectTab(Tab::Wallet); };
    lastBtn.onClick = [this] { OnClickLastWeekLeaderBoard(); };
    note.retry.onClick = [this] { SetTournamentCard(); };
    showTab(Tab::Leaderboard);
    SetWalletAmount();
    SetTournamentCard();
}

bool KestroJoinRoomUI::back() {
    userPrefs().TabNumber = TabNumber::Home;
    if (!sceneManager().isLeaving()) sceneManager().GoToMainMenu();
    return true;
}

void KestroJoinRoomUI::showTab(Tab newTab) {
    tab = newTab;
    bool isLeaderboard = newTab == Tab::Leaderboard;
    leaderBoard.show(isLeaderboard && isInTournament);
    cards.show(isLeaderboard && !isInTournament);
    note.show(isLeaderboard && !isInTournament);
    lastBtn.show(isLeaderboard);
    profile.show(newTab == Tab::Profile);
    info.show(newTab == Tab::Info);
    wallet.show(newTab == Tab::Wallet);
}

void KestroJoinRoomUI::selectTab(Tab newTab) {
    if (newTab == tab) return;
    showTab(newTab);
    // `logAction` reports the press to the tournament partner, and to the app's own analytics.
    if (newTab == Tab::Profile) {
        kestro().logAction(&KestroConfig::TOURNAMENT_LOBBY_USER_PROFILE_TAB_CLICK, "Quib_tr_prof");
        profile.open();
    } else if (newTab == Tab::Info) {
        kestro().logAction(&KestroConfig::TOURNAMENT_LOBBY_INFO_TAB_CLICK, "Quib_tr_infotb");
    } else if (newTab == Tab::Wallet) {
        kestro().logAction(&KestroConfig::TOURNAMENT_LOBBY_WALLET_CLICK, "Quib_tr_wltcl");
        wallet.open();
    }
}

/// Shows the stored balance of the player's wallet, and then the current one.
void KestroJoinRoomUI::SetWalletAmount() {
    auto updateBalance = [this] {
        _walletAmount = amountText(Prefs::KestroWalletBalance);
        wallet.showBalance();
    };
    updateBalance();
    _walletLoading.show();
    kestro().GetWalletData({this, [this, updateBalance](bool) {
                                _walletLoading.hide();
                                updateBalance();
                            }});
}

// Shows the stored tournament if it is still running. Otherwise, asks the tournament partner whether the
// player is in a tournament. If they aren't, shows the tournaments that they can join.
void KestroJoinRoomUI::SetTournamentCard() {
    // `TimeInvoke` updates the time that is left, and returns false after the tournament's end.
    bool isRunning = Prefs::UserHasJoinedKestroTournamentId && leaderBoard.TimeInvoke();
    if (isRunning) return ShowLeaderBoard();
    note.showLoading();
    kestro().CheckKestroTournamentJoined({this, [this](std::optional<bool> isJoined) {
                                              if (!isJoined) return note.showError();
                                              if (*isJoined)
                                                  ShowLeaderBoard();
                                              else
                                                  FetchTournamentCard();
                                          }});
}

void KestroJoinRoomUI::ShowLeaderBoard() {
    isInTournament = true;
    showTab(tab); // replaces the list of tournaments with the ranking
    leaderBoard.open();
}

/// Loads the tournaments that the player can join.
void KestroJoinRoomUI::FetchTournamentCard() {
    auto onReply = [this](std::optional<std::vector<KestroTournamentDataList>> tournaments) {
        if (!tournaments) return note.showError();
        cards.clear();
        for (auto& tournament : *tournaments) addCard(tournament);
        if (cards.empty())
            note.showMessage("partner_no_tournament");
        else
            note.clear();
    };
    kestro().GetActiveTournamentList({this, onReply});
}

void KestroJoinRoomUI::addCard(const KestroTournamentDataList& tournament) {
    auto& card = cards.add(tournament);
    card._infoObj.onClick = [] {
        kestro().logAction(&KestroConfig::TOURNAMENT_TILE_INFO_CLICK, "Quib_trmnt_icl");
        openPopup<KestroInfoPopup>();
    };
    card._joinBtn.onClick = [this, &card] {
        card.join({this, [this](bool hasJoined) {
                       if (!hasJoined) return;
                       SetWalletAmount();
                       ShowLeaderBoard();
                       openPopup<KestroInfoPopup>();
                   }});
    };
}

/// Once a second, updates the times that are left, and removes tournaments that are over.
void KestroJoinRoomUI::frame() {
    if (!secondHand.updateSecond()) return;
    if (isInTournament) {
        bool isOver = !leaderBoard.TimeInvoke();
        if (isOver) back(); // the home screen shows the result
        return;
    }
    for (size_t i = cards.size(); i-- > 0;) { // from the end, because the loop removes cards
        bool isOver = !cards[i].TimeInvoke();
        if (isOver) cards.remove(cards[i]);
    }
    if (cards.empty() && !note.loading.shown() && !note.message.shown())
        note.showMessage("partner_no_tournament");
}

void KestroJoinRoomUI::OnClickLastWeekLeaderBoard() {
    if (Prefs::KestroLastTournamentId == "") return showGreenToast("partner_never_played");
    kestro().logAction(&KestroConfig::LEADERBOARD_SCREEN_LAST_WEEK_RANK_CLICK, "Quib_trmnt_lb_lwr");
    openPopup<KestroLastWeekResultPopup>(Prefs::KestroLastTournamentId);
}
