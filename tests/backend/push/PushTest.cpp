#include "backend/FakeRooms.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/Addresses.h"
#include "backend/links/DeepLinks.h"
#include "backend/login/SignInWorld.h"
#include "backend/push/ChallengePopup.h"
#include "backend/push/FriendMessages.h"
#include "backend/push/FriendTokens.h"
#include "backend/push/PushMessages.h"
#include "backend/push/PushToken.h"
#include "backend/push/roles.h"
#include "drive/MatchByHand.h"
#include "platform/Device.h"
#include "platform/Scenes.h"
#include "records/AuthUser.h"
#include "records/Room.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Friends.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "time/Spans.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using Span::Day, Span::Minute;

/// Replaces everything that a push message can open or change, and records the effects as texts.
struct PushEffects : Object, Toasts, ChallengeSlideIn, FriendLists, FriendsPage, HomePager, ShopRedirection {
    PushEffects() {
        replaceService<Toasts>(*this);
        replaceService<ChallengeSlideIn>(*this);
        replaceService<FriendLists>(*this);
        replaceService<FriendsPage>(*this);
        replaceService<HomePager>(*this);
        replaceService<ShopRedirection>(*this);
    }
    void ShowToast(const std::string& term, Text::Parameters parameters, double) override {
        all.push_back("toast " + term);
        for (auto& [name, value] : parameters) all.back() += " " + value;
    }
    void ShowChallengePopup(const PushMessage& challenge) override {
        all.push_back("challenge slides in");
        challenges.push_back(challenge);
    }
    /// The player has a friend "social" from the social network, and a friend "buddy" from the game.
    const BuddyInfo_Dic& list(FriendList which) const override {
        static const BuddyInfo_Dic social{{"social", {}}}, buddies{{"social", {}}, {"buddy", {}}};
        return which == FriendList::Social ? social : buddies;
    }
    bool CanAdd_MoreBuddy() const override { return true; }
    int presenceOf(const std::string&) const override { return 0; }
    void OnlyFBList() override { all.push_back("list social friends"); }
    void OnlyBuddyList() override { all.push_back("list buddies"); }
    void OnClick_Btn(int) override {}
    void LerpToPage(int page) override {
        all.push_back(page == TabNumber::Friends ? "friends page" : "wrong page");
    }
    bool Show_ShopRedirection(Currency, int64_t missing) override {
        all.push_back("shop for " + std::to_string(missing) + " coins");
        return true;
    }

    std::vector<std::string> all;
    std::vector<PushMessage> challenges; ///< that have slid in
};

/// Fixture for players who send push messages to each other.
struct PushTest : SignInWorld {
    static constexpr auto HomeScene = SceneManager::maineMenuSceneName2,
                          OnlineScene = SceneManager::onlineMatchSceneName1;
    static constexpr const char* RoomId = "12345678";
    static constexpr int Bet2000 = 4, Bet25000 = 10; ///< ids of bets, by their fees in coins

    /// Returns the push token that the device has created for itself.
    static std::string tokenOf(Game& game) {
        Game::In in(game);
        return Prefs::FcmToken;
    }
    /// Returns the player's push token on the server, from which friends load it.
    Json tokenOnServer(const std::string& uid) { return serverValue("documents/T/" + uid + "/t"); }
    /// Returns the messages that wait on the server for the player.
    Json inboxOf(const std::string& uid) { return serverValue("push/I/" + uid); }

    void loadFriendsToken(Game& game, const std::string& friendsId) {
        Game::In in(game);
        FetchFriendsFcmToken(friendsId);
        wait(0.3);
    }
    /// Opens the room `RoomId`, with a free seat for the invited player.
    void openRoom(Room::Kind kind, int betId = 0) {
        const std::string path = kind == Room::Teams ? "lobby/TP/" : "lobby/R/";
        setServerValue(path + RoomId, recordJson(Room{.creator = "asha", .betId = betId, .uids = {"asha"}}));
    }
    /// Challenges a friend to the room `RoomId`. Returns whether the sender's app reports success.
    bool sendChallenge(Game& game, const std::string& friendsId) {
        Game::In in(game);
        openRoom(Room::Duel);
        matchByHand().RoomId = RoomId;
        matchByHand().Selected_BetID = Bet2000;
        Replies<bool> isSent;
        ChallengedTo(friendsId, isSent);
        wait(0.5);
        return isSent.last();
    }
    /// Sends a request to the server's push relay, which delivers the messages.
    HttpResponse postToRelay(Game& game, const std::string& path, const Json& body) {
        Game::In in(game);
        Replies<HttpResponse> reply;
        cloud().send({.url = "server:/CarromNotification/" + path, .method = "POST", .body = body.dump()},
                     reply);
        wait(0.3);
        return reply.last();
    }
    /// Returns a list to which each message that the game receives from now on is added.
    static std::shared_ptr<std::vector<PushMessage>> recordMessages(Game& game) {
        auto messages = std::make_shared<std::vector<PushMessage>>();
        auto& inbox = game.app->find<PushMessages>()->inbox;
        inbox.onMessage.connect(&inbox, [messages](auto& message) { messages->push_back(message); });
        return messages;
    }
};

// --- The token. Friends' devices need it to send messages to this device.

TEST_F(PushTest, TokenIsRenewedAfterSevenDaysOrIfItsAgeIsUnreadable) {
    auto& game = guest(StoresData);
    const struct {
        std::string createdAt; ///< Unix milliseconds, or a date as older versions have stored it
        bool isRenewed;
    } cases[] = {
        {.createdAt = std::to_string(utc - 7 * Day + Minute), .isRenewed = false},
        {.createdAt = std::to_string(utc - 7 * Day), .isRenewed = true},
        // Today is 1 January 2026.
        {.createdAt = "2025-12-30 10:00:00", .isRenewed = false},
        {.createdAt = "30.12.2025 10:00:00", .isRenewed = false},
        {.createdAt = "12/20/2025 10:00:00", .isRenewed = true},
        {.createdAt = "2025年12月30日", .isRenewed = true}, // this format is unknown
    };
    for (auto& [createdAt, isRenewed] : cases) {
        SCOPED_TRACE(createdAt);
        auto oldToken = tokenOf(game);
        restart(game);
        Game::In in(game);
        Prefs::LastTokenRefreshDay = createdAt;
        signIn(game);
        EXPECT_EQ(Prefs::FcmToken != oldToken, isRenewed);
        EXPECT_EQ(Prefs::LastTokenRefreshDay != createdAt, isRenewed);
        EXPECT_EQ(tokenOnServer(game.uid()), Prefs::FcmToken.get());
    }
}

TEST_F(PushTest, UnsentTokenIsSentAtTheNextStart) {
    const std::string Sent = "1", Unsent = "0";
    auto& game = guest(StoresData);
    {
        Game::In in(game);
        game.connector().isOffline = true;
        wait(0.1);
        UpdateFCM_Token(); // creates a new token
        wait(1);
        EXPECT_EQ(Prefs::isFcmTokenRegister, Unsent);
    }
    auto newToken = tokenOf(game);
    ASSERT_NE(tokenOnServer(game.uid()), newToken);

    restart(game);
    Game::In in(signIn(game));
    EXPECT_EQ(tokenOnServer(game.uid()), newToken);
    EXPECT_EQ(Prefs::isFcmTokenRegister, Sent);
}

// --- From one player to another

TEST_F(PushTest, ChallengeArrivesAtOnceWithItsKindOfMatch) {
    auto &asha = guest(), &ben = guest();
    auto& bensEffects = ben.app->make<PushEffects>();

    using enum GameModeEnum;
    const struct {
        GameModeEnum variant;
        Room::Kind room;
        const char* type; ///< a `PushMessage` constant, which games of all versions know
    } cases[] = {
        {.variant = BW, .room = Room::Duel, .type = "1"},
        {.variant = FREESTYLE, .room = Room::Duel, .type = "6"},
        {.variant = BW, .room = Room::Pair, .type = "7"},
        {.variant = DISCPOOL, .room = Room::Teams, .type = "8"},
    };
    Game::In in(asha);
    for (auto& [variant, room, type] : cases) {
        matchByHand().GameMode = variant;
        matchByHand().PrivateRoomType = room;
        EXPECT_TRUE(sendChallenge(asha, ben.uid()));
        ASSERT_EQ(bensEffects.challenges.size(), 1u);
        PushMessage expected{.type = type,
                             .sId = asha.uid(),
                             .sName = PlayerIdentity::MyName(),
                             .sAvatar = PlayerIdentity::PlayerAvatarId(),
                             .roomId = RoomId,
                             .entryFee = std::to_string(Bet2000)};
        EXPECT_EQ(recordText(bensEffects.challenges[0]), recordText(expected));
        bensEffects.challenges.clear();
    }
    EXPECT_EQ(inboxOf(ben.uid()), nullptr) << "Ben's app has deleted the messages that it has received";
    EXPECT_THAT(serverLog, IsEmpty());
}

TEST_F(PushTest, ChallengeWaitsForTheNextStartAndCanBeDeclined) {
    auto &asha = guest(), &ben = guest(StoresData);
    auto bensId = ben.uid();
    loadFriendsToken(asha, bensId);
    loadFriendsToken(ben, asha.uid());

    // Asha challenges Ben, whose app isn't running, and waits in the room.
    ben.app.reset();
    ASSERT_TRUE(sendChallenge(asha, bensId));
    auto& ashasEffects = asha.app->make<PushEffects>();
    {
        Game::In in(asha);
        goToEmptyScene(OnlineScene);
        pushMessages().InviteFriendList = {bensId};
    }

    // Ben's app starts. The challenge waits until the home screen is open.
    restart(ben);
    Game::In in(ben);
    goToEmptyScene(SceneManager::splashSceneName);
    signIn(ben);
    EXPECT_FALSE(findScreen<ChallengePopup>());
    goToEmptyScene(HomeScene);
    wait(0.5);

    press(openScreen<ChallengePopup>().NoBtn, 0.5);
    EXPECT_FALSE(findScreen<ChallengePopup>());
    EXPECT_THAT(ashasEffects.all,
                ElementsAre("toast X_has_rejected_the_challenge_FirebaseHelper " + PlayerIdentity::MyName()));
}

// An app deletes a received message from the server. If this request is lost, the server sends the message
// again.
TEST_F(PushTest, MessageIsDeliveredOnceDespiteCutsAndKills) {
    /// A connection that only receives while `isMute` is true. It loses everything that the game sends.
    struct MuteConnection : Connection {
        MuteConnection(std::unique_ptr<Connection> connection, bool& isMute)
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
        return std::make_unique<MuteConnection>(std::move(connection), *isMute);
    };
    auto& ben = guest(StoresData);
    loadFriendsToken(asha, ben.uid());
    auto messages = recordMessages(ben);

    // The connection is cut before Ben's app can delete the first message.
    *isMute = true;
    sendChallenge(asha, ben.uid());
    ben.connector().isOffline = true;
    wait(1);
    ben.connector().isOffline = *isMute = false;
    wait(1);
    EXPECT_EQ(messages->size(), 1u);
    EXPECT_EQ(inboxOf(ben.uid()), nullptr);

    // Ben's app is killed when the second message arrives: the test copies its data folder at this moment,
    // and later restarts the app with the copy.
    *isMute = true;
    auto dataOfKilledApp = scratch.path / "killed";
    {
        auto& inbox = ben.app->find<PushMessages>()->inbox;
        inbox.onMessage.connect(&inbox, [&](auto&) { std::filesystem::copy(ben.folder, dataOfKilledApp); });
    }
    sendChallenge(asha, ben.uid());
    ASSERT_EQ(messages->size(), 2u);
    ben.folder = dataOfKilledApp;
    restart(ben);
    ASSERT_EQ(inboxOf(ben.uid()).size(), 1u);
    *isMute = false;
    messages = recordMessages(ben);
    signIn(ben);
    EXPECT_THAT(*messages, IsEmpty()) << "the app has stored that it has received the message";
    EXPECT_EQ(inboxOf(ben.uid()), nullptr);
    ben.app.reset();
}

TEST_F(PushTest, DeviceGetsOnlyMessagesForItsCurrentAccount) {
    auto &asha = guest(), &ben = guest();
    auto bensOldId = ben.uid();
    loadFriendsToken(asha, bensOldId);
    auto messages = recordMessages(ben);
    {
        Game::In in(ben);
        accountSession().signOutUser();
        accountSession().loginAnonymouslyAsync(
            {&hub(), [](auto record) { accountSession().completeSignIn(record, AuthUser::Guest); }});
        wait(1);
    }
    ASSERT_NE(ben.uid(), bensOldId);
    sendChallenge(asha, bensOldId);
    EXPECT_THAT(*messages, IsEmpty()) << "the device no longer belongs to this account";

    loadFriendsToken(asha, ben.uid());
    sendChallenge(asha, ben.uid());
    EXPECT_EQ(messages->size(), 1u);
}

TEST_F(PushTest, OutdatedTokenOfAFriendIsLoadedAgain) {
    auto &asha = guest(), &ben = guest();
    loadFriendsToken(asha, ben.uid());
    auto messages = recordMessages(ben);
    {
        Game::In in(ben);
        UpdateFCM_Token(); // creates a new token
        wait(0.3);
    }
    EXPECT_TRUE(sendChallenge(asha, ben.uid()));
    EXPECT_EQ(messages->size(), 1u);
    EXPECT_FALSE(sendChallenge(asha, "nobody")) << "there is no such player, and so no token";
}

TEST_F(PushTest, RequestHasAllFieldsAndOnlyCode400DropsTheToken) {
    struct OtherRelay : Object, WebClient {
        OtherRelay() { provide<WebClient>(*this); }
        void send(HttpRequest request, Reply<HttpResponse> done) override {
            lastRequest = request;
            done(response);
        }
        HttpRequest lastRequest;
        HttpResponse response;
    };
    auto& game = guest();
    Game::In in(game);
    auto& relay = app().make<OtherRelay>();
    addresses().inviteFcmNotification = "https://relay.example/CarromNotification/Invite";
    Prefs::PlayerInfo = recordText(AuthUser{.avatarId = "0", .name = "Asha", .fbId = "777"});
    matchByHand().GameMode = GameModeEnum::FREESTYLE;
    FriendTokens::set("ben", "ben's token");

    const struct {
        HttpResponse response;
        bool isSent = false, isTokenKept = true;
    } cases[] = {
        {.response = {.error = "no network"}},
        {.response = {.status = 200, .body = R"({"status":false,"code":500})"}},
        {.response = {.status = 502, .body = "<html>"}},
        {.response = {.status = 200, .body = R"({"status":true,"code":200})"}, .isSent = true},
        {.response = {.status = 200, .body = R"({"status":false,"code":400})"}, .isTokenKept = false},
    };
    for (auto& [response, isSent, isTokenKept] : cases) {
        relay.response = response;
        EXPECT_EQ(sendChallenge(game, "ben"), isSent) << response.body;
        EXPECT_EQ(FriendTokens::tokenOf("ben"), isTokenKept ? "ben's token" : "") << response.body;
    }
    EXPECT_THAT(relay.lastRequest.headers, ElementsAre(testing::Pair("Content-Type", "json")));
    const Json expected = {{"callName", "2"}, // a challenge to another variant than the classic one
                           {"appName", "Carrom"},
                           {"uid", hub().getCurrentUserId()},
                           {"token", "ben's token"},
                           {"avtar", "777"}, // the id at the social network, which has the player's picture
                           {"roomId", RoomId},
                           {"matchFee", std::to_string(Bet2000)},
                           {"userName", "Asha"},
                           {"freindUid", "ben"},
                           {"Coins", "2000"},
                           {"mode", "FREESTYLE"},
                           {"extra_params", nullptr}};
    EXPECT_EQ(relay.lastRequest.body, expected.dump());
}

// --- The relay

TEST_F(PushTest, RelaySetsTheSenderAndRejectsInvalidRequests) {
    auto &asha = guest(), &ben = guest();
    auto bensId = ben.uid();
    // Asha claims that the message comes from Ben, and that the sender's name is "The makers".
    const Json valid = {{"callName", "1"},       {"uid", bensId},   {"userName", "The makers"},
                        {"token", tokenOf(ben)}, {"matchFee", "4"}, {"roomId", "12345678A"},
                        {"freindUid", bensId}};
    ben.app.reset();

    constexpr int WrongToken = 400, Refused = 0; // a refused request gets no status
    const struct {
        const char* field;
        Json value;
        int status;
    } invalid[] = {
        {.field = "token", .value = tokenOf(asha), .status = WrongToken},
        {.field = "token", .value = nullptr, .status = WrongToken},
        {.field = "freindUid", .value = "nobody", .status = WrongToken},
        {.field = "freindUid", .value = "../" + bensId, .status = Refused},
        {.field = "roomId", .value = "1234567/8", .status = Refused},
        {.field = "roomId", .value = "12345678C", .status = Refused}, // there are only the teams A and B
        {.field = "matchFee", .value = "4; and more", .status = Refused},
        {.field = "callName", .value = "5", .status = Refused}, // no such type of message
    };
    for (auto& [field, value, status] : invalid) {
        auto request = valid;
        request[field] = value;
        EXPECT_EQ(postToRelay(asha, "Invite", request).status, status) << request;
    }
    EXPECT_EQ(postToRelay(asha, "Online", {{"freindUid", "nobody"}, {"token", ""}}).status, WrongToken);
    EXPECT_FALSE(postToRelay(asha, "Shout", valid).ok()) << "there is no such message";
    EXPECT_FALSE(postToRelay(device(), "Invite", valid).ok()) << "not signed in";
    EXPECT_EQ(inboxOf(bensId), nullptr);

    EXPECT_EQ(postToRelay(asha, "Invite", valid).body, R"({"status":true,"code":200})");
    auto message = inboxOf(bensId).front();
    EXPECT_EQ(message["sId"], asha.uid());
    EXPECT_EQ(message["sName"], profileOnServer(asha.uid()).name);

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

TEST_F(PushTest, AnInboxKeepsTwentyMessagesAndOneOfEachTypeFromASender) {
    // Ben is offline, and twenty friends have written to him.
    auto& asha = guest();
    setServerValue("documents/T/ben", {{"t", "ben's token"}});
    for (int n = 0; n < 20; ++n)
        setServerValue("push/I/ben/" + std::to_string(n),
                       recordJson(PushMessage{PushMessage::CameOnline, "friend" + std::to_string(n)}));

    for (int n = 0; n < 3; ++n) postToRelay(asha, "Online", {{"freindUid", "ben"}, {"token", "ben's token"}});
    auto inbox = inboxOf("ben");
    EXPECT_EQ(inbox.size(), 20u);
    EXPECT_EQ(inbox.front()["sId"], "friend1")
        << "only the first message was deleted, because Asha's newest message replaces her earlier ones";
    EXPECT_EQ(inbox.back()["sId"], asha.uid());
}

// --- What a message leads to

TEST_F(PushTest, EffectOfAMessageDependsOnItsSenderAndTheScene) {
    enum PlayerIs { AtHome, InRoom, InMatch };
    // Types of messages, as games of all versions know them.
    constexpr auto Challenge = "1", CameOnline = "2", Accepted = "3", Declined = "4";
    constexpr bool Tapped = true; // the player has tapped the message's notification
    auto from = [](const char* sender, const char* type, bool isTapped = false, const char* room = RoomId) {
        return PushMessage{type, sender, "Ben", "3", room, "4", isTapped};
    };
    const std::string declinedToast = "toast X_has_rejected_the_challenge_FirebaseHelper Ben",
                      acceptedToast = "toast X_has_accepted_your_friend_request_FirebaseHelper Ben";
    const struct {
        PushMessage message;
        PlayerIs playerIs;
        std::vector<std::string> effects;
    } cases[] = {
        // A refusal is shown if the player has invited the sender to the current room.
        {from("buddy", Declined), InMatch, {declinedToast}},
        {from("buddy", Declined), AtHome, {}},
        {from("buddy", Declined, Tapped), InRoom, {}},
        {from("buddy", Declined, !Tapped, /*another room*/ "87654321"), InRoom, {}},
        {from("stranger", Declined), InRoom, {}},

        // A player who accepts a friend request becomes a buddy. So a tap opens the list of buddies.
        {from("buddy", Accepted), InMatch, {acceptedToast}},
        {from("social", Accepted, Tapped), AtHome, {"list buddies", "friends page"}},

        // A tap opens the list that contains the sender, but doesn't interrupt a match.
        {from("social", CameOnline, Tapped), AtHome, {"list social friends", "friends page"}},
        {from("buddy", CameOnline, Tapped), AtHome, {"list buddies", "friends page"}},
        {from("stranger", CameOnline, Tapped), AtHome, {"friends page"}},
        {from("buddy", CameOnline, Tapped), InMatch, {}},
        {from("buddy", CameOnline), AtHome, {}},

        // A challenge that the player has tapped doesn't interrupt a match either. All others slide in, or
        // wait
        // until the match is over.
        {from("buddy", Challenge), InRoom, {"challenge slides in"}},
        {from("buddy", Challenge, Tapped), InMatch, {}},
        {from("buddy", Challenge, Tapped, /*invalid room*/ "../S/1"), AtHome, {}},

        {from("a/b", Challenge, Tapped), AtHome, {}}, // isn't a valid user id
        {from("buddy", /*unknown type*/ "5", Tapped), AtHome, {}},
        {from("buddy", /*unknown type*/ "", Tapped), AtHome, {}},
    };
    Game::In in(guest());
    auto& effects = app().make<PushEffects>();
    matchByHand().RoomId = RoomId;
    for (int row = 0; auto& [message, playerIs, expected] : cases) {
        SCOPED_TRACE("row " + std::to_string(row++));
        auto& unanswered = pushMessages().InviteFriendList_Toast;
        pushMessages().InviteFriendList = unanswered = {"buddy", "social"};
        goToEmptyScene(playerIs == AtHome ? HomeScene : OnlineScene);
        frame();
        userPrefs().IsGameRunning = playerIs == InMatch;

        pushMessages().showFcmMessages(message);
        wait(0.3);
        EXPECT_EQ(std::exchange(effects.all, {}), expected);
        EXPECT_FALSE(findScreen<ChallengePopup>());
        EXPECT_EQ(deepLinks().hasPendingLink(), playerIs == InMatch && message.opened);
        deepLinks().removeMessages();
        bool hasDeclined = expected == std::vector{declinedToast};
        EXPECT_EQ(unanswered.contains("buddy"), !hasDeclined);
        EXPECT_TRUE(unanswered.contains("social"));
    }
}

TEST_F(PushTest, ChallengeStaysOpenUntilThePlayerCanPay) {
    auto& game = guest();
    Game::In in(game);
    auto& effects = app().make<PushEffects>();
    auto& rooms = app().make<FakeRooms>();
    goToEmptyScene(HomeScene);
    openRoom(Room::Teams, Bet25000);
    setCoinsOnServer(game.uid(), 5000);
    const PushMessage challenge{.type = PushMessage::FourSeatChallenge,
                                .sId = "ben",
                                .sName = "Ben",
                                .sAvatar = "3",
                                .roomId = "12345678B", // B: the team to which Ben invites
                                .entryFee = std::to_string(Bet25000),
                                .opened = true};
    pushMessages().showFcmMessages(challenge);
    wait(0.5);
    press(openScreen<ChallengePopup>().YesBtn, 0.5);
    // The bet costs 25000 coins, and the player has 5000.
    EXPECT_THAT(effects.all, ElementsAre("shop for 20000 coins", "toast Not_enough_coins_FirebaseHelper"));
    EXPECT_THAT(rooms.joins, IsEmpty());
    EXPECT_TRUE(deepLinks().hasPendingLink());

    setCoinsOnServer(game.uid(), 50000);
    wait(0.5);
    press(openScreen<ChallengePopup>().YesBtn, 0.5);
    EXPECT_FALSE(findScreen<ChallengePopup>());
    EXPECT_THAT(rooms.joins, ElementsAre(FakeRooms::joinOf("12345678B", Room::Teams)));
    EXPECT_FALSE(deepLinks().hasPendingLink());
}

} // namespace
