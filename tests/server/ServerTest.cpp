#include "ToldToasts.h"
#include "backend/cloud/Cloud.h"
#include "platform/Crypto.h"
#include "records/AuthUser.h"
#include "rewards/chests/ChestSlots.h"
#include "rewards/spins/DailySpinManager.h"
#include "server/Far.h"
#include "server/World.h"
#include "server/account/Accounts.h"
#include "server/numbers/SocialAccount.h"
#include "server/records/Change.h"
#include "server/rewards/Chests.h"
#include "store/SomeAssets.h"
#include "store/assets/AssetsManager.h"
#include "time/Spans.h"
#include "wire/Channel.h"
#include "wire/Protocol.h"

#include <fstream>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

/// Sends requests to the server that no game would send.
struct ServerTest : World {
    struct Stranger {
        Connection* connection;
        std::unique_ptr<Channel> channel;
        int number = 0;
    };

    Stranger connect(const std::string& run = "") {
        auto [ours, theirs] = connectionPair();
        server->accept(std::move(theirs));
        Stranger stranger{ours.get()};
        stranger.channel = std::make_unique<Channel>(std::move(ours), 1 << 24);
        if (!run.empty())
            say(stranger, {{"op", "hello"}, {"version", 1}, {"secret", std::string(64, 's')}, {"run", run}});
        return stranger;
    }
    /// Connects a device to the server. `from` is the device's network address.
    std::unique_ptr<Channel> come(const std::string& from, int number) {
        auto [ours, theirs] = connectionPair();
        server->accept(std::make_unique<Far>(std::move(theirs), from));
        auto channel = std::make_unique<Channel>(std::move(ours), 1 << 24);
        Json hello = {{"op", "hello"}, {"version", 1}, {"run", "run"}};
        hello["secret"] = std::string(40, 's') + std::to_string(number);
        channel->send(hello.dump());
        return channel;
    }
    /// Sends a message. Returns the last message that the server sends afterwards.
    Json say(Stranger& who, const Json& message) {
        who.channel->send(message.dump());
        return heard(who);
    }
    Json heard(Stranger& who) {
        frame();
        Json last;
        while (auto message = who.channel->receive()) last = Json::parse(*message);
        return last;
    }
    Json ask(Stranger& who, Json request) {
        request["had"] = who.number;
        request["n"] = ++who.number;
        return say(who, request);
    }
    /// Returns all records except the server's internal ones.
    std::map<std::string, std::string> records() {
        std::map<std::string, std::string> all;
        for (auto& [key, row] : shelf->rows)
            if (!key.starts_with("system/")) all[key] = row.text;
        return all;
    }
};

TEST_F(ServerTest, OnlyAllowedRecordsCanBeReadAndWritten) {
    auto you = guest().uid();
    auto stranger = connect("run");
    EXPECT_THAT(ask(stranger, {{"op", "get"}, {"at", "default/E/" + you}}).value("error", ""),
                HasSubstr("signed in"));
    std::string me = ask(stranger, {{"op", "signIn"}})["value"]["user"]["uid"];

    struct Case {
        std::string place, value; ///< an empty value means a read
        bool isAllowed;
    };
    const Case cases[] = {
        {"default/E/" + you, "", true},
        {"default/Y/" + me + "/m", "", true},
        {"default/Y/" + you + "/m", "", false},
        {"default/Y", "", false},
        {"lobby/S/" + you, "", false},
        {"economy/F/" + you, "", false},
        {"system/accounts/" + me, "", false},
        {"default/E/" + me + "/n", R"("Zoë")", true},
        {"default/E/" + me + "/n", R"({"a":1})", false},
        {"default/E/" + me + "/f", R"("somebody else")", false},
        {"default/E/" + me + "/admin", "1", false},
        {"default/E/" + you + "/n", R"("Zoë")", false},
        {"default/Y/" + me + "/s/p", "3", true},
        {"default/Y/" + me + "/s/p", "-3", false},
        {"default/Y/" + me + "/s/x", "3", false},
        {"default/Y/" + me + "/s/k", R"({"3f2a9c01":7})", true},
        {"default/Y/" + me + "/s/k", R"({"3f2a9c01":"x"})", false},
        {"default/Y/" + me + "/c/k", R"({"1":1,"2":1,"3":1,"4":1,"5":1,"6":1,"7":1,"8":1,"9":1})", false},
        {"default/Y/" + me + "/s", "null", false},
        {"default/Y/" + me + "/c/m", "[3,0,1]", true},
        {"default/Y/" + me + "/c/m", "[4]", false},
        {"default/Y/" + me + "/a", R"({"a0":73,"a2":76})", true},
        {"default/Y/" + me + "/a/a0", "87", false},
        {"default/Y/" + me + "/m/c", "1000000", false},
        {"default/Y/" + me + "/s/../m/c", "1000000", false},
        {"default/Y/" + me + "/s", R"({"../m/c":1000000})", false},
        {"default/Y/" + me + "/P/sf/bc", "2", true},
        {"default/Y/" + me + "/P/sf/bb", "2", false},
        {"default/Y/" + me, "null", false},
        {"default/Y/" + you + "/s/p", "3", false},
        {"lobby/S/" + me, R"({"gst":4})", false},
        {"command/C/" + me, R"("1")", false},
        {"economy/F/" + me, "null", false},
        {"economy/S/" + me + "/b/ba", "3", false},
        {"buddy/F/77", '"' + me + '"', false},
        {"presence/P/" + me, "2", true},
        {"presence/P/" + me, "3", false},
        {"presence/P/" + me + "/x", "null", true},
        {"presence/P/" + you, "0", false},
        {"event/E/" + me + "/p", R"({"c":5})", false},
        {"levels/LV/l1/w", R"("9")", false},
        {"documents/T/" + you, R"({"t":"mine"})", false},
    };
    for (auto& [place, text, isAllowed] : cases) {
        SCOPED_TRACE(place + " " + text);
        auto before = records();
        if (text.empty()) {
            for (auto* op : {"get", "listen"})
                EXPECT_EQ(ask(stranger, {{"op", op}, {"at", place}}).contains("value"), isAllowed);
            continue;
        }
        auto value = Json::parse(text);
        // Both requests write `value`. The second also writes an allowed value, which must not be stored if
        // `value` is rejected.
        const Json requests[] = {
            {{"op", "try"},
             {"at", place},
             {"value", value},
             {"expected", Path::parse(place).isValid() ? serverValue(place) : Json()}},
            {{"op", "write"},
             {"values", Json::object({{"default/Y/" + me + "/wn", stranger.number}, {place, value}})}},
        };
        for (auto& request : requests)
            EXPECT_EQ(ask(stranger, request).contains("value"), isAllowed) << request;
        // The request "gone" sets the player's presence for the time after the session. It must not write
        // anything else.
        EXPECT_EQ(ask(stranger, {{"op", "gone"}, {"at", place}, {"value", value}}).contains("value"),
                  isAllowed && place == "presence/P/" + me);
        if (!isAllowed) {
            EXPECT_EQ(records(), before);
        }
    }
}

TEST_F(ServerTest, OneWriteCannotChangeManyRecords) {
    auto stranger = connect("run");
    ask(stranger, {{"op", "signIn"}});
    Json values;
    for (int n = 0; n < 1000; ++n) values["buddy/F/" + std::to_string(n)] = 1;
    EXPECT_EQ(ask(stranger, {{"op", "write"}, {"values", values}})["error"], "too much to write at once");
}

TEST_F(ServerTest, BadInputClosesItsConnectionAndIsLoggedOnce) {
    auto& game = guest();
    auto before = records();
    auto many = [](const std::string& text, int times) {
        std::string all;
        while (times--) all += text;
        return all;
    };
    std::string broad = "{";
    for (int key = 0; key < 5000; ++key) broad += '"' + std::to_string(key) + "\":0,";
    using Act = std::function<void(Stranger&)>;
    auto sends = [](std::string text) -> Act { return [=](auto& who) { who.channel->send(text); }; };
    const std::pair<Act, std::string> cases[] = {
        {sends("{\"op\":"), "a malformed message"},
        {sends("[]"), "a malformed message"},
        {sends(R"({"op":"get","n":-1})"), "a malformed message"},
        {sends(R"({"op":"drop table","n":1})"), "a malformed message"},
        {sends("{\"op\":\"beat\",\"x\":\"\xff\"}"), "a malformed message"},
        {sends(R"({"op":"beat","x":)" + many("[", 50000) + many("]", 50000) + "}"), "a malformed message"},
        {sends(broad + R"("op":"beat"})"), "a malformed message"},
        {sends(many("x", 1 << 20)), "a message is too large"},
        {[&](auto& who) { who.connection->send(many("?", 64 * 1024)); }, "a malformed frame"},
        {[&](auto& who) { who.connection->send("1 " + many("?", 64 * 1024)); }, "a frame is too large"},
        {[](auto& who) {
             for (int i = 0; i < 2000; ++i) who.connection->send(std::to_string(i + 9) + " {}");
         },
         "a frame is missing"},
        {[](auto& who) {
             for (int i = 0; i < 2000; ++i) who.channel->send(R"({"op":"beat"})");
         },
         "a flood"},
        {[&](auto& who) {
             Json login = {{"id", data->social[0].id}, {"token", std::string(40, 'a')}};
             for (int n = 1; n < 99; ++n)
                 who.channel->send(
                     Json{{"op", "post"}, {"n", n}, {"path", "/graph/login"}, {"body", login.dump()}}.dump());
         },
         "it confirms no answers"},
    };
    for (int run = 0; auto& [act, reason] : cases) {
        auto stranger = connect("run" + std::to_string(++run));
        act(stranger);
        EXPECT_EQ(heard(stranger).value("reason", ""), reason) << "case " << run;
        EXPECT_FALSE(stranger.channel->isOpen());
        EXPECT_EQ(std::ranges::count(serverLog, "server: nobody: connection ended: " + reason), 1);
    }
    auto rude = connect();
    EXPECT_EQ(say(rude, {{"op", "config"}, {"n", 1}})["reason"], "no hello");
    EXPECT_EQ(records(), before);
    Game::In in(game);
    EXPECT_TRUE(cloud().session.isConnected());
}

TEST_F(ServerTest, TooFastClientIsDelayedAndThenDisconnected) {
    server = makeServer(std::make_unique<MemoryStorage>(shelf), 100);
    auto stranger = connect("run");
    int frames = 0;
    for (; stranger.channel->isOpen() && frames < 1000; ++frames) {
        for (int i = 0; i < 20; ++i) stranger.channel->send(R"({"op":"beat"})");
        frame();
    }
    EXPECT_GT(frames * Frame, 2) << "a burst is no flood";
    EXPECT_EQ(heard(stranger)["reason"], "a flood");
}

// An opponent can change the match record again and again. If the server sent every change, the other
// player's connection would be overloaded and closed.
TEST_F(ServerTest, ListenerWithTooManyChangesGetsTheCurrentValue) {
    auto listener = connect("run");
    ask(listener, {{"op", "signIn"}});
    setServerValue("levels/LV/long", std::string(20'000, 'x'));
    ask(listener, {{"op", "listen"}, {"at", "levels/LV"}});
    size_t bytes = 0;
    Json last;
    auto hear = [&](double seconds) {
        wait(seconds);
        while (auto message = listener.channel->receive()) {
            bytes += message->size();
            last = Json::parse(*message);
        }
    };
    for (int changes = 1; changes <= 100; ++changes) {
        setServerValue("levels/LV/count", changes);
        hear(Frame);
    }
    EXPECT_LT(bytes, 300'000u);
    hear(2);
    EXPECT_EQ(last["value"]["count"], 100);
}

// A script may change its player's presence all the time. Listeners must not get every change.
TEST_F(ServerTest, FastPresenceChangesAreSentLessOften) {
    auto listener = connect("run");
    ask(listener, {{"op", "signIn"}});
    ask(listener, {{"op", "listen"}, {"at", "presence/P/somebody"}});
    int news = 0;
    for (int changes = 1; changes <= 200; ++changes) {
        setServerValue("presence/P/somebody", changes);
        for (frame(); listener.channel->receive(); ++news) continue;
    }
    EXPECT_LT(news, 25);
    wait(1.5);
    EXPECT_EQ(heard(listener)["value"], 200);
}

TEST_F(ServerTest, ListenerGetsARecordThatWasUnreadableForAWhile) {
    struct Database : MemoryStorage {
        using MemoryStorage::MemoryStorage;
        std::optional<Results> takeResults() override {
            auto news = MemoryStorage::takeResults();
            if (isAway && news)
                for (auto& row : std::exchange(news->loaded, {})) news->unreadable.push_back(row.key);
            return news;
        }
        bool isAway = false;
    };
    shelf->isShared = true;
    auto storage = std::make_unique<Database>(shelf);
    auto& database = *storage;
    server = makeServer(std::move(storage), 100);
    auto listener = connect("run");
    ask(listener, {{"op", "signIn"}});
    int64_t value = 0;
    for (int changes : {1, 50}) { // after many changes, notifications are delayed
        auto key = "presence/P/" + std::to_string(changes);
        ask(listener, {{"op", "listen"}, {"at", key}});
        for (int change = 0; change < changes; ++change) setServerValue(key, ++value);
        heard(listener);

        database.isAway = true;
        auto row = shelf->rows.at(key);
        MemoryStorage(shelf).commit({.writes = {{{key, "0", row.version + 1}, row.version}}});
        wait(2);
        database.isAway = false;
        Json last;
        for (int seconds = 0; seconds < 130 && last["value"] != 0; seconds += 5) {
            say(listener, {{"op", "beat"}});
            wait(5);
            last = heard(listener);
        }
        EXPECT_EQ(last["value"], 0);
    }
}

// Many players may have the same address, for example in a school or a mobile network. Their requests must
// not delay the player's match.
TEST_F(ServerTest, MatchUpdatesDoNotWaitForOthersAtTheAddress) {
    server = makeServer(std::make_unique<MemoryStorage>(shelf), 100);
    auto player = come("192.0.2.1", 1), script = come("192.0.2.1", 2);
    auto hear = [](Channel& channel) {
        std::vector<Json> all;
        while (auto message = channel.receive()) all.push_back(Json::parse(*message));
        return all;
    };
    for (auto* one : {&player, &script}) (*one)->send(R"({"op":"signIn","n":1})");
    frame();
    auto uid = hear(*player).back()["value"]["user"]["uid"].get<std::string>();
    setServerValue("default/A/match/u1", uid);
    player->send(R"({"op":"listen","n":2,"at":"default/A/match/T"})");
    player->send(R"({"op":"listen","n":3,"at":"lobby/S/)" + uid + "\"}");
    for (int n = 2; n < 250; ++n)
        script->send(Json{{"op", "listen"}, {"n", n}, {"at", "default/E/x/" + std::to_string(n)}}.dump());
    frame();
    hear(*player);
    hear(*script);
    size_t told = 0;
    for (int turn = 1; turn <= 100; ++turn) {
        Json values;
        for (int n = 2; n < 250; ++n) values[std::to_string(n)] = turn;
        for (int times = 0; times < 3; ++times)
            for (auto& value : {values, Json()}) setServerValue("default/E/x", value);
        setServerValue("default/A/match/T", turn);
        setServerValue("lobby/S/" + uid, turn);
        frame();
        told += hear(*script).size();
        auto news = hear(*player);
        ASSERT_EQ(news.size(), 2u) << "one of the match, and one of the player's status";
        for (auto& one : news) EXPECT_EQ(one["value"], turn);
    }
    EXPECT_LT(told, 100 * 6 * 248u / 2) << "the script has used up the allowance of its address";
    EXPECT_GT(told, 1000u);
}

TEST_F(ServerTest, NewConnectionDoesNotResetTheRateLimit) {
    server = makeServer(std::make_unique<MemoryStorage>(shelf), 100);
    int answered = 0;
    for (int lines = 0; lines < 10; ++lines) {
        auto stranger = connect("run");
        for (int i = 0; i < 300; ++i) stranger.channel->send(R"({"op":"beat"})");
        for (int frames = 0; frames < 4; ++frames) {
            frame();
            while (auto message = stranger.channel->receive())
                answered += message->find("beat") != message->npos;
        }
    }
    EXPECT_LT(answered, 640 + 10 * 0.3 * 100) << "the saved allowance, and the allowance of two seconds";
}

// Forty scripts send slow requests from the address of one player (`neighbour`). Another player (`stranger`)
// has a different address.
TEST_F(ServerTest, EachAddressHasALimitedShareOfTheServersTime) {
    double each = 0.002; // seconds that the server needs for a message
    double worked = 0;
    auto old = std::move(server);
    server = std::make_unique<Server>(
        data, std::make_unique<MemoryStorage>(shelf),
        Server::Options{.log = [](auto) {}, .cpuTime = [&] { return worked += each; }});
    old.reset();
    auto question = R"({"op":"get","n":1})";
    auto answers = [](Channel& channel) {
        int count = 0;
        while (auto message = channel.receive()) count += message->find("answer") != message->npos;
        return count;
    };
    std::vector<std::unique_ptr<Channel>> scripts;
    for (int script = 0; script < 40; ++script) scripts.push_back(come("192.0.2.1", script));
    auto neighbour = come("192.0.2.1", 100), stranger = come("192.0.2.2", 101);
    int done = 0, neighbours = 0;
    wait(0.2);
    answers(*stranger);
    for (int frames = 0; frames < 200; ++frames) {
        for (auto& script : scripts) script->send(question);
        if (frames % 20 == 0) neighbour->send(question);
        stranger->send(question);
        frame();
        for (auto& script : scripts) done += answers(*script);
        neighbours += answers(*neighbour);
        EXPECT_EQ(answers(*stranger), 1) << "at once";
    }
    EXPECT_LE((done + neighbours) * each, 0.25 * (200 * Frame + 1));
    EXPECT_GE(neighbours, 9) << "the neighbour is served among the scripts";

    // Each address gets a share of the server's time. A client with a hundred addresses must not use all
    // these shares in the same moment.
    for (int home = 0; home < 100; ++home)
        scripts.push_back(come("198.51.100." + std::to_string(home), 200 + home));
    frame();
    for (auto& script : scripts)
        for (int asked = 0; asked < 100; ++asked) script->send(question);
    double before = worked;
    frame();
    EXPECT_LT(worked - before, 1);

    // A game sends forty messages when it starts. It must get all answers within a few frames.
    each = 20e-6;
    wait(5);
    auto newcomer = come("203.0.113.1", 400);
    for (int asked = 0; asked < 40; ++asked) newcomer->send(question);
    int frames = 0;
    for (int heard = 0; heard < 40 && frames < 50; ++frames) {
        for (auto& script : scripts)
            for (int asked = 0; asked < 50; ++asked) script->send(question);
        frame();
        heard += answers(*newcomer);
    }
    EXPECT_LE(frames, 8);

    // A slow server handles one large message in each step.
    each = 0.06; // makes each step of the server slow
    wait(5);
    answers(*newcomer);
    for (auto* one : {&newcomer, &stranger})
        (*one)->send(R"({"op":"get","n":1,"x":")" + std::string(10'000, 'x') + "\"}");
    frame();
    EXPECT_EQ(answers(*newcomer) + answers(*stranger), 1);
    frame();
    EXPECT_EQ(answers(*newcomer) + answers(*stranger), 1);

    // If an address has used up its share of the server's time, its large messages must not delay large
    // messages from other addresses.
    auto large = R"({"op":"get","n":1,"x":")" + std::string(10'000, 'x') + "\"}";
    for (int messages = 0; messages < 20; ++messages) stranger->send(large);
    for (int steps = 0; steps < 10; ++steps) frame();
    newcomer->send(large);
    frame();
    frame();
    EXPECT_EQ(answers(*newcomer), 1);
}

TEST_F(ServerTest, FullServerClosesAConnectionOfTheBusiestNetwork) {
    auto old = std::move(server);
    server = std::make_unique<Server>(data, std::make_unique<MemoryStorage>(shelf),
                                      Server::Options{.log = [](auto) {}, .mostConnections = 6});
    old.reset();
    auto come = [&](const std::string& from) {
        auto [ours, theirs] = connectionPair();
        server->accept(std::make_unique<Far>(std::move(theirs), from));
        frame();
        return std::move(ours);
    };
    std::vector<std::unique_ptr<Connection>> school, scripts;
    for (int lines = 0; lines < 2; ++lines) school.push_back(come("192.0.2.1"));
    for (auto* from : {"2001:db8:1:100::", "2001:db8:1:200::", "2001:db8:1:300::", "2001:db8:1:400::"})
        scripts.push_back(come(from));
    auto player = come("198.51.100.1");
    EXPECT_TRUE(player->isOpen());
    EXPECT_FALSE(scripts.back()->isOpen());
    EXPECT_FALSE(come("2001:db8:1:500::")->isOpen()) << "the newest connection is closed";
    for (auto* connection : {&school[0], &school[1], &scripts[0], &scripts[1], &scripts[2]})
        EXPECT_TRUE((*connection)->isOpen());
}

TEST_F(ServerTest, FullServerKeepsTheOldestConnections) {
    double worked = 0;
    auto old = std::move(server);
    server = std::make_unique<Server>(
        data, std::make_unique<MemoryStorage>(shelf),
        Server::Options{.log = [](auto) {}, .cpuTime = [&] { return worked += 0.1; }, .mostConnections = 3});
    old.reset();
    std::vector<std::unique_ptr<Channel>> lines;
    for (int number = 1; number <= 3; ++number) {
        lines.push_back(come("192.0.2.1", number));
        wait(1);
    }
    for (int beats = 0; beats < 20; ++beats) lines[2]->send(R"({"op":"beat"})");
    wait(0.5);
    auto player = come("198.51.100.1", 4);
    frame();
    EXPECT_TRUE(player->isOpen());
    EXPECT_TRUE(lines[0]->isOpen() && lines[1]->isOpen());
    EXPECT_FALSE(lines[2]->isOpen());
}

TEST_F(ServerTest, ClientsThatDoNotReadAreDisconnected) {
    auto old = std::move(server);
    server =
        std::make_unique<Server>(data, std::make_unique<MemoryStorage>(shelf),
                                 Server::Options{.log = [this](auto line) { serverLog.emplace_back(line); },
                                                 .requestsPerSecond = 0,
                                                 .mostWaitingBytes = 5 << 20});
    old.reset();
    Json counts;
    for (int level = 0; level < 2000; ++level) counts["l" + std::to_string(level)] = {{"p", "123456789"}};
    setServerValue("levels/LV", counts); // 50 KB
    auto& honest = guest();
    auto listenAll = [&](Stranger& who) {
        who.channel->send(Json{{"op", "signIn"}, {"n", 1}}.dump());
        for (int n = 2; n < 250; ++n)
            who.channel->send(Json{{"op", "listen"}, {"n", n}, {"at", "levels/LV"}}.dump());
    };
    std::list<Stranger> greedy;
    for (int lines = 0; lines < 30; ++lines) {
        auto& one = greedy.emplace_back(connect());
        one.channel->send(Json{
            {"op", "hello"},
            {"version", 1},
            {"secret", std::string(40, char('A' + lines))},
            {"run", "run"}}.dump());
        listenAll(one);
    }
    for (int asked = 0; asked < 150; ++asked) {
        for (auto& one : greedy)
            one.channel->send(Json{{"op", "get"}, {"n", 300 + asked}, {"at", "levels/LV"}}.dump());
        frame();
    }
    for (auto& one : greedy) EXPECT_FALSE(one.channel->isOpen());
    EXPECT_THAT(serverLog, testing::Contains(HasSubstr("too much data is waiting in all connections")));
    EXPECT_THAT(serverLog, testing::Contains(HasSubstr("it doesn't take what is sent")));
    Game::In in(honest);
    EXPECT_TRUE(cloud().session.isConnected());
}

// Each listener uses memory, and each change of a record must look at all listeners of this record.
TEST_F(ServerTest, NumberOfListenersIsLimited) {
    auto old = std::move(server);
    server = std::make_unique<Server>(data, std::make_unique<MemoryStorage>(shelf),
                                      Server::Options{.log = [](auto) {}, .mostWaitingBytes = 512 << 10});
    old.reset();
    int number = 0, asked = 0;
    auto enter = [&](const std::string& from) {
        auto player = come(from, ++number);
        player->send(R"({"op":"signIn","n":1})");
        return player;
    };
    /// Listens to `count` new paths. Returns for how many of them the server sends a value.
    auto heard = [&](Channel& player, int count, const std::string& places) {
        while (count--)
            player.send(
                Json{{"op", "listen"}, {"n", ++asked + 1}, {"at", places + std::to_string(asked)}}.dump());
        wait(0.5);
        int values = 0;
        while (auto message = player.receive()) values += message->find(R"("value":null)") != message->npos;
        return values;
    };
    auto player = enter("192.0.2.1"), stranger = enter("198.51.100.1");
    EXPECT_EQ(heard(*player, 200, "presence/P/"), 200);
    std::vector<std::unique_ptr<Channel>> scripts;
    for (int script = 2; script < 5; ++script) {
        scripts.push_back(enter("192.0.2." + std::to_string(script)));
        EXPECT_EQ(heard(*scripts.back(), 50, "levels/LV/l"), 4);
        heard(*scripts.back(), 200, "default/E/");
    }
    EXPECT_EQ(heard(*player, 20, "default/E/"), 20) << "a connected player can still listen to more";
    auto neighbour = enter("192.0.2.9");
    EXPECT_EQ(heard(*neighbour, 100, "presence/P/"), 40);
    EXPECT_EQ(heard(*stranger, 100, "presence/P/"), 100);
    scripts.clear();
    wait(0.5);
    EXPECT_EQ(heard(*neighbour, 100, "presence/P/"), 100);
}

// Guest accounts stay on the disk, so their number must be limited. But an address may belong to a school,
// where many players begin at once.
TEST_F(ServerTest, NewGuestsWaitIfAScriptCreatesThousands) {
    server = makeServer(std::make_unique<MemoryStorage>(shelf), 100);
    auto accounts = [&] {
        return std::ranges::count_if(shelf->rows,
                                     [](auto& row) { return row.first.starts_with("system/accounts/"); });
    };
    std::vector<std::unique_ptr<Channel>> scripts;
    for (int script = 0; script < 150; ++script) {
        scripts.push_back(come("192.0.2." + std::to_string(script % 2), script));
        for (int n = 1; n < 16; n += 2) {
            scripts.back()->send(Json{{"op", "signIn"}, {"n", n}, {"had", n - 1}}.dump());
            scripts.back()->send(Json{{"op", "signOut"}, {"n", n + 1}, {"had", n}}.dump());
        }
    }
    wait(5);
    EXPECT_GE(accounts(), 600) << "both addresses' own, and their network's";
    EXPECT_LE(accounts(), 600 + 5 * 21);
    auto lastAfter = [&](double seconds, const std::string& from, int number) {
        auto newcomer = come(from, number);
        newcomer->send(R"({"op":"signIn","n":1})");
        wait(seconds);
        std::string last;
        while (auto message = newcomer->receive()) last = *message;
        return last;
    };
    EXPECT_THAT(lastAfter(0.1, "192.0.2.9", 200), HasSubstr("uid")) << "at once";
    EXPECT_THAT(lastAfter(Protocol::BeatSeconds + 0.5, "192.0.2.1", 201), HasSubstr("beat"))
        << "otherwise the game would reconnect, and wait again from the start";
}

TEST_F(ServerTest, FewAnswersAreStoredForADeviceThatConfirmsNone) {
    data->mostLevels = 2000;
    auto stranger = connect("run");
    std::string me = ask(stranger, {{"op", "signIn"}})["value"]["user"]["uid"];
    Json junk = {{"m", std::vector<int>(2000, 3)}};
    Json campaign = {{"op", "try"}, {"at", "default/Y/" + me + "/c"}, {"value", junk}};
    for (int n = 2; n < 60; ++n) {
        junk["c"] = n;
        campaign.update({{"n", n}, {"value", junk}, {"expected", serverValue("default/Y/" + me + "/c")}});
        say(stranger, campaign);
    }
    EXPECT_FALSE(stranger.channel->isOpen());
    auto kept = [&] {
        size_t bytes = 0;
        for (auto& [key, row] : shelf->rows)
            if (key.starts_with("system/answers/")) bytes += row.text.size();
        return bytes;
    };
    EXPECT_LT(kept(), 80'000u);
    auto other = connect("other");
    for (int n = 1; n < 60; ++n)
        say(other, {{"op", "call"}, {"name", "assetStoreRelateFunctions-getUserAssetsData"}, {"n", n}});
    EXPECT_TRUE(other.channel->isOpen());
    EXPECT_LT(kept(), 1'000u) << "requests that change nothing need no stored answer";

    ask(other, {{"op", "write"}, {"values", {{"buddy/R/" + me, {{"r", "a list"}}}}}});
    EXPECT_TRUE(serverValue("buddy/R/" + me).is_null()) << "no next device will ask for it";
}

TEST_F(ServerTest, LongAnswerIsReplacedByTheCurrentValueAfterAnHour) {
    auto device = connect("run");
    std::string me = ask(device, {{"op", "signIn"}})["value"]["user"]["uid"];
    auto campaign = [&](int stars) -> Json { return {{"m", std::vector<int>(300, stars)}}; };
    auto place = "default/Y/" + me + "/c";
    Json write = {
        {"op", "try"}, {"at", place}, {"expected", serverValue(place)}, {"value", campaign(1)}, {"n", 2}};
    EXPECT_EQ(say(device, write)["value"]["done"], true);
    device.channel.reset();
    wait(1);
    utc += Span::Hour;
    wait(1);
    EXPECT_LT(shelf->rows.at("system/answers/" + sha256Text(std::string(64, 's'))).text.size(), 20u);
    setServerValue(place, campaign(2));

    auto back = connect("run");
    EXPECT_EQ(say(back, write)["value"], (Json{{"done", false}, {"value", campaign(2)}}));
    EXPECT_EQ(serverValue(place), campaign(2)) << "nothing is done twice";
}

// The server has handled the game's requests, but the answers didn't arrive.
TEST_F(ServerTest, DeviceGetsItsAnswersAfterWeeksOffline) {
    auto& game = guest(true);
    auto uid = game.uid();
    server->change([&](Change& change) { Chests::win(change, uid, {.seats = 2, .betId = 5}); });
    wait(1);
    Replies<bool> sold;
    Replies<std::optional<OpenedChest>> opened;
    Replies<int> spun;
    std::vector<std::string>* told;
    {
        Game::In in(game);
        told = &app().make<ToldToasts>().all;
        assetsManager().TryPurchase(SomeAssets::Casino, sold);
        chestSlots().ClaimChest_Cloud({0, 1, ""}, opened);
        dailySpins().claimDailyWheelBonus({&cloud(), [&](int code, int) { spun.all->push_back(code); }});
    }
    frame();
    game.connector().isOffline = true;
    frame();
    auto phone = std::move(game.app);
    auto purse = serverValue("default/Y/" + uid + "/m");
    for (int week = 0; week < 3; ++week) {
        utc += 7 * Span::Day;
        wait(2);
    }
    EXPECT_EQ(sold.count() + opened.count() + spun.count(), 0u);

    game.app = std::move(phone);
    game.connector().isOffline = false;
    wait(3);
    EXPECT_TRUE(sold.last());
    EXPECT_TRUE(opened.last());
    EXPECT_EQ(spun.last(), DailySpinManager::Credited);
    EXPECT_THAT(*told, ElementsAre("Asset_purchased_succesfully"));
    EXPECT_EQ(serverValue("default/Y/" + uid + "/m"), purse) << "nothing is done twice";
    Game::In in(game);
    EXPECT_EQ(assetsManager().GetAssetStatus(SomeAssets::Casino, AssetType::STRIKER), AssetStatus::Owned);
}

TEST_F(ServerTest, ManyRejectionsDoNotHideAServerProblemInTheLog) {
    auto stranger = connect("run");
    ask(stranger, {{"op", "signIn"}});
    for (int i = 0; i < 1100; ++i) ask(stranger, {{"op", "get"}, {"at", "default/no" + std::to_string(i)}});
    EXPECT_EQ(serverLog.size(), 1000u);
    server->change([](Change&) { throw std::runtime_error("the disk is full"); });
    EXPECT_THAT(serverLog.back(), HasSubstr("the disk is full"));
}

// A script can connect with any number of new devices, so the server must not store them forever.
TEST_F(ServerTest, DeviceWithoutAnAccountIsDeleted) {
    auto devices = [&] {
        return std::ranges::count_if(shelf->rows,
                                     [](auto& row) { return row.first.starts_with("system/devices/"); });
    };
    guest();
    auto& undecided = device(); // is still on the login screen
    connect("run");
    wait(1);
    EXPECT_EQ(devices(), 3);
    utc += 3'600'000;
    wait(2);
    EXPECT_EQ(devices(), 2) << "a connected device renews its record";
    EXPECT_NE(signIn(undecided).uid(), "");
}

// After an update, an older version of the server may run again for a while. It must not remove deadlines
// that only the newer version knows.
TEST_F(ServerTest, UnknownDeadlineIsLeftToANewerVersion) {
    auto place = Path::parse("system/newer/1");
    server->change([&](Change& change) {
        change.set(place, 1);
        change.setDeadline(place, change.now + 1000);
    });
    wait(3);
    server->change([&](Change& change) { change.set(place, 2); });
    EXPECT_NE(shelf->rows.at("system/newer/1").deadline, 0);
}

TEST_F(ServerTest, NewRunOfADeviceReplacesTheOldOne) {
    auto old = connect("old");
    ask(old, {{"op", "signIn"}});
    Json start = {{"op", "call"}, {"name", "UpdateLevelStats"}, {"arguments", {{"level", 3}, {"status", 0}}}};
    ask(old, start);
    auto next = connect("new");
    EXPECT_EQ(heard(old)["reason"], Protocol::Replaced);
    next.number = 1;
    ask(next, start);
    EXPECT_EQ(serverValue("levels/LV/l3/p"), "2");
}

TEST_F(ServerTest, LoginOpensOnlyItsOwnAccount) {
    server->change([](Change& change) {
        for (auto* token : {"Asha", "Ravi"}) change.set(Accounts::socialTokenPath(token), token);
    });
    auto stranger = connect("run");
    auto enter = [&](const char* op, const char* token = nullptr) {
        Json request = {{"op", op}};
        if (token) request["proof"] = {{"provider", AuthUser::SocialNetwork}, {"token", token}};
        auto answer = ask(stranger, request)["value"];
        return answer.contains("refused") ? answer["refused"] : answer["user"]["uid"];
    };
    auto asha = enter("signIn");
    EXPECT_EQ(enter("link", "Asha"), asha);
    EXPECT_EQ(enter("link", "Ravi"), Protocol::ProviderAlreadyLinked);
    EXPECT_NE(enter("signIn", "Ravi"), asha);
    EXPECT_EQ(enter("link", "Asha"), Protocol::CredentialAlreadyInUse);
    EXPECT_EQ(enter("signIn", "Asha"), asha);
    EXPECT_NE(enter("signIn"), asha) << "a device that has lost its login has a guest";
}

TEST_F(ServerTest, AnswersTheAccountsFunctions) {
    auto stranger = connect("run");
    std::string me = ask(stranger, {{"op", "signIn"}})["value"]["user"]["uid"];
    EXPECT_EQ(ask(stranger, {{"op", "signIn"}})["value"]["user"]["uid"], me);
    auto call = [&](const char* name, const char* arguments) {
        auto answer = ask(stranger, {{"op", "call"}, {"name", name}, {"arguments", Json::parse(arguments)}});
        return answer.contains("error") ? answer["error"] : answer["value"];
    };

    auto user =
        call("onAuthentication", R"({"n":"Asha","a":"3","c":"IN","p":"1","f":"77","aId":"x"})")["user"];
    EXPECT_EQ(user, R"({"a":"3","c":"IN","n":"Asha","p":"0","f":"","ap":"0"})");
    EXPECT_EQ(call("onAuthentication", R"({"n":"Other"})")["user"], user);

    EXPECT_EQ(call("onBuddyNumberManager", R"({"freeBuddy":9999,"freeRecent":"-4"})")["m"], 200);
    EXPECT_EQ(serverValue("default/Y/" + me + "/P/sf").dump(),
              R"({"bb":0,"br":0,"fb":50,"fr":0,"fc":0,"bc":0})");
    EXPECT_EQ(call("onBuddyNumberManager", R"({"freeBuddy":1})"), "freeRecent is missing");
    EXPECT_EQ(serverValue("default/Y/" + me + "/P/sf/fb"), 50) << "all of a function's writes count, or none";

    for (auto* report : {R"({"level":4,"status":0})", R"({"level":4,"status":0,"fs":1,"fw":0})",
                         R"({"level":"4","status":0})", R"({"level":4,"status":1})"})
        call("UpdateLevelStats", report);
    EXPECT_EQ(serverValue("levels/LV/l4").dump(), R"({"p":"2","w":"1","fs":"1","fw":"0"})");
    EXPECT_EQ(call("UpdateLevelStats", R"({"level":1e9,"status":0})"), "no such level or status");
    EXPECT_EQ(call("mintCoins", "{}"), "no function is called mintCoins");
}

TEST_F(ServerTest, InvalidDataFilesAreReportedAtTheStart) {
    auto configuration = Json::parse(std::ifstream("server/data/configuration.json"), nullptr, true, true);
    configuration["defualt_bet"] = 1;
    auto unknownFirstBet = configuration.dump();
    const std::array<const char*, 3> cases[] = {
        {"account.json", R"({"coins":"many"})", "coins"},
        {"account.json", R"({"coins":5,)", "parse error"},
        {"assets.json", R"({"changes":{"13":{"ac":{"v":0}}}})", "asset 13"},
        {"bets.json", R"({"betData":[{"i":1,"a":5},{"i":1,"a":6}]})", "room 1"},
        {"configuration.json", "{}", "fbGem"},
        {"configuration.json",
         R"({"fbGem":0,"total_buddy":0,"max_buddy_count":0,"max_recent_count":0,"serach_time":1,
             "goldCnf":{"goldModeActive":true,"goldStartNew":"soon","goldEndNew":"17:30:00"}})",
         "goldCnf"},
        {"configuration.json", unknownFirstBet.c_str(), "defualt_bet"},
        {"leagues.json", R"({"preparingMinutes":10,"keptWeeks":8})", "six tiers"},
        {"match.json", R"({"protocol":1,"joinSeconds":20,"friendsJoinSeconds":60,"xp":{"win":5}})", "loss"},
        {"products.json", "{}", "BSpinSKU"},
        {"rewards.json", R"({"midnights":{"dailySpin":"mine"}})", "midnight"},
        {"rewards.json",
         R"({"midnights":{"dailySpin":"UTC","welcomeWeek":"UTC","gameLaunch":"UTC","freeSeries":"UTC",
             "timeline":"UTC","luckyVideos":"UTC"},"welcomeWeek":[81,999]})",
         "asset 999"},
    };
    for (auto [file, text, problem] : cases) {
        ScratchFolder folder;
        std::filesystem::copy("server/data", folder.path, std::filesystem::copy_options::recursive);
        std::ofstream(folder.path / file) << text;
        EXPECT_THAT(
            [&] { ServerData::read(folder.path); },
            testing::ThrowsMessage<std::runtime_error>(testing::AllOf(HasSubstr(file), HasSubstr(problem))));
    }
}

} // namespace
