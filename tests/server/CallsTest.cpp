#include "server/match/Calls.h"

#include "server/Players.h"
#include "server/RemoteConnection.h"
#include "server/numbers/ConfiguredData.h"
#include "server/requests/Rights.h"
#include "wire/CallProtocol.h"

namespace {

/// Tests voice calls. In a match of four, only partners can call each other: the players 0 and 2 are side A,
/// and the players 1 and 3 are side B. In a match of two, the opponents can, and the call has no side.
struct CallsTest : Players {
    /// What the server sends to a player's device about their call, as in `wire/CallProtocol.h`. `Alone`
    /// means that the other player isn't connected.
    const std::string Alone = "W", BothConnected = "A", CallEnded = "E";
    /// The server closes the connection of a device without a valid ticket, and sends nothing.
    const std::string Rejected;

    /// A player's connection for voice calls.
    struct Phone {
        std::unique_ptr<Connection> connection;
        /// Returns all messages and all sound that have arrived, as one string.
        std::string received() {
            std::string all;
            while (auto frame = connection->receive())
                all += frame->size() > 1 ? frame->substr(CallProtocol::VoiceHead) : *frame;
            return all;
        }
        void sendTicket(const std::string& ticket) { connection->send("T" + ticket); }
        void say(const std::string& sound) { connection->send("V0000" + sound); }
        void hangUp() { connection->send("B"); }
    };
    Json requestTicket(Player& player, const std::string& side = "", const std::string& match = "") {
        return call(player, "callTicket", {{"gid", match.empty() ? player.matchId : match}, {"call", side}});
    }
    std::string ticketFor(Player& player, const std::string& side = "") {
        auto answer = requestTicket(player, side);
        EXPECT_TRUE(answer.contains("t")) << "the server has given no ticket: " << answer;
        return answer.value("t", "");
    }
    Phone joinCall(const std::string& ticket, const std::string& address = "") {
        auto [ours, theirs] = connectionPair();
        calls->accept(std::make_unique<RemoteConnection>(std::move(theirs), address));
        EXPECT_EQ(ours->receive(), "T") << "the server asks for the ticket";
        Phone phone{std::move(ours)};
        phone.sendTicket(ticket);
        wait();
        return phone;
    }
    Phone joinCall(Player& player, const std::string& side = "") { return joinCall(ticketFor(player, side)); }
    /// Runs the games, the server and the voice calls.
    void wait(double seconds = 2 * Frame) {
        for (; seconds > 1e-9; seconds -= Frame) {
            calls->step(utc);
            frame();
            calls->step(utc);
        }
    }
    std::string nextReceived(Phone& phone) {
        wait();
        return phone.received();
    }

    /// A server repeats work if another server has changed the same records meanwhile. To test this, all work
    /// runs twice.
    std::optional<Calls> calls{std::in_place,
                               [this](auto work) {
                                   for (int times = 0; times < 2; ++times) server->later(work);
                               },
                               /*mostCalls=*/2, [this](auto line) { serverLog.emplace_back(line); }};
};

// Players agree on a call with values in the record of their match. `CallMarks.h` explains the keys:
//     v1 to v4    4: the device of player 1 to 4 is ready for calls
//     vA, vB      calls of a side: {a: number of calls, r: {r1: who has agreed to the first call, ...}}
//     nr/k        how often the player with seat k was rung
//     tA, tB      1 while the two players of a side talk
// Players can speak only for themselves, and the number of a call can only grow.
TEST_F(CallsTest, PlayersCanWriteOnlyTheirOwnSideOfACall) {
    auto players = playersInStartedMatch({.seats = 4}); // i and k are partners on side A, j and l on side B
    auto &i = players[0], &j = players[1], &k = players[2], stranger = newPlayer();
    stranger.matchId = i.matchId;
    using Values = std::vector<std::pair<std::string, std::string>>;
    // Writes all values in one request. Returns whether the server accepts them.
    auto writeCallValues = [&](const Player& player, const Values& values) {
        bool isAccepted = false;
        server->change([&](Change& change) {
            std::vector<std::pair<Path, Json>> written;
            for (auto& [key, value] : values)
                written.emplace_back(Path::parse(matchPath(player, "O/U/vc/" + key)), Json::parse(value));
            try {
                Rights::write(change, {player.uid}, std::move(written));
                isAccepted = true;
            } catch (const Refusal&) {
                change.discard();
            }
        });
        return isAccepted;
    };

    struct Case {
        const char* what;
        const Player& player;
        Values values;
        bool isAccepted;
    };
    const Case cases[] = {
        {"the own device is ready", i, {{"v1", "4"}}, true},
        {"unknown state of the device", i, {{"v1", "3"}}, false},
        {"another player's device", i, {{"v3", "4"}}, false},
        {"doesn't play in this match", stranger, {{"v1", "4"}}, false},
        {"call 2 before call 1", i, {{"vA/a", "2"}, {"vA/r/r2", R"({"i":1})"}}, false},
        {"agrees for the partner", i, {{"vA/a", "1"}, {"vA/r/r1", R"({"i":1,"k":1})"}}, false},
        {"call of the other side", i, {{"vB/a", "1"}, {"vB/r/r1", R"({"i":1})"}}, false},
        {"starts call 1", i, {{"vA/a", "1"}, {"vA/r/r1", R"({"i":1})"}}, true},
        {"answers for the partner", i, {{"vA/r/r1/k", "1"}}, false},
        {"answers a call of the other side", j, {{"vA/r/r1/j", "1"}}, false},
        {"answers a call that nobody has started", k, {{"vA/r/r2/k", "1"}}, false},
        {"unknown answer", k, {{"vA/r/r1/k", "3"}}, false},
        {"answers call 1", k, {{"vA/r/r1/k", "1"}}, true},
        {"starts call 2", k, {{"vA/a", "2"}, {"vA/r/r2", R"({"k":1})"}}, true},
        {"starts call 2 at the same time", i, {{"vA/a", "2"}, {"vA/r/r2", R"({"i":1})"}}, true},
        {"reduces the number of calls", i, {{"vA/a", "1"}}, false},
        {"deletes a call", i, {{"vA/r/r2", "null"}}, false},
        {"deletes all calls", i, {{"vA", "null"}}, false},
        {"rings for the partner", i, {{"nr/k", "1"}}, true},
        {"repeats the number of rings", i, {{"nr/k", "1"}}, false},
        {"rings for the third time", i, {{"nr/k", "3"}}, true},
        {"rings too often", i, {{"nr/k", "4"}}, false},
        {"rings for an opponent", i, {{"nr/j", "1"}}, false},
        {"the own side talks", i, {{"tA", "1"}}, true},
        {"the other side talks", i, {{"tB", "1"}}, false},
        {"neither talks nor is silent", i, {{"tA", "2"}}, false},
        {"unknown key", i, {{"x", "1"}}, false},
    };
    for (auto& [what, player, values, isAccepted] : cases)
        EXPECT_EQ(writeCallValues(player, values), isAccepted) << what;
    EXPECT_EQ(serverValue(matchPath(i, "O/U/vc/vA")),
              Json::parse(R"({"a":2,"r":{"r1":{"i":1,"k":1},"r2":{"i":1}}})"));
}

TEST_F(CallsTest, OnlyPlayersOfARunningMatchGetATicket) {
    enum Result { GetsTicket, NoSuchCall, VoiceIsOff }; // the server's error codes
    auto four = playersInStartedMatch({.seats = 4}), notStarted = playersInNewMatch();
    auto outsider = newPlayer();
    struct Case {
        const char* what;
        Player& player;
        std::string side, match; ///< empty: the player's own match
        Result result;
    };
    const Case cases[] = {{"a player of side A", four[0], "A", "", GetsTicket},
                          {"a player of side B", four[3], "B", "", GetsTicket},
                          {"the wrong side", four[1], "A", "", NoSuchCall},
                          {"no side in a match of four", four[0], "", "", NoSuchCall},
                          {"a match that waits for its players", notStarted[0], "", "", NoSuchCall},
                          {"another player's match", outsider, "A", four[0].matchId, NoSuchCall},
                          {"an invalid match id", outsider, "", "../x", NoSuchCall}};
    for (auto& [what, player, side, match, result] : cases) {
        auto answer = requestTicket(player, side, match);
        EXPECT_EQ(answer.value("s", false), result == GetsTicket) << what << answer;
        EXPECT_EQ(answer.value("e", 0), result) << what;
        constexpr size_t TicketLength = 24;
        EXPECT_EQ(answer.value("t", "").size(), result == GetsTicket ? TicketLength : 0) << what;
    }
    data->configured->voice_call.status = false;
    EXPECT_EQ(requestTicket(four[0], "A")["e"], int(VoiceIsOff));
}

// In a match of four, each side has its own call. The players 0 and 2 are partners on side A.
TEST_F(CallsTest, OnlyTheTwoPartnersHearEachOther) {
    auto players = playersInStartedMatch({.seats = 4});
    auto caller = joinCall(players[0], "A");
    EXPECT_EQ(caller.received(), Alone);
    caller.say("is there anybody");
    auto opponent = joinCall(players[1], "B"), partner = joinCall(players[2], "A"),
         stranger = joinCall("" /* no ticket */);
    EXPECT_EQ(caller.received(), BothConnected);
    EXPECT_EQ(partner.received(), BothConnected) << "the caller's first words aren't sent later";

    caller.say("hello");
    partner.say("yes");
    stranger.say("I say");
    EXPECT_EQ(nextReceived(partner), "hello");
    EXPECT_EQ(caller.received(), "yes");
    EXPECT_EQ(opponent.received(), Alone) << "the opponent's own partner hasn't joined";
    EXPECT_EQ(stranger.received(), Rejected);
    EXPECT_FALSE(stranger.connection->isOpen());

    // If a player's connection breaks, the other player waits. If a player hangs up, the call ends.
    partner.connection.reset();
    EXPECT_EQ(nextReceived(caller), Alone);
    caller.say("lost");
    partner = joinCall(players[2], "A");
    EXPECT_EQ(caller.received(), BothConnected);
    EXPECT_EQ(partner.received(), BothConnected);
    partner.hangUp();
    EXPECT_EQ(nextReceived(caller), CallEnded);
    EXPECT_FALSE(caller.connection->isOpen());

    wait(21);
    EXPECT_EQ(opponent.received(), CallEnded) << "no partner has joined for 20 seconds";
    EXPECT_EQ(calls->size(), 0);
}

TEST_F(CallsTest, NewConnectionReplacesThePlayersOldOne) {
    auto players = playersInStartedMatch();
    auto oldPhone = joinCall(players[0]), other = joinCall(players[1]), newPhone = joinCall(players[0]);
    oldPhone.received();
    EXPECT_EQ(newPhone.received(), BothConnected);
    EXPECT_EQ(other.received(), BothConnected + BothConnected) << "with the old phone, and with the new one";
    oldPhone.say("from the old phone");
    newPhone.say("from the new one");
    EXPECT_EQ(nextReceived(other), "from the new one");
    other.say("welcome back");
    EXPECT_EQ(nextReceived(newPhone), "welcome back");
    EXPECT_EQ(oldPhone.received(), "") << "each player has only one connection";
    EXPECT_FALSE(oldPhone.connection->isOpen());

    // Both players reconnect before their old connections have ended.
    auto otherAgain = joinCall(players[1]);
    other.connection.reset();
    auto newestPhone = joinCall(players[0]);
    newPhone.connection.reset();
    otherAgain.received();
    newestPhone.say("once more");
    EXPECT_EQ(nextReceived(otherAgain), "once more");
}

// This server has room for two calls. If a third begins, the network with the most calls loses one. It is a
// call from the address with the most calls there. If the third call comes from there itself, it is rejected.
TEST_F(CallsTest, FullServerEndsACallOfTheBusiestAddress) {
    auto first = playersInStartedMatch(), second = playersInStartedMatch(), third = playersInStartedMatch(),
         fourth = playersInStartedMatch();
    auto joinFrom = [&](const char* address, Player& player) { return joinCall(ticketFor(player), address); };
    auto busy1 = joinFrom("192.0.2.1", first[0]), busy2 = joinFrom("192.0.2.1", second[0]);
    auto caller = joinFrom("192.0.2.2", third[0]), partner = joinFrom("192.0.2.3", third[1]);
    EXPECT_EQ(caller.received(), Alone + BothConnected);
    EXPECT_EQ(partner.received(), BothConnected);
    EXPECT_THAT((std::array{busy1.received(), busy2.received()}),
                testing::UnorderedElementsAre(Alone, Alone + CallEnded))
        << "one of the two calls from the same address has ended";

    EXPECT_EQ(joinFrom("192.0.2.4", fourth[0]).received(), Rejected)
        << "each address of this network has only one call, so none has to make room";
    EXPECT_EQ(joinFrom("198.51.100.1", fourth[1]).received(), Alone)
        << "a network without a call gets the place of a network with two calls";
    EXPECT_THAT(serverLog, testing::ElementsAre(testing::HasSubstr("limit of 2 voice calls")))
        << "the limit was reached three times within a minute";
}

// To join a voice call, a device connects and sends a ticket. Scripts could open many connections without
// one.
TEST_F(CallsTest, ConnectionsWithoutATicketDoNotBlockOthers) {
    auto players = playersInStartedMatch();
    auto caller = joinCall(players[0]);
    std::vector<std::unique_ptr<Connection>> withoutTicket;
    for (int connections = 0; connections < 1100; ++connections) { // the server keeps the newest thousand
        auto [ours, theirs] = connectionPair();
        calls->accept(std::move(theirs));
        withoutTicket.push_back(std::move(ours));
    }
    EXPECT_EQ(joinCall(players[1]).received(), BothConnected);
    EXPECT_FALSE(withoutTicket.front()->isOpen());
    EXPECT_TRUE(withoutTicket.back()->isOpen()) << "this client may still send its ticket";
    EXPECT_TRUE(caller.connection->isOpen());
}

// A player's game requests a ticket, and then opens a connection for the call with it, within 30 seconds.
TEST_F(CallsTest, TicketIsValidOnceAndForAShortTime) {
    auto players = playersInStartedMatch();
    auto ticket = ticketFor(players[0]), expired = ticketFor(players[1]);
    EXPECT_EQ(joinCall(ticket).received(), Alone);
    EXPECT_EQ(joinCall(ticket).received(), Rejected);
    wait(31);
    EXPECT_EQ(serverValue("system/calls/" + expired), nullptr) << "an expired ticket is deleted";
    EXPECT_EQ(joinCall(expired).received(), Rejected);

    auto ofEndedMatch = ticketFor(players[1]);
    EXPECT_TRUE(leaveMatch(players[0])); // ends the match
    EXPECT_EQ(joinCall(ofEndedMatch).received(), Rejected);
}

// A player can hang up before the server has checked their ticket for the voice call.
TEST_F(CallsTest, HangingUpBeforeAdmissionLeavesNoCall) {
    auto players = playersInStartedMatch();
    auto ticket = ticketFor(players[0]);
    auto [ours, theirs] = connectionPair();
    Phone phone{std::move(ours)};
    calls->accept(std::move(theirs));
    phone.sendTicket(ticket);
    calls->step(utc); // the server begins to check the ticket
    frame();
    phone.hangUp();
    wait();
    EXPECT_FALSE(phone.connection->isOpen());
    EXPECT_EQ(calls->size(), 0);
    EXPECT_EQ(joinCall(players[1]).received(), Alone) << "the player who has hung up isn't in the call";
}

// In a match of four, partners have a call: the players 0 and 2 are side A. In a match of two, opponents do.
TEST_F(CallsTest, EndsWithTheMatchAndWhenAPlayerLeaves) {
    auto four = playersInStartedMatch({.seats = 4}), two = playersInStartedMatch();
    Phone phones[] = {joinCall(four[2], "A"), joinCall(four[0], "A"), joinCall(two[0]), joinCall(two[1])};
    for (auto& phone : phones) phone.received();
    EXPECT_TRUE(leaveMatch(four[0])); // the match goes on, but not the call with the partner
    EXPECT_TRUE(leaveMatch(two[0]));  // ends the match
    wait(3);
    for (auto& phone : phones) EXPECT_EQ(phone.received(), CallEnded);
}

TEST_F(CallsTest, ExcessSoundIsDroppedAndFloodsEndTheCall) {
    auto players = playersInStartedMatch();
    auto caller = joinCall(players[0]), partner = joinCall(players[1]);
    partner.received();
    for (int n = 0; n < 500; ++n) caller.say("x");
    EXPECT_EQ(nextReceived(partner).size(), 60) << "the most frames that are passed on at once";
    caller.received();

    // Sound has 50 frames a second. The caller listens for ten seconds, and then reads nothing for ten
    // seconds.
    size_t heardFrames = 0;
    for (int tenths = 0; tenths < 200; ++tenths) {
        bool isListening = tenths < 100;
        for (int n = 0; n < 5; ++n) partner.say(std::string(isListening ? 1 : 100, 'x'));
        caller.say("y");
        wait(0.1);
        if (isListening) heardFrames += caller.received().size();
    }
    EXPECT_EQ(heardFrames, 50 * 10) << "a steady voice is passed on completely";
    EXPECT_LE(caller.received().size(), CallProtocol::MostWaiting)
        << "sound isn't queued for a partner who doesn't read it";

    partner.received();
    for (int n = 0; n < 2500; ++n) caller.say("x"); // as much as in 50 seconds
    EXPECT_THAT(nextReceived(partner), testing::EndsWith(CallEnded));

    // A frame with sound has the letter "V", four bytes for its number, and the sound. It has at most 400
    // bytes.
    const std::pair<const char*, std::string> invalidFrames[] = {
        {"too much sound", "V1234" + std::string(400, 'x')},
        {"no sound", "V1234"},
        {"unknown kind", "hello"},
        {"empty frame", ""}};
    for (auto& [what, frame] : invalidFrames) {
        auto attacker = joinCall(players[0]), victim = joinCall(players[1]);
        victim.received();
        attacker.connection->send(frame);
        EXPECT_EQ(nextReceived(victim), CallEnded) << what;
    }
}

// This server has room for two calls.
TEST_F(CallsTest, SilentCallsEndAndTheirNumberIsLimited) {
    auto first = playersInStartedMatch(), second = playersInStartedMatch(), third = playersInStartedMatch();
    auto caller = joinCall(first[0]), silent = joinCall(first[1]), waiting = joinCall(second[0]);
    EXPECT_EQ(joinCall(third[0]).received(), Rejected) << "it would be the third call";
    EXPECT_EQ(joinCall(second[1]).received(), BothConnected)
        << "the second call, in which `waiting` is alone";

    // A silent player is disconnected after 12 seconds. The other player then waits for 20 seconds.
    caller.received();
    for (int seconds = 0; seconds < 13; ++seconds) {
        caller.say("are you there");
        wait(1);
    }
    EXPECT_THAT(caller.received(), testing::EndsWith(Alone));
    wait(18);
    EXPECT_EQ(caller.received(), "") << "the partner may still come back";
    wait(3);
    EXPECT_EQ(caller.received(), CallEnded);
    EXPECT_EQ(joinCall(third[0]).received(), Alone) << "there is room for another call again";
}

} // namespace
