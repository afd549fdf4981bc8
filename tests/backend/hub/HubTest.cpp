#include "StandIn.h"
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
#include "drive/MatchByHand.h"
#include "platform/Scenes.h"
#include "records/AuthUser.h"
#include "records/PlayerStatus.h"
#include "records/PublicRecord.h"
#include "records/UserStats_Node.h"
#include "server/World.h"
#include "server/account/Accounts.h"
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

UserStats_Node& stats() { return PlayerStats(); }

struct Hub : World {
    std::string own(const std::string& under = "") { return "default/Y/" + game.uid() + under; }

    Game& game = guest(true);
};

// --- Stats

TEST_F(Hub, BalancesAndExtrasFollowTheServer) {
    Game::In in(game);
    int told = 0;
    statsSync().set_Coin_Event.connect(&hub(), [&] { ++told; });
    setServerValue(own("/m/c"), 12);
    setServerValue(own("/P"), Json::parse(R"({"sf":{"bb":5,"fb":10,"fr":10,"bc":3},"voice":7})"));
    wait(1);
    EXPECT_EQ(told, 1);
    EXPECT_THAT(Prefs::PlayerStats.get(), testing::AllOf(HasSubstr(R"("c":12)"), HasSubstr(R"("voice":7)")));
    EXPECT_EQ(SocialClass::CanAdd_Buddy_Count, 15);
    EXPECT_EQ(SocialClass::Buddy_LastFriendCount, 3);

    setServerValue(own("/m/c"), "no number");
    wait(1);
    EXPECT_EQ(stats().multiplayerStats.totalCoins, 12);
}

TEST_F(Hub, OfflineProgressIsSentAtTheNextStart) {
    {
        Game::In in(game);
        game.connector().isOffline = true;
        frame();
        stats().soloStats.playedCount = 4;
        stats().challengeStats.level = 3;
        StorePlayerStats();
        statsSync().updateSoloModeStats();
        statsSync().updateChallengeModeStats();
        EXPECT_EQ(DailyCounts::GetDailySoloCount(), 1);
        EXPECT_EQ(DailyCounts::GetDailyChallengeCount(), 1);
    }
    restart(game);
    signIn(game);
    EXPECT_EQ(serverValue(own("/s/p")), 4);
    EXPECT_EQ(serverValue(own("/c/l")), 3);

    // Another device of the player reaches level 50. This device has already sent its own progress, so it
    // must not send it again and overwrite the 50.
    setServerValue(own("/c/l"), 50);
    restart(game);
    signIn(game);
    EXPECT_EQ(serverValue(own("/c/l")), 50);
}

TEST_F(Hub, NothingIsSentBeforeTheAccountsRecordIsLoaded) {
    Game::In in(game);
    setServerValue(own("/c/l"), 50);
    Prefs::StatsLoadedFor = "";
    game.connector().isOffline = true;
    accountSession().onStartUp(false);
    wait(1);
    stats().challengeStats.level = 1;
    statsSync().updateChallengeModeStats();
    game.connector().isOffline = false;
    wait(1);
    EXPECT_EQ(serverValue(own("/c/l")), 50);
    EXPECT_EQ(stats().challengeStats.level, 50);
}

TEST_F(Hub, AnOldRecordIsRewrittenAndUpgraded) {
    Game::In in(game);
    setServerValue(own(), Json::parse(R"({"l":"old","m":{"c":"900"},"s":{"p":8,"s":2},"wn":4})"));
    statsSync().getAllStatsOnce();
    wait(1);
    EXPECT_TRUE(serverValue(own("/l")).is_null());
    EXPECT_EQ(serverValue(own("/v")), "1");
    EXPECT_EQ(stats().version, "1");
    EXPECT_EQ(stats().soloStats, (SoloStats_Node{.playedCount = 8, .total_PowerAim = 2}));
    EXPECT_EQ(stats().multiplayerStats.totalCoins, 900);
    EXPECT_EQ(stats().whatsNew, 4);
}

TEST_F(Hub, WritesProfileAndEquipmentAndReadsOthers) {
    auto& other = guest();
    {
        Game::In in(game);
        Replies<bool> done;
        updateUserInfo("Asha", "3", "IN", done);
        updateUserInfo("Asha\nAdmin", "3", "IN", done);
        for (auto& assets : {TextMap<int>{{"a0", 73}, {"a3", 78}}, {{"a0", 73}}}) {
            stats().UserAssets = assets;
            statsSync().UpdateAssetsData();
        }
        wait(1);
        EXPECT_THAT(*done.all, ElementsAre(true, false));
        EXPECT_EQ(PlayerIdentity::MyName(), "Asha");
    }
    Game::In in(other);
    Replies<std::optional<AuthUser>> users;
    Replies<std::optional<PublicRecord>> records;
    for (auto& uid : {std::string("../Y"), game.uid(), std::string("nobody")}) {
        getUserInfo(uid, users);
        getPublicRecord(uid, records);
    }
    wait(1);
    EXPECT_FALSE(users.all->at(0) || users.all->at(2));
    EXPECT_EQ(users.all->at(1).value().name, "Asha");
    EXPECT_FALSE(records.all->at(0) || records.all->at(2));
    EXPECT_EQ(records.all->at(1).value().name, "Asha");
    EXPECT_EQ(records.all->at(1).value().stats.UserAssets, (TextMap<int>{{"a0", 73}}));
}

TEST_F(Hub, AReturningPlayersFreeSlotsChangeOnlyWithTheLimits) {
    Game::In in(game);
    stats().soloStats.playedCount = 1;
    CloudFunctions::UpdateFreeSocialFdCount();
    wait(1);
    EXPECT_EQ(serverValue(own("/P/sf/fb")), 10);
    setServerValue(own("/P/sf"), {{"bb", 1}});
    wait(1);
    CloudFunctions::UpdateFreeSocialFdCount();
    wait(1);
    EXPECT_EQ(serverValue(own("/P/sf/fb")), 50) << "a player without this value gets the old limit";
}

TEST_F(Hub, BetTableComesFromTheServerIfItIsValid) {
    for (auto [sent, stored] :
         {std::pair{R"([{"i":1,"a":7}])", R"([{"i":1,"a":7}])"}, {"<html>", R"([{"i":1,"a":7}])"}}) {
        data->betData = sent;
        restart(game);
        Game::In in(signIn(game));
        EXPECT_EQ(Prefs::Bets.get(), stored);
        EXPECT_THAT(Prefs::CountryData.get(), HasSubstr("\nIndia#IN\n"));
    }
}

TEST_F(Hub, WhatsNewValueIsReplacedNotAdded) {
    Game::In in(game);
    statsSync().UpdateWhatsNewValue(5);
    statsSync().UpdateWhatsNewValue(3);
    wait(1);
    EXPECT_EQ(serverValue(own("/wn")), 3);
    EXPECT_EQ(stats().whatsNew, 3);
}

TEST_F(Hub, PartnerIsRefreshedEveryHalfHourWhileSignedIn) {
    Game::In in(game);
    int refreshes = 0;
    hub().onPartnerRefresh.connect(&hub(), [&] { ++refreshes; });
    wait(1790);
    EXPECT_EQ(refreshes, 0);
    wait(20);
    EXPECT_EQ(refreshes, 1);
    accountSession().signOutUser();
    wait(1800);
    EXPECT_EQ(refreshes, 1);
}

// --- Economy

TEST_F(Hub, SignInGemsArePaidOnceToLinkedAccounts) {
    Game::In in(game);
    Replies<bool> claims;
    socialGems().Claim_FB_Login_Gems(claims);
    wait(1);
    server->change([](Change& change) { change.set(Accounts::socialTokenPath("token"), "77"); });
    cloud().auth.link({AuthUser::SocialNetwork, "token"}, {});
    socialGems().Claim_FB_Login_Gems(claims);
    socialGems().Claim_FB_Login_Gems(claims);
    wait(1);
    EXPECT_THAT(*claims.all, ElementsAre(false, true, true));
    EXPECT_EQ(stats().multiplayerStats.totalGems, 80);
    EXPECT_EQ(Prefs::Recieved_FB_Gem.get(), "1");
}

/// Answers the game's remote function calls with the text `reply`, in place of the server.
struct Economy : World {
    struct Prompter : Connection {
        Prompter(std::unique_ptr<Connection> connection, Economy& test)
            : connection(std::move(connection)), test(test) {}
        void send(std::string frame) override {
            // Check for "call" first. When the game sends "bye", `test` is already destroyed.
            if (frame.find("\"call\"") != frame.npos && test.prompts) {
                test.asked = Json::parse(frame.substr(frame.find('{')))["arguments"].dump();
                // Changes the function's name to an unknown one, so that the server runs nothing.
                constexpr std::string_view name = "\"name\":\"";
                frame.insert(frame.find(name) + name.size(), "no ");
            }
            connection->send(std::move(frame));
        }
        std::optional<std::string> receive() override {
            auto frame = test.isLate ? std::nullopt : connection->receive();
            if (auto at = frame ? frame->find(R"("error":"no function)") : std::string::npos;
                at != std::string::npos && test.reply)
                *frame = frame->substr(0, at) + "\"value\":" + test.reply + "}";
            return frame;
        }
        bool isOpen() const override { return connection->isOpen(); }
        size_t backlog() const override { return 0; }

        std::unique_ptr<Connection> connection;
        Economy& test;
    };
    Economy() {
        wrapConnection = [this](auto connection) {
            return std::make_unique<Prompter>(std::move(connection), *this);
        };
        signIn(game);
        prompts = true;
    }

    const char* reply = nullptr;
    std::string asked;
    bool prompts = false, isLate = false;
    Game& game = device();
    Game::In in{game};
};

TEST_F(Economy, VideoRewardIsAnsweredOnceAlsoIfItIsLate) {
    using enum ClaimResult;
    const struct {
        const char *reply, *message;
        ClaimResult result;
        const char* stored;
        bool isLate = false;
    } cases[] = {
        {R"({"s":true,"m":200,"c":50,"t":"c"})", "50 Coins Added Successfully !", Credited, "day,3"},
        {R"({"s":"True","m":"200","c":"5","t":"g"})", "5 Gems Added Successfully !", Credited, "day,3"},
        {R"({"s":true,"m":201,"c":5})", "Already claimed! Come tomorrow!", AlreadyClaimed, "01/01/2026,5"},
        {R"({"s":false,"m":200,"c":50,"t":"c"})", "Try After Sometime !", Failed, "day,2"},
        {R"({"s":true,"m":200,"t":"c"})", "Try After Sometime !", Failed, "day,2"},
        {nullptr, "Try After Sometime !", Failed, "day,2"},
        {R"({"s":true,"m":200,"c":50,"t":"c"})", "50 Coins Added Successfully !", Credited, "day,3", true},
    };
    for (auto& one : cases) {
        SCOPED_TRACE(one.reply ? one.reply : "failed");
        reply = one.reply;
        isLate = one.isLate;
        Prefs::LastDateAds = "day,2";
        Replies<VideoReward> answer;
        rewardVideoCompleted(answer, 2);
        wait(0.1);
        EXPECT_THAT(asked, StartsWith(R"({"count":3,"key":"r3","earned":)"));
        wait(10.4);
        isLate = false;
        wait(5);
        ASSERT_EQ(answer.count(), 1u);
        EXPECT_EQ(answer.last().message, one.message);
        EXPECT_EQ(answer.last().result, one.result);
        EXPECT_EQ(Prefs::LastDateAds.get(), one.stored);
    }
}

TEST_F(Economy, BonusAndPurchaseReadTheServersAnswer) {
    using enum ClaimResult;
    const struct {
        const char* reply;
        ClaimResult bonus;
        const char *due, *purchase;
    } cases[] = {
        {R"({"s":true,"m":200,"a":1.7e12})", Credited, "1700000000000",
         "used up gems1, 200 Purchase Successfully!"},
        {R"({"s":true,"m":201,"a":"5"})", AlreadyClaimed, "5", "used up gems1, 201 "},
        {R"({"s":false,"m":200,"a":6})", Failed, "5", "406 Try After Sometime!"},
        {nullptr, Failed, "5", "406 Try After Sometime !"},
    };
    std::string told;
    purchaseCredits().onPurchaseCredited.connect(&hub(),
                                                 [&](auto& product) { told += "used up " + product + ", "; });
    for (auto& one : cases) {
        reply = one.reply;
        told.clear();
        Replies<ClaimResult> bonus;
        DailyBonus(bonus);
        purchaseCredits().PurchasedCoins({{"skuId", "gems1"}}, {&hub(), [&](std::string text, int code) {
                                                                    told += std::to_string(code) + " " + text;
                                                                }});
        wait(1);
        EXPECT_EQ(bonus.last(), one.bonus);
        EXPECT_EQ(Prefs::Daily_Bonus.get(), one.due);
        EXPECT_EQ(told, one.purchase);
    }
}

TEST_F(Economy, EmojisAndGiftsSendTheirArguments) {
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
        Call_EmojiClould(4, "g", 1, emoji);
        wait(1);
        EXPECT_EQ(emoji.last(), one.isPaid);
    }
    EXPECT_EQ(asked, R"({"t":"g","i":"c4","go":1,"gameId":"3/m7"})");
    onGiftsSent("c2", 3, {});
    EXPECT_EQ(asked, R"({"giftId":"c2","no":3})");
}

// --- Status

TEST_F(Hub, ReconnectsToTheSeatAndKindThatTheStatusNames) {
    Game::In in(game);
    for (auto* scene : {SceneManager::onlineMatchSceneName1, SceneManager::onlineMatchSceneName2})
        if (!app().scenes().has(scene)) app().scenes().add(scene, [](Object&) {});
    const struct {
        PlayerStatus status;
        int seat;
        GameTypeEnum type;
    } cases[] = {
        {{.seatCount = 4, .ownSeat = "j"}, 1, GameTypeEnum::MULTIPLAYER},
        {{.isPrivateMatch = 1, .seatCount = 4, .ownSeat = "k"}, 2, GameTypeEnum::PRIVATE},
        {{.seatCount = 2, .ownSeat = "j", .gameType = 7}, 2, GameTypeEnum::GOLD},
    };
    matchByHand().GameType = GameTypeEnum::COMPUTER; // left over from an offline match
    for (auto& [status, seat, type] : cases) {
        ReConnectToOldGame(status);
        wait(1);
        EXPECT_EQ(localStorage().online_me_playerIndex, seat);
        EXPECT_EQ(chosenMatch().GameType, type);
        EXPECT_EQ(Prefs::IsGold, type == GameTypeEnum::GOLD);
        EXPECT_EQ(app().scenes().active(), status.seatCount == 4 ? "Game_Multiplayer2" : "Game_Multiplayer");
    }
    EXPECT_EQ(serverValue("presence/P/" + game.uid()), 2);
}

TEST_F(Hub, ResultOfAMatchThatEndedMeanwhileIsShownOnce) {
    Game::In in(game);
    const std::pair<const char*, const char*> cases[] = {
        {R"({"c":2,"w":"i","gr":{"w1":"i","c1":12500}})", "won 12.5K"},
        {R"({"c":2,"w":"i","gr":{"w1":"j","c1":12500}})", "lost"},
        {R"({"c":4,"w":"l","gr":{"w1":"j","c1":900}})", "won 900"},
        {R"({"c":4,"w":"l","gr":{"w1":"k","c1":900}})", "lost"},
    };
    struct Results : Object, AwayResults {
        Results() { standIn<AwayResults>(*this); }
        void queue(const std::string&, const std::string& message, const std::string&,
                   const std::string& prize) override {
            told = *app().singleton<Texts>().translate(message, {{"param1", prize}});
        }
        std::string told;
    };
    auto& results = app().make<Results>();
    for (auto [status, told] : cases) {
        setServerValue("lobby/S/" + game.uid(), Json::parse(status));
        getPsNodeData({&hub(), [](Snapshot found) { showGameOverPopup(found.as<PlayerStatus>()); }});
        wait(1);
        EXPECT_THAT(results.told, HasSubstr(told));
        EXPECT_TRUE(serverValue("lobby/S/" + game.uid()).is_null());
    }
    accountSession().signOutUser();
    bool isAnswered = false;
    deletePsNode({&hub(), [&] { isAnswered = true; }});
    frame();
    EXPECT_TRUE(isAnswered) << "leaving a match waits for this answer";
}

TEST_F(Hub, EventIsDeliveredUntilItIsCleared) {
    Game::In in(game);
    std::vector<int> coins;
    serverEvents().EventCallback.connect(&hub(), [&](auto& event) {
        coins.push_back(event.piggyBank->coins);
        serverEvents().ClearEventData("p");
    });
    setServerValue("event/E/" + game.uid(), Json::parse(R"({"p":{"c":40,"i":"1/m7"}})"));
    for (int screens = 0; screens < 2; ++screens) {
        serverEvents().AddEventListener();
        wait(1);
    }
    EXPECT_THAT(coins, ElementsAre(40));
}

} // namespace
