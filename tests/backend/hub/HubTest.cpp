#include "ReplaceService.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/MatchPayments.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/PurchaseCredits.h"
#include "backend/hub/RewardCalls.h"
#include "backend/hub/ServerEvents.h"
#include "backend/hub/SocialGems.h"
#include "backend/hub/StatsSync.h"
#include "backend/hub/UserRecords.h"
#include "backend/login/SignInWorld.h"
#include "drive/MatchByHand.h"
#include "platform/Scenes.h"
#include "records/AssetConfig.h"
#include "records/AuthUser.h"
#include "records/PlayerStatus.h"
#include "records/PublicRecord.h"
#include "records/UserStats_Node.h"
#include "server/account/Accounts.h"
#include "shared/Constants.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/session/DailyCounts.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"
#include "shell/popups/PopupUi.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

/// The player's statistics on this device.
UserStats_Node& stats() { return PlayerStats(); }

struct Hub : SignInWorld {
    UserStats_Node statsOnServer() { return readRecord<UserStats_Node>(serverValue(statsPath())).value(); }
    void setCampaignLevelOnServer(int level) { setServerValue(statsPath() + "/c/l", level); }
    /// Writes what the player has besides coins and gems, such as places for friends.
    void setExtrasOnServer(const PurchaseableItems& extras) {
        setServerValue(statsPath() + "/P", recordJson(extras));
    }
    std::string statsPath() { return "default/Y/" + game.uid(); }

    Game& game = guest(StoresData);
};

// --- Stats

TEST_F(Hub, BalancesAndExtrasFollowTheServer) {
    Game::In in(game);
    int coinEvents = 0;
    statsSync().set_Coin_Event.connect(&hub(), [&] { ++coinEvents; });
    setCoinsOnServer(game.uid(), 12);
    setExtrasOnServer({.friendSlots = SocialBuddies{.extraBuddies = 5, .freeBuddies = 10, .buddyCount = 3},
                       .others = {R"({"voice":7})"}});
    wait(1);
    EXPECT_EQ(coinEvents, 1);
    EXPECT_THAT(Prefs::PlayerStats.get(), testing::AllOf(HasSubstr(R"("c":12)"), HasSubstr(R"("voice":7)")))
        << "coins and extras are also stored on the device";
    EXPECT_EQ(SocialClass::CanAdd_Buddy_Count, 5 + 10) << "places for friends: extra and free ones";
    EXPECT_EQ(SocialClass::Buddy_LastFriendCount, 3);

    setServerValue(statsPath() + "/m/c", "no number");
    wait(1);
    EXPECT_EQ(stats().multiplayerStats.totalCoins, 12) << "an invalid balance is ignored";
}

TEST_F(Hub, OfflineProgressIsSentAtTheNextStart) {
    {
        Game::In in(game);
        game.connector().isOffline = true;
        frame();
        setProgress(/*matches=*/4, /*levels=*/3);
        // The day's counts begin with the first change, however many matches it adds.
        EXPECT_EQ(DailyCounts::GetDailySoloCount(), 1);
        EXPECT_EQ(DailyCounts::GetDailyChallengeCount(), 1);
    }
    restart(game);
    signIn(game);
    EXPECT_EQ(progressOnServer(game.uid()), matchesAndLevels(4, 3));

    // Another device of the player reaches level 50. This device has already sent its own progress, so it
    // must not send it again and overwrite the 50.
    setCampaignLevelOnServer(50);
    restart(game);
    signIn(game);
    EXPECT_EQ(statsOnServer().challengeStats.level, 50);
}

// Otherwise the progress of a device that knows nothing yet would replace the account's level 50.
TEST_F(Hub, NothingIsSentBeforeTheAccountsRecordIsLoaded) {
    Game::In in(game);
    setCampaignLevelOnServer(50);
    Prefs::StatsLoadedFor = ""; // as if this device had never loaded the account's record
    game.connector().isOffline = true;
    accountSession().onStartUp(/*isDsFetched=*/false); // the daily bonus isn't loaded either
    wait(1);
    stats().challengeStats.level = 1;
    statsSync().updateChallengeModeStats();
    game.connector().isOffline = false;
    wait(1);
    EXPECT_EQ(statsOnServer().challengeStats.level, 50);
    EXPECT_EQ(stats().challengeStats.level, 50);
}

TEST_F(Hub, AnOldRecordIsRewrittenAndUpgraded) {
    Game::In in(game);
    // "l" marks a record with the old layout, in which balances can be texts. "v" is the new version.
    setServerValue(statsPath(), Json::parse(R"({"l":"old","m":{"c":"900"},"s":{"p":8,"s":2},"wn":4})"));
    statsSync().getAllStatsOnce();
    wait(1);
    EXPECT_TRUE(serverValue(statsPath() + "/l").is_null());
    EXPECT_EQ(serverValue(statsPath() + "/v"), "1");
    EXPECT_EQ(stats().version, "1");
    EXPECT_EQ(stats().soloStats, (SoloStats_Node{.playedCount = 8, .total_PowerAim = 2}));
    EXPECT_EQ(stats().multiplayerStats.totalCoins, 900);
    EXPECT_EQ(stats().whatsNew, 4);
}

TEST_F(Hub, WritesProfileAndEquipmentAndReadsOthers) {
    const auto Striker = equippedKey(AssetType::STRIKER), Avatar = equippedKey(AssetType::AVATAR);
    constexpr int DefaultStriker = 73, DefaultAvatar = 78;
    auto& other = guest();
    {
        Game::In in(game);
        Replies<bool> done;
        const std::string avatar = "3", country = "IN";
        updateUserInfo("Asha", avatar, country, done);
        updateUserInfo("Asha\nAdmin", avatar, country, done); // the server refuses names with line breaks

        // The player equips a striker and an avatar, and then takes off the avatar.
        for (auto& equipped : {TextMap<int>{{Striker, DefaultStriker}, {Avatar, DefaultAvatar}},
                               {{Striker, DefaultStriker}}}) {
            stats().UserAssets = equipped;
            statsSync().UpdateAssetsData();
        }
        wait(1);
        EXPECT_THAT(*done.all, ElementsAre(true, false));
        EXPECT_EQ(PlayerIdentity::MyName(), "Asha");
    }

    Game::In in(other);
    Replies<std::optional<AuthUser>> users;
    Replies<std::optional<PublicRecord>> records;
    const std::string invalidId = "../Y", unknownId = "nobody";
    for (auto& uid : {invalidId, game.uid(), unknownId}) {
        getUserInfo(uid, users);
        getPublicRecord(uid, records);
    }
    wait(1);
    EXPECT_FALSE(users.all->at(0) || users.all->at(2));
    EXPECT_EQ(users.all->at(1).value().name, "Asha");
    EXPECT_FALSE(records.all->at(0) || records.all->at(2));
    EXPECT_EQ(records.all->at(1).value().name, "Asha");
    EXPECT_EQ(records.all->at(1).value().stats.UserAssets, (TextMap<int>{{Striker, DefaultStriker}}));
}

// The slots are places for friends. The server's settings limit how many are free.
TEST_F(Hub, AReturningPlayersFreeSlotsChangeOnlyWithTheLimits) {
    auto freeBuddies = [this] { return statsOnServer().extras->friendSlots->freeBuddies; };
    Game::In in(game);
    stats().soloStats.playedCount = 1; // so this isn't a new player
    CloudFunctions::UpdateFreeSocialFdCount();
    wait(1);
    EXPECT_EQ(freeBuddies(), 10) << "unchanged, because it is still the limit";

    setExtrasOnServer({.friendSlots = SocialBuddies{.extraBuddies = 1}});
    wait(1);
    CloudFunctions::UpdateFreeSocialFdCount();
    wait(1);
    EXPECT_EQ(freeBuddies(), 50) << "a player without this value gets the old limit";
}

TEST_F(Hub, BetTableComesFromTheServerIfItIsValid) {
    constexpr auto ValidTable = R"([{"i":1,"a":7}])", InvalidTable = "<html>";
    for (auto* sent : {ValidTable, InvalidTable}) {
        data->betData = sent;
        restart(game);
        Game::In in(signIn(game));
        EXPECT_EQ(Prefs::Bets.get(), ValidTable) << "after the server has sent " << sent;
        EXPECT_THAT(Prefs::CountryData.get(), HasSubstr("\nIndia#IN\n")) << "the list of countries comes too";
    }
}

// This value is the number of the latest what's-new popup that the player has seen.
TEST_F(Hub, WhatsNewValueIsReplacedNotAdded) {
    Game::In in(game);
    statsSync().UpdateWhatsNewValue(5);
    statsSync().UpdateWhatsNewValue(3);
    wait(1);
    EXPECT_EQ(statsOnServer().whatsNew, 3);
    EXPECT_EQ(stats().whatsNew, 3);
}

// The partner is the company that runs the tournaments. The game loads its data again.
TEST_F(Hub, PartnerIsRefreshedEveryHalfHourWhileSignedIn) {
    constexpr double HalfHour = 30 * 60; // in seconds
    Game::In in(game);
    int refreshes = 0;
    hub().onPartnerRefresh.connect(&hub(), [&] { ++refreshes; });
    wait(HalfHour - 10);
    EXPECT_EQ(refreshes, 0);
    wait(20);
    EXPECT_EQ(refreshes, 1);
    accountSession().signOutUser();
    wait(HalfHour);
    EXPECT_EQ(refreshes, 1) << "none after the player has signed out";
}

// --- Economy

TEST_F(Hub, SignInGemsArePaidOnceToLinkedAccounts) {
    Game::In in(game);
    Replies<bool> claims;
    socialGems().Claim_FB_Login_Gems(claims); // as a guest
    wait(1);

    // The player links a login at the social network. There, the player has the id 77.
    server->change([](Change& change) { change.set(Accounts::socialTokenPath("token"), "77"); });
    cloud().auth.link({AuthUser::SocialNetwork, "token"}, {});
    socialGems().Claim_FB_Login_Gems(claims);
    socialGems().Claim_FB_Login_Gems(claims);
    wait(1);
    EXPECT_THAT(*claims.all, ElementsAre(false, true, true)) << "a repeated claim succeeds, but pays nothing";
    EXPECT_EQ(stats().multiplayerStats.totalGems, StartGems + SignInGems);
    EXPECT_EQ(Prefs::Recieved_FB_Gem.get(), "1") << "the server has paid them";
}

/// Answers the game's calls of server functions with the text `reply`, in place of the server. All replies
/// have the members "s" (true if the function succeeded) and "m", its status code: 200 if the function has
/// done what was asked, 201 if it had done that before.
struct ServerFunctions : World {
    struct Interceptor : Connection {
        Interceptor(std::unique_ptr<Connection> connection, ServerFunctions& test)
            : connection(std::move(connection)), test(test) {}
        void send(std::string frame) override {
            // Check for "call" first. When the game sends "bye", `test` is already destroyed.
            if (frame.find("\"call\"") != frame.npos && test.isIntercepting) {
                test.sentArguments = Json::parse(frame.substr(frame.find('{')))["arguments"].dump();
                // Changes the function's name to an unknown one, so that the server runs nothing.
                constexpr std::string_view name = "\"name\":\"";
                frame.insert(frame.find(name) + name.size(), "no ");
            }
            connection->send(std::move(frame));
        }
        std::optional<std::string> receive() override {
            auto frame = test.isSilent ? std::nullopt : connection->receive();
            if (auto at = frame ? frame->find(R"("error":"no function)") : std::string::npos;
                at != std::string::npos && test.reply)
                *frame = frame->substr(0, at) + "\"value\":" + test.reply + "}";
            return frame;
        }
        bool isOpen() const override { return connection->isOpen(); }
        size_t backlog() const override { return 0; }

        std::unique_ptr<Connection> connection;
        ServerFunctions& test;
    };
    ServerFunctions() {
        wrapConnection = [this](auto connection) {
            return std::make_unique<Interceptor>(std::move(connection), *this);
        };
        signIn(game);
        isIntercepting = true;
    }

    const char* reply = nullptr; ///< null: the call fails
    std::string sentArguments;   ///< of the last call
    bool isIntercepting = false;
    bool isSilent = false; ///< the game gets no answers
    Game& game = device();
    Game::In in{game};
};

/// The player has watched two videos today, and now the third. In these replies, "m" is 200 if the server has
/// paid. Then "c" is the amount of the reward, and "t" its currency: coins or gems. "m" is 201 if
/// this reward was claimed before. Then "c" is the number of videos that the server has counted today.
TEST_F(ServerFunctions, VideoRewardIsAnsweredOnceAlsoIfItIsLate) {
    using enum ClaimResult;
    constexpr auto FiftyCoins = R"({"s":true,"m":200,"c":50,"t":"c"})";
    const struct {
        const char *reply, *message;
        ClaimResult result;
        const char* videosToday; ///< the stored day and number of videos
        bool isLate = false;
    } cases[] = {
        {FiftyCoins, "50 Coins Added Successfully !", Credited, "day,3"},
        {R"({"s":"True","m":"200","c":"5","t":"g"})", "5 Gems Added Successfully !", Credited, "day,3"},
        {R"({"s":true,"m":201,"c":5})", "Already claimed! Come tomorrow!", AlreadyClaimed, "01/01/2026,5"},
        {R"({"s":false,"m":200,"c":50,"t":"c"})", "Try After Sometime !", Failed, "day,2"},
        {R"({"s":true,"m":200,"t":"c"})", "Try After Sometime !", Failed, "day,2"},
        {nullptr, "Try After Sometime !", Failed, "day,2"},
        {FiftyCoins, "50 Coins Added Successfully !", Credited, "day,3", /*isLate=*/true},
    };
    for (auto& one : cases) {
        SCOPED_TRACE(one.reply ? one.reply : "failed");
        reply = one.reply;
        isSilent = one.isLate;
        constexpr int WatchedBefore = 2;
        Prefs::LastDateAds = "day,2";
        Replies<VideoReward> answer;
        rewardVideoCompleted(answer, WatchedBefore);
        wait(0.1);
        EXPECT_THAT(sentArguments, StartsWith(R"({"count":3,"key":"r3","earned":)"));
        wait(Constants::LOGIN_TIMEOUT_DURATION + 0.4); // the time limit of a claim
        isSilent = false;
        wait(5);
        ASSERT_EQ(answer.count(), 1u);
        EXPECT_EQ(answer.last().message, one.message);
        EXPECT_EQ(answer.last().result, one.result);
        EXPECT_EQ(Prefs::LastDateAds.get(), one.videosToday);
    }
}

/// In these replies, "m" is 200 if the server has paid, and 201 if it had paid before. "a" is the time of the
/// next daily bonus. Callers get the code 406 if a purchase isn't credited.
TEST_F(ServerFunctions, BonusAndPurchaseReadTheServersAnswer) {
    using enum ClaimResult;
    const struct {
        const char* reply;
        ClaimResult bonus;
        const char *nextBonusAt, *purchase;
    } cases[] = {
        {.reply = R"({"s":true,"m":200,"a":1.7e12})",
         .bonus = Credited,
         .nextBonusAt = "1700000000000",
         .purchase = "gems1 is credited, answer 200: Purchase Successfully!"},
        {.reply = R"({"s":true,"m":201,"a":"5"})",
         .bonus = AlreadyClaimed,
         .nextBonusAt = "5",
         .purchase = "gems1 is credited, answer 201: "},
        {.reply = R"({"s":false,"m":200,"a":6})",
         .bonus = Failed,
         .nextBonusAt = "5", // as before
         .purchase = "answer 406: Try After Sometime!"},
        {.reply = nullptr,
         .bonus = Failed,
         .nextBonusAt = "5",
         .purchase = "answer 406: Try After Sometime !"},
    };
    std::string purchase;
    purchaseCredits().onPurchaseCredited.connect(
        &hub(), [&](auto& product) { purchase += product + " is credited, "; });
    auto onPurchaseAnswer = [&](std::string message, int code) {
        purchase += "answer " + std::to_string(code) + ": " + message;
    };
    for (auto& one : cases) {
        reply = one.reply;
        purchase.clear();
        Replies<ClaimResult> bonus;
        DailyBonus(bonus);
        purchaseCredits().PurchasedCoins({{"skuId", "gems1"}}, {&hub(), onPurchaseAnswer});
        wait(1);
        EXPECT_EQ(bonus.last(), one.bonus);
        EXPECT_EQ(Prefs::Daily_Bonus.get(), one.nextBonusAt);
        EXPECT_EQ(purchase, one.purchase);
    }
}

/// Only the code 200 means that the server has taken the price of this emoji.
TEST_F(ServerFunctions, EmojisAndGiftsSendTheirArguments) {
    localStorage().setLastServerId(3);
    localStorage().setLastGameId("m7");
    const struct {
        const char* reply;
        bool isPaid;
    } cases[] = {{R"({"s":true,"m":200})", true},
                 {R"({"s":false,"m":200})", false},
                 {R"({"s":true,"m":201})", false},
                 {nullptr, false}};
    for (auto& one : cases) {
        reply = one.reply;
        Replies<bool> emoji;
        constexpr int Emoji4 = 4, IsResultScreen = 1;
        constexpr auto Gems = "g";
        Call_EmojiClould(Emoji4, Gems, IsResultScreen, emoji);
        wait(1);
        EXPECT_EQ(emoji.last(), one.isPaid);
    }
    EXPECT_EQ(sentArguments, R"({"t":"g","i":"c4","go":1,"gameId":"3/m7"})");
    constexpr int Gifts = 3;
    onGiftsSent("c2", Gifts, {});
    EXPECT_EQ(sentArguments, R"({"giftId":"c2","no":3})");
}

// --- Status

/// The seats have the letters "i" to "l". In a match of two, the second player has the letter "j", but sits
/// opposite the first one, in seat 2.
TEST_F(Hub, ReconnectsToTheSeatAndKindThatTheStatusNames) {
    Game::In in(game);
    constexpr auto MatchOfTwo = SceneManager::onlineMatchSceneName1,
                   MatchOfFour = SceneManager::onlineMatchSceneName2;
    for (auto* scene : {MatchOfTwo, MatchOfFour})
        if (!app().scenes().has(scene)) app().scenes().add(scene, [](Object&) {});
    const struct {
        PlayerStatus status;
        int seat;
        GameTypeEnum type;
    } cases[] = {
        {{.seatCount = 4, .matchId = "m7", .ownSeat = "j"}, 1, GameTypeEnum::MULTIPLAYER},
        {{.isPrivateMatch = 1, .seatCount = 4, .matchId = "m8", .ownSeat = "k"}, 2, GameTypeEnum::PRIVATE},
        {{.seatCount = 2, .matchId = "m9", .ownSeat = "j", .gameType = int(GameTypeEnum::GOLD)},
         2,
         GameTypeEnum::GOLD},
    };
    matchByHand().GameType = GameTypeEnum::COMPUTER; // left over from an offline match
    for (auto& [status, seat, type] : cases) {
        ReConnectToOldGame(status);
        wait(1);
        EXPECT_EQ(localStorage().online_me_playerIndex, seat);
        EXPECT_EQ(chosenMatch().GameType, type);
        EXPECT_EQ(Prefs::IsGold, type == GameTypeEnum::GOLD) << "true in the gold room only";
        EXPECT_EQ(app().scenes().active(), status.seatCount == 4 ? MatchOfFour : MatchOfTwo);
    }
    EXPECT_EQ(presenceOnServer(game.uid()), InAMatch);
}

TEST_F(Hub, ResultOfAMatchThatEndedMeanwhileIsShownOnce) {
    Game::In in(game);
    const struct {
        int seats;
        const char *ownSeat, *winner;
        int prize;
        const char* message;
    } cases[] = {
        {.seats = 2, .ownSeat = "i", .winner = "i", .prize = 12500, .message = "won 12.5K"},
        {.seats = 2, .ownSeat = "i", .winner = "j", .prize = 12500, .message = "lost"},
        // In a match of four, "j" and "l" are partners.
        {.seats = 4, .ownSeat = "l", .winner = "j", .prize = 900, .message = "won 900"},
        {.seats = 4, .ownSeat = "l", .winner = "k", .prize = 900, .message = "lost"},
    };
    struct Results : Object, AwayResults {
        Results() { replaceService<AwayResults>(*this); }
        void queue(const std::string& message, const std::string& prize,
                   std::function<void()> onShown) override {
            shownMessage = *app().singleton<Texts>().translate(message, {{"param1", prize}});
            onShown();
        }
        std::string shownMessage;
    };
    auto& results = app().make<Results>();
    for (auto& [seats, ownSeat, winner, prize, message] : cases) {
        setMatchStatus(game.uid(), {.seatCount = seats,
                                    .matchId = std::string(ownSeat) + winner, // another match in each case
                                    .ownSeat = ownSeat,
                                    .result = Winners{.winner = winner, .winnerCoins = prize}});
        getPsNodeData({&hub(), [](Snapshot found) { showGameOverPopup(found.as<PlayerStatus>()); }});
        wait(1);
        EXPECT_THAT(results.shownMessage, HasSubstr(message));
        EXPECT_FALSE(hasMatchStatus(game.uid()));
    }

    accountSession().signOutUser(); // without an account, there is no status to delete
    bool isAnswered = false;
    deletePsNode({&hub(), [&] { isAnswered = true; }});
    frame();
    EXPECT_TRUE(isAnswered) << "leaving a match waits for this answer";
}

TEST_F(Hub, EventIsDeliveredUntilItIsCleared) {
    Game::In in(game);
    constexpr auto PiggyBank = "p";
    std::vector<int> coins;
    serverEvents().EventCallback.connect(&hub(), [&](auto& event) {
        coins.push_back(event.piggyBank->coins);
        serverEvents().ClearEventData(PiggyBank);
    });
    setServerValue("event/E/" + game.uid(), {{PiggyBank, {{"c", 40}, {"i", "1/m7"}}}});
    for (int screens = 0; screens < 2; ++screens) {
        serverEvents().AddEventListener();
        wait(1);
    }
    EXPECT_THAT(coins, ElementsAre(40)) << "the second screen doesn't get the cleared event";
}

} // namespace
