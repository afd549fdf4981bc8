#include "rewards/spins/DailySpinManager.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "backend/login/SignInWorld.h"
#include "shared/prefs/RewardPrefs.h"
#include "time/Spans.h"

namespace {

using Span::Hour;

/// A connection that replaces a word in the server's answers by another word of the same length.
struct SpoiledConnection : Connection {
    struct Spoils {
        std::string word, by;
    };
    SpoiledConnection(std::unique_ptr<Connection> connection, const Spoils& spoils)
        : connection(std::move(connection)), spoils(spoils) {}
    void send(std::string frame) override { connection->send(std::move(frame)); }
    std::optional<std::string> receive() override {
        auto frame = connection->receive();
        if (!frame || spoils.word.empty()) return frame;
        if (auto at = frame->find(spoils.word); at != frame->npos)
            frame->replace(at, spoils.word.size(), spoils.by);
        return frame;
    }
    bool isOpen() const override { return connection->isOpen(); }
    size_t backlog() const override { return connection->backlog(); }

    std::unique_ptr<Connection> connection;
    const Spoils& spoils;
};

/// Fixture with a guest whose app has loaded the state of the daily wheels.
struct DailySpinManagerTest : SignInWorld {
    SpoiledConnection::Spoils spoils;
    Game* game = nullptr;
    std::optional<Game::In> in;
    DailySpinWheelConfig config;

    DailySpinManagerTest() {
        wrapConnection = [this](auto connection) {
            return std::make_unique<SpoiledConnection>(std::move(connection), spoils);
        };
        game = &guest();
        in.emplace(*game);
        config = DailySpinManager::getDailySpinWheelConfig().value();
    }

    using Claimed = std::pair<int, int>;
    /// Calls `how`, which claims a reward. Returns the result code and the number of coins in the server's
    /// answer.
    Claimed claim(std::function<void(Reply<int, int>)> how) {
        auto claimed = std::make_shared<std::vector<Claimed>>();
        how({&cloud(), [claimed](int code, int coins) { claimed->emplace_back(code, coins); }});
        wait(1);
        EXPECT_EQ(claimed->size(), 1u);
        return claimed->empty() ? Claimed{-1, -1} : claimed->back();
    }
    Claimed daily() {
        return claim([](auto done) { dailySpins().claimDailyWheelBonus(done); });
    }
    Claimed lucky(bool forVideo) {
        return claim([forVideo](auto done) { dailySpins().claimLuckyBoxBonus(forVideo, done); });
    }
    Claimed bumper() {
        return claim([](auto done) { dailySpins().claimBumperBoxBonus(done); });
    }
    void sleep(int64_t milliseconds) {
        utc += milliseconds;
        wait(3);
    }
    bool fetch() {
        Replies<bool> fetched;
        dailySpins().isDailyBonusAvailable(fetched);
        wait(1);
        return fetched.last();
    }
};

constexpr DailySpinManagerTest::Claimed Again{201, 0};

TEST_F(DailySpinManagerTest, ClaimReturnsThePaymentAndUpdatesTheGame) {
    auto& stats = dailySpins().dailySpinStats;
    ASSERT_TRUE(stats);
    EXPECT_EQ(daily(), Claimed(200, config.dailyRewards[0] + config.streakBonuses[0]));
    EXPECT_TRUE(stats->isDailySpinAlreadyClaimed);
    EXPECT_EQ(stats->dailySpinIndex, 1);
    EXPECT_EQ(daily(), Again);

    EXPECT_EQ(bumper(), Again) << "the player has no bumper spin";
    setServerValue("economy/S/" + game->uid() + "/b/ba", 2);
    dailySpins().Update_BumperSpinCount();
    wait(1);
    EXPECT_EQ(stats->bumperAvalibale, 2);
    EXPECT_EQ(bumper(), Claimed(200, config.bumperRewards[0]));
    EXPECT_EQ(stats->bumperAvalibale, 1);
    EXPECT_EQ(stats->bumperIndex, 1);

    game->connector().isOffline = true;
    wait(1);
    EXPECT_EQ(bumper(), Claimed(202, 0)) << "the reward will be paid later";
    EXPECT_EQ(stats->bumperAvalibale, 0);
}

TEST_F(DailySpinManagerTest, LuckyWheelHasACooldownWithSomeVideoSpins) {
    auto& spins = dailySpins();
    EXPECT_TRUE(spins.IsLuckySpinAvailable());
    EXPECT_EQ(lucky(false), Claimed(200, config.luckyRewards[0]));
    EXPECT_FALSE(spins.IsLuckySpinAvailable());
    for (int left = config.videoSpins; left > 0; --left) {
        EXPECT_EQ(spins.luckyVideosLeft(), left);
        EXPECT_EQ(lucky(true).first, 200);
    }
    EXPECT_EQ(spins.luckyVideosLeft(), 0);
    EXPECT_EQ(lucky(true), Again);
    sleep(spins.RemainingTime_ForLuckySpin() - 5000);
    EXPECT_FALSE(spins.IsLuckySpinAvailable());
    sleep(3000);
    EXPECT_TRUE(spins.IsLuckySpinAvailable());
    EXPECT_EQ(lucky(false).first, 200);
    EXPECT_EQ(spins.luckyVideosLeft(), config.videoSpins);
}

TEST_F(DailySpinManagerTest, NewDayIsNoticedEvenAfterAnOfflineMidnight) {
    auto& stats = dailySpins().dailySpinStats;
    daily();
    sleep(24 * Hour);
    EXPECT_FALSE(stats->isDailySpinAlreadyClaimed);
    EXPECT_EQ(stats->dayStreak, 1);
    daily();
    game->connector().isOffline = true;
    wait(1);
    sleep(24 * Hour);
    EXPECT_TRUE(stats->isDailySpinAlreadyClaimed);
    game->connector().isOffline = false;
    wait(12);
    EXPECT_FALSE(stats->isDailySpinAlreadyClaimed);
}

TEST_F(DailySpinManagerTest, IncompleteAnswerIsIgnored) {
    daily();
    for (std::string key : {"dailyIndex", "bumperIndex", "isDailyClaimed", "RewardTimeLinePopupDetails",
                            "isGameLaunchRewardClaimed"}) {
        spoils = {'"' + key + '"', '"' + std::string(key.size(), 'x') + '"'};
        EXPECT_FALSE(fetch()) << key;
        EXPECT_EQ(dailySpins().dailySpinStats->dailySpinIndex, 1);
    }
    spoils = {"\"isDailyClaimed\":true", "\"isDailyClaimed\":{  }"};
    EXPECT_FALSE(fetch());
    spoils = {"\"spinTimeStamp\"", "\"xxxxTimeStamp\""}; // optional, because a player may never have spun
    EXPECT_TRUE(fetch());
    EXPECT_TRUE(dailySpins().IsLuckySpinAvailable());
}

TEST_F(DailySpinManagerTest, DataIsClearedForTheNextAccount) {
    daily();
    std::vector<Claimed> late;
    dailySpins().claimLuckyBoxBonus(false,
                                    {&cloud(), [&](int code, int coins) { late.emplace_back(code, coins); }});
    accountSession().signOutUser();
    EXPECT_FALSE(dailySpins().dailySpinStats || dailySpins().dailyBonusStatus);
    logIn(Asha);
    EXPECT_THAT(late, testing::IsEmpty()) << "the answer belongs to another account";
    ASSERT_TRUE(dailySpins().dailySpinStats);
    EXPECT_FALSE(dailySpins().dailySpinStats->isDailySpinAlreadyClaimed);
    EXPECT_TRUE(dailySpins().IsLuckySpinAvailable());
}

TEST_F(DailySpinManagerTest, InvalidConfigurationDisablesTheWheel) {
    using Faults = std::array<bool, 4>;
    for (auto& [text, expected] : std::vector<std::pair<std::string, Faults>>{
             {Prefs::DailyBonusInfo.get(), {false, false, false, false}},
             {"", {true, true, true, false}},
             {R"({"di":[1],"dwval":[1],"si":[1],"swval":[1],"bi":[1]})", {true, false, true, false}}}) {
        Prefs::DailyBonusInfo = text;
        Faults faults;
        for (int wheel = 0; wheel < 4; ++wheel)
            faults[size_t(wheel)] = DailySpinManager::Check_SpinConfigFault(wheel);
        EXPECT_EQ(faults, expected) << text;
    }
}

} // namespace
