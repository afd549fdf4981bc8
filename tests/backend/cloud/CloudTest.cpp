/*
 * Runs the app's cloud connection against a server in the same process, while tests cut, delay,
 * silence or disconnect it and replace the server. Requests, writes and listeners start at once,
 * but their results are checked only after `frame` or `wait` has let time pass. A new server gets
 * a storage on the same `database`, so it knows what was committed before, and nothing else.
 * Across these faults, a request must take effect once or be reported as failed, and a listener
 * must never go back to an older value.
 */
#include "backend/cloud/Cloud.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/OwnPresence.h"
#include "backend/hub/ServerEvents.h"
#include "backend/hub/ServerTimeSyncer.h"
#include "platform/Device.h"
#include "server/World.h"
#include "server/records/Change.h"
#include "time/Spans.h"
#include "wire/Protocol.h"

using testing::Each, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

namespace {

/// Fixture with a signed-in player. Tests can cut, delay and silence the app's connection.
struct CloudTest : World {
    CloudTest() { signIn(game); }
    /// Records that the player may change: a number, and an object whose members are numbers.
    DatabaseReference ownNumber() { return cloud().database("default") / "Y" / game.uid() / "wn"; }
    DatabaseReference ownObject() { return cloud().database("default") / "Y" / game.uid() / "a"; }
    /// Returns the path of the same number for `serverValue` and `setServerValue`.
    std::string ownNumberPath() { return "default/Y/" + game.uid() + "/wn"; }

    /// Listens to a record. Adds each of its values to `values`, as JSON text: "" if the record doesn't
    /// exist, and "error" if the listener has ended.
    [[nodiscard]] Subscription listen(const DatabaseReference& record, std::vector<std::string>& values) {
        // The callback keeps a reference to `values`, so `values` must outlive the subscription.
        // The tests declare it first for this reason.
        return record.listen(
            &cloud(), [&values](auto& value) { values.push_back(value.ok() ? value.json() : "error"); });
    }
    /// Reports that a level was started. The server counts the starts of each level.
    void reportStart(int level, Reply<Snapshot> done = {}) {
        cloud().call("UpdateLevelStats", {{"level", level}, {"status", 0}}, done);
    }
    // The server stores the count as text, so tests compare it with `std::to_string`.
    std::string startsOnServer(int level) {
        return serverValue("levels/LV/l" + std::to_string(level) + "/p");
    }
    void restartServer() {
        // Without this line, the assignment would create the new server while the old one still
        // exists.
        server.reset();
        server = makeServer(std::make_unique<MemoryStorage>(database));
    }

    Game& game = device();
    BadConnection::Faults& faults = game.network;
    // Selects the game that `cloud()` and similar functions refer to. Tests with a second game
    // open another scope for it.
    Game::In in{game};
};

TEST_F(CloudTest, ListenerGetsTheCurrentValueAndEachChangeOnce) {
    const auto memberPath = "default/Y/" + game.uid() + "/a/a1";
    std::vector<std::string> values;
    auto listener = listen(ownObject(), values);
    (ownObject() / "a0").set(73);
    ownNumber().set(4); // another record
    // Adds one member and deletes the other. The listener must get both changes as one value, with
    // no state in between.
    ownObject().update({{"a1", 74}, {"a0", nullptr}});
    wait(1);
    EXPECT_THAT(values, ElementsAre("", R"({"a0":73})", R"({"a1":74})")) << "it didn't exist at first";

    values.clear();
    ++faults.cuts;
    wait(1);
    EXPECT_THAT(values, IsEmpty()) << "nothing has changed during the cut";
    game.connector().isOffline = true;
    wait(1);
    // An object without members doesn't exist, so the listener gets "" rather than "{}".
    setServerValue(memberPath, nullptr);
    game.connector().isOffline = false;
    wait(1);
    EXPECT_THAT(values, ElementsAre("")) << "its last member was deleted while the app was offline";

    values.clear();
    restartServer();
    wait(5);
    // If the app compared change numbers across servers, it would take this change for an old one
    // and skip it.
    setServerValue(memberPath, 75);
    wait(1);
    EXPECT_THAT(values, ElementsAre(R"({"a1":75})")) << "a restarted server counts its changes from one";

    values.clear();
    listener.stop();
    (ownObject() / "a0").set(73);
    wait(1);
    EXPECT_THAT(values, IsEmpty());
}

TEST_F(CloudTest, ListenerEndsWithItsPermissionOrItsOwner) {
    // Players may read only the status of their own match.
    std::vector<std::string> ownStatus, othersStatus;
    auto listeners = std::array{listen(cloud().database("lobby") / "S" / game.uid(), ownStatus),
                                listen(cloud().database("lobby") / "S" / "other", othersStatus)};
    auto& screen = app().make<Object>();
    int callsOfClosedScreen = 0;
    auto screensListener = ownNumber().listen(&screen, [&](auto&) { ++callsOfClosedScreen; });
    // Destroyed before any time passes, so not even the first value may reach the callback,
    // although the subscription itself still exists.
    screen.destroy();
    wait(1);

    // Stored now, because the path is still needed after the player has signed out.
    auto uid = game.uid();
    accountSession().signOutUser();
    wait(1);
    setServerValue("lobby/S/" + uid, {{"id", "m7"}});
    // The app connects again after the cut, and must not revive listeners that have ended.
    ++faults.cuts;
    wait(1);
    EXPECT_THAT(ownStatus, ElementsAre("", "error")) << "the permission ends when the player signs out";
    EXPECT_THAT(othersStatus, ElementsAre("error"));
    EXPECT_EQ(callsOfClosedScreen, 0) << "the listener has ended with its screen";
}

TEST_F(CloudTest, LargeValueNeverArrivesAfterANewerOne) {
    const std::string largeText(1 << 20, 'x');
    auto event = cloud().database("event") / "E" / game.uid();
    setServerValue("event/E/" + game.uid(), {{"p", largeText}});
    std::vector<std::string> values;
    auto listener = listen(event, values);
    Replies<Snapshot> read;
    (event / "p").get(read);
    serverEvents().ClearEventData("p"); // deletes the text
    wait(2);
    EXPECT_THAT(values, ElementsAre("")) << "the listener skips the outdated text";
    // A single read was requested before the deletion, so it still gets all 1,048,576 characters.
    // Only listeners skip outdated values.
    EXPECT_EQ(read.last().text().size(), largeText.size());
}

TEST_F(CloudTest, ConcurrentTransactionsAllSucceed) {
    // `increment` reads the value as an integer, so the record must exist.
    setServerValue(ownNumberPath(), 0);
    wait(0.5);
    auto increment = [](Json& value) {
        value = value.get<int>() + 1;
        return true; // writes the value
    };
    int written = 0;
    // All five start before a frame passes. If each simply added 1 to the value it saw first, the
    // result would be 1 instead of 5.
    for (int i = 0; i < 5; ++i)
        ownNumber().transaction(&cloud(), increment, [&](bool isWritten, auto&) { written += isWritten; });
    wait(2);
    EXPECT_EQ(written, 5);
    EXPECT_EQ(serverValue(ownNumberPath()), 5);

    std::string result;
    ownNumber().transaction(
        &cloud(), [](Json&) { return false; }, // aborts
        [&](bool isWritten, auto& value) { result = isWritten ? "written" : value.json(); });
    wait(1);
    EXPECT_EQ(result, "5") << "an aborted transaction returns the current value";
}

TEST_F(CloudTest, OfflineWritesWaitAndOtherRequestsFail) {
    game.connector().isOffline = true;
    frame();
    Replies<bool> write;
    Replies<Snapshot> read, call;
    ownNumber().set(3, write);
    ownNumber().get(read);
    reportStart(/*level=*/1, call);
    wait(0.1);
    EXPECT_EQ(read.last().error(), Session::Offline);
    EXPECT_EQ(call.last().error(), Session::Offline);
    // Even after ten minutes, the write must neither fail nor be dropped.
    wait(600);
    EXPECT_EQ(write.count(), 0u);

    game.connector().isOffline = false;
    wait(1);
    EXPECT_THAT(*write.all, ElementsAre(true));
    EXPECT_TRUE(serverValue("levels/LV").is_null()) << "a request that has failed must not run later";
}

TEST_F(CloudTest, SilentConnectionIsReplacedAndItsRequestsRunOnce) {
    Replies<Snapshot> sent, unsent;
    // This request leaves while the app is connected, so the server may have run it. The one for
    // level 2 starts without a connection and can safely be reported as failed.
    reportStart(/*level=*/1, sent);
    faults.isStalled = true;
    wait(Protocol::SilenceSeconds + 1);
    EXPECT_FALSE(cloud().session.isConnected());
    reportStart(/*level=*/2, unsent);
    wait(Session::TimeoutSeconds + 1);
    EXPECT_EQ(sent.count(), 0u) << "its result is unknown until the app has connected again";
    EXPECT_FALSE(unsent.last().ok());

    faults.isStalled = false;
    wait(Protocol::SilenceSeconds + 5);
    EXPECT_TRUE(sent.last().ok());
    // Starts, wins, players' first starts, and their first wins.
    const Json startedOnce = {{"p", "1"}, {"w", "0"}, {"fs", "0"}, {"fw", "0"}};
    EXPECT_EQ(serverValue("levels/LV"), (Json{{"l1", startedOnce}})) << "level 2 was never counted";
    EXPECT_EQ(server->connections(), 1u) << "the silent connection was closed";
}

// A new connection takes several round trips, and each can take seconds.
TEST_F(CloudTest, SlowHandshakeSucceeds) {
    faults.latency = 7;
    ++faults.cuts;
    // The connection must be ready after 2 * 7 + 1 = 15 seconds. An attempt that was given up and
    // restarted earlier would miss this.
    wait(2 * faults.latency + 1);
    EXPECT_TRUE(cloud().session.isConnected());
}

TEST_F(CloudTest, SlowHandshakeDoesNotDisturbTheServersClock) {
    auto& newGame = device();
    // The handshake now takes about 3 seconds. If the app took this for the travel time of a
    // message, its clock could be wrong by far more than the 200 ms allowed below.
    newGame.network.isStalled = true;
    wait(3);
    newGame.network.isStalled = false; // now, the server answers at once
    wait(0.5);
    EXPECT_NEAR(double(newGame.app->find<ServerTime>()->now()), double(utc), 200);
}

// During a pause, a connection may die without a sign. The player may be in the middle of a turn then.
TEST_F(CloudTest, DeadConnectionIsNoticedSoonAfterAPause) {
    auto pauseAndResume = [&] {
        game.app->pause(true);
        game.app->pause(false);
    };
    faults.latency = 2.5;
    pauseAndResume();
    // Checks each frame, because a connection that was dropped and replaced meanwhile would look
    // alive at the end.
    for (int frames = 0; frames < 10 / Frame; ++frames) {
        frame();
        ASSERT_TRUE(cloud().session.isConnected()) << "the connection is slow, but alive";
    }
    faults.isStalled = true;
    pauseAndResume();
    // After a pause, the time limit must be long enough for the slow connection above, but shorter
    // than these 7 seconds.
    wait(7);
    EXPECT_FALSE(cloud().session.isConnected());
}

/// A storage that commits slowly. When the server is killed, its last commit may or may not be stored.
class SlowStorage : public MemoryStorage {
public:
    SlowStorage(std::shared_ptr<Database> shelf, Random& random)
        : MemoryStorage(std::move(shelf)), random(random) {}
    // Only keeps the commit, which is lost if the storage is destroyed before storing it. A second
    // commit would replace the first, so the server must await the result of one before it makes
    // the next.
    void commit(Commit commit) override { underWay = std::move(commit); }
    // Stores the pending commit at once, and lets the next `takeResults` skip its random delay.
    void awaitAllResults() override {
        if (underWay) MemoryStorage::commit(*std::exchange(underWay, std::nullopt));
        isSettled = true;
    }
    // Asks the base class in 40% of the calls. In another 30%, 0.6 * 0.5, it stores a pending
    // commit but returns nothing. If the server is killed then, the commit is stored although the
    // server never learned of it.
    std::optional<Results> takeResults() override {
        if (std::exchange(isSettled, false) || random.uniform() < 0.4) return MemoryStorage::takeResults();
        if (underWay && random.uniform() < 0.5) MemoryStorage::commit(*std::exchange(underWay, std::nullopt));
        return {};
    }

private:
    Random& random;
    std::optional<Commit> underWay;
    bool isSettled = false;
};

TEST_F(CloudTest, RequestsRunOnceDespiteCutsAndKilledServers) {
    constexpr int Requests = 10000, Level = 0;
    faults.delayRate = 0.4;
    faults.duplicateRate = 0.1;
    Random random(3);
    int sent = 0, answered = 0, kills = 0, lastWritten = 0;
    std::vector<std::string> values;
    auto listener = listen(ownNumber(), values);
    // Sends a new request after each failure. So a failure must mean that the start wasn't
    // counted, or the final count would exceed `Requests`.
    std::function<void()> sendUntilAnswered = [&] {
        reportStart(Level, {&cloud(), [&](Snapshot answer) {
                                if (answer.ok())
                                    ++answered;
                                else
                                    sendUntilAnswered();
                            }});
    };
    // The limit on frames ends the test if a request is never answered. The check of `answered`
    // then fails.
    for (int frames = 0; answered < Requests && frames < 1000000; ++frames) {
        constexpr int MostAtOnce = 8;
        for (; sent < Requests && sent - answered < MostAtOnce; ++sent) {
            sendUntilAnswered();
            // Writes the numbers 1 to 1000 in ascending order, so that a late or outdated value is
            // noticeable.
            if (sent % 10 == 0) ownNumber().set(++lastWritten);
        }
        frame();
        // Adds no faults during a reconnection, so that the app can make progress.
        if (!cloud().session.isConnected()) continue;
        if (random.uniform() < 0.15) ++faults.cuts;
        if (random.uniform() < 0.015) {
            server.reset();
            server = makeServer(std::make_unique<SlowStorage>(database, random));
            ++kills;
        }
    }
    wait(10);
    EXPECT_GT(faults.cuts, 1000) << "too few to find a fault";
    EXPECT_GT(kills, 100) << "too few to find a fault";
    EXPECT_EQ(answered, Requests);
    EXPECT_EQ(startsOnServer(Level), std::to_string(Requests));
    EXPECT_EQ(values.back(), std::to_string(lastWritten));
    // Gaps and repetitions are allowed, as in 3, 5, 5, 8. The texts are compared as numbers, since
    // "10" would sort before "9".
    EXPECT_TRUE(std::ranges::is_sorted(values, {}, [](auto& text) { return std::stoi(text); }))
        << "a value was sent before its commit, or writes were reordered";
    // The storage refers to the local `random`, but the server belongs to the fixture and would
    // outlive it.
    server.reset();
}

TEST_F(CloudTest, WritesToAFullDiskAreAnsweredOnceItHasSpace) {
    struct FullDisk : SlowStorage {
        using SlowStorage::SlowStorage;
        void commit(Commit commit) override {
            // A wrong version lets the commit fail.
            if (isFull) commit.writes.at(0).previousVersion = -1;
            SlowStorage::commit(std::move(commit));
        }
        std::optional<Results> takeResults() override {
            auto results = SlowStorage::takeResults();
            // The server must see a failure, not a conflict with another server.
            if (results) results->hasConflict = false;
            return results;
        }
        bool isFull = false;
    };
    auto storage = std::make_unique<FullDisk>(database, faults.random);
    // The server takes over the storage, so this reference is valid only until the server is
    // replaced.
    auto& disk = *storage;
    server = makeServer(std::move(storage));
    auto& other = guest();
    wait(5);
    std::vector<std::string> values; // of the other player's presence: 1 at home, 2 in a match
    auto listener = listen(cloud().database("presence") / "P" / other.uid(), values);
    wait(1);

    disk.isFull = true;
    Game::In in(other);
    Replies<bool> write;
    (cloud().database("presence") / "P" / other.uid()).set(2, write);
    wait(5);
    EXPECT_EQ(write.count(), 0u);
    EXPECT_THAT(values, ElementsAre("1")) << "others must not get the new value before it is stored";
    disk.isFull = false;
    // Nothing is sent again by the test: the waiting write must succeed by itself, and only once.
    wait(10);
    EXPECT_THAT(*write.all, ElementsAre(true));
    EXPECT_THAT(values, ElementsAre("1", "2"));
}

TEST_F(CloudTest, TwoServersCanShareOneStorage) {
    // `game` and `other` are connected to different servers.
    Random random(5);
    server = makeServer(std::make_unique<SlowStorage>(database, random));
    wait(5);
    // `game` has connected to the first server during the wait, and stays there. Games that
    // connect from now on reach the new one in `server`.
    auto firstServer = std::exchange(server, makeServer(std::make_unique<SlowStorage>(database, random)));
    auto& other = guest();
    wait(5);
    auto runBothServers = [&](double seconds) {
        for (; seconds > 0; seconds -= Frame) {
            frame();
            // `frame` runs only the server in `server`, so this one needs its own step. A plain
            // `wait` would leave it standing still.
            firstServer->step(utc);
        }
    };
    std::vector<std::string> presences;
    auto listener = listen(cloud().database("presence") / "P" / other.uid(), presences);
    runBothServers(1);

    // Both servers change the same record at the same time, and some new players sign in meanwhile.
    constexpr int Rounds = 20, Level = 0;
    std::vector<Game*> newPlayers;
    for (int round = 0; round < Rounds; ++round) {
        if (round % 4 == 0) {
            Game::In in(*newPlayers.emplace_back(&device()));
            accountSession().resumeSignIn();
        }
        for (auto* player : {&game, &other}) {
            Game::In in(*player);
            reportStart(Level);
        }
        runBothServers(0.2);
    }
    runBothServers(10);
    // Two starts in each of 20 rounds make 40. There would be fewer if one server overwrote the
    // other's count.
    EXPECT_EQ(startsOnServer(Level), std::to_string(2 * Rounds));
    for (auto* player : newPlayers) EXPECT_NE(player->uid(), "");

    {
        Game::In in(other);
        ownPresence().Current_Presence(2); // in a match
    }
    runBothServers(5);
    EXPECT_EQ(presences.back(), "2") << "a listener at one server gets the changes of the other";
    EXPECT_THAT(serverLog, Each(Not(HasSubstr("connection ended"))))
        << "a conflicting change must be run again";
    server.reset();
}

TEST_F(CloudTest, TheServersClockIsKnownAndNeverGoesBack) {
    constexpr int64_t Ahead = Span::Hour;
    auto& clock = *find<ServerTimeSyncerOnHome>();
    auto timeAhead = utc + Ahead;
    // Moves the server's clock an hour ahead. Later steps pass the earlier `utc` again, but the
    // clock must keep its lead.
    server->step(timeAhead);
    for (double until = app().time() + Protocol::BeatSeconds + 1; app().time() < until; wait(1))
        ownNumber().set(app().time()); // other messages must not delay the clock's update
    // In milliseconds like the clocks, while `Frame` is in seconds.
    constexpr double FewFrames = 4 * Frame * 1000;
    EXPECT_NEAR(double(clock.now() - utc), Ahead, FewFrames);
    ownNumber().set(1);
    wait(1);

    // The clock of the new server is an hour behind, but the stored records have later times.
    server = makeServer(std::make_unique<MemoryStorage>(database));
    wait(1);
    EXPECT_GT(server->now(), timeAhead + 5 * Span::Second) << "the time continues after the last stored one";
    Json timestamp;
    server->change([&](Change& change) {
        // A placeholder, which must already be replaced by the server's time when the same change
        // reads it back.
        change.set({"event", "E", "u", "t"}, DatabaseReference::serverTime());
        timestamp = change.get({"event", "E", "u", "t"});
    });
    EXPECT_EQ(timestamp, server->now());
}

TEST_F(CloudTest, HttpRequestsUseTheGamesConnection) {
    Replies<HttpResponse> responses;
    for (auto* url : {"server:/generate_204", "server:/ConfigServlet", "server:/../secret"})
        find<Http>()->send({url}, responses);
    wait(1);
    std::vector<int> statuses;
    for (auto& response : *responses.all) statuses.push_back(response.status);
    // The responses must also arrive in the order of the requests.
    EXPECT_THAT(statuses, ElementsAre(204, 404, 404)) << "only the first of these pages exists";
}

} // namespace
