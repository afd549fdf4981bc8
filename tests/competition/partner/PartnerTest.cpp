#include "competition/partner/KestroTime.h"
#include "competition/partner/PartnerWorld.h"
#include "records/MultiplayerStats_Node.h"
#include "rooms/result/EndedMatch.h"
#include "shared/Url.h"
#include "time/Spans.h"

#include <fstream>

using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

using Fault = PartnerWeb::Fault;

struct PartnerTest : PartnerWorld {};

// A partner company runs tournaments. `kestro()` sends all requests to it.
TEST_F(PartnerTest, NothingIsSentBeforeTheTermsAreAccepted) {
    openHome();
    EXPECT_TRUE(tournamentIcon().glint) << "the icon glints until the terms are accepted";
    utc += 2 * Span::Hour; // after two hours, the app would request the data of a joined player again
    openHome();
    press(tournamentIcon());
    auto& popup = openScreen<KestroJoinPopup>();
    EXPECT_FALSE(popup._button.press()) << "the box for the terms isn't checked";
    press(popup.infoBtn);
    press(openScreen<KestroInfoPopup>().closeBtn);
    for (int times = 0; times < 2; ++times) popup._checkBox.press(); // checks and unchecks it
    EXPECT_FALSE(popup._button.press());
    kestro().KestroJoin();
    kestro().GetWalletData({});
    wait(1);
    EXPECT_THAT(web.requests, IsEmpty());

    popup._checkBox.press();
    press(popup._button, 3);
    EXPECT_EQ(openScreen<KestroJoinRoomUI>()._walletAmount.text(), std::to_string(StartBalance));
}

TEST_F(PartnerTest, PlayerJoinsAndWinsATournament) {
    using enum TournamentCard::CardTypeEnum;
    auto& lobby = acceptTerms();
    ASSERT_EQ(lobby.cards.size(), 2u);
    auto &running = lobby.cards[0], &announced = lobby.cards[1];
    EXPECT_EQ(running._cardType, LIVE);
    EXPECT_EQ(announced._cardType, COMING_SOON);
    EXPECT_FALSE(announced._joinBtn.shown());
    press(running._joinBtn);
    const int balanceAfterFee = StartBalance - EntryFee;
    EXPECT_EQ(playerAtPartner().balance, balanceAfterFee);
    press(openScreen<KestroInfoPopup>().closeBtn);
    EXPECT_EQ(lobby._walletAmount.text(), std::to_string(balanceAfterFee));
    EXPECT_EQ(lobby.leaderBoard.leaders.rows.size(), 12u) << "the player, and 11 automatic players";

    // The player wins four of five matches, which is enough for the first rank. Its prize is six times the
    // fee.
    for (bool hasWon : {true, true, true, true, false}) kestro().SubmitScore(hasWon);
    wait(TournamentSeconds + 1); // the lobby opens home when the tournament is over
    const int firstTournament = 0, prize = 6 * EntryFee;
    EXPECT_EQ(playerAtPartner().points.at(firstTournament), 4) << "one for each win";
    auto& result = openScreen<KestroWinLossPopup>();
    EXPECT_EQ(result._rankText.text(), "Rank: 1");
    EXPECT_EQ(result.reward.text(), "+" + std::to_string(prize));
    EXPECT_TRUE(result.leaders.topWinnerDatas[0].isOwn);
    press(result.viewBtn);
    auto& ranking = openScreen<KestroLastWeekResultPopup>().leaders;
    EXPECT_EQ(ranking.topWinnerDatas[0].coins.text(), "4.00");
    EXPECT_EQ(ranking.topWinnerDatas[0].gems.text(), std::to_string(prize));
    EXPECT_EQ(ranking.rows[0].rank, 4) << "the first three are on the podium";
    EXPECT_EQ(playerAtPartner().balance, balanceAfterFee + prize);

    // The result opens only once, but stays available. The player can join the next tournament.
    back();
    back();
    openHome();
    EXPECT_FALSE(findScreen<KestroWinLossPopup>());
    Replies<std::optional<KestroLeaderBoardResponse>> lastResult;
    kestro().GetLastWeekResult(Prefs::KestroTournamentStartTime, Prefs::KestroTournamentEndTime, lastResult);
    press(tournamentIcon());
    EXPECT_EQ(Leaders::ownRank(*lastResult.last()), 1);
    auto& nextLobby = openScreen<KestroJoinRoomUI>();
    ASSERT_EQ(nextLobby.cards.size(), 2u);
    press(nextLobby.cards[0]._joinBtn);
    EXPECT_EQ(nextLobby.leaderBoard._lastWeekRank.text(), "Rank: 1");
}

TEST_F(PartnerTest, HomeOffersTheFirstOpenTournament) {
    acceptTerms();
    wait(10); // minimum time between the popups of two visits to home
    auto tournamentIn = [](const std::string& year, const char* id) {
        return recordText(KestroTournamentDataList{.tournament_uid = id,
                                                   .game_uid = "carrom",
                                                   .buy_in_price = EntryFee,
                                                   .starts_at_timestamp = year + "-01-01T00:00:00Z",
                                                   .ends_at_timestamp = year + "-01-02T00:00:00Z"});
    };
    Prefs::KestroActiveTournamentList =
        "[" + tournamentIn("2020", "over") + "," + tournamentIn("2098", "t1") + "]"; // the first is over
    openHome();
    auto& joinBtn = openScreen<KestroTournamentJoinPopup>().card[0]._joinBtn;
    Prefs::KestroWalletBalance = EntryFee - 1;
    press(joinBtn);
    EXPECT_THAT(toasts, testing::Contains("Not_enough_coins_FirebaseHelper")) << "less than the fee";
    Prefs::KestroWalletBalance = EntryFee;
    press(joinBtn, 3);
    EXPECT_TRUE(openScreen<KestroJoinRoomUI>().isInTournament);
    EXPECT_EQ(playerAtPartner().balance, StartBalance - EntryFee);
}

// Older versions of the app stored neither that the player has accepted the terms, nor the linked account.
TEST_F(PartnerTest, AccountOfAnOlderVersionStaysLinked) {
    const std::string lastTournament = "t7";
    auto& device = guest(StoresData);
    connectDevice(device);
    {
        Game::In here(device);
        acceptTerms();
        Prefs::KestroLastTournamentId = lastTournament;
        Prefs::HasAcceptedKestroTerms = false;
        Prefs::KestroPlayer = "";
    }
    restart(device);
    connectDevice(device);
    signIn(device);
    Game::In here(device);
    EXPECT_EQ(Prefs::KestroLastTournamentId.get(), lastTournament);
    EXPECT_NE(Prefs::KestroWalletAddress.get(), "") << "only a change of the account deletes this data";
    acceptTerms(); // the new version asks again
    EXPECT_EQ(Prefs::KestroLastTournamentId.get(), lastTournament);
}

// --- Network errors, several devices, several accounts

struct TournamentFee : PartnerWorld, testing::WithParamInterface<Fault> {};

TEST_P(TournamentFee, IsChargedOnceDespiteNetworkErrors) {
    auto& lobby = acceptTerms();
    auto& joinBtn = lobby.cards[0]._joinBtn;
    toasts.clear();
    web.fault = GetParam();
    press(joinBtn, 3);
    bool hasRequestArrived = GetParam() != Fault::NoConnection;
    EXPECT_EQ(lobby.isInTournament, hasRequestArrived);
    EXPECT_EQ(toasts.size(), hasRequestArrived ? 0u : 1u)
        << "an error is shown only if the player must retry";

    web.fault = Fault::None;
    if (!hasRequestArrived) press(joinBtn, 3);
    EXPECT_TRUE(lobby.isInTournament);
    EXPECT_EQ(playerAtPartner().balance, StartBalance - EntryFee);
    EXPECT_EQ(web.countRequests("/_join"), 1u)
        << "the app asks whether the player has joined before it pays again";
}
INSTANTIATE_TEST_SUITE_P(All, TournamentFee,
                         testing::Values(Fault::NoConnection, Fault::LostAnswers, Fault::ServerErrors));

TEST_F(PartnerTest, SecondTapOnJoinIsNotCharged) {
    auto& lobby = acceptTerms();
    web.delay = 2;
    EXPECT_TRUE(lobby.cards[0]._joinBtn.press());
    EXPECT_FALSE(lobby.cards[0]._joinBtn.press());
    kestro().JoinTournament(KestroManager::openTournaments(Prefs::KestroActiveTournamentList).front(), {});
    wait(10);
    EXPECT_EQ(web.countRequests("/_join"), 1u) << "neither the second tap nor the second call sends one";
}

TEST_F(PartnerTest, SecondDeviceLoadsTheJoinedTournament) {
    signedInPlayer(Asha);
    for (bool isSecondDevice : {false, true}) {
        auto& device = guest();
        connectDevice(device);
        Game::In here(device);
        logIn(Asha);
        chooseAccount(OtherAccount); // the guest changes to Asha's account
        auto& lobby = acceptTerms();
        EXPECT_EQ(lobby.isInTournament, isSecondDevice);
        if (!lobby.isInTournament) press(lobby.cards[0]._joinBtn);
        EXPECT_EQ(playerAtPartner().balance, StartBalance - EntryFee);
    }
}

TEST_F(PartnerTest, TournamentIsJoinedIfTheGameIsKilledMeanwhile) {
    auto& device = guest(StoresData);
    auto& webOfDevice = connectDevice(device);
    {
        Game::In here(device);
        auto& lobby = acceptTerms();
        webOfDevice.delay = 0.5;
        press(lobby.cards[0]._joinBtn, 0.8); // the company has charged the fee, but its answer hasn't arrived
        EXPECT_EQ(playerAtPartner().balance, StartBalance - EntryFee);
        EXPECT_FALSE(Prefs::UserHasJoinedKestroTournamentId);
    }
    killAndStart(device);
    {
        Game::In here(device);
        app().make<PartnerWeb>(partner, utc);
    }
    signIn(device);
    Game::In here(device);
    wait(2);
    EXPECT_TRUE(Prefs::UserHasJoinedKestroTournamentId);
    EXPECT_EQ(playerAtPartner().balance, StartBalance - EntryFee);
}

TEST_F(PartnerTest, ExpiredTokenIsRenewedOnce) {
    acceptTerms();
    expireToken();
    EXPECT_EQ(openLobby().cards.size(), 2u) << "the running and the next tournament, loaded with a new token";

    // The company sends a token that it then rejects. The app must not request new ones without end.
    web.fault = Fault::InvalidBodies;
    web.invalidBody = R"({"token":"old","wallet_address":"w"})";
    web.requests.clear();
    openLobby();
    wait(50);
    EXPECT_LT(web.requests.size(), 20u);
}

TEST_F(PartnerTest, AnExpiredTokenLosesNeitherScoreNorResult) {
    joinTournament();
    for (int matches = 0; matches < 2; ++matches) {
        expireToken();
        kestro().SubmitScore(HasWon);
        wait(70);
    }
    EXPECT_EQ(playerAtPartner().wins, 2);
    expireToken();
    wait(170); // the tournament ends
    EXPECT_TRUE(openScreen<KestroWinLossPopup>().leaders.shown());
}

TEST_F(PartnerTest, ResultIsShownAfterARetry) {
    joinTournament();
    web.fault = Fault::InvalidBodies;
    web.invalidBody = "<html>";
    wait(TournamentSeconds);
    press(openScreen<KestroWinLossPopup>().closeBtn);
    press(tournamentIcon());
    web.fault = Fault::None;
    web.delay = 3;
    press(openScreen<KestroWinLossPopup>().note.retry, 0);

    // Before the result arrives, the player joins the next tournament, as they could on another device.
    web.delay = 0.1;
    kestro().JoinTournament({.tournament_uid = SmallPartner::nameOf(1),
                             .game_uid = "g",
                             .buy_in_price = EntryFee,
                             .ends_at_timestamp = "2099-01-01T00:00:00Z"},
                            {});
    wait(4);
    EXPECT_TRUE(openScreen<KestroWinLossPopup>().leaders.shown());
    EXPECT_TRUE(Prefs::UserHasJoinedKestroTournamentId);
    EXPECT_FALSE(Prefs::KestroResultPopupShown) << "the next tournament's result is still to come";
    EXPECT_EQ(Prefs::KestroLastTournamentId.get(), SmallPartner::nameOf(0));
}

TEST_F(PartnerTest, LobbyOpensEvenIfTheResultNeverArrives) {
    joinTournament();
    web.fault = Fault::NoConnection;
    wait(TournamentSeconds);
    press(openScreen<KestroWinLossPopup>().closeBtn);
    utc += 2 * Span::Day;    // a day after the end, a player without a result can join other tournaments
    press(tournamentIcon()); // asks for the result again
    press(openScreen<KestroWinLossPopup>().closeBtn);
    press(tournamentIcon());
    EXPECT_TRUE(findScreen<KestroJoinRoomUI>()) << "the lobby";
}

TEST_F(PartnerTest, PartnerDataIsClearedForAnotherAccount) {
    signedInPlayer(Ravi);
    joinTournament();
    auto firstAccount = hub().getCurrentUserId();
    web.delay = 5;
    kestro().KestroJoin(); // the answers arrive after the player has signed out
    openHome();
    logIn(Ravi);
    chooseAccount(OtherAccount); // the guest changes to Ravi's account
    ASSERT_NE(hub().getCurrentUserId(), firstAccount);

    auto requestsBefore = web.requests.size();
    wait(40);
    EXPECT_EQ(web.requests.size(), requestsBefore);
    for (auto* text : {&Prefs::KestroAccessToken, &Prefs::KestroWalletAddress,
                       &Prefs::KestroCurrentTournamentId, &Prefs::KestroTournamentEndTime})
        EXPECT_EQ(text->get(), "");
    EXPECT_FALSE(Prefs::UserHasJoinedKestroTournamentId);
}

TEST_F(PartnerTest, WrongDeviceClockDoesNotEndATournament) {
    auto& clock = app().make<ServerClock>(utc);
    joinTournament();
    clock.deviceIsAheadBy = Span::Day;
    utc += Span::Day; // only the device's clock changes
    openHome();
    EXPECT_FALSE(findScreen<KestroWinLossPopup>());
    EXPECT_TRUE(openLobby().isInTournament);
}

// --- Secrets, and invalid answers of the partner company

TEST_F(PartnerTest, TokenAndWalletAreStoredOnlyWithTheSecrets) {
    auto& device = guest(StoresData);
    auto& webOfDevice = connectDevice(device);
    Game::In here(device);
    auto& lobby = acceptTerms();

    // Causes errors, because their messages could contain secrets.
    webOfDevice.fault = Fault::ServerErrors;
    press(lobby.cards[0]._joinBtn);
    webOfDevice.fault = Fault::NoConnection;
    kestro().SubmitScore(HasWon);
    wait(3);

    auto textOf = [&](const char* file) {
        std::ifstream stream(std::filesystem::path(device.folder) / file);
        return std::string(std::istreambuf_iterator<char>(stream), {});
    };
    auto token = Prefs::KestroAccessToken.get().substr(1, 32); // without the quotation marks
    auto wallet = "wallet-of-" + hub().getCurrentUserId();
    for (auto& secret : {token, wallet}) {
        EXPECT_THAT(textOf("secrets.json"), HasSubstr(secret));
        EXPECT_THAT(textOf("preferences.json"), Not(HasSubstr(secret)));
        EXPECT_THAT(testing::PrintToString(device.log), Not(HasSubstr(secret)));
    }
}

TEST_F(PartnerTest, InvalidAnswersOfThePartnerAreHandled) {
    acceptTerms();
    web.fault = Fault::InvalidBodies;
    // Returns a list with one tournament. Its id has special characters, and its title has HTML and a
    // character that reverses the text.
    auto tournament = [](const std::string& fee, const std::string& end) {
        return R"([{"tournament_uid":"../x?y","game_uid":"g","title":"<b>\u202eCup","buy_in_price":)" + fee +
               R"(,"starts_at_timestamp":"2020-01-01T00:00:00Z","ends_at_timestamp":")" + end + "\"}]";
    };
    const auto farFuture = "2099-01-01T00:00:00Z";
    const auto validTournament = tournament("100", farFuture);
    const struct {
        std::string answer;
        size_t shownTournaments = 0;
    } cases[] = {
        {""},
        {"null"},
        {"[]"},
        {"{}"},
        {"<html>"},
        {"[null,1,[],{}]"},
        {std::string(5000, '[')},
        {R"([{"name":5,"value":1e300,"type":{},"amountWon":-1e300}])"},
        {tournament("-100", farFuture)}, // a negative fee would pay the player
        {tournament("1e99", farFuture)},
        {tournament("100", "soon")},
        {validTournament, 1},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.answer.substr(0, 200));
        web.invalidBody = c.answer;
        auto& lobby = openLobby();
        for (auto* tab : {&lobby._profileToggle, &lobby._walletToggle, &lobby._leaderBoardBtn})
            press(*tab, 1);
        press(lobby.lastBtn);
        EXPECT_EQ(lobby.cards.size(), c.shownTournaments);
        EXPECT_FALSE(lobby.note.loading.shown());
        EXPECT_EQ(lobby.note.message.shown(), c.shownTournaments == 0);
    }
    EXPECT_EQ(openScreen<KestroJoinRoomUI>().cards[0].title.text(), "<b>Cup");

    auto open = KestroManager::openTournaments(validTournament);
    ASSERT_EQ(open.size(), 1u);
    web.fault = Fault::None;
    kestro().JoinTournament(open.front(), {});
    wait(1);
    EXPECT_EQ(web.countRequests("/api/v1/tournaments/..%2Fx%3Fy/_join?"), 1u) << "the id is encoded";
}

TEST(PartnerAddress, MustBeEncryptedOrLocal) {
    for (auto* safe : {"http://127.0.0.1:7430", "https://partner.example"})
        EXPECT_TRUE(isSafeForSecrets(safe)) << safe;
    for (auto* unsafe : {"", "partner.example", "http://partner.example", "http://127.0.0.1.partner.example",
                         "http://127.0.0.1:7430@partner.example"})
        EXPECT_FALSE(isSafeForSecrets(unsafe)) << unsafe;
}

// --- Data that is sent to the partner company

TEST_F(PartnerTest, OnlyPublicTwoPlayerMatchesCount) {
    app().make<ServerClock>(utc); // `EndedMatch` sets the device's clock, so the server's clock is fixed
    joinTournament();
    const struct {
        EndedMatch match;
        int totalMatches, totalWins; ///< that the company has counted after this match
    } cases[] = {{{.won = true}, 1, 1},
                 {{.won = false}, 2, 1},
                 {{.fourSeats = true}, 2, 1},
                 {{.isPrivate = true}, 2, 1}};
    for (auto& c : cases) {
        c.match.open();
        wait(1);
        EXPECT_EQ(playerAtPartner().matches, c.totalMatches);
        EXPECT_EQ(playerAtPartner().wins, c.totalWins);
    }
}

TEST_F(PartnerTest, ScoresAndEventsHaveThePartnersFormat) {
    auto& lobby = acceptTerms();
    kestro().SubmitScore(HasWon); // the player hasn't joined a tournament, so nothing is sent
    press(lobby._walletToggle);
    press(lobby._walletToggle);
    press(lobby._leaderBoardBtn);
    press(lobby.cards[0]._joinBtn);
    press(openScreen<KestroInfoPopup>().closeBtn);
    onlineStats().level = 7;
    kestro().SubmitScore(HasWon);
    wait(1);

    // Only the first press on the wallet's tab sends an event. Its id is "a wallet/b&c", and its time begins
    // with "01/01/2026 00:00:".
    EXPECT_EQ(web.countRequests("eventId=a%20wallet%2Fb%26c&timestamp=01%2F01%2F2026%2000%3A00%3A"), 1u);
    EXPECT_EQ(web.countRequests("/api/v1/eventing"), 1u) << "one score";
    EXPECT_THAT(
        web.requests.back(),
        HasSubstr(R"( {"timestamp":0,"metadata":{"playerId":")" + hub().getCurrentUserId() +
                  R"(","tournamentId":"t0","gameId":"carrom","matchId":null,"lobbyId":null,"level":7,)"
                  R"("areaCode":0,"difficulty":0},"payload":{"achievement":null,"levelup":null,)"
                  R"("score":{"value":1},"progress":null,"matchResult":null,"matchJoined":null,)"
                  R"("tournamentJoined":null,"lobbyJoined":null}})"));
}

TEST_F(PartnerTest, TimesAreParsedWithTheirTimeZones) {
    constexpr int64_t NewYear2026 = 1767225600000; // 2026-01-01 00:00:00 in UTC
    const struct {
        const char* text;
        std::optional<int64_t> time;
    } cases[] = {
        {"2026-01-01T00:00:00Z", NewYear2026},
        {"2026-01-01T05:30:00.123+05:30", NewYear2026},
        {"2025-12-31T16:00:00-0800", NewYear2026},
        {"2026-01-01 00:00:00", NewYear2026},
        {"2026-01-01", {}},
        {"2026-02-30T00:00:00Z", {}},
        {"2026-01-01T00:00:00 tomorrow", {}},
    };
    for (auto& c : cases) EXPECT_EQ(parseIsoTime(c.text), c.time) << c.text;
    EXPECT_EQ(storedTime(NewYear2026 + Span::Hour + Span::Minute + 1000), "01/01/2026 01:01:01");
}

} // namespace
