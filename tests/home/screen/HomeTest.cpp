#include "home/HomeWorld.h"

#include "backend/FakeRooms.h"
#include "backend/hub/AccountSession.h"
#include "backend/links/DeepLinks.h"
#include "backend/push/ChallengePopup.h"
#include "backend/push/PushMessages.h"
#include "drive/MatchByHand.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "matchui/result/WelcomePopup.h"
#include "records/Room.h"
#include "records/UserStats_Node.h"
#include "rooms/bets/BetRoomUI.h"
#include "shared/Ranks.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Campaign.h"
#include "shared/services/Friends.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "store/assets/AssetsManager.h"
#include "store/shop/ShopCard.h"

using testing::ElementsAre;

namespace {

constexpr auto Running = R"({"id":"m7","c":2,"w":"j","gm":1,"t":7,"gst":0})";
constexpr auto Won = R"({"id":"m7","c":2,"w":"i","gst":4,"gr":{"w1":"i","c1":900}})";

struct HomeVisit : HomeWorld {
    static constexpr auto Online = SceneManager::onlineMatchSceneName1;

    struct Said : Object, Toasts {
        Said() { standIn<Toasts>(*this); }
        void ShowToast(const std::string& term, Text::Parameters, double) override { last = term; }
        std::string last;
    };
    std::string& toast = app().make<Said>().last;

    HomeVisit() {
        startPopups().add(StartPopup(-1), [this](HomeScreen&) {
            homePopupQueue().AddPopupinQueue(loggedPopup(HomePopupType::GoldModeLivePopup, popups), false);
        });
    }
    bool isGreeted() const { return !popups.empty(); }
    static void goHome() { app().scenes().load(SceneManager::maineMenuSceneName2); }
    void withoutGreetings() { hub().isfirstSessionDone = false; }
    void holdStatus(const char* status) { setServerValue("lobby/S/" + game.uid(), Json::parse(status)); }
    bool hasStatus() { return !serverValue("lobby/S/" + game.uid()).is_null(); }
};

// --- The top bar

TEST_F(HomeVisit, TopBarShowsTheCurrentAccountValues) {
    auto& bar = visit().topBar;
    EXPECT_EQ(bar.coins.text(), "25K");
    auto stats = "default/Y/" + game.uid();
    setServerValue(stats + "/m", {{"c", 1234567}, {"u", -1}, {"l", 7}, {"x", 75}, {"p", 1}});
    setServerValue(stats + "/P/b/pu", 2);
    wait(2);
    EXPECT_EQ(bar.coins.text() + " " + bar.gems.text() + " " + bar.level.text() + " " + bar.xp.text(),
              "1.23M 0 7 75/300");
    EXPECT_EQ(bar.xpProgress, 0.25);
    EXPECT_TRUE(bar.powerUp);
    setServerValue(stats + "/m/l", 175);
    wait(1);
    EXPECT_EQ(bar.xpProgress, 1) << "there is no higher level";
}

TEST_F(HomeVisit, BusyFriendsDoNotCountAsOnline) {
    struct Friends : Object, FriendLists {
        Friends() { standIn<FriendLists>(*this); }
        const BuddyInfo_Dic& list(FriendList which) const override { return lists[size_t(which)]; }
        bool CanAdd_MoreBuddy() const override { return true; }
        int presenceOf(const std::string& uid) const override { return uid == "busy" ? 2 : uid != "away"; }
        BuddyInfo_Dic lists[4];
    };
    auto& friends = app().make<Friends>();
    friends.lists[size_t(FriendList::Recent)] = {{"stranger", {}}};
    auto& online = visit().topBar.totalOnlineUser;
    friends.lists[size_t(FriendList::Social)] = {{"asha", {}}, {"busy", {}}, {"away", {}}};
    friends.lists[size_t(FriendList::Buddies)] = {{"asha", {}}, {"ben", {}}};
    friends.onChange(FriendList::Buddies);
    EXPECT_EQ(online.text(), "Friends online: 2");
    EXPECT_FALSE(online.shown()) << "guests don't see the number of online friends";
}

TEST_F(HomeVisit, LateSignInUpdatesTheBarAndEquipsAssets) {
    auto& late = device();
    Game::In in(late);
    late.connector().isOffline = true;
    auto& bar = visit().topBar;
    EXPECT_EQ(bar.player.userName.text() + " " + bar.coins.text() + " " + bar.level.text(), "YOU 0 1");
    EXPECT_TRUE(equippedAssets().empty()) << "default assets would replace those of the account";
    accountSession().playAsGuest({});
    late.connector().isOffline = false;
    wait(10);
    EXPECT_EQ(bar.coins.text(), "25K");
    EXPECT_EQ(bar.player.userName.text(), PlayerIdentity::PlayerName());
    EXPECT_EQ(serverValue("default/Y/" + late.uid() + "/a"),
              Json({{"a0", 73}, {"a1", 74}, {"a2", 75}, {"a4", 77}}));
}

// --- Ways to play

TEST_F(HomeVisit, ButtonsDependOnFeaturesAndTestGroup) {
    struct NoLevels : Object, Campaign {
        NoLevels() { provide<Campaign>(*this); }
        bool hasLevels() const override { return false; }
    };
    using enum HomeMode;
    auto ways = [this] { // returns the available buttons, in their order on the page
        std::map<int, HomeMode> byPlace;
        visit();
        for (auto way : {Live, Practice, Levels, Local})
            if (auto* entry = home().modeEntry(way)) byPlace[entry->place] = way;
        std::vector<HomeMode> all;
        for (auto& [place, way] : byPlace) all.push_back(way);
        return all;
    };
    withoutGreetings();
    dynamic_cast<Object&>(*find<Campaign>()).destroy();
    Prefs::HomeScreenAB = "B";
    EXPECT_THAT(ways(), ElementsAre(Live, Practice, Local));
    app().make<NoLevels>();
    addScene(SceneManager::levelSceneName);
    EXPECT_THAT(ways(), ElementsAre(Live, Levels, Practice, Local));
    Prefs::HomeScreenAB = "A";
    EXPECT_THAT(ways(), ElementsAre(Live, Practice, Levels, Local));

    press(*home().modeEntry(Levels));
    wait(0.5);
    EXPECT_EQ(scene(), SceneManager::levelSceneName);
}

TEST_F(HomeVisit, OfflineButtonsOpenOneChooserEach) {
    withoutGreetings();
    visit();
    for (auto [way, type, item] : {std::tuple{HomeMode::Practice, GameTypeEnum::COMPUTER, "practice"},
                                   {HomeMode::Local, GameTypeEnum::LOCAL, "local"}}) {
        press(*home().modeEntry(way), 0);
        EXPECT_FALSE(home().modeEntry(way)->press());
        wait(1);
        EXPECT_EQ(openScreen<ChooseModePopUp>().match.GameType, type);
        EXPECT_EQ(events.back(), std::string("select_content ") + item);
        back();
        EXPECT_EQ(app().screens().back(), &home());
    }
}

TEST_F(HomeVisit, TheLiveButtonChecksItsConditionsInOrder) {
    const struct {
        std::function<void()> given;
        const char *scene, *said;
    } cases[] = {
        {[] {}, Online, ""},
        {[] { onlineStats().totalCoins = 999; }, "", "Not_enough_coins_FirebaseHelpershop"},
        {[] { Prefs::Default_Bet = 999; }, "", "Try_After_sometime"},
        {[] { Prefs::IsMultiplayerActive = false; }, "", "Coming_Soon!"},
        {[] { Prefs::MinVersion = R"({"U":1,"V":9999})"; }, "", "upDateAvailableMessage"},
    };
    withoutGreetings();
    addScene(Online);
    Prefs::IsBetRoomActive = false;
    Prefs::Default_Bet = 3;
    onlineStats().totalCoins = 1000;
    for (auto& c : cases) {
        visit();
        toast.clear();
        matchByHand().GameType = GameTypeEnum::GOLD;
        c.given();
        press(*home().modeEntry(HomeMode::Live));
        EXPECT_EQ(scene() == Online ? Online : "", std::string(c.scene));
        EXPECT_EQ(toast + message() + (findScreen<ShopCard>() ? "shop" : ""), c.said);
        EXPECT_EQ(chosenMatch().GameType == GameTypeEnum::MULTIPLAYER, scene() == Online);
    }
}

TEST_F(HomeVisit, LiveButtonOpensTheBetRoomsOrResumesAMatch) {
    withoutGreetings();
    addScene(Online);
    addScene(SceneManager::cityBetSceneName);
    Prefs::IsBetRoomActive = true;
    press(*visit().modeEntry(HomeMode::Live));
    EXPECT_EQ(openScreen<ChooseModePopUp>().title.term(), "LIVE_MATCH_Main_Menu");
    back();
    localStorage().setPsNodeData(Running);
    onlineStats().totalCoins = 0;
    press(*home().modeEntry(HomeMode::Live));
    EXPECT_EQ(scene(), Online);
    EXPECT_EQ(chosenMatch().GameMode, GameModeEnum::FREESTYLE);
    EXPECT_TRUE(Prefs::IsGold);
}

TEST_F(HomeVisit, GuestAccountIsCreatedOnlyWithoutAnotherAccount) {
    withoutGreetings();
    accountSession().signOutUser();
    EXPECT_FALSE(visit().checkLogin());
    wait(2);
    EXPECT_TRUE(hub().isUserGuestLoggedIn() && home().checkLogin());
    EXPECT_EQ(toast, "You_are_loggedIn_Now_Play_multiplayer_GameUI_Level!");

    logIn(Asha);
    auto uid = game.uid();
    Prefs::PlayerInfo = "";
    EXPECT_FALSE(home().checkLogin());
    wait(2);
    EXPECT_TRUE(hub().isUserFbLoggedIn()) << "the login stored on the device signs the player in";
    EXPECT_TRUE(findScreen<WelcomePopup>());

    Prefs::PlayerInfo = "";
    facebook().forgetLogin();
    EXPECT_FALSE(home().checkLogin());
    wait(2);
    EXPECT_EQ(scene(), "LoginScene");
    EXPECT_EQ(game.uid(), uid);
}

// --- A match in the server's status record

TEST_F(HomeVisit, StatusRecordIsUsedOrRemoved) {
    const struct {
        const char* status;
        bool stays, rejoins;
    } cases[] = {{R"({"id":"-1","gst":0})", false, false},
                 {R"({"id":"1","gst":0})", false, false},
                 {R"({"m":true,"gst":0})", true, false},
                 {R"({"id":"m7","gst":2})", true, false},
                 {R"({"id":"m7","gst":"x"})", true, false},
                 {Won, false, false},
                 {Running, true, true}};
    addScene(Online);
    for (auto& c : cases) {
        holdStatus(c.status);
        goHome();
        wait(1);
        EXPECT_EQ(hasStatus(), c.stays) << c.status;
        EXPECT_EQ(scene() == Online, c.rejoins) << c.status;
    }
    goHome(); // as after a restart, with the match in the local storage
    wait(1);
    EXPECT_TRUE(hasStatus()) << "the match still runs";
    EXPECT_EQ(scene(), Online);
}

TEST_F(HomeVisit, MatchOfAnotherDeviceIsNotJoined) {
    addScene(Online);
    visit();
    holdStatus(Running);
    wait(30);
    EXPECT_NE(scene(), Online);
    EXPECT_TRUE(hasStatus());
    game.connector().isOffline = true;
    wait(1);
    game.connector().isOffline = false;
    wait(1);
    EXPECT_EQ(scene(), Online) << "after a reconnect, the match may be this device's own";
}

TEST_F(HomeVisit, RejoiningWaitsForTheCatalogueForALimitedTime) {
    addScene(Online);
    visit();
    for (bool isOver : {true, false}) {
        assetsManager().ClearMasterAssetData();
        holdStatus(Running);
        game.connector().isOffline = true;
        frame();
        game.connector().isOffline = false;
        for (int i = 0; i < 100 && localStorage().getPsNodeData().empty(); ++i) {
            server->step(utc);
            utc += 50;
            app().tick(Frame, utc);
        }
        waitWithoutServer(9);
        EXPECT_NE(scene(), Online);
        if (isOver) localStorage().setPsNodeData();
        waitWithoutServer(2);
        EXPECT_EQ(scene() == Online, !isOver);
        if (isOver) holdStatus(Won);
        wait(10);
    }
}

TEST_F(HomeVisit, MissedMatchResultReplacesTheDailyPopups) {
    localStorage().setPsNodeData(Won);
    visit();
    EXPECT_EQ(message(), "ps_msg_2");
    back();
    EXPECT_FALSE(isGreeted());
    wait(10);
    visit();
    EXPECT_TRUE(isGreeted());
}

TEST_F(HomeVisit, MissedMatchResultIsShownAfterAReconnect) {
    withoutGreetings();
    visit();
    game.connector().isOffline = true;
    holdStatus(Won);
    wait(1);
    game.connector().isOffline = false;
    wait(1);
    EXPECT_EQ(message(), "ps_msg_2");
    EXPECT_FALSE(hasStatus());
}

// --- Popups that greet the player

TEST_F(HomeVisit, OptionalUpdateIsOfferedOnceBeforeThePopups) {
    Prefs::MinVersion = R"({"U":0,"V":9999})";
    visit();
    EXPECT_EQ(message(), "upDateAvailableMessage");
    EXPECT_FALSE(isGreeted());
    back();
    EXPECT_EQ(popups.size(), 1u);
    wait(10);
    visit();
    EXPECT_EQ(popups.size(), 2u);
}

TEST_F(HomeVisit, RequiredUpdateIsShownEachTimeButAllowsOfflinePlay) {
    Prefs::MinVersion = R"({"U":1,"V":9999})";
    for (int visits = 0; visits < 2; ++visits) {
        visit();
        EXPECT_EQ(message(), "upDateAvailableMessage");
        back();
        press(*home().modeEntry(HomeMode::Practice));
        EXPECT_TRUE(findScreen<ChooseModePopUp>());
    }
    EXPECT_FALSE(isGreeted());
}

TEST_F(HomeVisit, NoPopupsOfflineOrDuringTheFirstRun) {
    game.connector().isOffline = true;
    wait(10);
    visit();
    game.connector().isOffline = false;
    wait(10);
    auto played = std::exchange(PlayerStats(), {});
    Prefs::canShowTutorial2 = true;
    visit();
    PlayerStats() = played;
    visit();
    EXPECT_FALSE(isGreeted());
}

TEST_F(HomeVisit, WelcomePopupReplacesOthersUntilItsGemsAreClaimed) {
    logIn(Asha);
    for (int visits = 0; visits < 2; ++visits) {
        visit(2);
        press(openScreen<WelcomePopup>().closeBtn);
        wait(10);
        EXPECT_FALSE(isGreeted());
    }
    Prefs::Recieved_FB_Gem = "1";
    visit(2);
    EXPECT_FALSE(findScreen<WelcomePopup>());
    EXPECT_TRUE(isGreeted());
}

TEST_F(HomeVisit, BackFromTheCitiesReopensTheChooserOnItsTab) {
    withoutGreetings();
    Prefs::Is2VS2Active = true;
    for (bool four : {true, false}) {
        sceneManager().GoToBetScene({.GameType = GameTypeEnum::MULTIPLAYER,
                                     .GameVsType = four ? GameVSTypeEnum::VS2 : GameVSTypeEnum::VS1});
        wait(1);
        openScreen<BetRoomUI>().BackBtn.press();
        wait(1);
        EXPECT_EQ(openScreen<ChooseModePopUp>().match.IsGame2VS2(), four);
        visit();
        EXPECT_FALSE(findScreen<ChooseModePopUp>());
    }
    home().ShowGameTypePopup({.GameType = GameTypeEnum::PRIVATE}, {}, {});
    EXPECT_FALSE(openScreen<ChooseModePopUp>().match.IsGame2VS2()) << "the earlier choice isn't used again";
}

TEST_F(HomeVisit, ChallengeOrInvitationLinkOpensBeforeThePopups) {
    auto& rooms = app().make<FakeRooms>();
    deepLinks().dynamicLinkResponse = Invitation{"12345678", 3, GameModeEnum::BW, 0};
    visit();
    EXPECT_THAT(rooms.joins, ElementsAre("12345678 0 with a spinner"));

    PushMessage challenge;
    challenge.type = PushMessage::ClassicChallenge;
    challenge.sId = "friend";
    challenge.roomId = "87654321";
    challenge.entryFee = "3";
    challenge.opened = true;
    pushMessages().fcmData = challenge;
    setServerValue("lobby/R/87654321", recordJson(Room{.creator = "friend", .uids = {"friend"}}));
    wait(10);
    visit();
    EXPECT_FALSE(isGreeted());
    ASSERT_TRUE(findScreen<ChallengePopup>());
    back();
    EXPECT_TRUE(isGreeted());
    EXPECT_EQ(rooms.joins.size(), 1u);
}

// --- Analytics

TEST_F(HomeVisit, FirstBalanceAndReturningDaysAreLoggedOnce) {
    withoutGreetings();
    hub().isNewUser = true;
    visit();
    EXPECT_THAT(events,
                testing::IsSupersetOf({"25000 coins", "50 gems", "SS_users", "Online_notification_users"}));
    events.clear();
    for (int hours : {23, 2, 1, 24, 5 * 24, 24}) {
        utc += hours * 3'600'000;
        visit();
    }
    std::erase_if(events, [](auto& event) { return event.starts_with("WR_"); }); // ignores the daily gifts
    EXPECT_THAT(events, ElementsAre("D1", "D7"));
}

} // namespace
