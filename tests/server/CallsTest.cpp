#include "server/match/Calls.h"

#include "server/Far.h"
#include "server/Players.h"
#include "server/numbers/ConfiguredData.h"
#include "server/requests/Rights.h"
#include "wire/CallProtocol.h"

namespace {

struct CallsTest : Players {
    /// Writes values to the match's record of voice calls, all in one request. Returns whether the server
    /// accepts them.
    bool mark(const Player& who, std::vector<std::pair<std::string, std::string>> values) {
        bool isLet = false;
        server->change([&](Change& change) {
            std::vector<std::pair<Path, Json>> written;
            for (auto& [under, value] : values)
                written.emplace_back(Path::parse(at(who, "O/U/vc/" + under)), Json::parse(value));
            try {
                Rights::write(change, {who.uid}, std::move(written));
                isLet = true;
            } catch (const Refusal&) {
                change.discard();
            }
        });
        return isLet;
    }
    /// A player's connection for voice calls.
    struct Phone {
        std::unique_ptr<Connection> connection;
        /// Returns all waiting frames as one string. Removes the headers, which only voice frames have.
        std::string heard() {
            std::string all;
            while (auto frame = connection->receive())
                all += frame->size() > 1 ? frame->substr(CallProtocol::VoiceHead) : *frame;
            return all;
        }
        void say(const std::string& what) { connection->send("V0000" + what); }
    };
    Phone dial(const std::string& ticket, const std::string& address = "") {
        auto [ours, theirs] = connectionPair();
        calls->accept(std::make_unique<Far>(std::move(theirs), address));
        EXPECT_EQ(ours->receive(), "T");
        ours->send("T" + ticket);
        pass();
        return {std::move(ours)};
    }
    Phone dial(Player& who, const std::string& side = "") { return dial(ask(who, side).value("t", "none")); }
    void pass(double seconds = 2 * Frame) {
        for (; seconds > 1e-9; seconds -= Frame) {
            calls->step(utc);
            frame();
            calls->step(utc);
        }
    }
    std::string heardOf(Phone& who) {
        pass();
        return who.heard();
    }
    /// A server repeats work if another server has changed the same records meanwhile. To test this, all work
    /// runs twice.
    std::optional<Calls> calls{std::in_place,
                               [this](auto work) {
                                   for (int times = 0; times < 2; ++times) server->later(work);
                               },
                               2};

    Json ask(Player& who, const std::string& side = "", const std::string& match = "") {
        return call(who, "callTicket", {{"gid", match.empty() ? who.match : match}, {"call", side}});
    }
};

TEST_F(CallsTest, PlayersCanMarkOnlyTheirOwnSideOfACall) {
    auto all = playersInStartedMatch(4);
    auto &i = all[0], &j = all[1], &k = all[2], stranger = player();
    stranger.match = i.match;
    struct Case {
        const Player& who;
        std::vector<std::pair<std::string, std::string>> values;
        bool isLet;
    };
    const Case cases[] = {
        {i, {{"v1", "4"}}, true},
        {i, {{"v1", "3"}}, false},
        {i, {{"v3", "4"}}, false},
        {stranger, {{"v1", "4"}}, false},
        {i, {{"vA/a", "2"}, {"vA/r/r2", R"({"i":1})"}}, false}, // without the first attempt
        {i, {{"vA/a", "1"}, {"vA/r/r1", R"({"i":1,"k":1})"}}, false},
        {i, {{"vB/a", "1"}, {"vB/r/r1", R"({"i":1})"}}, false},
        {i, {{"vA/a", "1"}, {"vA/r/r1", R"({"i":1})"}}, true},
        {i, {{"vA/r/r1/k", "1"}}, false},
        {j, {{"vA/r/r1/j", "1"}}, false},
        {k, {{"vA/r/r2/k", "1"}}, false},
        {k, {{"vA/r/r1/k", "3"}}, false},
        {k, {{"vA/r/r1/k", "1"}}, true},
        {k, {{"vA/a", "2"}, {"vA/r/r2", R"({"k":1})"}}, true},
        {i, {{"vA/a", "2"}, {"vA/r/r2", R"({"i":1})"}}, true}, // both players at once
        {i, {{"vA/a", "1"}}, false},
        {i, {{"vA/r/r2", "null"}}, false},
        {i, {{"vA", "null"}}, false},
        {i, {{"nr/k", "1"}}, true},
        {i, {{"nr/k", "1"}}, false},
        {i, {{"nr/k", "3"}}, true},
        {i, {{"nr/k", "4"}}, false},
        {i, {{"nr/j", "1"}}, false},
        {i, {{"tA", "1"}}, true},
        {i, {{"tB", "1"}}, false},
        {i, {{"tA", "2"}}, false},
        {i, {{"x", "1"}}, false},
    };
    for (auto& [who, values, isLet] : cases)
        EXPECT_EQ(mark(who, values), isLet) << who.key << ' ' << testing::PrintToString(values);
    EXPECT_EQ(serverValue(at(i, "O/U/vc/vA")),
              Json::parse(R"({"a":2,"r":{"r1":{"i":1,"k":1},"r2":{"i":1}}})"));
}

TEST_F(CallsTest, OnlyPlayersOfARunningMatchGetATicket) {
    auto four = playersInStartedMatch(4), two = match();
    auto outsider = player();
    struct Case {
        Player& who;
        std::string side, match;
        int why;
    };
    const Case cases[] = {{four[0], "A", "", 0},
                          {four[3], "B", "", 0},
                          {four[1], "A", "", 1},
                          {four[0], "", "", 1},
                          {two[0], "", "", 1}, // this match still waits for its players
                          {outsider, "A", four[0].match, 1},
                          {outsider, "", "../x", 1}};
    for (auto& [who, side, match, why] : cases) {
        auto answer = ask(who, side, match);
        EXPECT_EQ(answer.value("s", false), !why) << who.key << side << match << answer;
        EXPECT_EQ(answer.value("e", 0), why);
        EXPECT_EQ(answer.value("t", "").size(), why ? 0 : 24);
    }
    data->configured->voice_call.status = false;
    EXPECT_EQ(ask(four[0], "A")["e"], 2);
}

TEST_F(CallsTest, OnlyTheTwoPartnersHearEachOther) {
    auto all = playersInStartedMatch(4);
    auto i = dial(all[0], "A");
    EXPECT_EQ(i.heard(), "W");
    i.say("is there anybody");
    auto j = dial(all[1], "B"), k = dial(all[2], "A"), stranger = dial("");
    EXPECT_EQ(i.heard(), "A");
    EXPECT_EQ(k.heard(), "A");
    i.say("hello");
    k.say("yes");
    stranger.say("I say");
    EXPECT_EQ(heardOf(k), "hello");
    EXPECT_EQ(i.heard(), "yes");
    EXPECT_EQ(j.heard(), "W");
    EXPECT_EQ(stranger.heard(), "");
    EXPECT_FALSE(stranger.connection->isOpen());

    // If a player's connection breaks, the other player waits. If a player hangs up, the call ends.
    k.connection.reset();
    EXPECT_EQ(heardOf(i), "W");
    i.say("lost");
    k = dial(all[2], "A");
    EXPECT_EQ(i.heard() + k.heard(), "AA");
    k.connection->send("B");
    EXPECT_EQ(heardOf(i), "E");
    EXPECT_FALSE(i.connection->isOpen());
    pass(21);
    EXPECT_EQ(j.heard(), "E") << "no partner has joined";
    EXPECT_EQ(calls->size(), 0);
}

TEST_F(CallsTest, NewConnectionReplacesThePlayersOldOne) {
    auto all = playersInStartedMatch();
    auto i = dial(all[0]), j = dial(all[1]), again = dial(all[0]);
    i.heard();
    EXPECT_EQ(again.heard(), "A");
    EXPECT_EQ(j.heard(), "AA");
    i.say("from the old line");
    again.say("from the new one");
    EXPECT_EQ(heardOf(j), "from the new one");
    j.say("welcome back");
    EXPECT_EQ(heardOf(again), "welcome back");
    EXPECT_EQ(i.heard(), "");
    EXPECT_FALSE(i.connection->isOpen());

    // Both players reconnect before their old connections have ended.
    auto j2 = dial(all[1]);
    j.connection.reset();
    auto i2 = dial(all[0]);
    again.connection.reset();
    j2.heard();
    i2.say("once more");
    EXPECT_EQ(heardOf(j2), "once more");
}

TEST_F(CallsTest, FullServerEndsACallOfTheBusiestAddress) {
    auto first = playersInStartedMatch(), second = playersInStartedMatch(), third = playersInStartedMatch(),
         late = playersInStartedMatch();
    auto come = [&](Player& who, const char* address) { return dial(ask(who).value("t", ""), address); };
    auto one = come(first[0], "192.0.2.1"), other = come(second[0], "192.0.2.1"); // two calls at most
    auto i = come(third[0], "192.0.2.2"), j = come(third[1], "192.0.2.3");
    EXPECT_EQ(i.heard() + j.heard(), "WAA");
    EXPECT_EQ((one.heard() + other.heard()).size(), 3) << "one of the two calls has ended";
    EXPECT_EQ(come(late[0], "192.0.2.4").heard(), "") << "each address has one call";
    EXPECT_EQ(come(late[1], "198.51.100.1").heard(), "W")
        << "this network has the place of an address with two calls";
}

TEST_F(CallsTest, ConnectionsWithoutATicketDoNotBlockOthers) {
    auto all = playersInStartedMatch();
    auto i = dial(all[0]);
    std::vector<std::unique_ptr<Connection>> silent;
    for (int lines = 0; lines < 1100; ++lines) {
        auto [ours, theirs] = connectionPair();
        calls->accept(std::move(theirs));
        silent.push_back(std::move(ours));
    }
    EXPECT_EQ(dial(all[1]).heard(), "A");
    EXPECT_FALSE(silent.front()->isOpen());
    EXPECT_TRUE(silent.back()->isOpen()) << "this client may still send its ticket";
    EXPECT_TRUE(i.connection->isOpen());
}

TEST_F(CallsTest, TicketIsValidOnceAndForAShortTime) {
    auto all = playersInStartedMatch();
    auto ticket = ask(all[0])["t"].get<std::string>(), late = ask(all[1])["t"].get<std::string>();
    EXPECT_EQ(dial(ticket).heard(), "W");
    EXPECT_EQ(dial(ticket).heard(), "");
    pass(31);
    EXPECT_EQ(serverValue("system/calls/" + late), nullptr) << "an expired ticket is deleted";
    EXPECT_EQ(dial(late).heard(), "");
    auto after = ask(all[1])["t"].get<std::string>();
    EXPECT_TRUE(write(all[0], "P/T/" + all[0].key, 1)); // the match is over
    EXPECT_EQ(dial(after).heard(), "");
}

// A player can hang up before the server has checked their ticket for the voice call.
TEST_F(CallsTest, HangingUpBeforeAdmissionLeavesNoCall) {
    auto all = playersInStartedMatch();
    auto ticket = ask(all[0])["t"].get<std::string>();
    auto [ours, theirs] = connectionPair();
    calls->accept(std::move(theirs));
    ours->send("T" + ticket);
    calls->step(utc);
    frame();
    ours->send("B");
    pass();
    EXPECT_FALSE(ours->isOpen());
    EXPECT_EQ(calls->size(), 0);
    EXPECT_EQ(dial(all[1]).heard(), "W");
}

TEST_F(CallsTest, EndsWithTheMatchAndWhenAPlayerLeaves) {
    auto four = playersInStartedMatch(4), two = playersInStartedMatch();
    auto k = dial(four[2], "A"), i = dial(four[0], "A"), one = dial(two[0]), other = dial(two[1]);
    for (auto* phone : {&i, &k, &one, &other}) phone->heard();
    EXPECT_TRUE(write(four[0], "P/T/i", 1));
    EXPECT_TRUE(write(two[0], "P/T/" + two[0].key, 1));
    pass(3);
    for (auto* phone : {&i, &k, &one, &other}) EXPECT_EQ(phone->heard(), "E");
}

TEST_F(CallsTest, ExcessSoundIsDroppedAndFloodsEndTheCall) {
    auto all = playersInStartedMatch();
    auto i = dial(all[0]), j = dial(all[1]);
    j.heard();
    for (int n = 0; n < 500; ++n) i.say("x");
    EXPECT_EQ(heardOf(j).size(), 60);
    i.heard();
    size_t heard = 0;
    for (int tenths = 0; tenths < 200; ++tenths) {
        for (int n = 0; n < 5; ++n) j.say(std::string(tenths < 100 ? 1 : 100, 'x'));
        i.say("y");
        pass(0.1);
        if (tenths < 100) heard += i.heard().size();
    }
    EXPECT_EQ(heard, 50 * 10) << "a steady voice is passed on completely";
    EXPECT_LE(i.heard().size(), CallProtocol::MostWaiting)
        << "sound isn't queued for a partner who doesn't read it";
    j.heard();
    for (int n = 0; n < 2500; ++n) i.say("x");
    EXPECT_EQ(heardOf(j).back(), 'E');

    for (auto& bad :
         {"V1234" + std::string(400, 'x'), std::string("V1234"), std::string("hello"), std::string()}) {
        auto liar = dial(all[0]), victim = dial(all[1]);
        victim.heard();
        liar.connection->send(bad);
        EXPECT_EQ(heardOf(victim), "E");
    }
}

TEST_F(CallsTest, SilentCallsEndAndTheirNumberIsLimited) {
    data->configured->voice_call.calls = 2;
    auto first = playersInStartedMatch(), second = playersInStartedMatch(), third = playersInStartedMatch();
    auto i = dial(first[0]), j = dial(first[1]), waits = dial(second[0]);
    EXPECT_EQ(dial(third[0]).heard(), "");
    EXPECT_EQ(dial(second[1]).heard(), "A") << "the partner is already waiting";

    i.heard();
    for (int n = 0; n < 13; ++n) {
        i.say("are you there");
        pass(1);
    }
    EXPECT_THAT(i.heard(), testing::EndsWith("W"));
    pass(18);
    EXPECT_EQ(i.heard(), "") << "the partner may still come back";
    pass(3);
    EXPECT_EQ(i.heard(), "E");
    EXPECT_EQ(dial(third[0]).heard(), "W");
}

} // namespace
