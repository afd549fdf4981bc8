#include "RecordedToasts.h"
#include "backend/cloud/Cloud.h"
#include "platform/Crypto.h"
#include "records/AuthUser.h"
#include "rewards/chests/ChestSlots.h"
#include "rewards/spins/DailySpinManager.h"
#include "server/ChangedData.h"
#include "server/RemoteConnection.h"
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

using testing::Contains, testing::ElementsAre, testing::HasSubstr;

namespace {

constexpr const char* Beat = R"({"op":"beat"})";

/// Sends single messages to the server without a game, also such messages that no game would send.
struct ServerTest : World {
    struct Client {
        Connection* connection; ///< for single frames
        std::unique_ptr<Channel> channel;
        int lastRequest = 0;
    };

    /// Connects a device to the server. It is always the same device. `run` names the run of its app. Without
    /// this name, the client doesn't say hello.
    Client connect(const std::string& run = "") {
        auto [ours, theirs] = connectionPair();
        server->accept(std::move(theirs));
        Client client{ours.get()};
        client.channel = std::make_unique<Channel>(std::move(ours), 1 << 24);
        if (!run.empty()) send(client, hello(std::string(64, 's'), run));
        return client;
    }
    /// Connects another device, which has this network address.
    std::unique_ptr<Channel> connectFrom(const std::string& address, int device) {
        auto [ours, theirs] = connectionPair();
        server->accept(std::make_unique<RemoteConnection>(std::move(theirs), address));
        auto channel = std::make_unique<Channel>(std::move(ours), 1 << 24);
        channel->send(hello(std::string(40, 's') + std::to_string(device), "run").dump());
        return channel;
    }
    static Json hello(const std::string& secretOfDevice, const std::string& run) {
        return {{"op", "hello"}, {"version", 1}, {"secret", secretOfDevice}, {"run", run}};
    }

    /// Sends a message. Returns the last message that the server sends afterwards.
    Json send(Client& client, const Json& message) {
        client.channel->send(message.dump());
        return lastReceived(client);
    }
    Json lastReceived(Client& client) {
        frame();
        Json last;
        while (auto message = client.channel->receive()) last = Json::parse(*message);
        return last;
    }
    /// Sends the client's next request, which confirms all earlier answers. Returns the answer.
    Json request(Client& client, Json request) {
        request["had"] = client.lastRequest;
        request["n"] = ++client.lastRequest;
        return send(client, request);
    }
    /// Returns the id of the guest who is signed in on this device. Creates the account if there is none yet.
    std::string signInGuest(Client& client) {
        return request(client, {{"op", "signIn"}})["value"]["user"]["uid"];
    }
    /// Returns all messages that have arrived.
    static std::vector<Json> receiveAll(Channel& channel) {
        std::vector<Json> all;
        while (auto message = channel.receive()) all.push_back(Json::parse(*message));
        return all;
    }

    /// A record that all players may read: the numbers of starts and wins of each level.
    const std::string readableRecord = "levels/LV";
    /// Returns all records except the server's internal ones.
    std::map<std::string, std::string> records() {
        std::map<std::string, std::string> all;
        for (auto& [key, row] : database->rows)
            if (!key.starts_with("system/")) all[key] = row.text;
        return all;
    }
    /// Counts the server's internal records of one type, such as "accounts".
    int64_t internalRecords(const std::string& type) {
        return std::ranges::count_if(
            database->rows, [&](auto& row) { return row.first.starts_with("system/" + type + "/"); });
    }

    /// The usual rate limit. The server that tests begin with has none.
    static constexpr double RequestsPerSecond = 100;
    void restartServerWithRateLimits() {
        server = makeServer(std::make_unique<MemoryStorage>(database), RequestsPerSecond);
    }
    /// Starts a new server with the usual limits, except those in `options`.
    void restartServer(Server::Options options) {
        options.log = [this](auto line) { serverLog.emplace_back(line); };
        server =
            std::make_unique<Server>(data, std::make_unique<MemoryStorage>(database), std::move(options));
    }
};

// Players can read what the game shows of others. They can write their own data, but nothing that others rely
// on or that has a price: the server itself changes coins, gems, prizes and the results of matches.
TEST_F(ServerTest, OnlyAllowedRecordsCanBeReadAndWritten) {
    auto other = guest().uid();
    auto client = connect("run");
    EXPECT_THAT(request(client, {{"op", "get"}, {"at", "default/E/" + other}}).value("error", ""),
                HasSubstr("signed in"));
    auto me = signInGuest(client);

    auto myProfile = "default/E/" + me, othersProfile = "default/E/" + other;
    auto myStats = "default/Y/" + me, othersStats = "default/Y/" + other;
    constexpr const char* Read = ""; // in place of a value to write
    auto nineDevices = R"({"1":1,"2":1,"3":1,"4":1,"5":1,"6":1,"7":1,"8":1,"9":1})";
    struct Case {
        const char* what;
        std::string path, value;
        bool isAllowed;
    };
    const Case cases[] = {
        {"another player's profile", othersProfile, Read, true},
        {"own balances", myStats + "/m", Read, true},
        {"another player's balances", othersStats + "/m", Read, false},
        {"the statistics of all players", "default/Y", Read, false},
        {"another player's match", "lobby/S/" + other, Read, false},
        {"another player's sign-in gems", "economy/F/" + other, Read, false},
        {"an internal record", "system/accounts/" + me, Read, false},

        {"own name", myProfile + "/n", R"("Zoë")", true},
        {"name that isn't a text", myProfile + "/n", R"({"a":1})", false},
        {"id of somebody else in the social network", myProfile + "/f", R"("somebody else")", false},
        {"unknown key of the profile", myProfile + "/admin", "1", false},
        {"another player's name", othersProfile + "/n", R"("Zoë")", false},

        {"number of solo matches", myStats + "/s/p", "3", true},
        {"negative number", myStats + "/s/p", "-3", false},
        {"unknown key of the solo statistics", myStats + "/s/x", "3", false},
        {"number of a device's last write", myStats + "/s/k", R"({"3f2a9c01":7})", true},
        {"text instead of this number", myStats + "/s/k", R"({"3f2a9c01":"x"})", false},
        {"one device too many", myStats + "/c/k", nineDevices, false},
        {"deletion of the solo statistics", myStats + "/s", "null", false},
        {"stars of the first levels", myStats + "/c/m", "[3,0,1]", true},
        {"more than three stars", myStats + "/c/m", "[4]", false},
        {"standard striker and tokens", myStats + "/a", R"({"a0":73,"a2":76})", true},
        {"striker that the player doesn't own", myStats + "/a/a0", "87", false},
        {"own coins", myStats + "/m/c", "1000000", false},
        {"own coins by a detour in the path", myStats + "/s/../m/c", "1000000", false},
        {"own coins by a detour in a key", myStats + "/s", R"({"../m/c":1000000})", false},
        {"number of friends", myStats + "/P/sf/bc", "2", true},
        {"places for more friends", myStats + "/P/sf/bb", "2", false},
        {"deletion of all own statistics", myStats, "null", false},
        {"another player's solo matches", othersStats + "/s/p", "3", false},

        {"the end of a match", "lobby/S/" + me, R"({"gst":4})", false},
        {"a guest's sign-in gems", "command/C/" + me, R"("1")", false},
        {"deletion of the note that these gems were paid", "economy/F/" + me, "null", false},
        {"own bumper spins", "economy/S/" + me + "/b/ba", "3", false},
        {"somebody else's id at a provider", "buddy/F/77", '"' + me + '"', false},
        {"own presence", "presence/P/" + me, "2", true},
        {"unknown presence", "presence/P/" + me, "3", false},
        {"deletion below the presence, where nothing is", "presence/P/" + me + "/x", "null", true},
        {"another player's presence", "presence/P/" + other, "0", false},
        {"coins in the piggy bank", "event/E/" + me + "/p", R"({"c":5})", false},
        {"number of wins in a level", "levels/LV/l1/w", R"("9")", false},
        {"another player's push token", "documents/T/" + other, R"({"t":"mine"})", false},
    };
    for (auto& [what, path, text, isAllowed] : cases) {
        SCOPED_TRACE(what);
        auto before = records();
        if (text == Read) {
            for (auto* op : {"get", "listen"})
                EXPECT_EQ(request(client, {{"op", op}, {"at", path}}).contains("value"), isAllowed);
            continue;
        }
        auto value = Json::parse(text);
        // Both requests write `value`. The second also writes an allowed value, which must not be stored if
        // `value` is rejected.
        const Json writes[] = {
            {{"op", "try"},
             {"at", path},
             {"value", value},
             {"expected", Path::parse(path).isValid() ? serverValue(path) : Json()}},
            {{"op", "write"},
             {"values", Json::object({{myStats + "/wn", client.lastRequest}, {path, value}})}},
        };
        for (auto& write : writes) EXPECT_EQ(request(client, write).contains("value"), isAllowed) << write;
        // The request "gone" sets the player's presence for the time after the session. It must not write
        // anything else.
        EXPECT_EQ(request(client, {{"op", "gone"}, {"at", path}, {"value", value}}).contains("value"),
                  isAllowed && path == "presence/P/" + me);
        if (!isAllowed) {
            EXPECT_EQ(records(), before);
        }
    }
}

TEST_F(ServerTest, OneWriteCannotChangeManyRecords) {
    auto client = connect("run");
    signInGuest(client);
    Json values;
    for (int n = 0; n < 1000; ++n) values["buddy/F/" + std::to_string(n)] = 1; // the limit is 64
    EXPECT_EQ(request(client, {{"op", "write"}, {"values", values}})["error"], "too much to write at once");
}

// Messages are sent in numbered frames, such as `1 {"op":"beat"}`. The server closes a connection that breaks
// this protocol, and tells the client the reason.
TEST_F(ServerTest, BadInputClosesItsConnectionAndIsLoggedOnce) {
    auto& game = guest();
    auto before = records();

    auto repeated = [](const std::string& text, int times) {
        std::string all;
        while (times--) all += text;
        return all;
    };
    auto deepMessage = R"({"op":"beat","x":)" + repeated("[", 50000) + repeated("]", 50000) + "}";
    std::string broadMessage = "{";
    for (int key = 0; key < 5000; ++key) broadMessage += '"' + std::to_string(key) + "\":0,";
    broadMessage += R"("op":"beat"})";

    using Attack = std::function<void(Client&)>;
    auto message = [](std::string text) -> Attack {
        return [=](Client& client) { client.channel->send(text); };
    };
    auto frame = [](std::string text) -> Attack {
        return [=](Client& client) { client.connection->send(text); };
    };
    Attack framesWithoutTheFirst = [](Client& client) {
        for (int number = 9; number < 2009; ++number) client.connection->send(std::to_string(number) + " {}");
    };
    Attack manyBeats = [](Client& client) {
        for (int i = 0; i < 2000; ++i) client.channel->send(Beat);
    };
    Attack requestsWithoutConfirmation = [&](Client& client) {
        Json login = {{"id", data->social[0].id}, {"token", std::string(40, 'a')}};
        for (int n = 1; n < 99; ++n)
            client.channel->send(
                Json{{"op", "post"}, {"n", n}, {"path", "/graph/login"}, {"body", login.dump()}}.dump());
    };
    const std::pair<Attack, std::string> cases[] = {
        {message("{\"op\":"), "a malformed message"},
        {message("[]"), "a malformed message"},
        {message(R"({"op":"get","n":-1})"), "a malformed message"},
        {message(R"({"op":"drop table","n":1})"), "a malformed message"},
        {message("{\"op\":\"beat\",\"x\":\"\xff\"}"), "a malformed message"}, // invalid UTF-8
        {message(deepMessage), "a malformed message"},
        {message(broadMessage), "a malformed message"},
        {message(repeated("x", 1 << 20)), "a message is too large"},
        {frame(repeated("?", 64 * 1024)), "a malformed frame"},
        {frame("1 " + repeated("?", 64 * 1024)), "a frame is too large"},
        {framesWithoutTheFirst, "a frame is missing"},
        {manyBeats, "a flood"},
        {requestsWithoutConfirmation, "it confirms no answers"},
    };
    for (int run = 0; auto& [attack, reason] : cases) {
        auto client = connect("run" + std::to_string(++run));
        attack(client);
        EXPECT_EQ(lastReceived(client).value("reason", ""), reason) << "case " << run;
        EXPECT_FALSE(client.channel->isOpen());
        EXPECT_EQ(std::ranges::count(serverLog, "server: nobody: connection ended: " + reason), 1)
            << "a repeated reason isn't logged again, so scripts can't fill the log";
    }
    auto withoutHello = connect();
    EXPECT_EQ(send(withoutHello, {{"op", "config"}, {"n", 1}})["reason"], "no hello");

    EXPECT_EQ(records(), before);
    Game::In in(game);
    EXPECT_TRUE(cloud().session.isConnected());
}

TEST_F(ServerTest, TooFastClientIsDelayedAndThenDisconnected) {
    restartServerWithRateLimits();
    auto client = connect("run");
    int frames = 0;
    for (; client.channel->isOpen() && frames < 1000; ++frames) {
        for (int i = 0; i < 20; ++i) client.channel->send(Beat); // four times the allowed rate
        frame();
    }
    EXPECT_GT(frames * Frame, 2) << "a short burst must not end the connection";
    EXPECT_EQ(lastReceived(client)["reason"], "a flood");
}

// An opponent can change the match record again and again. If the server sent every change, the other
// player's connection would be overloaded and closed. So a listener gets 64 KB at once, and then 16 KB a
// second.
TEST_F(ServerTest, ListenerWithTooManyChangesGetsTheCurrentValue) {
    auto listener = connect("run");
    signInGuest(listener);
    setServerValue(readableRecord + "/long", std::string(20'000, 'x'));
    request(listener, {{"op", "listen"}, {"at", readableRecord}});
    size_t receivedBytes = 0;
    Json lastMessage;
    auto receiveFor = [&](double seconds) {
        wait(seconds);
        while (auto message = listener.channel->receive()) {
            receivedBytes += message->size();
            lastMessage = Json::parse(*message);
        }
    };
    for (int changes = 1; changes <= 100; ++changes) {
        setServerValue(readableRecord + "/count", changes);
        receiveFor(Frame);
    }
    EXPECT_LT(receivedBytes, 300'000u) << "all hundred values would have 2 MB";
    receiveFor(2);
    EXPECT_EQ(lastMessage["value"]["count"], 100) << "changes can be left out, but not the last one";
}

// A script may change its player's presence all the time. A listener gets about ten changes at once, and then
// one a second.
TEST_F(ServerTest, FastPresenceChangesAreSentLessOften) {
    auto listener = connect("run");
    signInGuest(listener);
    request(listener, {{"op", "listen"}, {"at", "presence/P/somebody"}});
    int notifications = 0;
    for (int changes = 1; changes <= 200; ++changes) {
        setServerValue("presence/P/somebody", changes);
        for (frame(); listener.channel->receive(); ++notifications) continue;
    }
    EXPECT_LT(notifications, 25) << "the 200 changes take ten seconds";
    wait(1.5);
    EXPECT_EQ(lastReceived(listener)["value"], 200) << "the last change always arrives";
}

TEST_F(ServerTest, ListenerGetsARecordThatWasUnreadableForAWhile) {
    /// A storage whose records can't be read while `isBroken` is true.
    struct BreakableStorage : MemoryStorage {
        using MemoryStorage::MemoryStorage;
        std::optional<Results> takeResults() override {
            auto results = MemoryStorage::takeResults();
            if (isBroken && results)
                for (auto& row : std::exchange(results->loaded, {})) results->unreadable.push_back(row.key);
            return results;
        }
        bool isBroken = false;
    };
    database->isShared = true;
    auto owned = std::make_unique<BreakableStorage>(database);
    auto& storage = *owned;
    server = makeServer(std::move(owned), RequestsPerSecond);
    auto listener = connect("run");
    signInGuest(listener);
    int64_t value = 0;
    for (int changes : {1, 50}) { // after many changes, notifications are delayed
        auto key = "presence/P/" + std::to_string(changes);
        request(listener, {{"op", "listen"}, {"at", key}});
        for (int change = 0; change < changes; ++change) setServerValue(key, ++value);
        lastReceived(listener);

        // Another server sets the value to 0 while this server can't read the record.
        storage.isBroken = true;
        auto row = database->rows.at(key);
        MemoryStorage(database).commit({.writes = {{{key, "0", row.version + 1}, row.version}}});
        wait(2);

        storage.isBroken = false;
        Json last;
        for (int seconds = 0; seconds < 130 && last["value"] != 0; seconds += 5) {
            send(listener, {{"op", "beat"}}); // keeps the connection open
            wait(5);
            last = lastReceived(listener);
        }
        EXPECT_EQ(last["value"], 0) << "the server must try again until it can read the record";
    }
}

// Many players may have the same address, for example in a school or a mobile network. Their requests must
// not delay the player's match.
TEST_F(ServerTest, MatchUpdatesDoNotWaitForOthersAtTheAddress) {
    restartServerWithRateLimits();
    auto player = connectFrom("192.0.2.1", 1), script = connectFrom("192.0.2.1", 2);
    for (auto* client : {&player, &script}) (*client)->send(R"({"op":"signIn","n":1})");
    frame();
    auto uid = receiveAll(*player).back()["value"]["user"]["uid"].get<std::string>();
    auto listen = [](Channel& client, int number, const std::string& path) {
        client.send(Json{{"op", "listen"}, {"n", number}, {"at", path}}.dump());
    };
    const std::string board = "default/A/match/T", status = "lobby/S/" + uid;
    setServerValue("default/A/match/u1", uid); // the player takes part in this match
    listen(*player, 2, board);
    listen(*player, 3, status);
    constexpr int FirstListener = 2, ScriptListeners = 248;
    for (int n = 0; n < ScriptListeners; ++n)
        listen(*script, FirstListener + n, "default/E/x/" + std::to_string(n));
    frame();
    receiveAll(*player);
    receiveAll(*script);

    constexpr int Turns = 100, ChangesPerTurn = 6;
    size_t sentToScript = 0;
    for (int turn = 1; turn <= Turns; ++turn) {
        Json values;
        for (int n = 0; n < ScriptListeners; ++n) values[std::to_string(n)] = turn;
        for (int changes = 0; changes < ChangesPerTurn; changes += 2) // sets and removes all values
            for (auto& value : {values, Json()}) setServerValue("default/E/x", value);
        setServerValue(board, turn);
        setServerValue(status, turn);
        frame();
        sentToScript += receiveAll(*script).size();
        auto notifications = receiveAll(*player);
        ASSERT_EQ(notifications.size(), 2u) << "one for the board, and one for the status";
        for (auto& notification : notifications) EXPECT_EQ(notification["value"], turn);
    }
    EXPECT_LT(sentToScript, Turns * ChangesPerTurn * ScriptListeners / 2)
        << "the script has used up the allowance of its address";
    EXPECT_GT(sentToScript, 1000u) << "the script isn't cut off";
}

TEST_F(ServerTest, NewConnectionDoesNotResetTheRateLimit) {
    restartServerWithRateLimits();
    int answeredBeats = 0;
    for (int connections = 0; connections < 10; ++connections) {
        auto client = connect("run");
        for (int i = 0; i < 300; ++i) client.channel->send(Beat);
        for (int frames = 0; frames < 4; ++frames) {
            frame();
            for (auto& message : receiveAll(*client.channel)) answeredBeats += message["op"] == "beat";
        }
    }
    constexpr double Seconds = 10 * 0.3; // at most, for all connections
    constexpr int AtOnce = 640;
    EXPECT_LT(answeredBeats, AtOnce + Seconds * RequestsPerSecond)
        << "the allowance for a burst, and the allowance of this time";
}

// Forty scripts send slow requests from the address of one player (`neighbour`). Another player (`stranger`)
// has a different address.
TEST_F(ServerTest, EachAddressHasALimitedShareOfTheServersTime) {
    double secondsPerMessage = 0.002, cpuTime = 0;
    restartServer({.cpuTime = [&] { return cpuTime += secondsPerMessage; }});
    const std::string smallRequest = R"({"op":"get","n":1})",
                      largeRequest = R"({"op":"get","n":1,"x":")" + std::string(10'000, 'x') + "\"}";
    auto answersTo = [](Channel& client) {
        int count = 0;
        for (auto& message : receiveAll(client)) count += message["op"] == "answer";
        return count;
    };
    std::vector<std::unique_ptr<Channel>> scripts;
    for (int script = 0; script < 40; ++script) scripts.push_back(connectFrom("192.0.2.1", script));
    auto neighbour = connectFrom("192.0.2.1", 100), stranger = connectFrom("192.0.2.2", 101);
    wait(0.2);
    answersTo(*stranger);

    constexpr int Frames = 200;
    int answersToScripts = 0, answersToNeighbour = 0;
    for (int frames = 0; frames < Frames; ++frames) {
        for (auto& script : scripts) script->send(smallRequest);
        if (frames % 20 == 0) neighbour->send(smallRequest);
        stranger->send(smallRequest);
        frame();
        for (auto& script : scripts) answersToScripts += answersTo(*script);
        answersToNeighbour += answersTo(*neighbour);
        EXPECT_EQ(answersTo(*stranger), 1) << "at once";
    }
    constexpr double Share = 0.25; // of the server's time, for each address
    EXPECT_LE((answersToScripts + answersToNeighbour) * secondsPerMessage, Share * (Frames * Frame + 1));
    EXPECT_GE(answersToNeighbour, 9) << "the neighbour's ten requests don't wait behind those of the scripts";

    // Each address gets a share of the server's time. A client with a hundred addresses must not use all
    // these shares in the same moment.
    for (int home = 0; home < 100; ++home)
        scripts.push_back(connectFrom("198.51.100." + std::to_string(home), 200 + home));
    frame();
    for (auto& script : scripts)
        for (int requests = 0; requests < 100; ++requests) script->send(smallRequest);
    double cpuTimeBefore = cpuTime;
    frame();
    EXPECT_LT(cpuTime - cpuTimeBefore, 1) << "all 14,000 requests would take 28 seconds";

    // A game sends forty messages when it starts. It must get all answers within a few frames.
    secondsPerMessage = 20e-6;
    wait(5);
    auto newcomer = connectFrom("203.0.113.1", 400);
    for (int requests = 0; requests < 40; ++requests) newcomer->send(smallRequest);
    int frames = 0;
    for (int answers = 0; answers < 40 && frames < 50; ++frames) {
        for (auto& script : scripts)
            for (int requests = 0; requests < 50; ++requests) script->send(smallRequest);
        frame();
        answers += answersTo(*newcomer);
    }
    EXPECT_LE(frames, 8);

    // A slow server handles one large message in each step.
    secondsPerMessage = 0.06; // makes each step of the server slow
    wait(5);
    answersTo(*newcomer);
    for (auto* client : {&newcomer, &stranger}) (*client)->send(largeRequest);
    frame();
    EXPECT_EQ(answersTo(*newcomer) + answersTo(*stranger), 1);
    frame();
    EXPECT_EQ(answersTo(*newcomer) + answersTo(*stranger), 1);

    // If an address has used up its share of the server's time, its large messages must not delay large
    // messages from other addresses.
    for (int requests = 0; requests < 20; ++requests) stranger->send(largeRequest);
    for (int steps = 0; steps < 10; ++steps) frame();
    newcomer->send(largeRequest);
    frame();
    frame();
    EXPECT_EQ(answersTo(*newcomer), 1);
}

TEST_F(ServerTest, FullServerClosesAConnectionOfTheBusiestNetwork) {
    restartServer({.mostConnections = 6});
    auto openFrom = [&](const std::string& address) {
        auto [ours, theirs] = connectionPair();
        server->accept(std::make_unique<RemoteConnection>(std::move(theirs), address));
        frame();
        return std::move(ours);
    };
    std::vector<std::unique_ptr<Connection>> school, scripts;
    for (int pupils = 0; pupils < 2; ++pupils) school.push_back(openFrom("192.0.2.1"));
    for (auto* address : {"2001:db8:1:100::", "2001:db8:1:200::", "2001:db8:1:300::", "2001:db8:1:400::"})
        scripts.push_back(openFrom(address)); // all from the network 2001:db8:1
    auto player = openFrom("198.51.100.1");
    EXPECT_TRUE(player->isOpen());
    EXPECT_FALSE(scripts.back()->isOpen()) << "the newest connection of the busiest network is closed";
    EXPECT_FALSE(openFrom("2001:db8:1:500::")->isOpen()) << "it is the newest now";
    for (auto* connection : {&school[0], &school[1], &scripts[0], &scripts[1], &scripts[2]})
        EXPECT_TRUE((*connection)->isOpen());
}

TEST_F(ServerTest, FullServerKeepsTheOldestConnections) {
    double cpuTime = 0;
    restartServer({.cpuTime = [&] { return cpuTime += 0.1; }, .mostConnections = 3});
    std::vector<std::unique_ptr<Channel>> clients;
    for (int device = 1; device <= 3; ++device) {
        clients.push_back(connectFrom("192.0.2.1", device));
        wait(1);
    }
    // A client whose messages had to wait comes first in the next step, but it is still the newest.
    for (int beats = 0; beats < 20; ++beats) clients[2]->send(Beat);
    wait(0.5);

    auto player = connectFrom("198.51.100.1", 4);
    frame();
    EXPECT_TRUE(player->isOpen());
    EXPECT_TRUE(clients[0]->isOpen() && clients[1]->isOpen());
    EXPECT_FALSE(clients[2]->isOpen());
}

// These clients request large values, but never read what the server sends.
TEST_F(ServerTest, ClientsThatDoNotReadAreDisconnected) {
    restartServer({.requestsPerSecond = 0, .mostWaitingBytes = 5 << 20});
    Json largeRecord;
    for (int level = 0; level < 2000; ++level)
        largeRecord["l" + std::to_string(level)] = {{"p", "123456789"}};
    setServerValue(readableRecord, largeRecord); // 50 KB
    auto& game = guest();

    std::list<Client> clients;
    for (int number = 0; number < 30; ++number) {
        auto& channel = *clients.emplace_back(connect()).channel;
        channel.send(hello(std::string(40, char('A' + number)), "run").dump());
        channel.send(Json{{"op", "signIn"}, {"n", 1}}.dump());
        for (int n = 2; n < 250; ++n)
            channel.send(Json{{"op", "listen"}, {"n", n}, {"at", readableRecord}}.dump());
    }
    for (int requests = 0; requests < 150; ++requests) {
        for (auto& client : clients)
            client.channel->send(Json{{"op", "get"}, {"n", 300 + requests}, {"at", readableRecord}}.dump());
        frame();
    }
    for (auto& client : clients) EXPECT_FALSE(client.channel->isOpen());
    EXPECT_THAT(serverLog, Contains(HasSubstr("too much data is waiting in all connections")));
    EXPECT_THAT(serverLog, Contains(HasSubstr("it doesn't take what is sent")));
    Game::In in(game);
    EXPECT_TRUE(cloud().session.isConnected());
}

// Each listener uses memory, and each change of a record must look at all listeners of this record.
TEST_F(ServerTest, NumberOfListenersIsLimited) {
    restartServer({.mostWaitingBytes = 512 << 10}); // enough memory for 512 listeners of a network
    int devices = 0, listeners = 0;
    auto signInFrom = [&](const std::string& address) {
        auto client = connectFrom(address, ++devices);
        client->send(R"({"op":"signIn","n":1})");
        return client;
    };
    /// Adds `count` listeners, each for a new path that begins with `prefix`. Returns how many of them the
    /// server accepts: these get the current value.
    auto listen = [&](Channel& client, int count, const std::string& prefix) {
        while (count--) {
            auto path = prefix + std::to_string(++listeners);
            client.send(Json{{"op", "listen"}, {"n", listeners + 1}, {"at", path}}.dump());
        }
        wait(0.5);
        int accepted = 0;
        while (auto message = client.receive()) accepted += message->find(R"("value":null)") != message->npos;
        return accepted;
    };
    auto player = signInFrom("192.0.2.1"), stranger = signInFrom("198.51.100.1");
    EXPECT_EQ(listen(*player, 200, "presence/P/"), 200);

    // Three scripts use up the memory of the player's network.
    std::vector<std::unique_ptr<Channel>> scripts;
    for (auto* address : {"192.0.2.2", "192.0.2.3", "192.0.2.4"}) {
        scripts.push_back(signInFrom(address));
        EXPECT_EQ(listen(*scripts.back(), 50, readableRecord + "/l"), 4)
            << "a client can listen to only four paths of the same record";
        listen(*scripts.back(), 200, "default/E/");
    }
    EXPECT_EQ(listen(*player, 20, "default/E/"), 20) << "a connected player can still listen to more";
    auto neighbour = signInFrom("192.0.2.9");
    EXPECT_EQ(listen(*neighbour, 100, "presence/P/"), 40)
        << "a client can always listen to 40 of them, which is enough for a match";
    EXPECT_EQ(listen(*stranger, 100, "presence/P/"), 100) << "another network has its own limit";

    scripts.clear(); // disconnects them, so their memory is free again
    wait(0.5);
    EXPECT_EQ(listen(*neighbour, 100, "presence/P/"), 100);
}

// Guest accounts stay on the disk, so their number must be limited. But an address may belong to a school,
// where many players begin at once.
TEST_F(ServerTest, NewGuestsWaitIfAScriptCreatesThousands) {
    restartServerWithRateLimits();
    std::vector<std::unique_ptr<Channel>> scripts;
    for (int script = 0; script < 150; ++script) { // from two addresses of one network
        scripts.push_back(connectFrom("192.0.2." + std::to_string(script % 2), script));
        for (int n = 1; n < 16; n += 2) {
            scripts.back()->send(Json{{"op", "signIn"}, {"n", n}, {"had", n - 1}}.dump());
            scripts.back()->send(Json{{"op", "signOut"}, {"n", n + 1}, {"had", n}}.dump());
        }
    }
    constexpr int Seconds = 5, AtOnce = 3 * 200, PerSecond = 21;
    wait(Seconds);
    EXPECT_GE(internalRecords("accounts"), AtOnce) << "200 for each address, and 200 for their network";
    EXPECT_LE(internalRecords("accounts"), AtOnce + Seconds * PerSecond);

    /// Signs in a new guest, and returns the last message that arrives within this time.
    auto lastMessageToGuest = [&](const std::string& address, int device, double seconds) {
        auto newcomer = connectFrom(address, device);
        newcomer->send(R"({"op":"signIn","n":1})");
        wait(seconds);
        std::string last;
        while (auto message = newcomer->receive()) last = *message;
        return last;
    };
    EXPECT_THAT(lastMessageToGuest("192.0.2.9", 200, 0.1), HasSubstr("uid")) << "signed in at once";
    EXPECT_THAT(lastMessageToGuest("192.0.2.1", 201, Protocol::BeatSeconds + 0.5), HasSubstr("beat"))
        << "otherwise the game would reconnect, and wait again from the start";
}

// The server stores each answer until the device confirms it, because the answer may get lost. At most 64 KB
// can wait for a device.
TEST_F(ServerTest, FewAnswersAreStoredForADeviceThatConfirmsNone) {
    data->mostLevels = 2000; // so that a player's stars can be a large value
    auto storedAnswerBytes = [&] {
        size_t bytes = 0;
        for (auto& [key, row] : database->rows)
            if (key.starts_with("system/answers/")) bytes += row.text.size();
        return bytes;
    };

    // The answer to a "try" request contains the new value, which is large here.
    auto client = connect("run");
    auto me = signInGuest(client);
    auto campaign = "default/Y/" + me + "/c";
    Json largeValue = {{"m", std::vector<int>(2000, 3)}};
    for (int n = 2; n < 60; ++n) {
        largeValue["c"] = n;
        send(client, {{"op", "try"},
                      {"at", campaign},
                      {"value", largeValue},
                      {"n", n},
                      {"expected", serverValue(campaign)}});
    }
    EXPECT_FALSE(client.channel->isOpen()) << "the answers have more than 64 KB";
    EXPECT_LT(storedAnswerBytes(), 80'000u);

    auto nextRun = connect("other");
    for (int n = 1; n < 60; ++n)
        send(nextRun, {{"op", "call"}, {"name", "assetStoreRelateFunctions-getUserAssetsData"}, {"n", n}});
    EXPECT_TRUE(nextRun.channel->isOpen());
    EXPECT_LT(storedAnswerBytes(), 1'000u) << "requests that change nothing need no stored answer";

    auto recentPlayers = "buddy/R/" + me;
    request(nextRun, {{"op", "write"}, {"values", {{recentPlayers, {{"r", "a list"}}}}}});
    EXPECT_TRUE(serverValue(recentPlayers).is_null())
        << "only another device would read this list, and a guest has none";
}

// A device that has lost its connection repeats its last write, and gets the stored answer. After an hour,
// the server only remembers that it has handled this write.
TEST_F(ServerTest, LongAnswerIsReplacedByTheCurrentValueAfterAnHour) {
    auto client = connect("run");
    auto campaign = "default/Y/" + signInGuest(client) + "/c";
    auto withStars = [](int stars) -> Json { return {{"m", std::vector<int>(300, stars)}}; };
    Json write = {{"op", "try"},
                  {"at", campaign},
                  {"expected", serverValue(campaign)},
                  {"value", withStars(1)},
                  {"n", 2}};
    EXPECT_EQ(send(client, write)["value"]["done"], true);

    client.channel.reset();
    wait(1);
    utc += Span::Hour;
    wait(1);
    auto device = sha256Text(std::string(64, 's')); // hash of the secret that `connect` sends
    EXPECT_LT(database->rows.at("system/answers/" + device).text.size(), 20u) << "the answer is deleted";
    setServerValue(campaign, withStars(2));

    auto reconnected = connect("run");
    EXPECT_EQ(send(reconnected, write)["value"], (Json{{"done", false}, {"value", withStars(2)}}));
    EXPECT_EQ(serverValue(campaign), withStars(2)) << "nothing is done twice";
}

// The server has handled the game's requests, but the answers didn't arrive.
TEST_F(ServerTest, DeviceGetsItsAnswersAfterWeeksOffline) {
    constexpr int India = 5; // a bet
    auto& game = guest(StoresData);
    auto uid = game.uid();
    server->change([&](Change& change) { Chests::win(change, uid, {.seats = 2, .betId = India}); });
    wait(1);

    Replies<bool> bought;
    Replies<std::optional<OpenedChest>> opened;
    Replies<int> spun;
    std::vector<std::string>* toasts;
    {
        Game::In in(game);
        toasts = &app().make<RecordedToasts>().all;
        assetsManager().TryPurchase(SomeAssets::Casino, bought);
        chestSlots().ClaimChest_Cloud({0, 1, ""}, opened); // opens the player's first chest, in slot 0
        dailySpins().claimDailyWheelBonus({&cloud(), [&](int code, int) { spun.all->push_back(code); }});
    }
    frame(); // the server handles the requests
    game.connector().isOffline = true;
    frame();
    auto balances = serverValue("default/Y/" + uid + "/m");

    auto sleepingApp = std::move(game.app);
    for (int week = 0; week < 3; ++week) {
        utc += 7 * Span::Day;
        wait(2);
    }
    EXPECT_EQ(bought.count() + opened.count() + spun.count(), 0u);

    game.app = std::move(sleepingApp);
    game.connector().isOffline = false;
    wait(3);
    EXPECT_TRUE(bought.last());
    EXPECT_TRUE(opened.last());
    EXPECT_EQ(spun.last(), DailySpinManager::Credited);
    EXPECT_THAT(*toasts, ElementsAre("Asset_purchased_succesfully")) << "the player learns of the purchase";
    EXPECT_EQ(serverValue("default/Y/" + uid + "/m"), balances) << "nothing is done twice";
    Game::In in(game);
    EXPECT_EQ(assetsManager().GetAssetStatus(SomeAssets::Casino, AssetType::STRIKER), AssetStatus::Owned);
}

TEST_F(ServerTest, ManyRejectionsDoNotHideAServerProblemInTheLog) {
    auto client = connect("run");
    signInGuest(client);
    for (int i = 0; i < 1100; ++i) request(client, {{"op", "get"}, {"at", "default/no" + std::to_string(i)}});
    EXPECT_EQ(serverLog.size(), 1000u) << "the limit for rejected requests";
    server->change([](Change&) { throw std::runtime_error("the disk is full"); });
    EXPECT_THAT(serverLog.back(), HasSubstr("the disk is full"));
}

// The server's time never goes back. So it stays ahead if the system clock was ahead and is corrected.
TEST_F(ServerTest, ServerTimeAheadOfTheClockIsLoggedEachHour) {
    constexpr int64_t Hour = 3'600'000, ThreeHours = 3 * Hour;
    auto stepFor = [&](int64_t milliseconds) {
        for (auto end = utc + milliseconds; utc < end; utc += 1000) server->step(utc);
    };
    utc += ThreeHours;
    wait(1);
    utc -= ThreeHours;
    stepFor(Hour / 2);
    EXPECT_THAT(serverLog, ElementsAre(HasSubstr("180 minutes ahead")));
    stepFor(Hour);
    EXPECT_EQ(serverLog.size(), 2u);
}

// A script can connect with any number of new devices, so the server must not store them forever.
TEST_F(ServerTest, DeviceWithoutAnAccountIsDeleted) {
    guest();
    auto& onLoginScreen = device();
    connect("run"); // disconnects at once
    wait(1);
    EXPECT_EQ(internalRecords("devices"), 3);
    utc += Span::Hour;
    wait(2);
    EXPECT_EQ(internalRecords("devices"), 2)
        << "of the two devices without an account, the connected one keeps its record";
    EXPECT_NE(signIn(onLoginScreen).uid(), "");
}

// After an update, an older version of the server may run again for a while. It must not remove deadlines
// that only the newer version knows.
TEST_F(ServerTest, UnknownDeadlineIsLeftToANewerVersion) {
    auto path = Path::parse("system/newer/1");
    server->change([&](Change& change) {
        change.set(path, 1);
        change.setDeadline(path, change.now + 1000);
    });
    wait(3);
    server->change([&](Change& change) { change.set(path, 2); });
    EXPECT_NE(database->rows.at("system/newer/1").deadline, 0) << "0 would mean that there is no deadline";
}

// Requests are numbered from 1 in each run of the app. A repeated number means that the client repeats its
// request, but only within the same run.
TEST_F(ServerTest, NewRunOfADeviceReplacesTheOldOne) {
    // Reports that the player has started level 3.
    const Json startLevel = {
        {"op", "call"}, {"name", "UpdateLevelStats"}, {"arguments", {{"level", 3}, {"status", 0}}}};
    auto oldRun = connect("old");
    signInGuest(oldRun);
    request(oldRun, startLevel);
    auto newRun = connect("new");
    EXPECT_EQ(lastReceived(oldRun)["reason"], Protocol::Replaced);

    newRun.lastRequest = 1; // so that both requests have the same number
    request(newRun, startLevel);
    EXPECT_EQ(serverValue("levels/LV/l3/p"), "2") << "both starts count";
}

TEST_F(ServerTest, LoginOpensOnlyItsOwnAccount) {
    // The access token of each player is also their id at the social network.
    server->change([](Change& change) {
        for (auto* token : {"Asha", "Ravi"}) change.set(Accounts::socialTokenPath(token), token);
    });
    auto client = connect("run");
    /// Returns the id of the account, or the reason for the refusal.
    auto resultOf = [&](const char* op, const char* socialToken) {
        Json message = {{"op", op}};
        if (socialToken) message["proof"] = {{"provider", AuthUser::SocialNetwork}, {"token", socialToken}};
        auto answer = request(client, message)["value"];
        return answer.contains("refused") ? answer["refused"] : answer["user"]["uid"];
    };
    auto signInAs = [&](const char* socialToken) { return resultOf("signIn", socialToken); };
    auto signInAsGuest = [&] { return resultOf("signIn", nullptr); };
    auto link = [&](const char* socialToken) { return resultOf("link", socialToken); };

    auto ashasAccount = signInAsGuest();
    EXPECT_EQ(link("Asha"), ashasAccount);
    EXPECT_EQ(link("Ravi"), Protocol::ProviderAlreadyLinked) << "this account is Asha's";
    EXPECT_NE(signInAs("Ravi"), ashasAccount) << "Ravi gets a new account";
    EXPECT_EQ(link("Asha"), Protocol::CredentialAlreadyInUse) << "Asha's login already opens another account";
    EXPECT_EQ(signInAs("Asha"), ashasAccount);
    EXPECT_NE(signInAsGuest(), ashasAccount) << "a device that has lost its login has a guest";
}

TEST_F(ServerTest, AnswersTheAccountsFunctions) {
    auto client = connect("run");
    auto me = signInGuest(client);
    EXPECT_EQ(signInGuest(client), me);
    auto call = [&](const char* name, const char* arguments) {
        auto answer =
            request(client, {{"op", "call"}, {"name", name}, {"arguments", Json::parse(arguments)}});
        return answer.contains("error") ? answer["error"] : answer["value"];
    };

    // The game claims to be signed in at the social network, the provider ("p") 1, with the id ("f") 77. But
    // the player is a guest, which is the provider 0.
    auto profile =
        call("onAuthentication", R"({"n":"Asha","a":"3","c":"IN","p":"1","f":"77","aId":"x"})")["user"];
    EXPECT_EQ(profile, R"({"a":"3","c":"IN","n":"Asha","p":"0","f":"","ap":"0"})");
    EXPECT_EQ(call("onAuthentication", R"({"n":"Other"})")["user"], profile) << "the profile already exists";

    // The game sends limits for the lists of friends ("fb", at most 50) and recent players ("fr").
    auto friendSlots = "default/Y/" + me + "/P/sf";
    EXPECT_EQ(call("onBuddyNumberManager", R"({"freeBuddy":9999,"freeRecent":"-4"})")["m"], 200);
    EXPECT_EQ(serverValue(friendSlots).dump(), R"({"bb":0,"br":0,"fb":50,"fr":0,"fc":0,"bc":0})");
    EXPECT_EQ(call("onBuddyNumberManager", R"({"freeBuddy":1})"), "freeRecent is missing");
    EXPECT_EQ(serverValue(friendSlots + "/fb"), 50) << "all of a function's writes count, or none";

    // Two starts of a level (status 0), the player's first start ("fs"), and a win (status 1)
    for (auto* report : {R"({"level":4,"status":0})", R"({"level":4,"status":0,"fs":1,"fw":0})",
                         R"({"level":"4","status":0})", R"({"level":4,"status":1})"})
        call("UpdateLevelStats", report);
    EXPECT_EQ(serverValue("levels/LV/l4").dump(), R"({"p":"2","w":"1","fs":"1","fw":"0"})");
    EXPECT_EQ(call("UpdateLevelStats", R"({"level":1e9,"status":0})"), "no such level or status");
    EXPECT_EQ(call("mintCoins", "{}"), "no function is called mintCoins");
}

TEST_F(ServerTest, InvalidDataFilesAreReportedAtTheStart) {
    auto changed = [](const char* key, const Json& change) {
        auto configuration = readDataFile("configuration.json");
        configuration[key].merge_patch(change);
        return configuration.dump();
    };
    constexpr int BetOfNoCity = 1;
    auto unknownFirstBet = changed("defualt_bet", BetOfNoCity),
         unknownGoldBet = changed("goldCnf", {{"goldBetId", 99}}),
         nightHours =
             changed("discpoolCnf", {{"Live", false}, {"StartNew", "22:00:00"}, {"EndNew", "02:00:00"}});
    struct Case {
        const char *file, *content, *problem; ///< the error message names the file and the problem
    };
    const Case cases[] = {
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
        {"configuration.json", unknownGoldBet.c_str(), "goldCnf has an unknown bet 99"},
        {"configuration.json", nightHours.c_str(), "discpoolCnf has hours that end before they begin"},
        {"leagues.json", R"({"preparingMinutes":10,"keptWeeks":8})", "six tiers"},
        {"match.json", R"({"protocol":1,"joinSeconds":20,"friendsJoinSeconds":60,"xp":{"win":5}})", "loss"},
        {"products.json", "{}", "BSpinSKU"},
        {"rewards.json", R"({"midnights":{"dailySpin":"mine"}})", "midnight"},
        {"rewards.json",
         R"({"midnights":{"dailySpin":"UTC","welcomeWeek":"UTC","gameLaunch":"UTC","freeSeries":"UTC",
             "timeline":"UTC","luckyVideos":"UTC"},"welcomeWeek":[81,999]})",
         "asset 999"},
    };
    for (auto& [file, content, problem] : cases)
        EXPECT_THAT(
            [&] { readDataWith(file, content); },
            testing::ThrowsMessage<std::runtime_error>(testing::AllOf(HasSubstr(file), HasSubstr(problem))));

    // "lf_name" must name one of the files in the folder of levels, if there are any.
    ScratchFolder folder;
    std::filesystem::copy("server/data", folder.path, std::filesystem::copy_options::recursive);
    std::filesystem::create_directory(folder.path / "levels");
    std::ofstream(folder.path / "levels/new.txt") << "[]";
    EXPECT_THAT([&] { ServerData::read(folder.path); },
                testing::ThrowsMessage<std::runtime_error>(HasSubstr("level6.txt")));
}

} // namespace
