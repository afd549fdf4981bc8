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

template <class Popup, class... With> void openOver(With&&... with) {
    ::app().scenes().root()->make<Popup>(std::forward<With>(with)...);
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
    auto take = [this](std::optional<KestroLeaderBoardResponse> board) {
        int rank = board ? Leaders::ownRank(*board) : 0;
        _lastWeekRank.term("leagueRankFiller", {{"param1", rank > 0 ? std::to_string(rank) : "-"}});
        _lastWeekRank.show();
    };
    kestro().GetLeaderBoardData(Prefs::KestroLastTournamentId, {this, take});
}

void KestroLeaderBoardUI::FetchLeaderBoardData() {
    note.wait();
    auto take = [this](std::optional<KestroLeaderBoardResponse> board) {
        if (board && !board->KestroLeaderboardDatas.empty()) {
            note.clear();
            leaders.set(*board);
        } else {
            board ? note.say("partner_no_scores") : note.fail();
        }
    };
    kestro().GetLeaderBoardData(Prefs::KestroCurrentTournamentId, {this, take});
}

bool KestroLeaderBoardUI::TimeInvoke() {
    auto end = instantOfStored(Prefs::KestroTournamentEndTime);
    _timerText = end ? timeLeftText(*end - serverNow(), TimeForms::Tournament) : "";
    return !end || !IsTournamentEnded(*end);
}

// --- Statistics

KestroProfileUI::KestroProfileUI(Node& screen) : Group(screen, "profile") {
    note.retry.onClick = [this] { open(); };
}

void KestroProfileUI::open() {
    if (!stats.empty()) return;
    note.wait();
    kestro().GetUserStats({this, [this](std::optional<std::vector<KestroStatsData>> all) {
                               if (!all) return note.fail();
                               if (all->empty()) return note.say("partner_nothing_yet");
                               note.clear();
                               stats.clear();
                               for (auto& one : *all) {
                                   auto& row = stats.add();
                                   row._heading = cleanLine(one.name);
                                   row._value = amountText(one.value);
                               }
                           }});
}

// --- The wallet

KestroWalletUI::KestroWalletUI(Node& screen) : Group(screen, "wallet") {
    note.retry.onClick = [this] { open(); };
    infoBtn.onClick = [] { openOver<KestroInfoPopup>(); };
    _transferBtn.onClick = [] { openOver<KestroWalletRechargeUI>(); };
    _addBtn.onClick = [] {
        kestro().tell(&KestroConfig::TOURNAMENT_LOBBY_BUY_BUTTON_CLICK, "Quib_trmnt_buy");
        openOver<KestroWalletRechargeUI>();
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

void KestroWalletUI::open() {
    if (!history.empty()) return;
    note.wait();
    kestro().GetHistoryData({this, [this](std::optional<std::vector<KestroWalletHistoryData>> all) {
                                 if (!all) return note.fail();
                                 if (all->empty()) return note.say("partner_nothing_yet");
                                 note.clear();
                                 history.clear();
                                 for (auto& one : *all) {
                                     auto& row = history.add();
                                     row._headingText = cleanLine(one.type);
                                     row._resultText = cleanLine(one.result);
                                     row._occuredAtText = cleanLine(one.occurredAtText);
                                     row._amountWonText = twoDecimals(one.amountWon);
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
    _leaderBoardBtn.onClick = [this] { choose(Tab::Leaderboard); };
    _profileToggle.onClick = [this] { choose(Tab::Profile); };
    _infoToggle.onClick = [this] { choose(Tab::Info); };
    _walletToggle.onClick = [this] { choose(Tab::Wallet); };
    lastBtn.onClick = [this] { OnClickLastWeekLeaderBoard(); };
    note.retry.onClick = [this] { SetTournamentCard(); };
    show(Tab::Leaderboard);
    SetWalletAmount();
    SetTournamentCard();
}

bool KestroJoinRoomUI::back() {
    userPrefs().TabNumber = TabNumber::Home;
    if (!sceneManager().isLeaving()) sceneManager().GoToMainMenu();
    return true;
}

void KestroJoinRoomUI::show(Tab which) {
    tab = which;
    bool isFirst = which == Tab::Leaderboard;
    leaderBoard.show(isFirst && isInTournament);
    cards.show(isFirst && !isInTournament);
    note.show(isFirst && !isInTournament);
    lastBtn.show(isFirst);
    profile.show(which == Tab::Profile);
    info.show(which == Tab::Info);
    wallet.show(which == Tab::Wallet);
}

void KestroJoinRoomUI::choose(Tab which) {
    if (which == tab) return;
    show(which);
    if (which == Tab::Profile) {
        kestro().tell(&KestroConfig::TOURNAMENT_LOBBY_USER_PROFILE_TAB_CLICK, "Quib_tr_prof");
        profile.open();
    } else if (which == Tab::Info) {
        kestro().tell(&KestroConfig::TOURNAMENT_LOBBY_INFO_TAB_CLICK, "Quib_tr_infotb");
    } else if (which == Tab::Wallet) {
        kestro().tell(&KestroConfig::TOURNAMENT_LOBBY_WALLET_CLICK, "Quib_tr_wltcl");
        wallet.open();
    }
}

void KestroJoinRoomUI::SetWalletAmount() {
    auto tellBalance = [this] {
        _walletAmount = amountText(Prefs::KestroWalletBalance);
        wallet.showBalance();
    };
    tellBalance();
    _walletLoading.show();
    kestro().GetWalletData({this, [this, tellBalance](bool) {
                                _walletLoading.hide();
                                tellBalance();
                            }});
}

// Shows the stored tournament if it is still running. Otherwise, asks the tournament partner whether the
// player is in a tournament. If they aren't, shows the tournaments that they can join.
void KestroJoinRoomUI::SetTournamentCard() {
    if (Prefs::UserHasJoinedKestroTournamentId && leaderBoard.TimeInvoke()) return ShowLeaderBoard();
    note.wait();
    kestro().CheckKestroTournamentJoined({this, [this](std::optional<bool> isInOne) {
                                              if (!isInOne) return note.fail();
                                              *isInOne ? ShowLeaderBoard() : FetchTournamentCard();
                                          }});
}

void KestroJoinRoomUI::ShowLeaderBoard() {
    isInTournament = true;
    show(tab);
    leaderBoard.open();
}

void KestroJoinRoomUI::FetchTournamentCard() {
    auto take = [this](std::optional<std::vector<KestroTournamentDataList>> all) {
        if (!all) return note.fail();
        cards.clear();
        for (auto& one : *all) addCard(one);
        cards.empty() ? note.say("partner_no_tournament") : note.clear();
    };
    kestro().GetActiveTournamentList({this, take});
}

void KestroJoinRoomUI::addCard(const KestroTournamentDataList& tournament) {
    auto& card = cards.add(tournament);
    card._infoObj.onClick = [] {
        kestro().tell(&KestroConfig::TOURNAMENT_TILE_INFO_CLICK, "Quib_trmnt_icl");
        openOver<KestroInfoPopup>();
    };
    card._joinBtn.onClick = [this, &card] {
        card.join({this, [this](bool hasJoined) {
                       if (!hasJoined) return;
                       SetWalletAmount();
                       ShowLeaderBoard();
                       openOver<KestroInfoPopup>();
                   }});
    };
}

void KestroJoinRoomUI::frame() {
    if (!second.hasMoved()) return;
    if (isInTournament) {
        // If the tournament is over, returns to the home screen, which shows the result.
        if (!leaderBoard.TimeInvoke()) back();
        return;
    }
    for (size_t i = cards.size(); i-- > 0;)
        if (!cards[i].TimeInvoke()) cards.remove(cards[i]);
    if (cards.empty() && !note.loading.shown() && !note.message.shown()) note.say("partner_no_tournament");
}

void KestroJoinRoomUI::OnClickLastWeekLeaderBoard() {
    if (Prefs::KestroLastTournamentId == "") return showGreenToast("partner_never_played");
    kestro().tell(&KestroConfig::LEADERBOARD_SCREEN_LAST_WEEK_RANK_CLICK, "Quib_trmnt_lb_lwr");
    openOver<KestroLastWeekResultPopup>(Prefs::KestroLastTournamentId);
}
