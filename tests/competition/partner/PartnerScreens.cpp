#include "app/ScreenRows.h"
#include "competition/partner/KestroJoinRoomUI.h"
#include "shared/prefs/CompetitionPrefs.h"

namespace {

void tickPartner(double seconds) {
    for (; seconds > 0; seconds -= 0.05) app().tick(0.05, 0);
}

/// Returns a tournament that begins at `start`. All its times are in January 1970, because the app's clock
/// starts there in these tests.
KestroTournamentDataList tournamentFrom(const char* start, const char* title = "") {
    return {.tournament_uid = "t",
            .game_uid = "g",
            .title = title,
            .buy_in_price = 12500,
            .participants_count = 12345,
            .starts_at_timestamp = start,
            .ends_at_timestamp = "1970-01-13T10:30:00Z"};
}

/// Returns a ranking of 40 players, of whom 16 have won a prize.
KestroLeaderBoardResponse makeRanking() {
    constexpr const char* Names[] = {"Sunnymorgan12345", "प्रिया शर्मा", "نور حداد", "Ravi", "小明",
                                     "Lena Vogt"};
    KestroLeaderBoardResponse board{.PricePool = 1'234'500};
    for (int i = 0; i < 40; ++i) {
        auto uid = "p" + std::to_string(i);
        board.KestroLeaderboardDatas.push_back(
            {.uid = uid, .username = Names[size_t(i) % std::size(Names)], .coins = 1240.0 - 31 * i});
        if (i < 16)
            board.KestroWinnerDatas.push_back({.uid = uid,
                                               .Reward = i < 1   ? 75000.0
                                                         : i < 5 ? 50000.0
                                                                 : 18750.0});
    }
    return board;
}

KestroJoinRoomUI& openLobby() {
    Prefs::KestroTournamentEndTime = "13/01/1970 10:30:00";
    Prefs::KestroWalletBalance = 123456.5f;
    auto& screen = app().make<KestroJoinRoomUI>();
    tickPartner(0.5);
    screen.note.clear();
    return screen;
}

const ScreenRows partnerScreens{
    {"KestroJoinRoomUI",
     [] {
         auto& screen = openLobby();
         screen._name = "Sunnymorgan12345";
         screen.cards.add(tournamentFrom("1969-12-31T00:00:00Z", "The Great Winter Cup of Carrom"));
         screen.cards.add(tournamentFrom("1970-01-12T00:00:00Z"));
         Prefs::KestroWalletBalance = 99.5f;
         screen.cards.add(tournamentFrom("1969-12-31T00:00:00Z"));
     }},
    {"KestroJoinRoomUI/NoAnswer",
     [] {
         auto& screen = openLobby();
         screen.note.showError();
     }},
    {"KestroJoinRoomUI/Joined",
     [] {
         auto& screen = openLobby();
         screen.isInTournament = true;
         screen._infoToggle.press();
         screen._leaderBoardBtn.press();
         screen.leaderBoard.note.clear();
         screen.leaderBoard.TimeInvoke();
         screen.leaderBoard._lastWeekRank.term("leagueRankFiller", {{"param1", "12"}});
         screen.leaderBoard._lastWeekRank.show();
         screen.leaderBoard.leaders.set(makeRanking());
         tickPartner(1.5);
     }},
    {"KestroJoinRoomUI/Profile",
     [] {
         auto& screen = openLobby();
         screen._profileToggle.press();
         tickPartner(0.5);
         screen.profile.note.clear();
         for (auto* name : {"Matches", "Wins", "Tournaments"}) {
             auto& row = screen.profile.stats.add();
             row._heading = name;
             row._value = "1234.5";
         }
     }},
    {"KestroJoinRoomUI/Info", [] { openLobby()._infoToggle.press(); }},
    {"KestroJoinRoomUI/Wallet",
     [] {
         auto& screen = openLobby();
         screen._walletToggle.press();
         tickPartner(0.5);
         screen.wallet.note.clear();
         for (int i = 0; i < 12; ++i) {
             auto& row = screen.wallet.history.add();
             row._headingText = i % 3 ? "Entry fee" : "Prize of a tournament";
             row._resultText = "Cup 12";
             row._occuredAtText = "2026-01-01T12:30:00Z";
             row._amountWonText = i % 3 ? "0.00" : "75000.00";
         }
     }},
    {"KestroJoinPopup", [] { app().make<KestroJoinPopup>(); }},
    {"KestroInfoPopup", [] { app().make<KestroInfoPopup>(); }},
    {"KestroTournamentJoinPopup",
     [] {
         Prefs::KestroWalletBalance = 50000;
         app().make<KestroTournamentJoinPopup>(tournamentFrom("1969-12-31T00:00:00Z", "Winter Cup"));
     }},
    {"KestroWinLossPopup",
     [] {
         auto& popup = app().make<KestroWinLossPopup>();
         tickPartner(0.5);
         popup.note.clear();
         popup.isRanked = true;
         popup._rankText.term("leagueRankFiller", {{"param1", "123"}});
         popup._pricePoolingText.term("partner_pool", {{"X", "1.23M"}});
         popup.reward = "+123456.5";
         popup.leaders.set(makeRanking());
         for (auto* there : std::initializer_list<Node*>{&popup._rankText, &popup._pricePoolingText,
                                                         &popup.reward, &popup.leaders, &popup.viewBtn})
             there->show();
     }},
    {"KestroWinLossPopup/NoPlace",
     [] {
         auto& popup = app().make<KestroWinLossPopup>();
         tickPartner(0.5);
         popup.note.showMessage("partner_no_scores");
         popup._rankText.term("partner_no_rank");
         popup._rankText.show();
     }},
    {"KestroLastWeekResultPopup",
     [] {
         auto& popup = app().make<KestroLastWeekResultPopup>("t");
         tickPartner(0.5);
         popup.note.clear();
         popup.leaders.set(makeRanking());
         tickPartner(1.5);
     }},
    {"KestroWalletRechargeUI",
     [] {
         Prefs::KestroWalletBalance = 123456.5f;
         app().make<KestroWalletRechargeUI>();
     }},
};

} // namespace
