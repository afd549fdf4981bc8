#include "competition/partner/KestroTime.h"
#include "competition/partner/PartnerWorld.h"
#include "records/MultiplayerStats_Node.h"
#include "rooms/result/EndedMatch.h"
#include "shared/Url.h"
#include "time/Spans.h"

#include <fstream>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

using Mood = PartnerWeb::Mood;

struct PartnerTest : PartnerWorld {};

TEST_F(PartnerTest, NothingIsSentBeforeTheTermsAreAccepted) {
    visit();
    EXPECT_TRUE(icon().glint);
    utc += 2 * Span::Hour; // after two hours, the app would request the data of a joined player again
    visit();
    press(icon());
    auto& popup = openScreen<KestroJoinPopup>();
    EXPECT_FALSE(popup._button.press());
    press(popup.infoBtn);
    press(openScreen<KestroInfoPopup>().closeBtn);
    for (int times = 0; times < 2; ++times) popup._checkBox.press();
    EXPECT_FALSE(popup._button.press());
    kestro().KestroJoin();
    kestro().GetWalletData({});
    wait(1);
    EXPECT_THAT(web.requests, IsEmpty());
    popup._checkBox.press();
    press(popup._button, 3);
    EXPECT_EQ(openScreen<KestroJoinRoomUI>()._walletAmount.text(), "500");
}

TEST_F(PartnerTest, PlayerJoinsAndWinsATournament) {
    using enum TournamentCard::CardTypeEnum;
    auto& lobby = joinPartner();
    ASSERT_EQ(lobby.cards.size(), 2u);
    EXPECT_EQ(lobby.cards[0]._cardType, LIVE);
    EXPECT_EQ(lobby.cards[1]._cardType, COMING_SOON);
    EXPECT_FALSE(lobby.cards[1]._joinBtn.shown());
    press(lobby.cards[0]._joinBtn);
    EXPECT_EQ(balanceThere(), 400);
    press(openScreen<KestroInfoPopup>().closeBtn);
    EXPECT_EQ(lobby._walletAmount.text(), "400");
    EXPECT_EQ(lobby.leaderBoard.leaders.rows.size(), 12u);

    for (bool hasWon : {true, true, true, true, false}) kestro().SubmitScore(hasWon);
    wait(301); // the lobby opens home when the tournament is over
    EXPECT_EQ(partner.player(hub().getCurrentUserId())->points.at(0), 4);
    auto& result = openScreen<KestroWinLossPopup>();
    EXPECT_EQ(result._rankText.text(), "Rank: 1");
    EXPECT_EQ(result.reward.text(), "+600");
    EXPECT_TRUE(result.leaders.topWinnerDatas[0].isOwn);
    press(result.viewBtn);
    auto& places = openScreen<KestroLastWeekResultPopup>().leaders;
    EXPECT_EQ(places.topWinnerDatas[0].coins.text(), "4.00");
    EXPECT_EQ(places.topWinnerDatas[0].gems.text(), "600");
    EXPECT_EQ(places.rows[0].rank, 4);
    EXPECT_EQ(balanceThere(), 1000);
    back();
    back();
    visit();
    EXPECT_FALSE(findScreen<KestroWinLossPopup>());
    Replies<std::optional<KestroLeaderBoardResponse>> byDate;
    kestro().GetLastWeekResult(Prefs::KestroTournamentStartTime, Prefs::KestroTournamentEndTime, byDate);
    press(icon());
    EXPECT_EQ(Leaders::ownRank(*byDate.last()), 1);
    auto& next = openScreen<KestroJoinRoomUI>();
    ASSERT_EQ(next.cards.size(), 2u);
    press(next.cards[0]._joinBtn);
    EXPECT_EQ(next.leaderBoard._lastWeekRank.text(), "Rank: 1");
}

TEST_F(PartnerTest, HomeOffersTheFirstOpenTournament) {
    joinPartner();
    wait(10); // minimum time between the popups of two visits to home
    auto cup = [](const char* id, const std::string& year) {
        return recordText(KestroTournamentDataList{.tournament_uid = id,
                                                   .game_uid = "carrom",
                                                   .buy_in_price = 100,
                                                   .starts_at_timestamp = year + "-01-01T00:00:00Z",
                                                   .ends_at_timestamp = year + "-01-02T00:00:00Z"});
    };
    Prefs::KestroActiveTournamentList = "[" + cup("over", "2020") + "," + cup("t1", "2098") + "]";
    visit();
    auto& offer = openScreen<KestroTournamentJoinPopup>();
    Prefs::KestroWalletBalance = 99;
    press(offer.card[0]._joinBtn);
    EXPECT_THAT(said, testing::Contains("Not_enough_coins_FirebaseHelper"));
    Prefs::KestroWalletBalance = 100;
    press(offer.card[0]._joinBtn, 3);
    EXPECT_TRUE(openScreen<KestroJoinRoomUI>().isInTournament);
    EXPECT_EQ(balanceThere(), 400);
}

TEST_F(PartnerTest, AccountOfAnOlderVersionStaysLinked) {
    auto& device = guest(true);
    join(device);
    {
        Game::In here(device);
        joinPartner();
        Prefs::KestroLastTournamentId = "t7";
        Prefs::HasAcceptedKestroTerms = false;
        Prefs::KestroPlayer = "";
    }
    restart(device);
    join(device);
    signIn(device);
    Game::In here(device);
    EXPECT_EQ(Prefs::KestroLastTournamentId.get(), "t7");
    EXPECT_NE(Prefs::KestroWalletAddress.get(), "");
    joinPartner(); // shows the partner company's terms again
    EXPECT_EQ(Prefs::KestroLastTournamentId.get(), "t7");
}

// --- Network errors, several devices, several accounts

struct TournamentFee : PartnerWorld, testing::WithParamInterface<Mood> {};

TEST_P(TournamentFee, IsChargedOnceDespiteNetworkErrors) {
    auto& lobby = joinPartner();
    said.clear();
    web.mood = GetParam();
    press(lobby.cards[0]._joinBtn, 3);
    bool hasArrived = GetParam() != Mood::Down;
    EXPECT_EQ(lobby.isInTournament, hasArrived);
    EXPECT_EQ(said.size(), hasArrived ? 0u : 1u);
    web.mood = Mood::Good;
    if (!hasArrived) press(lobby.cards[0]._joinBtn, 3);
    EXPECT_TRUE(lobby.isInTournament);
    EXPECT_EQ(balanceThere(), 400);
    EXPECT_EQ(web.count("/_join"), 1u);
}
INSTANTIATE_TEST_SUITE_P(All, TournamentFee, testing::Values(Mood::Down, Mood::Lost, Mood::Fallen));

TEST_F(PartnerTest, SecondTapOnJoinIsNotCharged) {
    auto& lobby = joinPartner();
    web.delay = 2;
    EXPECT_TRUE(lobby.cards[0]._joinBtn.press());
    EXPECT_FALSE(lobby.cards[0]._joinBtn.press());
    kestro().JoinTournament(KestroManager::openTournaments(Prefs::KestroActiveTournamentList).front(), {});
    wait(10);
    EXPECT_EQ(web.count("/_join"), 1u);
}

TEST_F(PartnerTest, SecondDeviceLoadsTheJoinedTournament) {
    signedInPlayer(Asha);
    for (int device = 0; device < 2; ++device) {
        auto& its = guest();
        join(its);
        Game::In here(its);
        logIn(Asha);
        choose(true);
        auto& lobby = joinPartner();
        EXPECT_EQ(lobby.isInTournament, device == 1);
        if (!lobby.isInTournament) press(lobby.cards[0]._joinBtn);
        EXPECT_EQ(balanceThere(), 400);
    }
}

TEST_F(PartnerTest, TournamentIsJoinedIfTheGameIsKilledMeanwhile) {
    auto& device = guest(true);
    auto& way = join(device);
    {
        Game::In here(device);
        auto& lobby = joinPartner();
        way.delay = 0.5;
        press(lobby.cards[0]._joinBtn, 0.8); // the company has charged the fee, but its answer hasn't arrived
        EXPECT_EQ(balanceThere(), 400);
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
    EXPECT_EQ(balanceThere(), 400);
}

TEST_F(PartnerTest, ExpiredTokenIsRenewedOnce) {
    joinPartner();
    Prefs::KestroAccessToken = "\"old\"";
    EXPECT_EQ(openLobby().cards.size(), 2u);
    web.mood = Mood::Garbled;
    web.garbage = R"({"token":"old","wallet_address":"w"})";
    web.requests.clear();
    openLobby();
    wait(50);
    EXPECT_LT(web.requests.size(), 20u);
}

TEST_F(PartnerTest, AnExpiredTokenLosesNeitherScoreNorResult) {
    press(joinPartner().cards[0]._joinBtn);
    for (int matches = 0; matches < 2; ++matches) {
        Prefs::KestroAccessToken = "\"old\"";
        kestro().SubmitScore(true);
        wait(70);
    }
    EXPECT_EQ(partner.player(hub().getCurrentUserId())->wins, 2);
    Prefs::KestroAccessToken = "\"old\"";
    wait(170);
    EXPECT_TRUE(openScreen<KestroWinLossPopup>().leaders.shown());
}

TEST_F(PartnerTest, ResultIsShownAfterARetry) {
    press(joinPartner().cards[0]._joinBtn);
    web.mood = Mood::Garbled;
    web.garbage = "<html>";
    wait(300);
    press(openScreen<KestroWinLossPopup>().closeBtn);
    press(icon());
    web.mood = Mood::Good;
    web.delay = 3;
    press(openScreen<KestroWinLossPopup>().note.retry, 0);
    web.delay = 0.1; // meanwhile, the player joins the next tournament, as they could on another device
    kestro().JoinTournament({.tournament_uid = "t1",
                             .game_uid = "g",
                             .buy_in_price = 100,
                             .ends_at_timestamp = "2099-01-01T00:00:00Z"},
                            {});
    wait(4);
    EXPECT_TRUE(openScreen<KestroWinLossPopup>().leaders.shown());
    EXPECT_TRUE(Prefs::UserHasJoinedKestroTournamentId);
    EXPECT_FALSE(Prefs::KestroResultPopupShown);
    EXPECT_EQ(Prefs::KestroLastTournamentId.get(), "t0");
}

TEST_F(PartnerTest, LobbyOpensEvenIfTheResultNeverArrives) {
    press(joinPartner().cards[0]._joinBtn);
    web.mood = Mood::Down;
    wait(300);
    press(openScreen<KestroWinLossPopup>().closeBtn);
    utc += 2 * Span::Day;
    press(icon());
    press(openScreen<KestroWinLossPopup>().closeBtn);
    press(icon());
    EXPECT_TRUE(findScreen<KestroJoinRoomUI>());
}

TEST_F(PartnerTest, PartnerDataIsClearedForAnotherAccount) {
    signedInPlayer(Ravi);
    press(joinPartner().cards[0]._joinBtn);
    auto before = hub().getCurrentUserId();
    web.delay = 5;
    kestro().KestroJoin(); // the answers arrive after the player has signed out
    visit();
    logIn(Ravi);
    choose(true);
    ASSERT_NE(hub().getCurrentUserId(), before);
    auto sent = web.requests.size();
    wait(40);
    EXPECT_EQ(web.requests.size(), sent);
    for (auto* text : {&Prefs::KestroAccessToken, &Prefs::KestroWalletAddress,
                       &Prefs::KestroCurrentTournamentId, &Prefs::KestroTournamentEndTime})
        EXPECT_EQ(text->get(), "");
    EXPECT_FALSE(Prefs::UserHasJoinedKestroTournamentId);
}

TEST_F(PartnerTest, WrongDeviceClockDoesNotEndATournament) {
    auto& clock = app().make<ServerClock>(utc);
    press(joinPartner().cards[0]._joinBtn);
    clock.ahead = Span::Day;
    utc += Span::Day; // only the device's clock is a day ahead
    visit();
    EXPECT_FALSE(findScreen<KestroWinLossPopup>());
    EXPECT_TRUE(openLobby().isInTournament);
}

// --- Secrets, and invalid answers of the partner company

TEST_F(PartnerTest, TokenAndWalletAreStoredOnlyWithTheSecrets) {
    auto& device = guest(true);
    auto& way = join(device);
    Game::In here(device);
    auto& lobby = joinPartner();
    way.mood = Mood::Fallen;
    press(lobby.cards[0]._joinBtn);
    way.mood = Mood::Down;
    kestro().SubmitScore(true);
    wait(3);
    auto written = [&](const char* file) {
        std::ifstream stream(std::filesystem::path(device.folder) / file);
        return std::string(std::istreambuf_iterator<char>(stream), {});
    };
    auto token = Prefs::KestroAccessToken.get().substr(1, 32);
    auto wallet = "wallet-of-" + hub().getCurrentUserId();
    for (auto& secret : {token, wallet}) {
        EXPECT_THAT(written("secrets.json"), HasSubstr(secret));
        EXPECT_THAT(written("preferences.json"), Not(HasSubstr(secret)));
        EXPECT_THAT(testing::PrintToString(device.log), Not(HasSubstr(secret)));
    }
}

TEST_F(PartnerTest, InvalidAnswersOfThePartnerAreHandled) {
    joinPartner();
    web.mood = Mood::Garbled;
    auto tournament = [](const char* fee, const char* end) {
        return std::string(
                   R"([{"tournament_uid":"../x?y","game_uid":"g","title":"<b>\u202eCup","buy_in_price":)") +
               fee + R"(,"starts_at_timestamp":"2020-01-01T00:00:00Z","ends_at_timestamp":")" + end + "\"}]";
    };
    const std::pair<std::string, size_t> cases[] = {
        {"", 0},
        {"null", 0},
        {"[]", 0},
        {"{}", 0},
        {"<html>", 0},
        {"[null,1,[],{}]", 0},
        {std::string(5000, '['), 0},
        {R"([{"name":5,"value":1e300,"type":{},"amountWon":-1e300}])", 0},
        {tournament("-100", "2099-01-01T00:00:00Z"), 0}, // a negative fee would pay the player
        {tournament("1e99", "2099-01-01T00:00:00Z"), 0},
        {tournament("100", "soon"), 0},
        {tournament("100", "2099-01-01T00:00:00Z"), 1},
    };
    for (auto& [body, cards] : cases) {
        SCOPED_TRACE(body.substr(0, 200));
        web.garbage = body;
        auto& lobby = openLobby();
        for (auto* tab : {&lobby._profileToggle, &lobby._walletToggle, &lobby._leaderBoardBtn})
            press(*tab, 1);
        press(lobby.lastBtn);
        EXPECT_EQ(lobby.cards.size(), cards);
        EXPECT_FALSE(lobby.note.loading.shown());
        EXPECT_EQ(lobby.note.message.shown(), cards == 0);
    }
    EXPECT_EQ(openScreen<KestroJoinRoomUI>().cards[0].title.text(), "<b>Cup");
    auto open = KestroManager::openTournaments(cases[std::size(cases) - 1].first);
    ASSERT_EQ(open.size(), 1u);
    web.mood = Mood::Good;
    kestro().JoinTournament(open.front(), {});
    wait(1);
    EXPECT_EQ(web.count("/api/v1/tournaments/..%2Fx%3Fy/_join?"), 1u);
}

TEST(PartnerAddress, MustBeEncryptedOrLocal) {
    const std::pair<const char*, bool> addresses[] = {{"", false},
                                                      {"partner.example", false},
                                                      {"http://partner.example", false},
                                                      {"http://127.0.0.1.partner.example", false},
                                                      {"http://127.0.0.1:7430@partner.example", false},
                                                      {"http://127.0.0.1:7430", true},
                                                      {"https://partner.example", true}};
    for (auto& [address, isSafe] : addresses) EXPECT_EQ(isSafeForSecrets(address), isSafe) << address;
}

// --- Data that is sent to the partner company

TEST_F(PartnerTest, OnlyPublicTwoPlayerMatchesCount) {
    app().make<ServerClock>(utc); // `EndedMatch` sets the device's clock, so the server's clock is fixed
    press(joinPartner().cards[0]._joinBtn);
    const std::tuple<EndedMatch, int, int> cases[] = {{{.won = true}, 1, 1},
                                                      {{.won = false}, 2, 1},
                                                      {{.fourSeats = true}, 2, 1},
                                                      {{.isPrivate = true}, 2, 1}};
    for (auto& [match, matches, wins] : cases) {
        match.open();
        wait(1);
        auto* known = partner.player(hub().getCurrentUserId());
        EXPECT_EQ(known->matches, matches);
        EXPECT_EQ(known->wins, wins);
    }
}

TEST_F(PartnerTest, ScoresAndEventsHaveThePartnersFormat) {
    auto& lobby = joinPartner();
    kestro().SubmitScore(true); // the player hasn't joined a tournament, so nothing is sent
    press(lobby._walletToggle);
    press(lobby._walletToggle);
    press(lobby._leaderBoardBtn);
    press(lobby.cards[0]._joinBtn);
    press(openScreen<KestroInfoPopup>().closeBtn);
    onlineStats().level = 7;
    kestro().SubmitScore(true);
    wait(1);
    EXPECT_EQ(web.count("eventId=a%20wallet%2Fb%26c&timestamp=01%2F01%2F2026%2000%3A00%3A"), 1u);
    EXPECT_EQ(web.count("/api/v1/eventing"), 1u);
    EXPECT_THAT(
        web.requests.back(),
        HasSubstr(R"( {"timestamp":0,"metadata":{"playerId":")" + hub().getCurrentUserId() +
                  R"(","tournamentId":"t0","gameId":"carrom","matchId":null,"lobbyId":null,"level":7,)"
                  R"("areaCode":0,"difficulty":0},"payload":{"achievement":null,"levelup":null,)"
                  R"("score":{"value":1},"progress":null,"matchResult":null,"matchJoined":null,)"
                  R"("tournamentJoined":null,"lobbyJoined":null}})"));
}

TEST_F(PartnerTest, TimesAreParsedWithTheirTimeZones) {
    const std::pair<const char*, std::optional<int64_t>> moments[] = {
        {"2026-01-01T00:00:00Z", 1767225600000},
        {"2026-01-01T05:30:00.123+05:30", 1767225600000},
        {"2025-12-31T16:00:00-0800", 1767225600000},
        {"2026-01-01 00:00:00", 1767225600000},
        {"2026-01-01", {}},
        {"2026-02-30T00:00:00Z", {}},
        {"2026-01-01T00:00:00 tomorrow", {}},
    };
    for (auto& [text, instant] : moments) EXPECT_EQ(parseIsoTime(text), instant) << text;
    EXPECT_EQ(storedTime(1767225600000 + 3'661'000), "01/01/2026 01:01:01");
}

} // namespace
