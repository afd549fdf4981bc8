#include "RecordedToasts.h"
#include "backend/FakeRooms.h"
#include "backend/cloud/Cloud.h"
#include "backend/links/DeepLinks.h"
#include "backend/links/DynamicLinkComponents.h"
#include "backend/links/InviteLinks.h"
#include "drive/MatchByHand.h"
#include "platform/Device.h"
#include "platform/Screen.h"
#include "records/Room.h"
#include "server/World.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "time/Spans.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum GameModeEnum;

/// Fixture for links that invite to the private room `RoomId`.
struct LinksTest : World {
    static inline const std::string Base = "https://carrom-zelvar.example"; ///< all links begin with this
    static constexpr const char* RoomId = "12345678";
    static constexpr int Bet = 4;

    /// Lets the server create a short link. Returns an empty text if it refuses.
    std::string createShortLink(Game& game, GameModeEnum variant = BW) {
        Game::In in(game);
        Replies<std::string> link;
        CreateAndDisplayUnguessableShortLinkAsync(RoomId, Bet, variant, link);
        wait(0.3);
        return link.last();
    }
    /// Opens the home screen without its content. `rooms` records which private rooms the player joins.
    FakeRooms& openHome(Game& game) {
        Game::In in(game);
        goToEmptyScene(SceneManager::maineMenuSceneName2);
        frame();
        return app().make<FakeRooms>();
    }
    void openLink(Game& game, const std::string& link) {
        game.app->find<DeepLinks>()->open(link);
        wait(0.5);
    }
};

// "?r=<room>&b=<bet>" is for a classic match of two, and "?r1=<room>#<bet>#<variant>#<kind of room>" for all
// others.
TEST_F(LinksTest, OnlyClassicDuelsHaveTheShortForm) {
    Game::In in(device());
    const struct {
        GameModeEnum variant;
        Room::Kind room;
        std::string link;
    } cases[] = {
        {.variant = BW, .room = Room::Duel, .link = Base + "?r=12345678&b=4"},
        {.variant = FREESTYLE, .room = Room::Duel, .link = Base + "?r1=12345678#4#1#0"},
        {.variant = BW, .room = Room::Teams, .link = Base + "?r1=12345678#4#0#2"},
        {.variant = DISCPOOL, .room = Room::Pair, .link = Base + "?r1=12345678#4#2#1"},
    };
    for (auto& [variant, room, link] : cases) {
        matchByHand().PrivateRoomType = room;
        EXPECT_EQ(CreateDynamicLinkComponents(RoomId, Bet, variant).link, link);
        EXPECT_EQ(Invitation::read(link), (Invitation{RoomId, Bet, variant, room}));
    }
}

TEST_F(LinksTest, InvitationMustHaveAValidRoomAndVariant) {
    const std::optional<Invitation> invalid;
    const std::pair<const char*, std::optional<Invitation>> cases[] = {
        // The bet is only for display, so its errors don't matter.
        {"?r=12345678&b=x&from=chat", Invitation{.roomId = "12345678"}},
        {"?r1=12345678A#4#1", Invitation{.roomId = "12345678A", .betId = 4, .mode = FREESTYLE}},
        {"?r1=12345678#4#0#9", Invitation{.roomId = "12345678", .betId = 4}}, // no such kind of room
        {"?r1=12345678#4#3#0", invalid},                                      // no such variant
        {"?r1=12345678#4#-1#0", invalid},
        {"?r1=12345678#4#x#0", invalid},
        {"?r1=12345678#4", invalid}, // without a variant
        // A room's id has eight digits, and may end with the letter of a team.
        {"?r=../S/1234&b=4", invalid},
        {"?r=1234567A&b=4", invalid},
        {"?r=12345678AB&b=4", invalid},
        {"?r=&b=4", invalid},
        {"", invalid},
    };
    for (auto& [end, invitation] : cases) EXPECT_EQ(Invitation::read(Base + end), invitation) << end;
}

TEST_F(LinksTest, ShortLinkJoinsTheRoomOnceTheGameIsConnected) {
    auto& asha = guest();
    auto link = createShortLink(asha, DISCPOOL);
    EXPECT_THAT(link, testing::MatchesRegex(Base + "/share/[A-Za-z0-9]{17}"));

    // Ben opens the link while his device is offline.
    auto& ben = guest();
    auto& rooms = openHome(ben);
    auto& toasts = ben.app->make<RecordedToasts>().all;
    ben.connector().isOffline = true;
    openLink(ben, link + "?from=chat");
    wait(20);
    EXPECT_THAT(rooms.joins, IsEmpty());
    EXPECT_THAT(toasts, ElementsAre("check_your_internet_and_try_again"));
    for (bool isOffline : {false, true, false}) {
        ben.connector().isOffline = isOffline;
        wait(1);
        EXPECT_THAT(rooms.joins, ElementsAre(FakeRooms::joinOf(RoomId, Room::Duel)))
            << "the room is joined only once";
    }
    Game::In in(ben);
    EXPECT_EQ(chosenMatch(), ChosenMatch()) << "nothing is played yet";
}

// A link waits until the player has started the game or finished the lesson. It doesn't interrupt a match,
// and not its result, which the scene of the match shows.
TEST_F(LinksTest, LinkWaitsInScenesThatThePlayerMustNotLeave) {
    struct HomeScreen : Screen {
        HomeScreen() : Screen("Home", Layer::Scene) {}
        Loading spinner{*this, "spinner"};
    };
    const auto join = FakeRooms::joinOf(RoomId, Room::Pair);
    constexpr bool IsPlaying = true, Waits = true;
    const struct {
        const char* scene;
        bool isPlaying, waits;
    } cases[] = {
        {SceneManager::splashSceneName, !IsPlaying, Waits},
        {SceneManager::loginSceneName, !IsPlaying, Waits},
        {SceneManager::TutorialSceneName, !IsPlaying, Waits},
        {SceneManager::levelSceneName, !IsPlaying, !Waits},
        {SceneManager::onlineMatchSceneName1, IsPlaying, Waits},
        {SceneManager::onlineMatchSceneName1, !IsPlaying, !Waits}, // in a lobby, or at a result
    };
    auto& game = guest();
    auto& rooms = openHome(game);
    Game::In in(game);
    for (auto& c : cases) {
        SCOPED_TRACE(c.scene);
        deepLinks().loading = {}; // belongs to the home screen
        goToEmptyScene(c.scene);
        frame();
        userPrefs().IsGameRunning = c.isPlaying;
        openLink(game, Base + "?r1=12345678#4#1#1"); // for `Room::Pair`
        userPrefs().IsGameRunning = false;
        wait(0.5);
        EXPECT_EQ(rooms.joins, c.waits ? std::vector<std::string>() : std::vector{join});
        EXPECT_EQ(deepLinks().hasPendingLink(), c.waits);

        rooms.joins.clear();
        goToEmptyScene(SceneManager::maineMenuSceneName2);
        deepLinks().loading = &app().make<HomeScreen>().spinner;
        wait(0.5);
        EXPECT_EQ(rooms.joins, c.waits ? std::vector{join + " with a spinner"} : std::vector<std::string>());
        rooms.joins.clear();
    }
}

TEST_F(LinksTest, ServerStoresOnlyInviteLinksOfSignedInPlayers) {
    EXPECT_EQ(createShortLink(device()), "") << "not signed in";
    auto& game = guest();
    Game::In in(game);
    const std::string parameterAdded = Base + "?r=12345678&b=4&to=elsewhere",
                      pageAdded = Base + "/login?r=12345678&b=4", invalidRoom = Base + "?r=1&b=4",
                      notEncrypted = "http://plain.example?r=12345678&b=4", withoutRoom = Base;
    for (auto& link : {parameterAdded, pageAdded, invalidRoom, notEncrypted, withoutRoom}) {
        Replies<HttpResponse> reply;
        cloud().send({.url = "server:/links", .method = "POST", .body = Json{{"link", link}}.dump()}, reply);
        wait(0.3);
        EXPECT_FALSE(reply.last().ok()) << link;
    }
    auto& rooms = openHome(game);
    for (auto* path : {"unknown", "../accounts/x", ""}) openLink(game, Base + "/share/" + path);
    EXPECT_THAT(rooms.joins, IsEmpty()) << "there are no such short links";
}

TEST_F(LinksTest, ALinkIsKeptForTwoDays) {
    auto& game = guest();
    auto link = createShortLink(game);
    auto& rooms = openHome(game);
    utc += 47 * Span::Hour;
    wait(1);
    openLink(game, link);
    EXPECT_THAT(rooms.joins, ElementsAre(FakeRooms::joinOf(RoomId, Room::Duel)));
    utc += Span::Hour; // now 48 hours have passed
    wait(1);
    auto& toasts = game.app->make<RecordedToasts>().all;
    openLink(game, link);
    EXPECT_EQ(rooms.joins.size(), 1u) << "the link has expired";
    EXPECT_THAT(toasts,
                ElementsAre("Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper"));
}

} // namespace
