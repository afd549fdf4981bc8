#include "Game.h"
#include "Monkey.h"

#include "drive/MatchByHand.h"
#include "match/GameAudioHolder.h"
#include "match/roles.h"
#include "platform/Scenes.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/services/SocialNetwork.h"
#include "shared/services/Sound.h"
#include "shared/services/Toasts.h"
#include "shell/developer/DeveloperAccess.h"
#include "shell/popups/PopupManager.h"
#include "shell/waiting/ProgressBar.h"

#include <gmock/gmock.h>

namespace {

struct Interface {
    const char* name;
    bool (*isInstalled)();
};
// clang-format off
#define INTERFACE(Type) Interface{#Type, [] { return find<Type>() != nullptr; }}
// clang-format on

/// The interfaces that every scene needs.
const std::vector<Interface> commonInterfaces = {
    INTERFACE(Sound),         INTERFACE(Toasts),    INTERFACE(LoadingOverlay),
    INTERFACE(PopupManager),  INTERFACE(Account),   INTERFACE(CloudFunctionCaller),
    INTERFACE(SignInGift),    INTERFACE(Presence),  INTERFACE(ServerTime),
    INTERFACE(InternetCheck), INTERFACE(Analytics), INTERFACE(MatchLog),
    INTERFACE(SocialNetwork)};

/// A scene, and the match that it opens with. `interfaces` are those that it needs besides the common ones.
struct SceneNeeds {
    const char* scene;
    GameTypeEnum matchType = GameTypeEnum::COMPUTER;
    GameVSTypeEnum seats = GameVSTypeEnum::VS1;
    std::vector<Interface> interfaces = {};
};
const std::vector<SceneNeeds> scenes = {
    {.scene = "Bet_Scene", .matchType = GameTypeEnum::MULTIPLAYER},
    {.scene = "Bet_Scene1", .matchType = GameTypeEnum::MULTIPLAYER},
    {.scene = "Bet_Scene2", .matchType = GameTypeEnum::MULTIPLAYER},
    {.scene = "DailyBonusScene"},
    {.scene = "DailyTask"},
    {.scene = "HotWheel"},
    {.scene = "DebugScene"},
    {.scene = "EditProfile"},
    {.scene = "ExitScene"},
    {.scene = "Game_Level",
     .matchType = GameTypeEnum::CHALLENGE,
     .interfaces = {INTERFACE(MatchHud), INTERFACE(LevelHud), INTERFACE(GameAudioHolder)}},
    {.scene = "Game_Local",
     .matchType = GameTypeEnum::COMPUTER,
     .interfaces = {INTERFACE(MatchHud), INTERFACE(GameAudioHolder)}},
    {.scene = "Game_Local",
     .matchType = GameTypeEnum::LOCAL,
     .interfaces = {INTERFACE(MatchHud), INTERFACE(GameAudioHolder)}},
    // `MatchHud` isn't required here, because an online match has none until an opponent is found.
    {.scene = "Game_Multiplayer", .matchType = GameTypeEnum::MULTIPLAYER},
    {.scene = "Game_Multiplayer2", .matchType = GameTypeEnum::MULTIPLAYER, .seats = GameVSTypeEnum::VS2},
    {.scene = "Game_TeamUp",
     .matchType = GameTypeEnum::TEAM_UP,
     .interfaces = {INTERFACE(MatchHud), INTERFACE(GameAudioHolder)}},
    {.scene = "KestroJoinScene"},
    {.scene = "LeagueAndLeaderBoard"},
    {.scene = "LevelScene"},
    {.scene = "LoginScene"},
    {.scene = "MainMenu_NewUI"},
    {.scene = "Setting"},
    {.scene = "StartupScene"},
    {.scene = "SuperShot", .matchType = GameTypeEnum::SUPERSHOT, .interfaces = {INTERFACE(GameAudioHolder)}},
    {.scene = "Tutorial",
     .matchType = GameTypeEnum::TUTORIAL,
     .interfaces = {INTERFACE(TutorialHud), INTERFACE(GameAudioHolder)}},
};

// `installGame` alone must install all interfaces that a scene needs. The game reports no error if one is
// missing: the feature just doesn't work.
TEST(WholeGame, EachSceneHasTheInterfacesItNeeds) {
    App game({.assets = "assets"});
    installGame(game);
    App::Enter in(game);
    developerAccess() = {.code = "code", .isGranted = true}; // opens "DebugScene"
    std::set<std::string> tested;
    for (auto& row : scenes) {
        tested.insert(row.scene);
        matchByHand().GameType = row.matchType;
        matchByHand().GameVsType = row.seats;
        ASSERT_TRUE(game.scenes().load(row.scene));
        for (int frame = 0; frame < 2; ++frame) game.tick(0.1, 0); // until the scene is open
        for (auto* interfaces : {&commonInterfaces, &row.interfaces})
            for (auto& needed : *interfaces)
                EXPECT_TRUE(needed.isInstalled()) << needed.name << " is missing in " << row.scene;
    }
    for (auto& scene : game.scenes().names())
        EXPECT_TRUE(tested.contains(scene)) << scene << " has no row in `scenes`";
}

// A `Monkey` plays the whole game with random input. It checks after each action that the game still works.
TEST(WholeGame, SurvivesMonkeys) {
    for (uint64_t seed = 0; seed < Monkey::count(4) && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        constexpr double Seconds = 1000;
        Monkey(seed).play(Seconds);
    }
}

} // namespace
