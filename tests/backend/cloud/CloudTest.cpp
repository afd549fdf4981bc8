#include "backend/cloud/Cloud.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/OwnPresence.h"
#include "backend/hub/ServerEvents.h"
#include "backend/hub/ServerTimeSyncer.h"
#include "duel/BadConnection.h"
#include "platform/Device.h"
#include "server/World.h"
#include "server/records/Change.h"
#include "wire/Protocol.h"

using testing::Each, testing::ElementsAre, testing::HasSubstr, testing::Not;

namespace {

struct CloudTest : World {
    CloudTest() {
        wrapConnection = [this](auto connection) {
            return std::make_unique<BadConnection>(std::move(connection), weather);
        };
        signIn(game);
    }
    DatabaseReference stats() { return cloud().database("default") / "Y" / game.uid(); }
    std::string place(const std::string& under) { return "default/Y/" + game.uid() + "/" + under; }
    [[nodiscard]] Subscription note(const DatabaseReference& where, std::vector<std::string>& values) {
        return where.listen(
            &cloud(), [&values](auto& value) { values.push_back(value.ok() ? value.json() : "error"); });
    }
    void count(int level, Reply<Snapshot> done = {}) {
        cloud().call("UpdateLevelStats", {{"level", level}, {"status", 0}}, done);
    }

    BadConnection::Faults weather;
    Game& game = device();
    Game::In in{game};
};

TEST_F(CloudTest, ListenerGetsTheCurrentValueAndEachChangeOnce) {
    std::vector<std::string> heard;
    auto listener = note(stats() / "a", heard);
    (stats() / "a" / "a0").set(73);
    (stats() / "wn").set(4);
    (stats() / "a").update({{"a1", 74}, {"a0", nullptr}});
    wait(1);
    EXPECT_THAT(heard, ElementsAre("", R"({"a0":73})", R"({"a1":74})"));

    heard.clear();
    ++weather.cuts;
    wait(1);
    EXPECT_THAT(heard, ElementsAre()) << "nothing has changed during the cut";
    game.connector().isOffline = true;
    wait(1);
    setServerValue(place("a/a1"), nullptr);
    game.connector().isOffline = false;
    wait(1);
    EXPECT_THAT(heard, ElementsAre(""));

    server.reset();
    server = makeServer(std::make_unique<MemoryStorage>(shelf));
    wait(5);
    setServerValue(place("a/a1"), 75);
    wait(1);
    EXPECT_THAT(heard, ElementsAre("", R"({"a1":75})")) << "a restarted server counts its changes from one";

    heard.clear();
    listener.stop();
    (stats() / "a" / "a0").set(73);
    wait(1);
    EXPECT_THAT(heard, ElementsAre());
}

TEST_F(CloudTest, ListenerEndsWithItsPermissionOrItsOwner) {
    std::vector<std::string> own, closed;
    auto listeners = std::array{note(cloud().database("lobby") / "S" / game.uid(), own),
                                note(cloud().database("lobby") / "S" / "other", closed)};
    auto& screen = app().make<Object>();
    int told = 0;
    auto orphan = (stats() / "wn").listen(&screen, [&](auto&) { ++told; });
    screen.destroy();
    wait(1);
    auto uid = game.uid();
    accountSession().signOutUser();
    wait(1);
    setServerValue("lobby/S/" + uid, {{"id", "m7"}});
    ++weather.cuts;
    wait(1);
    EXPECT_THAT(own, ElementsAre("", "error"));
    EXPECT_THAT(closed, ElementsAre("error"));
    EXPECT_EQ(told, 0);
}

TEST_F(CloudTest, LargeValueNeverArrivesAfterANewerOne) {
    setServerValue("event/E/" + game.uid(), {{"p", std::string(1 << 20, 'x')}});
    std::vector<std::string> heard;
    auto listener = note(cloud().database("event") / "E" / game.uid(), heard);
    Replies<Snapshot> large;
    (cloud().database("event") / "E" / game.uid() / "p").get(large);
    serverEvents().ClearEventData("p");
    wait(2);
    EXPECT_THAT(heard, ElementsAre(""));
    EXPECT_EQ(large.last().text().size(), 1u << 20);
}

TEST_F(CloudTest, ConcurrentTransactionsAllSucceed) {
    setServerValue(place("wn"), 0);
    wait(0.5);
    int written = 0;
    for (int i = 0; i < 5; ++i)
        (stats() / "wn")
            .transaction(
                &cloud(), [](Json& value) { return value = value.get<int>() + 1, true; },
                [&](bool done, auto&) { written += done; });
    wait(2);
    EXPECT_EQ(written, 5);
    EXPECT_EQ(serverValue(place("wn")), 5);

    std::string left;
    (stats() / "wn")
        .transaction(
            &cloud(), [](Json&) { return false; },
            [&](bool done, auto& value) { left = done ? "written" : value.json(); });
    wait(1);
    EXPECT_EQ(left, "5");
}

TEST_F(CloudTest, OfflineWritesWaitAndOtherRequestsFail) {
    game.connector().isOffline = true;
    frame();
    Replies<bool> write;
    Replies<Snapshot> read, call;
    (stats() / "wn").set(3, write);
    stats().get(read);
    count(1, call);
    wait(0.1);
    EXPECT_EQ(read.last().error(), Session::Offline);
    EXPECT_EQ(call.last().error(), Session::Offline);
    wait(600);
    EXPECT_EQ(write.count(), 0u);
    game.connector().isOffline = false;
    wait(1);
    EXPECT_THAT(*write.all, ElementsAre(true));
    EXPECT_TRUE(serverValue("levels/LV").is_null()) << "a request that has failed must not run later";
}

TEST_F(CloudTest, SilentConnectionIsReplacedAndItsRequestsRunOnce) {
    Replies<Snapshot> sent, unsent;
    count(1, sent);
    weather.isSilent = true;
    wait(Protocol::SilenceSeconds + 1);
    EXPECT_FALSE(cloud().session.isConnected());
    count(2, unsent);
    wait(Session::TimeoutSeconds + 1);
    EXPECT_EQ(sent.count(), 0u);
    EXPECT_FALSE(unsent.last().ok());

    weather.isSilent = false;
    wait(Protocol::SilenceSeconds + 5);
    EXPECT_TRUE(sent.last().ok());
    EXPECT_EQ(serverValue("levels/LV").dump(), R"({"l1":{"p":"1","w":"0","fs":"0","fw":"0"}})");
    EXPECT_EQ(server->connections(), 1u);
}

/// A storage that commits slowly. When the server is killed, its last commit may or may not be stored.
class SlowStorage : public MemoryStorage {
public:
    SlowStorage(std::shared_ptr<Database> shelf, Random& random)
        : MemoryStorage(std::move(shelf)), random(random) {}
    void commit(Commit commit) override { underWay = std::move(commit); }
    void awaitAllResults() override {
        if (underWay) MemoryStorage::commit(*std::exchange(underWay, std::nullopt));
        isSettled = true;
    }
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
    constexpr int Requests = 10000;
    weather.delayRate = 0.4;
    weather.duplicateRate = 0.1;
    Random random(3);
    int asked = 0, done = 0, kills = 0, lastWritten = 0;
    std::vector<std::string> values;
    auto listener = note(stats() / "wn", values);
    std::function<void()> ask = [&] {
        count(0, {&cloud(), [&](Snapshot answer) { answer.ok() ? void(++done) : ask(); }});
    };
    for (int frames = 0; done < Requests && frames < 1000000; ++frames) {
        for (; asked < Requests && asked - done < 8; ++asked) {
            ask();
            if (asked % 10 == 0) (stats() / "wn").set(++lastWritten);
        }
        frame();
        if (!cloud().session.isConnected()) continue;
        if (random.uniform() < 0.15) ++weather.cuts;
        if (random.uniform() < 0.015) {
            server.reset();
            server = makeServer(std::make_unique<SlowStorage>(shelf, random));
            ++kills;
        }
    }
    wait(10);
    EXPECT_GT(weather.cuts, 1000);
    EXPECT_GT(kills, 100);
    EXPECT_EQ(done, Requests);
    EXPECT_EQ(serverValue("levels/LV/l0/p"), std::to_string(Requests));
    EXPECT_EQ(values.back(), std::to_string(lastWritten));
    EXPECT_TRUE(std::ranges::is_sorted(values, {}, [](auto& text) { return std::stoi(text); }))
        << "a value was sent before its commit, or writes were reordered";
    server.reset();
}

TEST_F(CloudTest, WritesToAFullDiskAreAnsweredOnceItHasSpace) {
    struct FullDisk : SlowStorage {
        using SlowStorage::SlowStorage;
        void commit(Commit commit) override {
            if (isFull) commit.writes.at(0).previousVersion = -1;
            SlowStorage::commit(std::move(commit));
        }
        std::optional<Results> takeResults() override {
            auto news = SlowStorage::takeResults();
            if (news) news->hasConflict = false;
            return news;
        }
        bool isFull = false;
    };
    auto storage = std::make_unique<FullDisk>(shelf, weather.random);
    auto& disk = *storage;
    server = makeServer(std::move(storage));
    auto& other = guest();
    wait(5);
    std::vector<std::string> heard;
    auto listener = note(cloud().database("presence") / "P" / other.uid(), heard);
    wait(1);

    disk.isFull = true;
    Game::In in(other);
    Replies<bool> kept;
    (cloud().database("presence") / "P" / other.uid()).set(2, kept);
    wait(5);
    EXPECT_EQ(kept.count(), 0u);
    EXPECT_THAT(heard, ElementsAre("1"));
    disk.isFull = false;
    wait(10);
    EXPECT_THAT(*kept.all, ElementsAre(true));
    EXPECT_THAT(heard, ElementsAre("1", "2"));
}

TEST_F(CloudTest, TwoServersCanShareOneStorage) {
    Random random(5);
    server = makeServer(std::make_unique<SlowStorage>(shelf, random));
    wait(5);
    auto first = std::exchange(server, makeServer(std::make_unique<SlowStorage>(shelf, random)));
    auto& other = guest();
    wait(5);
    std::vector<std::string> heard;
    auto listener = note(cloud().database("presence") / "P" / other.uid(), heard);
    auto both = [&](double seconds) {
        for (; seconds > 0; seconds -= Frame) {
            frame();
            first->step(utc);
        }
    };
    both(1);
    std::vector<Game*> late;
    for (int i = 0; i < 20; ++i) {
        if (i % 4 == 0) {
            Game::In in(*late.emplace_back(&device()));
            accountSession().resumeSignIn();
        }
        for (auto* player : {&game, &other}) {
            Game::In in(*player);
            count(0);
        }
        both(0.2);
    }
    both(10);
    {
        Game::In in(other);
        ownPresence().Current_Presence(2);
    }
    both(5);
    EXPECT_EQ(serverValue("levels/LV/l0/p"), "40");
    EXPECT_EQ(heard.back(), "2");
    for (auto* game : late) EXPECT_NE(game->uid(), "");
    EXPECT_THAT(serverLog, Each(Not(HasSubstr("connection ended"))))
        << "a conflicting change must be run again";
    server.reset();
}

TEST_F(CloudTest, TheServersClockIsKnownAndNeverGoesBack) {
    auto& clock = *find<ServerTimeSyncerOnHome>();
    auto ahead = utc + 3600000;
    server->step(ahead);
    for (double until = app().time() + Protocol::BeatSeconds + 1; app().time() < until; wait(1))
        (stats() / "wn").set(app().time()); // other messages must not delay the clock's update
    EXPECT_NEAR(double(clock.now() - utc), 3600000, 200);
    (stats() / "wn").set(1);
    wait(1);

    server = makeServer(std::make_unique<MemoryStorage>(shelf));
    wait(1);
    EXPECT_GT(server->now(), ahead + 5000);
    Json stamped;
    server->change([&](Change& change) {
        change.set({"event", "E", "u", "t"}, DatabaseReference::serverTime());
        stamped = change.get({"event", "E", "u", "t"});
    });
    EXPECT_EQ(stamped, server->now());
}

TEST_F(CloudTest, HttpRequestsUseTheGamesConnection) {
    Replies<HttpResponse> answers;
    for (auto* url : {"server:/generate_204", "server:/ConfigServlet", "server:/../secret"})
        find<Http>()->send({url}, answers);
    wait(1);
    std::vector<int> statuses;
    for (auto& answer : *answers.all) statuses.push_back(answer.status);
    EXPECT_THAT(statuses, ElementsAre(204, 404, 404));
}

} // namespace
