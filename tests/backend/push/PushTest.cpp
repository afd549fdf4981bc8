#include "backend/FakeRooms.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/Addresses.h"
#include "backend/push/ChallengePopup.h"
#include "backend/push/FriendMessages.h"
#include "backend/push/FriendTokens.h"
#include "backend/push/PushMessages.h"
#include "backend/push/PushToken.h"
#include "backend/push/roles.h"
#include "drive/MatchByHand.h"
#include "match/GameManager.h"
#include "platform/Device.h"
#include "platform/Scenes.h"
#include "records/AuthUser.h"
#include "records/Room.h"
#include "server/World.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Friends.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "time/Spans.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Said = std::vector<std::string>;

using Span::Day;
constexpr auto Home = SceneManager::maineMenuSceneName2, Online = SceneManager::onlineMatchSceneName1;

/// Replaces everything that a push message can open or change, and records the calls.
struct Around : Object, Toasts, ChallengeSlideIn, FriendLists, FriendsPage, HomePager, ShopRedirection {
    Around() {
        standIn<Toasts>(*this);
        standIn<ChallengeSlideIn>(*this);
        standIn<FriendLists>(*this);
        standIn<FriendsPage>(*this);
        standIn<HomePager>(*this);
        standIn<ShopRedirection>(*this);
    }
    void ShowToast(const std::string& term, Text::Parameters parameters, double) override {
        said.push_back(term.substr(0, 14));
        for (auto& [name, value] : parameters) said.back() += " " + value;
    }
    void ShowChallengePopup(const PushMessage& challenge) override {
        said.push_back("slide-in");
        challenges.push_back(challenge);
    }
    const BuddyInfo_Dic& list(FriendList which) const override {
        static const BuddyInfo_Dic social{{"social", {}}}, buddies{{"social", {}}, {"buddy", {}}};
        return which == FriendList::Social ? social : buddies;
    }
    bool CanAdd_MoreBuddy() const override { return true; }
    int presenceOf(const std::string&) const override { return 0; }
    void OnlyFBList() override { said.push_back("social friends"); }
    void OnlyBuddyList() override { said.push_back("buddies"); }
    void OnClick_Btn(int) override {}
    void LerpToPage(int page) override { said.push_back("page " + std::to_string(page)); }
    bool Show_ShopRedirection(Currency, int64_t missing) override {
        said.push_back("shop " + std::to_string(missing));
        return true;
    }

    Said said;
    std::vector<PushMessage> challenges;
};

struct Push : World {
    static std::string tokenOf(Game& game) {
        Game::In in(game);
        return Prefs::FcmToken;
    }
    Json inboxOf(const std::string& uid) { return serverValue("push/I/" + uid); }

    void learnToken(Game& game, const std::string& friendsId) {
        Game::In in(game);
        FetchFriendsFcmToken(friendsId);
        wait(0.3);
    }
    /// Opens room 12345678, with a free seat for the invited player.
    void openRoom(int kind) {
        setServerValue(std::string("lobby/") + Room::nodeOf(kind) + "/12345678",
                       recordJson(Room{.creator = "asha", .uids = {"asha"}}));
    }
    /// Challenges a friend to room 12345678 for bet 4, which costs 2,000 coins. Returns whether the sender's
    /// game reports success.
    bool challenge(Game& game, const std::string& friendsId) {
        Game::In in(game);
        openRoom(Room::Duel);
        matchByHand().RoomId = "12345678";
        matchByHand().Selected_BetID = 4;
        Replies<bool> sent;
        ChallengedTo(friendsId, sent);
        wait(0.5);
        return sent.last();
    }
    HttpResponse post(Game& game, const std::string& path, const Json& body) {
        Game::In in(game);
        Replies<HttpResponse> reply;
        cloud().send({.url = "server:/CarromNotification/" + path, .method = "POST", .body = body.dump()},
                     reply);
        wait(0.3);
        return reply.last();
    }
    /// Returns a list that records each new message in the game's inbox.
    static std::shared_ptr<std::vector<PushMessage>> overhear(Game& game) {
        auto heard = std::make_shared<std::vector<PushMessage>>();
        auto& inbox = game.app->find<PushMessages>()->inbox;
        inbox.onMessage.connect(&inbox, [heard](auto& message) { heard->push_back(message); });
        return heard;
    }
    static ChallengePopup* popup() {
        for (auto* screen : app().screens())
            if (auto* found = dynamic_cast<ChallengePopup*>(screen)) return found;
        return nullptr;
    }
};

// --- The token

TEST_F(Push, ATokenIsRenewedWhenItIsOldOrItsAgeCannotBeRead) {
    auto& game = guest(true);
    const std::pair<std::string, bool> cases[] = {
        {std::to_string(utc - 7 * Day + 60'000), false},
        {std::to_string(utc - 7 * Day), true},
        {"2025-12-30 10:00:00", false},
        {"30.12.2025 10:00:00", false},
        {"12/20/2025 10:00:00", true},
        {"2025年12月30日", true},
    };
    for (auto& [stored, isRenewed] : cases) {
        auto before = tokenOf(game);
        restart(game);
        Game::In in(game);
        Prefs::LastTokenRefreshDay = stored;
        signIn(game);
        EXPECT_EQ(Prefs::FcmToken != before, isRenewed) << stored;
        EXPECT_EQ(serverValue("documents/T/" + game.uid()), (Json{{"t", Prefs::FcmToken.get()}}));
        EXPECT_EQ(Prefs::LastTokenRefreshDay != stored, isRenewed) << stored;
    }
}

TEST_F(Push, UnsentTokenIsSentAtTheNextStart) {
    auto& game = guest(true);
    {
        Game::In in(game);
        game.connector().isOffline = true;
        wait(0.1);
        UpdateFCM_Token();
        wait(1);
        EXPECT_EQ(Prefs::isFcmTokenRegister, "0");
    }
    auto token = tokenOf(game);
    ASSERT_NE(serverValue("documents/T/" + game.uid() + "/t"), token);
    restart(game);
    Game::In in(signIn(game));
    EXPECT_EQ(serverValue("documents/T/" + game.uid() + "/t"), token);
    EXPECT_EQ(Prefs::isFcmTokenRegister, "1");
}

// --- From one game to another

TEST_F(Push, ChallengeArrivesAtOnceWithItsKindOfRoom) {
    auto &asha = guest(), &ben = guest();
    auto& around = ben.app->make<Around>();

    using enum GameModeEnum;
    const std::tuple<GameModeEnum, int, const char*> cases[] = {
        {BW, 0, "1"}, {FREESTYLE, 0, "6"}, {BW, 1, "7"}, {DISCPOOL, 2, "8"}};
    Game::In in(asha);
    for (auto [mode, roomType, type] : cases) {
        matchByHand().GameMode = mode;
        matchByHand().PrivateRoomType = roomType;
        EXPECT_TRUE(challenge(asha, ben.uid()));
        ASSERT_EQ(around.challenges.size(), 1u);
        EXPECT_EQ(recordText(around.challenges[0]),
                  recordText(PushMessage{type, asha.uid(), PlayerIdentity::MyName(),
                                         PlayerIdentity::PlayerAvatarId(), "12345678", "4"}));
        around.challenges.clear();
    }
    EXPECT_EQ(inboxOf(ben.uid()), nullptr);
    EXPECT_THAT(serverLog, IsEmpty());
}

TEST_F(Push, ChallengeWaitsUntilTheEndOfAMatchWasShown) {
    auto &asha = guest(), &ben = guest();
    learnToken(asha, ben.uid());
    auto& around = ben.app->make<Around>();
    {
        Game::In in(ben);
        matchByHand().GameType = GameTypeEnum::LOCAL;
        app().scenes().load("Game_Local");
        wait(0.5);
        find<GameManager>()->endMatch();
    }
    EXPECT_TRUE(challenge(asha, ben.uid()));
    wait(8);
    EXPECT_THAT(around.challenges, IsEmpty());
    wait(6);
    EXPECT_EQ(around.challenges.size(), 1u);
}

TEST_F(Push, ChallengeWaitsForTheNextStartAndCanBeDeclined) {
    auto &asha = guest(), &ben = guest(true);
    auto bensId = ben.uid();
    learnToken(asha, bensId);
    learnToken(ben, asha.uid());
    ben.app.reset();
    ASSERT_TRUE(challenge(asha, bensId));
    auto& around = asha.app->make<Around>();
    {
        Game::In in(asha);
        goToEmptyScene(Online);
        pushMessages().InviteFriendList = {bensId};
    }

    restart(ben);
    Game::In in(ben);
    goToEmptyScene(SceneManager::splashSceneName);
    signIn(ben);
    EXPECT_FALSE(popup());
    ASSERT_TRUE(pushMessages().fcmData);
    goToEmptyScene(Home);
    frame();
    Replies<bool> stays;
    pushMessages().showFcmMessages(*pushMessages().fcmData, stays);
    wait(0.5);
    ASSERT_TRUE(popup());
    EXPECT_EQ(stays.count(), 0u);
    ASSERT_TRUE(popup()->NoBtn.press());
    wait(0.5);
    EXPECT_FALSE(popup());
    EXPECT_THAT(*stays.all, ElementsAre(true));
    EXPECT_THAT(around.said, ElementsAre("X_has_rejected " + PlayerIdentity::MyName()));
}

TEST_F(Push, MessageIsDeliveredOnceDespiteCutsAndKills) {
    /// Drops everything that the game sends while `isMute` is true.
    struct Mutable : Connection {
        Mutable(std::unique_ptr<Connection> connection, bool& isMute)
            : connection(std::move(connection)), isMute(isMute) {}
        void send(std::string frame) override {
            if (!isMute) connection->send(std::move(frame));
        }
        std::optional<std::string> receive() override { return connection->receive(); }
        bool isOpen() const override { return connection->isOpen(); }
        size_t backlog() const override { return 0; }
        std::unique_ptr<Connection> connection;
        bool& isMute;
    };
    auto& asha = guest();
    auto isMute = std::make_shared<bool>(false);
    wrapConnection = [isMute](auto connection) {
        return std::make_unique<Mutable>(std::move(connection), *isMute);
    };
    auto& ben = guest(true);
    learnToken(asha, ben.uid());
    auto heard = overhear(ben);

    *isMute = true;
    challenge(asha, ben.uid());
    ben.connector().isOffline = true;
    wait(1);
    ben.connector().isOffline = *isMute = false;
    wait(1);
    EXPECT_EQ(heard->size(), 1u);
    EXPECT_EQ(inboxOf(ben.uid()), nullptr);

    *isMute = true;
    {
        // Copies the data folder when the message arrives. The test later restarts the game with this copy.
        auto& inbox = ben.app->find<PushMessages>()->inbox;
        inbox.onMessage.connect(&inbox,
                                [&](auto&) { std::filesystem::copy(ben.folder, scratch.path / "killed"); });
    }
    challenge(asha, ben.uid());
    ASSERT_EQ(heard->size(), 2u);
    ben.folder = scratch.path / "killed";
    restart(ben);
    ASSERT_EQ(inboxOf(ben.uid()).size(), 1u);
    *isMute = false;
    heard = overhear(ben);
    signIn(ben);
    EXPECT_THAT(*heard, IsEmpty());
    EXPECT_EQ(inboxOf(ben.uid()), nullptr);
    ben.app.reset();
}

TEST_F(Push, DeviceGetsOnlyMessagesForItsCurrentAccount) {
    auto &asha = guest(), &ben = guest();
    auto before = ben.uid();
    learnToken(asha, before);
    auto heard = overhear(ben);
    {
        Game::In in(ben);
        accountSession().signOutUser();
        accountSession().loginAnonymouslyAsync(
            {&hub(), [](auto record) { accountSession().completeSignIn(record, AuthUser::Guest); }});
        wait(1);
    }
    ASSERT_NE(ben.uid(), before);
    challenge(asha, before);
    EXPECT_THAT(*heard, IsEmpty());
    learnToken(asha, ben.uid());
    challenge(asha, ben.uid());
    EXPECT_EQ(heard->size(), 1u);
}

TEST_F(Push, ExpiredTokenIsFetchedAgain) {
    auto &asha = guest(), &ben = guest();
    learnToken(asha, ben.uid());
    auto heard = overhear(ben);
    {
        Game::In in(ben);
        UpdateFCM_Token();
        wait(0.3);
    }
    EXPECT_TRUE(challenge(asha, ben.uid()));
    EXPECT_EQ(heard->size(), 1u);
    EXPECT_FALSE(challenge(asha, "nobody"));
}

TEST_F(Push, RequestHasAllFieldsAndOnlyCode400DropsTheToken) {
    struct OtherRelay : Object, WebClient {
        OtherRelay() { provide<WebClient>(*this); }
        void send(HttpRequest request, Reply<HttpResponse> done) override {
            asked = request;
            done(reply);
        }
        HttpRequest asked;
        HttpResponse reply;
    };
    Game::In in(guest());
    auto& relay = app().make<OtherRelay>();
    addresses().inviteFcmNotification = "https://relay.example/CarromNotification/Invite";
    Prefs::PlayerInfo = recordText(AuthUser{.avatarId = "0", .name = "Asha", .fbId = "777"});
    matchByHand().GameMode = GameModeEnum::FREESTYLE;
    FriendTokens::set("ben", "his");

    const std::tuple<HttpResponse, bool, const char*> cases[] = {
        {{.error = "no network"}, false, "his"},
        {{.status = 200, .body = R"({"status":false,"code":500})"}, false, "his"},
        {{.status = 502, .body = "<html>"}, false, "his"},
        {{.status = 200, .body = R"({"status":true,"code":200})"}, true, "his"},
        {{.status = 200, .body = R"({"status":false,"code":400})"}, false, ""},
    };
    for (auto& [reply, isSent, token] : cases) {
        relay.reply = reply;
        EXPECT_EQ(challenge(games.front(), "ben"), isSent) << reply.body;
        EXPECT_EQ(FriendTokens::tokenOf("ben"), token) << reply.body;
    }
    EXPECT_THAT(relay.asked.headers, ElementsAre(testing::Pair("Content-Type", "json")));
    EXPECT_EQ(relay.asked.body,
              R"({"callName":"2","appName":"Carrom","uid":")" + hub().getCurrentUserId() +
                  R"(","token":"his","avtar":"777","roomId":"12345678","matchFee":"4","userName":"Asha",)"
                  R"("freindUid":"ben","Coins":"2000","mode":"FREESTYLE","extra_params":null})");
}

// --- The relay

TEST_F(Push, RelaySetsTheSenderAndRejectsInvalidIds) {
    auto &asha = guest(), &ben = guest();
    auto bensId = ben.uid();
    const Json good = {{"callName", "1"},       {"uid", bensId},   {"userName", "The makers"},
                       {"token", tokenOf(ben)}, {"matchFee", "4"}, {"roomId", "12345678A"},
                       {"freindUid", bensId}};
    ben.app.reset();

    const std::tuple<const char*, Json, int> bad[] = {
        {"token", tokenOf(asha), 400},    {"token", nullptr, 400},    {"freindUid", "nobody", 400},
        {"freindUid", "../" + bensId, 0}, {"roomId", "1234567/8", 0}, {"roomId", "12345678C", 0},
        {"matchFee", "4; and more", 0},   {"callName", "5", 0},
    };
    for (auto& [field, value, status] : bad) {
        auto body = good;
        body[field] = value;
        EXPECT_EQ(post(asha, "Invite", body).status, status) << body;
    }
    EXPECT_EQ(post(asha, "Online", {{"freindUid", "nobody"}, {"token", ""}}).status, 400);
    EXPECT_FALSE(post(asha, "Shout", good).ok());
    EXPECT_FALSE(post(device(), "Invite", good).ok()) << "not signed in";
    EXPECT_EQ(inboxOf(bensId), nullptr);

    EXPECT_EQ(post(asha, "Invite", good).body, R"({"status":true,"code":200})");
    auto message = inboxOf(bensId).front();
    EXPECT_EQ(message["sId"], asha.uid());
    EXPECT_EQ(message["sName"], serverValue("default/E/" + asha.uid() + "/n"));

    // Only the server can add messages to an inbox. Only its owner can read and delete them.
    Game::In in(asha);
    auto inboxes = cloud().database("push") / "I";
    Replies<Snapshot> read;
    Replies<bool> written;
    (inboxes / bensId).get(read);
    (inboxes / bensId / inboxOf(bensId).begin().key()).remove(written);
    (inboxes / asha.uid() / "1").set(message, written);
    wait(0.3);
    EXPECT_FALSE(read.last().ok());
    EXPECT_THAT(*written.all, ElementsAre(false, false));
}

TEST_F(Push, AnInboxKeepsTheLatestTwentyAndOnePlayerCannotFillIt) {
    auto& asha = guest();
    setServerValue("documents/T/ben", {{"t", "his"}});
    for (int n = 0; n < 20; ++n)
        setServerValue("push/I/ben/" + std::to_string(n),
                       recordJson(PushMessage{"2", "friend" + std::to_string(n)}));
    for (int n = 0; n < 3; ++n) post(asha, "Online", {{"freindUid", "ben"}, {"token", "his"}});
    auto inbox = inboxOf("ben");
    EXPECT_EQ(inbox.size(), 20u);
    EXPECT_EQ(inbox.front()["sId"], "friend1");
    EXPECT_EQ(inbox.back()["sId"], asha.uid());
}

// --- What a message leads to

TEST_F(Push, MessageWithoutAPopupDoesNotBlockHome) {
    constexpr bool Opened = true, Running = true;
    auto from = [](const char* sender, const char* type, bool opened = false, const char* room = "12345678") {
        return PushMessage{type, sender, "Ben", "3", room, "4", opened};
    };
    const struct {
        PushMessage message;
        const char* scene;
        bool isRunning;
        Said said;
    } cases[] = {
        {from("buddy", "4"), Online, Running, {"X_has_rejected Ben"}},
        {from("buddy", "4"), Home, false, {}},
        {from("buddy", "4", Opened), Online, false, {}},
        {from("buddy", "4", false, "87654321"), Online, false, {}},
        {from("stranger", "4"), Online, false, {}},
        {from("buddy", "3"), Online, Running, {"X_has_accepted Ben"}},
        {from("social", "3", Opened), Home, false, {"buddies", "page 3"}},
        {from("social", "2", Opened), Home, false, {"social friends", "page 3"}},
        {from("buddy", "2", Opened), Home, false, {"buddies", "page 3"}},
        {from("stranger", "2", Opened), Home, false, {"page 3"}},
        {from("buddy", "2", Opened), Online, Running, {}},
        {from("buddy", "2"), Home, false, {}},
        {from("buddy", "1"), Online, false, {"slide-in"}},
        {from("buddy", "1"), Online, Running, {}},
        {from("buddy", "1", Opened), Online, Running, {}},
        {from("buddy", "1", Opened, "../S/1"), Home, false, {}},
        {from("a/b", "1", Opened), Home, false, {}},
        {from("buddy", "5", Opened), Home, false, {}},
        {from("buddy", "", Opened), Home, false, {}},
    };
    Game::In in(guest());
    auto& around = app().make<Around>();
    matchByHand().RoomId = "12345678";
    pushMessages().InviteFriendList = pushMessages().InviteFriendList_Toast = {"buddy", "social"};
    for (int row = 0; auto& [message, scene, isRunning, said] : cases) {
        SCOPED_TRACE("row " + std::to_string(row++));
        goToEmptyScene(scene);
        frame();
        userPrefs().IsGameRunning = isRunning;
        Replies<bool> stays;
        pushMessages().showFcmMessages(message, stays);
        wait(0.3);
        EXPECT_EQ(std::exchange(around.said, {}), said);
        EXPECT_THAT(*stays.all, ElementsAre(true));
        EXPECT_FALSE(popup());
    }
    EXPECT_THAT(pushMessages().InviteFriendList_Toast, ElementsAre("social"));
}

TEST_F(Push, ChallengeStaysOpenUntilThePlayerCanPay) {
    auto& game = guest();
    Game::In in(game);
    auto& around = app().make<Around>();
    auto& rooms = app().make<FakeRooms>();
    Replies<bool> stays;
    openRoom(Room::Teams);
    setServerValue("lobby/TP/12345678/b", 10);
    setServerValue("default/Y/" + game.uid() + "/m/c", 5000);
    pushMessages().showFcmMessages({"8", "ben", "Ben", "3", "12345678B", "10", true}, stays);
    wait(0.5);
    ASSERT_TRUE(popup() && popup()->YesBtn.press());
    wait(0.5);
    EXPECT_THAT(around.said, ElementsAre("shop 20000", "Not_enough_coi"));
    EXPECT_THAT(rooms.joins, IsEmpty());
    EXPECT_EQ(stays.count(), 0u);

    setServerValue("default/Y/" + game.uid() + "/m/c", 50000);
    wait(0.5);
    ASSERT_TRUE(popup() && popup()->YesBtn.press());
    wait(0.5);
    EXPECT_FALSE(popup());
    EXPECT_THAT(rooms.joins, ElementsAre("12345678B 2"));
    EXPECT_THAT(*stays.all, ElementsAre(false));
}

} // namespace
