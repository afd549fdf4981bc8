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
#include "time/Spans.h"

namespace {

constexpr int London = 9, Dearest = 15; // bets
constexpr int64_t LondonFee = 20'000, DearestFee = 500'000;
/// What the winner gains: the prize without their own fee.
constexpr int64_t IndiaGain = 2'000, LondonGain = 16'000, DearestGain = 400'000;

/// Tests what players can gain with scripts and second accounts.
struct CheatsTest : Players {
    /// Starts a match in which the first player has already made some shots.
    void startMatch(Player& first, Player& second, int bet, int shotsOfFirst = 0) {
        server->change([&](Change& change) {
            Matches::create(change, {.seats = 2, .betId = bet},
                            {{.uid = first.uid, .shots = shotsOfFirst}, {.uid = second.uid}});
        });
        for (auto* one : {&first, &second}) takeSeat(*one);
        for (auto* one : {&first, &second}) EXPECT_TRUE(join(*one));
    }
    /// Plays a match in which the loser leaves before their first shot. The winner has made `shots` shots by
    /// then. Returns the result.
    Json playUntilLoserLeaves(Player& winner, Player& loser, int bet, int shots = 0) {
        startMatch(winner, loser, bet, shots);
        EXPECT_TRUE(leaveMatch(loser));
        EXPECT_EQ(matchState(winner), MatchIsOver);
        return serverValue(matchPath(winner, "O/W"));
    }
    /// Sends a push message to another player. The request contains the push token of the receiver, as
    /// requests from the game do. Returns the status code, or 0 if the request was rejected.
    int sendPushMessage(Player& sender, const std::string& type, const Player& receiver) {
        setServerValue("documents/T/" + receiver.uid + "/t", "token");
        Json request = {{"freindUid", receiver.uid}, {"token", "token"}};
        auto url = "CarromNotification/" + type;
        auto body = sendHttp(sender, {.url = url, .method = "POST", .body = request.dump()}).body;
        return body.empty() ? 0 : Json::parse(body)["code"].get<int>();
    }
};

/// How a match between two accounts ends.
struct Ending {
    int shots = 3; ///< of each player
    bool loserLeaves = false, isPrivate = false;
};

/// Plays many matches between accounts without games.
struct DailyWinningsTest : CheatsTest {
    DailyWinningsTest() { frame(); }

    /// Plays a match. Returns how many coins the winner has gained.
    int64_t playMatch(const std::string& winner, const std::string& loser, int bet, const Ending& ending) {
        auto before = coinsOnServer(winner);
        server->change([&](Change& change) {
            Matches::create(change, {.seats = 2, .betId = bet, .isPrivate = ending.isPrivate},
                            {{.uid = winner, .shots = ending.shots}, {.uid = loser, .shots = ending.shots}});
            auto node = Match::nodeOf(change.read<std::string>(Matches::statusOf(winner) / "id"));
            for (auto& [seat, uid] : {std::pair("i", winner), {"j", loser}})
                Matches::join({change, {uid}, node / Match::Node::JOIN, {{seat, uid}}});
            if (ending.loserLeaves) return Matches::leave({change, {loser}, node / "P" / "T" / "j", 1});
            Match match(change, node);
            match.data.shot = {.board = match.turn, .winner = 0};
            Matches::finish(match, match.turn, 0);
        });
        coinsOfLastLoser = coinsOnServer(loser);
        return coinsOnServer(winner) - before;
    }
    /// Wins this many matches, each against a new account that has only the coins for the fee. Returns the
    /// coins gained.
    int64_t winAgainstNewAccounts(const std::string& winner, int matches, int bet, const Ending& ending) {
        int64_t gained = 0;
        for (; matches > 0; --matches) {
            auto loser = newAccount();
            setCoinsOnServer(loser, findBet(data->bets, bet)->fee);
            gained += playMatch(winner, loser, bet, ending);
        }
        return gained;
    }
    int64_t coinsOfLastLoser = 0;
};

TEST_F(DailyWinningsTest, EachMatchPaysTheWinnerHoweverItEnds) {
    const std::pair<const char*, Ending> endings[] = {
        {"the last token is pocketed", {}},
        {"the loser leaves at once", {.shots = 0, .loserLeaves = true}},
        {"the loser leaves after some shots", {.loserLeaves = true}},
        {"a match of friends", {.isPrivate = true}},
        {"a friend leaves at once", {.shots = 0, .loserLeaves = true, .isPrivate = true}}};
    for (auto& [what, ending] : endings) { // each loser has only the coins for the fee
        EXPECT_EQ(winAgainstNewAccounts(newAccount(), 50, London, ending), 50 * LondonGain) << what;
        EXPECT_EQ(coinsOfLastLoser, 0) << what;
    }
}

// A player can gain 3,000,000 coins a day: the prizes, minus the fees that they have paid.
TEST_F(DailyWinningsTest, DailyWinningsAreLimited) {
    auto collector = newAccount(), second = newAccount();
    EXPECT_EQ(winAgainstNewAccounts(collector, 200, London, {.shots = 0, .loserLeaves = true}),
              187 * LondonGain)
        << "one more win would exceed the limit";
    EXPECT_EQ(coinsOfLastLoser, 0);
    EXPECT_EQ(winAgainstNewAccounts(collector, 1, London, {.isPrivate = true}), 0)
        << "a match of friends counts for the same limit";
    EXPECT_EQ(coinsOfLastLoser, LondonFee) << "the loser keeps the fee if the winner gets nothing";
    for (int day = 2; day < 5; ++day) {
        advanceClock(Span::Day);
        EXPECT_EQ(winAgainstNewAccounts(collector, 9, Dearest, {.isPrivate = true}), 7 * DearestGain)
            << "an eighth win would exceed the limit, on day " << day;
    }

    // A lost fee can be won again on the same day. `collector` has gained 2,800,000 coins today, and now
    // loses seven fees of 500,000.
    for (int match = 0; match < 7; ++match) playMatch(second, collector, Dearest, {.isPrivate = true});
    EXPECT_EQ(winAgainstNewAccounts(second, 1, Dearest, {.isPrivate = true}), 0)
        << "an eighth win would exceed the limit";
    EXPECT_EQ(winAgainstNewAccounts(collector, 20, Dearest, {.isPrivate = true}), 9 * DearestGain)
        << "3,700,000 coins were left until the limit";
}

// A player can win only 3,000,000 coins a day, because the losers may be accounts of the same player. This
// limit doesn't apply if the loser had more coins than that before today's matches.
TEST_F(DailyWinningsTest, TwoFriendsCanWinAllCoinsFromEachOther) {
    for (int64_t coins : {2'000'000, 20'000'000}) {
        auto winner = newAccount(), loser = newAccount();
        for (auto& uid : {winner, loser}) setCoinsOnServer(uid, coins);
        for (int turns = 0; turns < 3; ++turns) {
            bool canPlayAgain = true;
            while (canPlayAgain && !HasFailure()) {
                EXPECT_EQ(playMatch(winner, loser, Dearest, {.isPrivate = true}), DearestGain) << coins;
                canPlayAgain = coinsOfLastLoser >= 2 * DearestFee; // one fee is left to win the coins back
            }
            std::swap(winner, loser);
        }
    }
}

TEST_F(DailyWinningsTest, FriendsLoseNoCoinsThatNoWinnerGets) {
    data->matches->wonCoins = 2 * LondonGain + 1000; // the most that a player can gain in a day
    std::array<std::string, 4> friends{newAccount(), newAccount(), newAccount(), newAccount()};
    winAgainstNewAccounts(friends[0], 2, London, {}); // so this player can gain no more today
    for (auto& uid : friends) setCoinsOnServer(uid, LondonFee);

    // The first and the third player win a match of four.
    server->change([&](Change& change) {
        Matches::create(change, {.seats = 4, .betId = London, .isPrivate = true},
                        {{friends[0]}, {friends[1]}, {friends[2]}, {friends[3]}});
        auto node = Match::nodeOf(change.read<std::string>(Matches::statusOf(friends[0]) / "id"));
        for (size_t i = 0; auto* key : {"i", "j", "k", "m"}) // the keys with which the four players join
            Matches::join({change, {friends[i]}, node / Match::Node::JOIN, {{key, friends[i]}}}), ++i;
        Match match(change, node);
        constexpr int Winner = 0;
        Matches::finish(match, match.turn, Winner);
    });
    EXPECT_EQ(coinsOnServer(friends[0]), LondonFee) << "this winner gets only the fee back";
    EXPECT_EQ(coinsOnServer(friends[1]), LondonFee) << "so one loser gets the fee back, too";
    EXPECT_EQ(coinsOnServer(friends[2]), LondonFee + LondonGain);
    EXPECT_EQ(coinsOnServer(friends[3]), 0) << "the other winner has got this fee";
}

// At each address, 200 new accounts a day get the full start coins.
TEST_F(DailyWinningsTest, AddressWithManyNewAccountsGetsFewerCoins) {
    auto startCoinsAt = [&](const std::string& address) { return coinsOnServer(newAccount(address)); };
    auto& log = database->logs["newcomers"];
    for (int guests = 0; guests < 200; ++guests) EXPECT_EQ(startCoinsAt("192.0.2.3"), StartCoins);
    EXPECT_TRUE(log.empty());
    for (int guests = 0; guests < 5; ++guests)
        EXPECT_EQ(startCoinsAt("192.0.2.3"), 2'500) << "enough for a match in the cheapest city";
    EXPECT_EQ(startCoinsAt("192.0.2.1"), StartCoins) << "another address";
    EXPECT_THAT(log, testing::ElementsAre(testing::HasSubstr("192.0.2.3")))
        << "such an address is logged only once an hour";
    advanceClock(Span::Day);
    EXPECT_EQ(startCoinsAt("192.0.2.3"), StartCoins);
}

// Scripts can create many guests, so players without experience share their rate limits. One limit is for
// friend requests to the same player, and another for invitation links from the same IP address. Both allow
// ten at once, and then one a second.
TEST_F(CheatsTest, NewGuestsOfOneAddressShareOneRateLimit) {
    auto receiver = newPlayer().uid, experienced = newPlayer().uid;
    setServerValue("default/Y/" + experienced + "/m/l", 2); // the player's level
    auto link = Json{{"link", Invitation{"12345678", 4}.link("https://links.example")}}.dump();
    using Action = std::function<void(Change&, const Caller&)>;
    Action sendFriendRequest = [&](auto& change, auto& caller) {
        findFunction("addNotications")(change, caller, {{"rUid", receiver}});
    };
    Action createLink = [&](auto& change, auto& caller) {
        answerPlain(change, caller, {true, "/links", "", link});
    };
    for (auto& action : {sendFriendRequest, createLink}) {
        auto isAllowedFor = [&](const std::string& uid) {
            bool isAllowed = false;
            server->change([&](Change& change) {
                Caller caller{uid, "192.0.2.1"};
                if (uid.empty()) caller.uid = Accounts::signInAsGuest(change, caller).uid;
                isAllowed = change.attempt([&] { action(change, caller); });
            });
            return isAllowed;
        };
        auto isAllowedForNewGuest = [&] { return isAllowedFor(""); };
        int allowed = 0;
        for (int guests = 0; guests < 50; ++guests) allowed += isAllowedForNewGuest();
        EXPECT_EQ(allowed, 10);
        EXPECT_TRUE(isAllowedFor(experienced)) << "each player who has played has their own limit";
        wait(1);
        EXPECT_TRUE(isAllowedForNewGuest()) << "one a second";
    }
}

// A winner who has reached the daily limit gets only the fee back. The game must not show a prize then.
TEST_F(CheatsTest, ResultNamesOnlyThePrizeThatIsPaid) {
    auto collector = newPlayer();
    setCoins(collector, LondonFee);
    data->matches->wonCoins = 2 * LondonGain + 1000; // the limit for a day, enough for two wins
    for (int64_t gain : {LondonGain, LondonGain, int64_t(0)}) {
        auto guest = newPlayer();
        setCoins(guest, LondonFee);
        auto before = coins(collector);
        auto result = playUntilLoserLeaves(collector, guest, London);
        EXPECT_EQ(result["c1"], gain ? LondonFee + gain : 0) << "the prize that the game shows";
        EXPECT_EQ(coins(collector) - before, gain);
    }
}

// Each city has its own bet. A search for opponents accepts only these bets, but friends can play for any
// bet.
TEST_F(CheatsTest, SearchNeedsTheBetOfACity) {
    auto rich = newPlayer();
    setCoins(rich, 10'000'000);
    for (int seats : {2, 4}) {
        for (int betWithoutCity : {1, 11, 17})
            EXPECT_EQ(search(rich, {.seats = seats, .bet = betWithoutCity}), "no such bet") << betWithoutCity;
        EXPECT_EQ(search(rich, {.seats = seats, .bet = London})["s"], true);
    }
}

// Players must have made at least three shots to get experience and chests.
TEST_F(CheatsTest, WinWithTooFewShotsBringsOnlyCoins) {
    auto winner = newPlayer(), loser = newPlayer();
    setServerValue("default/Y/" + loser.uid + "/m/s", 7); // the loser's streak: seven wins in a row
    auto expected = stats(winner);
    EXPECT_FALSE(playUntilLoserLeaves(winner, loser, India, /*shots=*/2).contains("chest"));
    expected.totalCoins += IndiaGain;
    expected.totalWinAmount += findBet(data->bets, India)->prize();
    expected.totalPlayed = expected.totalWon = expected.streak = expected.bestStreak = 1;
    EXPECT_EQ(stats(winner), expected) << "no experience after two shots";
    EXPECT_EQ(stats(loser).streak, 0) << "leaving must end the loser's streak";

    // For each of the next two levels, a player needs half of the experience that a win brings.
    for (auto* level : {"2", "3"}) data->configured->XpMap[level] = *data->matches->xp.find("win") / 2;
    EXPECT_TRUE(playUntilLoserLeaves(winner, loser, India, /*shots=*/3).contains("chest"));
    EXPECT_EQ(stats(winner).totalWon, 2);
    EXPECT_EQ(stats(winner).level, 3) << "the experience is exactly enough for two levels";
    EXPECT_EQ(stats(loser).xp, 0) << "the loser has made no shot";
}

TEST_F(CheatsTest, GiftsAndEmojisMustBePaidFor) {
    auto sender = newPlayer(), receiver = newPlayer();
    startMatch(sender, receiver, SmallBet);
    // Sends a gift from the first to the second player. A "~" marks a repeated gift.
    auto sendGift = [&](const std::string& gift) { return writeInMatch(sender, "Gi/p1", "p2#0#" + gift); };
    EXPECT_FALSE(sendGift("c3")) << "not paid yet";
    call(sender, "giftCoinsDeduction", {{"giftId", "c3"}, {"no", 2}}); // pays for two
    EXPECT_FALSE(sendGift("c1")) << "another gift";
    EXPECT_TRUE(sendGift("c3"));
    EXPECT_TRUE(sendGift("c3~"));
    EXPECT_FALSE(sendGift("c3")) << "both are used up";

    // Emojis and quick messages share one range of numbers. `count` makes each value different.
    constexpr int LastQuickMessage = 30, FirstPaidEmoji = 31;
    auto sendEmoji = [&](int number, int count) {
        return writeInMatch(sender, "C/i", std::to_string(number) + "-" + std::to_string(count) + "-i");
    };
    EXPECT_TRUE(sendEmoji(LastQuickMessage, 1)) << "quick messages are free";
    EXPECT_FALSE(sendEmoji(FirstPaidEmoji, 2)) << "not paid yet";
    // Pays once for the first paid emoji, which has the id "c1".
    call(sender, "Emoji_sendFun", {{"i", "c1"}, {"go", 0}, {"gameId", "1/" + sender.matchId}});
    EXPECT_TRUE(sendEmoji(FirstPaidEmoji, 2));
    EXPECT_FALSE(sendEmoji(FirstPaidEmoji, 3)) << "paid only once";
}

TEST_F(CheatsTest, EachPlayerHasAMessageLimitOfTheirOwn) {
    auto first = newPlayer(), second = newPlayer();
    startMatch(first, second, SmallBet);
    auto sendMessage = [&](Player& sender, int number, const std::string& text) {
        auto key = std::to_string(number) + sender.seat;
        return writeInMatch(sender, "PC/" + key, {{"s", sender.seat}, {"m", text}});
    };
    int sent = 0;
    while (sent < 300 && sendMessage(first, sent, "x")) ++sent;
    EXPECT_LE(sent, 11) << "ten messages at once, and then one a second";
    for (wait(1.1); sent < 300 && sendMessage(first, sent, "x"); ++sent) wait(1.1);
    EXPECT_EQ(sent, 100) << "the most in a match";

    // The second player can still send messages. The server removes marks such as the one that reverses the
    // text.
    EXPECT_TRUE(sendMessage(second, 1, " let \u202Eme  speak "));
    EXPECT_EQ(serverValue(matchPath(second, "PC/1j/m")), "let me speak");
    EXPECT_FALSE(sendMessage(second, 2, "\u3164 \u200B")) << "contains only invisible characters";
}

// If an inbox is full, the message of the least experienced sender is deleted.
TEST_F(CheatsTest, ManyGuestsDontPushAFriendsMessageOut) {
    constexpr int Delivered = 200;
    constexpr const char *RequestAccepted = "FriendRequest", *IsOnline = "Online"; // types of messages
    auto receiver = newPlayer(), buddy = newPlayer();
    receiver.game->app.reset(); // a running game would remove the messages from its inbox
    setServerValue("default/Y/" + buddy.uid + "/m/x", 10); // experience, which guests don't have
    EXPECT_NE(sendPushMessage(buddy, RequestAccepted, receiver), Delivered) << "they aren't friends yet";
    setServerValue("buddy/B/" + receiver.uid + "/" + buddy.uid, utc); // now they are friends
    EXPECT_EQ(sendPushMessage(buddy, RequestAccepted, receiver), Delivered);
    for (int guests = 0; guests < 25; ++guests) {
        auto guest = newPlayer();
        wait(1);
        EXPECT_EQ(sendPushMessage(guest, IsOnline, receiver), Delivered);
        games.pop_back();
    }
    auto inbox = read<TextMap<PushMessage>>("push/I/" + receiver.uid);
    EXPECT_EQ(inbox.size(), 20u) << "the most messages in an inbox";
    EXPECT_EQ(std::ranges::count_if(inbox, [&](auto& one) { return one.second.sId == buddy.uid; }), 1)
        << "the friend's message is still there";
}

} // namespace
