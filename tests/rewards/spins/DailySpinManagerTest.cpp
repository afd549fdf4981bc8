/*
 * Tests how the daily, lucky and bumper wheels pay their prizes, run out of spins and get new
 * ones, also when the device is offline, the answer is damaged or the account changes. The tests
 * start a claim through `dailySpins()`, let the simulated server answer while time passes, and
 * then compare the reply and the app's own state with the configuration. The fixture puts a
 * wrapper around the connection before the guest is created, so that a test can damage answers at
 * any later moment.
 */
#include "rewards/spins/DailySpinManager.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "backend/login/SignInWorld.h"
#include "shared/prefs/RewardPrefs.h"
#include "time/Spans.h"

namespace {

using Span::Hour, Span::Second;

/// A connection that replaces a word in the server's answers by another word of the same length.
struct SpoiledConnection : Connection {
    // An empty `word` turns the replacement off, which is how the fixture starts.
    struct Replacement {
        std::string word, by;
    };
    SpoiledConnection(std::unique_ptr<Connection> connection, const Replacement& replacement)
        : connection(std::move(connection)), replacement(replacement) {}
    void send(std::string frame) override { connection->send(std::move(frame)); }
    std::optional<std::string> receive() override {
        auto frame = connection->receive();
        if (!frame || replacement.word.empty()) return frame;
        // Only the first match in a frame is replaced.
        if (auto at = frame->find(replacement.word); at != frame->npos)
            frame->replace(at, replacement.word.size(), replacement.by);
        return frame;
    }
    bool isOpen() const override { return connection->isOpen(); }
    size_t backlog() const override { return connection->backlog(); }

    std::unique_ptr<Connection> connection;
    // This is a reference, so a test that assigns `replaceInAnswers` also changes the answers on a
    // connection that is already open.
    const Replacement& replacement;
};

/// Fixture with a guest whose app has loaded the state of the daily wheels.
struct DailySpinManagerTest : SignInWorld {
    SpoiledConnection::Replacement replaceInAnswers;
    Game* game = nullptr;
    // Filled in the constructor's body, because it needs the guest, who doesn't exist before.
    std::optional<Game::In> in;
    DailySpinWheelConfig config;

    DailySpinManagerTest() {
        // Must be set before `guest()`, or the guest's connection would be opened without the
        // wrapper.
        wrapConnection = [this](auto connection) {
            return std::make_unique<SpoiledConnection>(std::move(connection), replaceInAnswers);
        };
        game = &guest();
        in.emplace(*game);
        config = DailySpinManager::getDailySpinWheelConfig().value();
    }

    // The default of -1 coins stands for a missing answer. It can't be confused with a claim that
    // is refused or paid later, since those report 0 coins.
    struct ClaimResult {
        int code = -1, coins = -1;
        bool operator==(const ClaimResult&) const = default;
        friend void PrintTo(const ClaimResult& result, std::ostream* out) {
            *out << "code " << result.code << ", " << result.coins << " coins";
        }
    };
    static ClaimResult paid(int coins) { return {DailySpinManager::Credited, coins}; }
    static constexpr ClaimResult AlreadyClaimed{DailySpinManager::AlreadyClaimed, 0},
        PaidLater{DailySpinManager::Follows, 0};

    /// Calls `startClaim`, which claims the prize of a spin, and waits for the only answer.
    ClaimResult claim(std::function<void(Reply<int, int>)> startClaim) {
        // Shared with the callback, so an answer that comes after this method has returned still
        // finds a living vector.
        auto results = std::make_shared<std::vector<ClaimResult>>();
        startClaim({&cloud(), [results](int code, int coins) { results->push_back({code, coins}); }});
        wait(1);
        // Finds a missing answer as well as a second one. The test goes on after a failure, so the
        // next line must cope with an empty vector.
        EXPECT_EQ(results->size(), 1u);
        return results->empty() ? ClaimResult{} : results->back();
    }
    ClaimResult claimDailySpin() {
        return claim([](auto done) { dailySpins().claimDailyWheelBonus(done); });
    }
    ClaimResult claimFreeLuckySpin() {
        return claim([](auto done) { dailySpins().claimLuckyBoxBonus(/*forVideo=*/false, done); });
    }
    ClaimResult claimLuckySpinForVideo() {
        return claim([](auto done) { dailySpins().claimLuckyBoxBonus(/*forVideo=*/true, done); });
    }
    ClaimResult claimBumperSpin() {
        return claim([](auto done) { dailySpins().claimBumperBoxBonus(done); });
    }
    // Changes the count behind the app's back, then asks the app to update its own. While offline,
    // the app still has the old count when this returns.
    void setBumperSpinsOnServer(int count) {
        setServerValue("economy/S/" + game->uid() + "/b/ba", count);
        dailySpins().Update_BumperSpinCount();
        wait(1);
    }
    /// Requests the state of the wheels again. Returns whether the app accepts the answer.
    bool reloadState() {
        Replies<bool> isValid;
        dailySpins().isDailyBonusAvailable(isValid);
        wait(1);
        return isValid.last();
    }
};

TEST_F(DailySpinManagerTest, BoughtBumperSpinsAppearAfterALostConnection) {
    int spins = 0;
    // In the first round the count changes right after the cut, before any time has passed for the
    // app. In the second round it has a second to notice the loss.
    for (bool isLossNoticed : {false, true}) {
        game->connector().isOffline = true;
        ++game->network.cuts;
        if (isLossNoticed) wait(1);
        // The count differs in each round, 1 and then 2, so a count left over from the first round
        // would fail the second.
        setBumperSpinsOnServer(++spins); // the player has paid
        game->connector().isOffline = false;
        waitUntil([] { return cloud().session.isConnected(); });
        wait(1);
        EXPECT_EQ(dailySpins().dailySpinStats->bumperAvalibale, spins);
    }
}

TEST_F(DailySpinManagerTest, ClaimReturnsThePaymentAndUpdatesTheGame) {
    // Refers to the member itself, so the checks below see each update without fetching it again.
    auto& stats = dailySpins().dailySpinStats;
    ASSERT_TRUE(stats);
    // On the first day both indexes are 0, and the prize is the sum of the wheel's segment and the
    // bonus for days in a row.
    EXPECT_EQ(claimDailySpin(), paid(config.dailyRewards[0] + config.streakBonuses[0]));
    EXPECT_TRUE(stats->isDailySpinAlreadyClaimed);
    EXPECT_EQ(stats->dailySpinIndex, 1);
    EXPECT_EQ(claimDailySpin(), AlreadyClaimed) << "only one daily spin a day";

    // A new player has no spins of the bumper wheel, but can buy some.
    EXPECT_EQ(claimBumperSpin(), AlreadyClaimed) << "there is no spin to claim";
    setBumperSpinsOnServer(2);
    EXPECT_EQ(stats->bumperAvalibale, 2);
    EXPECT_EQ(claimBumperSpin(), paid(config.bumperRewards[0]));
    EXPECT_EQ(stats->bumperAvalibale, 1);
    EXPECT_EQ(stats->bumperIndex, 1);

    goOffline();
    EXPECT_EQ(claimBumperSpin(), PaidLater);
    EXPECT_EQ(stats->bumperAvalibale, 0) << "the spin is used, although the server hasn't paid yet";
}

// A spin of the lucky wheel is free every few hours. In between, the player can watch some videos for more
// spins.
TEST_F(DailySpinManagerTest, LuckyWheelHasACooldownWithSomeVideoSpins) {
    auto& spins = dailySpins();
    EXPECT_TRUE(spins.IsLuckySpinAvailable());
    EXPECT_EQ(claimFreeLuckySpin(), paid(config.luckyRewards[0]));
    EXPECT_FALSE(spins.IsLuckySpinAvailable());
    // Counts down from the configured number of videos, and each claim must use up exactly one.
    for (int left = config.videoSpins; left > 0; --left) {
        EXPECT_EQ(spins.luckyVideosLeft(), left);
        EXPECT_EQ(claimLuckySpinForVideo().code, DailySpinManager::Credited);
    }
    EXPECT_EQ(spins.luckyVideosLeft(), 0);
    EXPECT_EQ(claimLuckySpinForVideo(), AlreadyClaimed);

    // Stops five seconds before the free spin returns, so the next two checks lie on either side
    // of the limit.
    pauseApp(spins.RemainingTime_ForLuckySpin() - 5 * Second);
    EXPECT_FALSE(spins.IsLuckySpinAvailable());
    wait(5);
    EXPECT_TRUE(spins.IsLuckySpinAvailable());
    EXPECT_EQ(claimFreeLuckySpin().code, DailySpinManager::Credited);
    EXPECT_EQ(spins.luckyVideosLeft(), config.videoSpins) << "a free spin allows the videos again";
}

TEST_F(DailySpinManagerTest, NewDayIsNoticedEvenAfterAnOfflineMidnight) {
    auto& stats = dailySpins().dailySpinStats;
    claimDailySpin();
    pauseApp(24 * Hour);
    EXPECT_FALSE(stats->isDailySpinAlreadyClaimed);
    EXPECT_EQ(stats->dayStreak, 1) << "the days in a row before today";

    claimDailySpin();
    // The second day's spin is claimed while still online. The flag is therefore true when the
    // connection goes, and must stay true over midnight.
    goOffline();
    pauseApp(24 * Hour);
    EXPECT_TRUE(stats->isDailySpinAlreadyClaimed) << "only the server can say that a new day has begun";
    goOnline();
    EXPECT_FALSE(stats->isDailySpinAlreadyClaimed);
}

// The device is offline all day, so it only knows yesterday's state.
TEST_F(DailySpinManagerTest, DailySpinIsUsedOnceOnAnOfflineDay) {
    goOffline();
    pauseApp(24 * Hour);
    // Without this precondition, the check after the claim would prove nothing.
    ASSERT_FALSE(dailySpins().isDailySpinUsed());
    EXPECT_EQ(claimDailySpin(), PaidLater);
    EXPECT_TRUE(dailySpins().isDailySpinUsed()) << "the server wouldn't pay for another spin";
    pauseApp(24 * Hour);
    EXPECT_FALSE(dailySpins().isDailySpinUsed()) << "the next day has its own spin";
}

TEST_F(DailySpinManagerTest, IncompleteAnswerIsIgnored) {
    // Moves the index from 0 to 1, so that a state reset by a bad answer can be told from the one
    // that was kept.
    claimDailySpin();
    for (std::string key : {"dailyIndex", "bumperIndex", "isDailyClaimed", "RewardTimeLinePopupDetails",
                            "isGameLaunchRewardClaimed"}) {
        // The quotes keep the search from matching part of a longer key. For example,
        // "bumperIndex" becomes eleven x's in quotes, so the key is gone but the frame keeps its
        // length.
        replaceInAnswers = {.word = '"' + key + '"', .by = '"' + std::string(key.size(), 'x') + '"'};
        EXPECT_FALSE(reloadState()) << "without " << key;
        EXPECT_EQ(dailySpins().dailySpinStats->dailySpinIndex, 1) << "the app keeps the last valid state";
    }
    // The search finds `true` because the spin was claimed above. The braces with two spaces are
    // also four characters long.
    replaceInAnswers = {.word = "\"isDailyClaimed\":true", .by = "\"isDailyClaimed\":{  }"};
    EXPECT_FALSE(reloadState()) << "a value has the wrong type";

    // This key is optional, because a player may never have spun.
    replaceInAnswers = {.word = "\"spinTimeStamp\"", .by = "\"xxxxTimeStamp\""};
    EXPECT_TRUE(reloadState());
    EXPECT_TRUE(dailySpins().IsLuckySpinAvailable());
}

TEST_F(DailySpinManagerTest, DataIsClearedForTheNextAccount) {
    claimDailySpin();
    int lateAnswers = 0;
    // No time passes between this claim and the sign-out, so its answer is still due when the
    // account changes.
    dailySpins().claimLuckyBoxBonus(/*forVideo=*/false, {&cloud(), [&](int, int) { ++lateAnswers; }});
    accountSession().signOutUser();
    EXPECT_FALSE(dailySpins().dailySpinStats || dailySpins().dailyBonusStatus);

    logIn(Asha);
    EXPECT_EQ(lateAnswers, 0) << "the answer belongs to another account";
    ASSERT_TRUE(dailySpins().dailySpinStats);
    // The first account has used its daily spin, so a state carried over to the next account would
    // show here.
    EXPECT_FALSE(dailySpins().dailySpinStats->isDailySpinAlreadyClaimed);
    EXPECT_TRUE(dailySpins().IsLuckySpinAvailable());
}

TEST_F(DailySpinManagerTest, InvalidConfigurationDisablesTheWheel) {
    using Wheels = std::vector<int>;
    using enum DailySpinWheelConfig::Wheel;
    constexpr auto Unknown = DailySpinWheelConfig::Wheel(3); // never disabled: a known wheel replaces it
    const struct {
        std::string configuration;
        Wheels disabled;
    } cases[] = {
        {.configuration = Prefs::DailyBonusInfo.get(), .disabled = {}},
        {.configuration = "", .disabled = {Daily, Lucky, Bumper}},
        // The daily wheel ("di") has no bonuses for days in a row, and the bumper wheel ("bi") no segments.
        {.configuration = R"({"di":[1],"dwval":[1],"si":[1],"swval":[1],"bi":[1]})",
         .disabled = {Daily, Bumper}},
    };
    for (auto& c : cases) {
        Prefs::DailyBonusInfo = c.configuration;
        Wheels disabled;
        // The wheels are checked in the same order as in the `disabled` lists, because vectors are
        // equal only if their order matches.
        for (int wheel : {Daily, Lucky, Bumper, Unknown})
            if (DailySpinManager::Check_SpinConfigFault(wheel)) disabled.push_back(wheel);
        EXPECT_EQ(disabled, c.disabled) << c.configuration;
    }
}

} // namespace
