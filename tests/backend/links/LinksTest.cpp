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
    /// Opens a link, and returns the invitation that the game keeps for later. Empty if the game has used or
    /// rejected the link.
    std::optional<Invitation> openLink(Game& game, const std::string& link) {
        Game::In in(game);
        deepLinks().open(link);
        wait(0.5);
        return std::exchange(deepLinks().dynamicLinkResponse, {});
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
    auto& ben = device();
    ben.connector().isOffline = true;
    ben.app->find<DeepLinks>()->open(link + "?from=chat");
    Game::In in(ben);
    auto& rooms = app().make<FakeRooms>();
    goToEmptyScene(SceneManager::maineMenuSceneName2);
    wait(20);
    EXPECT_THAT(rooms.joins, IsEmpty());
    for (bool isOffline : {false, true, false}) {
        ben.connector().isOffline = isOffline;
        wait(1);
        EXPECT_THAT(rooms.joins, ElementsAre(FakeRooms::joinOf(RoomId, Room::Duel)))
            << "the room is joined only once";
    }
    EXPECT_EQ(chosenMatch(), ChosenMatch()) << "nothing is played yet";
}

// A link that is opened before the home screen is kept for it. A link doesn't interrupt a running match.
TEST_F(LinksTest, SceneDecidesIfALinkIsOpenedKeptOrDropped) {
    struct HomeScreen : Screen {
        HomeScreen() : Screen("Home", Layer::Scene) {}
        Loading spinner{*this, "spinner"};
    };
    const auto join = FakeRooms::joinOf(RoomId, Room::Pair);
    const struct {
        const char* scene;
        bool isPlaying = false, isKept = false;
        std::vector<std::string> joins = {};
    } cases[] = {
        {.scene = SceneManager::splashSceneName, .isKept = true},
        {.scene = SceneManager::loginSceneName, .isKept = true},
        {.scene = SceneManager::onlineMatchSceneName1, .isPlaying = true},
        {.scene = SceneManager::onlineMatchSceneName1, .joins = {join}}, // before or after a match
        {.scene = SceneManager::maineMenuSceneName2, .joins = {join + " with a spinner"}},
    };
    auto& game = device();
    Game::In in(game);
    auto link = Base + "?r1=12345678#4#1#1"; // for `Room::Pair`
    removeService<PrivateRooms>();
    goToEmptyScene(SceneManager::maineMenuSceneName2);
    frame();
    EXPECT_TRUE(openLink(game, link)) << "kept, because the game has no `PrivateRooms`";

    auto& rooms = app().make<FakeRooms>();
    deepLinks().loading = &app().make<HomeScreen>().spinner;
    for (auto& c : cases) {
        SCOPED_TRACE(c.scene);
        goToEmptyScene(c.scene);
        frame();
        userPrefs().IsGameRunning = c.isPlaying;
        EXPECT_EQ(openLink(game, link).has_value(), c.isKept);
        EXPECT_EQ(std::exchange(rooms.joins, {}), c.joins);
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
    for (auto* path : {"unknown", "../accounts/x", ""})
        EXPECT_FALSE(openLink(game, Base + "/share/" + path)) << "no such short link: " << path;
}

TEST_F(LinksTest, ALinkIsKeptForTwoDays) {
    auto& game = guest();
    auto link = createShortLink(game);
    utc += 47 * Span::Hour;
    wait(1);
    EXPECT_EQ(openLink(game, link), (Invitation{RoomId, Bet}));
    utc += Span::Hour; // now 48 hours have passed
    wait(1);
    auto& toasts = game.app->make<RecordedToasts>().all;
    EXPECT_FALSE(openLink(game, link));
    EXPECT_THAT(toasts,
                ElementsAre("Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper"));
}

} // namespace
