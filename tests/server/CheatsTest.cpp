#include "records/AuthUser.h"
#include "records/GameTypes.h"
#include "records/Invitation.h"
#include "records/PushMessage.h"
#include "server/Players.h"
#include "server/account/Accounts.h"
#include "server/match/Matches.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/MatchesData.h"
#include "server/records/Function.h"
#include "server/requests/Functions.h"
#include "server/requests/Plain.h"

namespace {

/// Tests what players can gain with scripts and second accounts.
struct CheatsTest : Players {
    static constexpr int India = 5, London = 9, Dearest = 15; ///< bets of 2,500, 20,000 and 500,000 coins

    void begin(Player& first, Player& second, int bet, bool isPrivate = false, int shots = 0) {
        server->change([&](Change& change) {
            Matches::create(change, {.seats = 2, .betId = bet, .isPrivate = isPrivate},
                            {{.uid = first.uid, .shots = shots}, {.uid = second.uid}});
        });
        for (auto* one : {&first, &second}) takeSeat(*one);
        for (auto* one : {&first, &second}) EXPECT_TRUE(join(*one));
    }
    /// Plays a match in which the loser leaves before their first shot. The winner has made `shots` shots by
    /// then. Returns the result.
    Json loseTo(Player& winner, Player& loser, int bet, bool isPrivate = false, int shots = 0) {
        begin(winner, loser, bet, isPrivate, shots);
        EXPECT_TRUE(write(loser, "P/T/" + loser.key, 1));
        EXPECT_EQ(serverValue(at(winner, "s")), 4);
        return serverValue(at(winner, "O/W"));
    }
    void give(const Player& who, int64_t coins) { setServerValue("default/Y/" + who.uid + "/m/c", coins); }
    MultiplayerStats_Node stats(const Player& who) {
        return read<MultiplayerStats_Node>("default/Y/" + who.uid + "/m");
    }
    /// Sends a request to the server's relay for push messages. The request contains the push notification
    /// token of the receiver, as requests from the game do.
    Json relay(Player& who, const char* path, const Player& to, Json request) {
        setServerValue("documents/T/" + to.uid + "/t", "token");
        request.update({{"freindUid", to.uid}, {"token", "token"}});
        Game::In in(*who.game);
        Replies<HttpResponse> reply;
        cloud().send({.url = "server:/CarromNotification/" + std::string(path),
                      .method = "POST",
                      .body = request.dump()},
                     reply);
        auto body = waitForReply(reply).body; // empty if the request was rejected
        return body.empty() ? Json::object() : Json::parse(body);
    }
};

/// Describes how a match between two accounts ends.
struct End {
    int shots = 3; ///< of each player
    bool isLeft = false, isPrivate = false;
};

struct EveningsTest : CheatsTest {
    EveningsTest() { frame(); }

    std::string account() {
        std::string uid;
        server->change([&](Change& change) { uid = Accounts::signInAsGuest(change, {}).uid; });
        return uid;
    }
    int64_t of(const std::string& uid, const char* what) {
        auto value = serverValue("default/Y/" + uid + what);
        return value.is_null() ? 0 : value.get<int64_t>();
    }
    /// Plays a match that `uid` wins against `loser`. Returns how many coins the winner has gained.
    int64_t beat(const std::string& loser, const std::string& uid, int bet, const End& end) {
        auto before = of(uid, "/m/c");
        server->change([&](Change& change) {
            Matches::create(change, {.seats = 2, .betId = bet, .isPrivate = end.isPrivate},
                            {{.uid = uid, .shots = end.shots}, {.uid = loser, .shots = end.shots}});
            auto node = Match::nodeOf(change.read<std::string>(Matches::statusOf(uid) / "id"));
            for (auto& [key, who] : {std::pair("i", uid), {"j", loser}})
                Matches::join({change, {who}, node / Match::Node::JOIN, {{key, who}}});
            if (end.isLeft) return Matches::leave({change, {loser}, node / "P" / "T" / "j", 1});
            Match match(change, node);
            match.data.shot = {.board = match.turn, .winner = 0};
            Matches::finish(match, match.turn, 0);
        });
        last = of(loser, "/m/c");
        return of(uid, "/m/c") - before;
    }
    /// Wins this many matches, each against a new account that has only the coins for the fee. Returns the
    /// coins gained.
    int64_t win(const std::string& uid, int matches, int bet, const End& end) {
        int64_t won = 0;
        for (; matches > 0; --matches) {
            auto loser = account();
            setServerValue("default/Y/" + loser + "/m/c", findBet(data->bets, bet)->fee);
            won += beat(loser, uid, bet, end);
        }
        return won;
    }
    void sleep() {
        utc += 86'400'000;
        frame();
    }
    int64_t last = 0; ///< coins that the last loser has after the match
};

TEST_F(EveningsTest, OnlyAWinnerWhoStaysIsPaid) {
    const std::pair<const char*, End> cases[] = {{"at the board", {}},
                                                 {"they leave at once", {0, true}},
                                                 {"they leave after some shots", {3, true}},
                                                 {"as friends", {.isPrivate = true}},
                                                 {"as friends who leave", {0, true, true}}};
    for (auto& [what, end] : cases) {
        auto player = account();
        EXPECT_EQ(win(player, 50, London, end), 50 * 16'000) << what;
        EXPECT_EQ(last, 0) << what;
    }
}

TEST_F(EveningsTest, DailyWinningsAreLimited) {
    auto collector = account(), second = account();
    EXPECT_EQ(win(collector, 200, London, {0, true}), 187 * 16'000);
    EXPECT_EQ(last, 0);
    EXPECT_EQ(win(collector, 1, London, {.isPrivate = true}), 0);
    EXPECT_EQ(last, 20'000) << "the loser keeps the fee if the winner gets nothing";
    for (int day = 2; day < 5; ++day) {
        sleep();
        EXPECT_EQ(win(collector, 9, Dearest, {.isPrivate = true}), 7 * 400'000) << "on day " << day;
    }
    for (int match = 0; match < 7; ++match) beat(collector, second, Dearest, {.isPrivate = true});
    EXPECT_EQ(win(second, 1, Dearest, {.isPrivate = true}), 0);
    EXPECT_EQ(win(collector, 20, Dearest, {.isPrivate = true}), 9 * 400'000)
        << "coins that were lost again can be won once more";
}

TEST_F(EveningsTest, TwoFriendsCanWinAllCoinsFromEachOther) {
    for (int64_t has : {2'000'000, 20'000'000}) {
        auto one = account(), other = account();
        for (auto& uid : {one, other}) setServerValue("default/Y/" + uid + "/m/c", has);
        for (int turns = 0; turns < 3; ++turns, std::swap(one, other)) do
                EXPECT_EQ(beat(other, one, Dearest, {.isPrivate = true}), 400'000) << has;
            while (last >= 2 * 500'000 && !HasFailure()); // the loser needs the fee to win the coins back
    }
}

TEST_F(EveningsTest, FriendsLoseNoCoinsThatNoWinnerGets) {
    data->matches->wonCoins = 40'000;
    std::array<std::string, 4> all{account(), account(), account(), account()};
    win(all[0], 2, London, {});
    for (auto& uid : all) setServerValue("default/Y/" + uid + "/m/c", 20'000);
    server->change([&](Change& change) {
        Matches::create(change, {.seats = 4, .betId = London, .isPrivate = true},
                        {{all[0]}, {all[1]}, {all[2]}, {all[3]}});
        auto node = Match::nodeOf(change.read<std::string>(Matches::statusOf(all[0]) / "id"));
        for (size_t i = 0; auto* key : {"i", "j", "k", "m"})
            Matches::join({change, {all[i]}, node / Match::Node::JOIN, {{key, all[i]}}}), ++i;
        Match match(change, node);
        Matches::finish(match, match.turn, 0);
    });
    const int64_t have[] = {20'000, 20'000, 36'000, 0};
    for (size_t i = 0; i < 4; ++i) EXPECT_EQ(of(all[i], "/m/c"), have[i]) << i;
}

TEST_F(EveningsTest, AddressWithManyNewAccountsGetsFewerCoins) {
    auto come = [&](const std::string& address) {
        std::string uid;
        server->change([&](Change& change) { uid = Accounts::signInAsGuest(change, {{}, address}).uid; });
        return of(uid, "/m/c");
    };
    auto& log = shelf->logs["newcomers"];
    for (int guests = 0; guests < 200; ++guests) EXPECT_EQ(come("192.0.2.3"), 25'000);
    EXPECT_TRUE(log.empty());
    for (int guests = 0; guests < 5; ++guests)
        EXPECT_EQ(come("192.0.2.3"), 2'500) << "for a match in the cheapest city";
    EXPECT_EQ(come("192.0.2.1"), 25'000);
    EXPECT_THAT(log, testing::ElementsAre(testing::HasSubstr("192.0.2.3"))) << "once an hour";
    sleep();
    EXPECT_EQ(come("192.0.2.3"), 25'000);
}

TEST_F(CheatsTest, NewGuestsOfOneAddressShareOneRateLimit) {
    auto asked = player().uid, known = player().uid;
    setServerValue("default/Y/" + known + "/m/l", 2);
    auto link = Json{{"link", Invitation{"12345678", 4}.link("https://links.example")}}.dump();
    const std::function<void(Change&, const Caller&)> acts[] = {
        [&](auto& change, auto& caller) {
            findFunction("addNotications")(change, caller, {{"rUid", asked}});
        },
        [&](auto& change, auto& caller) {
            answerPlain(change, caller, {true, "/links", "", link});
        },
    };
    for (auto& act : acts) {
        auto isDone = [&](std::string uid = "") {
            bool isDone = false;
            server->change([&](Change& change) {
                Caller caller{uid, "192.0.2.1"};
                if (uid.empty()) caller.uid = Accounts::signInAsGuest(change, caller).uid;
                isDone = change.attempt([&] { act(change, caller); });
            });
            return isDone;
        };
        int done = 0;
        for (int guests = 0; guests < 50; ++guests) done += isDone();
        EXPECT_EQ(done, 10);
        EXPECT_TRUE(isDone(known));
        wait(1);
        EXPECT_TRUE(isDone()) << "the rate limit recovers quickly";
    }
}

TEST_F(CheatsTest, ResultNamesOnlyThePrizeThatIsPaid) {
    auto collector = player();
    give(collector, 20'000);
    data->matches->wonCoins = 40'000;
    for (int64_t gain : {16'000, 16'000, 0}) {
        auto guest = player();
        give(guest, 20'000);
        auto before = coins(collector);
        EXPECT_EQ(loseTo(collector, guest, London)["c1"], gain ? 36'000 : 0);
        EXPECT_EQ(coins(collector) - before, gain);
    }
}

TEST_F(CheatsTest, OnlyOfferedBetsCanBePlayed) {
    auto rich = player();
    give(rich, 10'000'000);
    for (int seats : {2, 4}) {
        for (int bet : {1, 11, 17}) EXPECT_TRUE(search(rich, seats, bet).is_string()) << bet;
        EXPECT_EQ(search(rich, seats, London)["s"], true);
    }
}

TEST_F(CheatsTest, WinWithTooFewShotsBringsOnlyCoins) {
    auto winner = player(), loser = player();
    setServerValue("default/Y/" + loser.uid + "/m/s", 7);
    auto before = stats(winner);
    EXPECT_FALSE(loseTo(winner, loser, India, false, 2).contains("chest"));
    before.totalCoins += 2000;
    before.totalWinAmount += 4500;
    before.totalPlayed = before.totalWon = before.streak = before.bestStreak = 1;
    EXPECT_EQ(stats(winner), before);
    EXPECT_EQ(stats(loser).streak, 0) << "leaving must end the loser's streak";
    for (auto* level : {"2", "3"}) data->configured->XpMap[level] = *data->matches->xp.find("win") / 2;
    EXPECT_TRUE(loseTo(winner, loser, India, false, 3).contains("chest"));
    EXPECT_EQ(stats(winner).totalWon, 2);
    EXPECT_EQ(stats(winner).level, 3) << "the experience is exactly enough for two levels";
    EXPECT_EQ(stats(loser).xp, 0);
}

TEST_F(CheatsTest, GiftsAndEmojisMustBePaidFor) {
    auto i = player(), j = player();
    begin(i, j, Small);
    auto gift = [&](const char* what) { return write(i, "Gi/p1", what); };
    EXPECT_FALSE(gift("p2#0#c3"));
    call(i, "giftCoinsDeduction", {{"giftId", "c3"}, {"no", 2}});
    EXPECT_FALSE(gift("p2#0#c1"));
    EXPECT_TRUE(gift("p2#0#c3") && gift("p2#0#c3~"));
    EXPECT_FALSE(gift("p2#0#c3"));

    EXPECT_TRUE(write(i, "C/i", "30-1-i")) << "words are free";
    EXPECT_FALSE(write(i, "C/i", "31-2-i"));
    call(i, "Emoji_sendFun", {{"i", "c1"}, {"go", 0}, {"gameId", "1/" + i.match}});
    EXPECT_TRUE(write(i, "C/i", "31-2-i"));
    EXPECT_FALSE(write(i, "C/i", "31-3-i"));
}

TEST_F(CheatsTest, EachPlayerHasAMessageLimitOfTheirOwn) {
    auto i = player(), j = player();
    begin(i, j, Small);
    auto say = [&](Player& who, int number, const std::string& text) {
        return write(who, "PC/" + std::to_string(number) + who.key, {{"s", who.key}, {"m", text}});
    };
    int said = 0;
    while (said < 300 && say(i, said, "x")) ++said;
    EXPECT_LE(said, 11) << "and then one message a second";
    for (wait(1.1); said < 300 && say(i, said, "x"); ++said) wait(1.1);
    EXPECT_EQ(said, 100);
    EXPECT_TRUE(say(j, 1, " let \u202Eme  speak "));
    EXPECT_EQ(serverValue(at(j, "PC/1j/m")), "let me speak");
    EXPECT_FALSE(say(j, 2, "\u3164 \u200B"));
}

TEST_F(CheatsTest, ManyGuestsDontPushAFriendsMessageOut) {
    auto receiver = player(), buddy = player();
    receiver.game->app.reset(); // a running game would remove the messages from its inbox
    setServerValue("default/Y/" + buddy.uid + "/m/x", 10);
    EXPECT_NE(relay(buddy, "FriendRequest", receiver, Json::object())["code"], 200)
        << "the two players aren't friends yet";
    setServerValue("buddy/B/" + receiver.uid + "/" + buddy.uid, utc);
    EXPECT_EQ(relay(buddy, "FriendRequest", receiver, Json::object())["code"], 200);
    for (int guests = 0; guests < 25; ++guests) {
        auto guest = player();
        wait(1);
        EXPECT_EQ(relay(guest, "Online", receiver, Json::object())["code"], 200);
        games.pop_back();
    }
    auto inbox = read<TextMap<PushMessage>>("push/I/" + receiver.uid);
    EXPECT_EQ(inbox.size(), 20u);
    EXPECT_EQ(std::ranges::count_if(inbox, [&](auto& one) { return one.second.sId == buddy.uid; }), 1);
}

} // namespace
