#include "ToldToasts.h"
#include "backend/FakeRooms.h"
#include "backend/cloud/Cloud.h"
#include "backend/links/DeepLinks.h"
#include "backend/links/DynamicLinkComponents.h"
#include "backend/links/InviteLinks.h"
#include "drive/MatchByHand.h"
#include "platform/Device.h"
#include "platform/Screen.h"
#include "server/World.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "time/Spans.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum GameModeEnum;

const std::string Base = "https://carrom-zelvar.example";

struct Links : World {
    std::string shortLink(Game& game, const std::string& room, GameModeEnum mode = BW) {
        Game::In in(game);
        Replies<std::string> link;
        CreateAndDisplayUnguessableShortLinkAsync(room, 4, mode, link);
        wait(0.3);
        return link.last();
    }
    /// Opens a link, and returns the invitation that the game keeps for later. Empty if the game has used or
    /// rejected the link.
    std::optional<Invitation> follow(Game& game, const std::string& link) {
        Game::In in(game);
        deepLinks().open(link);
        wait(0.5);
        return std::exchange(deepLinks().dynamicLinkResponse, {});
    }
};

TEST_F(Links, OnlyClassicDuelsHaveTheShortForm) {
    Game::In in(device());
    const std::tuple<GameModeEnum, int, const char*> cases[] = {
        {BW, 0, "?r=12345678&b=4"},
        {FREESTYLE, 0, "?r1=12345678#4#1#0"},
        {BW, 2, "?r1=12345678#4#0#2"},
        {DISCPOOL, 1, "?r1=12345678#4#2#1"},
    };
    for (auto [mode, type, end] : cases) {
        matchByHand().PrivateRoomType = type;
        auto link = CreateDynamicLinkComponents("12345678", 4, mode).link;
        EXPECT_EQ(link, Base + end);
        EXPECT_EQ(Invitation::read(link), (Invitation{"12345678", 4, mode, type}));
    }
}

TEST(InviteLink, MustHaveAValidRoomAndVariant) {
    const std::pair<const char*, std::optional<Invitation>> cases[] = {
        {"?r=12345678&b=x&from=chat", Invitation{"12345678"}},
        {"?r1=12345678A#4#1", Invitation{"12345678A", 4, FREESTYLE, 0}},
        {"?r1=12345678#4#0#9", Invitation{"12345678", 4, BW, 0}},
        {"?r1=12345678#4#3#0", {}},
        {"?r1=12345678#4#-1#0", {}},
        {"?r1=12345678#4#x#0", {}},
        {"?r1=12345678#4", {}},
        {"?r=../S/1234&b=4", {}},
        {"?r=1234567A&b=4", {}},
        {"?r=12345678AB&b=4", {}},
        {"?r=&b=4", {}},
        {"", {}},
    };
    for (auto& [end, invitation] : cases) EXPECT_EQ(Invitation::read(Base + end), invitation) << end;
}

TEST_F(Links, ShortLinkJoinsTheRoomOnceTheGameIsConnected) {
    auto& asha = guest();
    auto link = shortLink(asha, "12345678", DISCPOOL);
    EXPECT_THAT(link, testing::MatchesRegex(Base + "/share/[A-Za-z0-9]{17}"));

    auto& ben = device();
    ben.connector().isOffline = true;
    ben.app->find<DeepLinks>()->open(link + "?from=chat");
    Game::In in(ben);
    auto& rooms = app().make<FakeRooms>();
    goToEmptyScene(SceneManager::maineMenuSceneName2);
    wait(20);
    EXPECT_THAT(rooms.joins, IsEmpty());
    for (bool isCut : {false, true, false}) {
        ben.connector().isOffline = isCut;
        wait(1);
        EXPECT_THAT(rooms.joins, ElementsAre("12345678 0"));
    }
    EXPECT_EQ(chosenMatch(), ChosenMatch()) << "nothing is played yet";
}

TEST_F(Links, SceneDecidesIfALinkIsOpenedKeptOrDropped) {
    struct HomeScreen : Screen {
        HomeScreen() : Screen("Home", Layer::Scene) {}
        Loading spinner{*this, "spinner"};
    };
    const struct {
        const char* scene;
        bool isRunning, isKept;
        std::vector<std::string> joins;
    } cases[] = {
        {SceneManager::splashSceneName, false, true, {}},
        {SceneManager::loginSceneName, false, true, {}},
        {SceneManager::onlineMatchSceneName1, true, false, {}},
        {SceneManager::onlineMatchSceneName1, false, false, {"12345678 1"}},
        {SceneManager::maineMenuSceneName2, false, false, {"12345678 1 with a spinner"}},
    };
    auto& game = device();
    Game::In in(game);
    auto link = Base + "?r1=12345678#4#1#1";
    dynamic_cast<Object&>(*find<PrivateRooms>()).destroy();
    goToEmptyScene(SceneManager::maineMenuSceneName2);
    frame();
    EXPECT_TRUE(follow(game, link)) << "the game has no `PrivateRooms`";

    auto& rooms = app().make<FakeRooms>();
    deepLinks().loading = &app().make<HomeScreen>().spinner;
    for (auto& [scene, isRunning, isKept, joins] : cases) {
        goToEmptyScene(scene);
        frame();
        userPrefs().IsGameRunning = isRunning;
        EXPECT_EQ(follow(game, link).has_value(), isKept) << scene;
        EXPECT_EQ(std::exchange(rooms.joins, {}), joins) << scene;
    }
}

TEST_F(Links, ServerStoresOnlyInviteLinksOfSignedInPlayers) {
    EXPECT_EQ(shortLink(device(), "12345678"), "");
    auto& game = guest();
    Game::In in(game);
    for (auto link : {Base + "?r=12345678&b=4&to=elsewhere", Base + "/login?r=12345678&b=4",
                      Base + "?r=1&b=4", std::string("http://plain.example?r=12345678&b=4"), Base}) {
        Replies<HttpResponse> reply;
        cloud().send({.url = "server:/links", .method = "POST", .body = Json{{"link", link}}.dump()}, reply);
        wait(0.3);
        EXPECT_FALSE(reply.last().ok()) << link;
    }
    for (auto* path : {"unknown", "../accounts/x", ""}) EXPECT_FALSE(follow(game, Base + "/share/" + path));
}

TEST_F(Links, ALinkIsKeptForTwoDays) {
    auto& game = guest();
    auto link = shortLink(game, "12345678");
    utc += 47 * Span::Hour;
    wait(1);
    EXPECT_EQ(follow(game, link), (Invitation{"12345678", 4}));
    utc += Span::Hour;
    wait(1);
    auto& told = game.app->make<ToldToasts>().all;
    EXPECT_FALSE(follow(game, link));
    EXPECT_THAT(told, ElementsAre("Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper"));
}

} // namespace
