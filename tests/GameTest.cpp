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

struct Need {
    const char* role;
    bool (*isPlayed)();
};
#define NEED(Role)                                                                                           \
    Need {                                                                                                   \
#Role, [] { return find<Role>() != nullptr; }                                                        \
    }

/// The interfaces that a scene needs. The game reports no error if one is missing, so this test checks them.
struct SceneNeeds {
    const char* scene;
    GameTypeEnum type = GameTypeEnum::COMPUTER;
    std::vector<Need> needs = {};
    GameVSTypeEnum seats = GameVSTypeEnum::VS1;
};
const std::vector<SceneNeeds> scenes = {
    {"Bet_Scene", GameTypeEnum::MULTIPLAYER},
    {"Bet_Scene1", GameTypeEnum::MULTIPLAYER},
    {"Bet_Scene2", GameTypeEnum::MULTIPLAYER},
    {"DailyBonusScene"},
    {"DailyTask"},
    {"HotWheel"},
    {"DebugScene"},
    {"EditProfile"},
    {"ExitScene"},
    {"Game_Level", GameTypeEnum::CHALLENGE, {NEED(MatchHud), NEED(LevelHud), NEED(GameAudioHolder)}},
    {"Game_Local", GameTypeEnum::COMPUTER, {NEED(MatchHud), NEED(GameAudioHolder)}},
    {"Game_Local", GameTypeEnum::LOCAL, {NEED(MatchHud), NEED(GameAudioHolder)}},
    // `MatchHud` isn't required here, because an online match has none until an opponent is found.
    {"Game_Multiplayer", GameTypeEnum::MULTIPLAYER},
    {"Game_Multiplayer2", GameTypeEnum::MULTIPLAYER, {}, GameVSTypeEnum::VS2},
    {"Game_TeamUp", GameTypeEnum::TEAM_UP, {NEED(MatchHud), NEED(GameAudioHolder)}},
    {"KestroJoinScene"},
    {"LeagueAndLeaderBoard"},
    {"LevelScene"},
    {"LoginScene"},
    {"MainMenu_NewUI"},
    {"Setting"},

    {"StartupScene"},
    {"SuperShot", GameTypeEnum::SUPERSHOT, {NEED(GameAudioHolder)}},
    {"Tutorial", GameTypeEnum::TUTORIAL, {NEED(TutorialHud), NEED(GameAudioHolder)}},
};

// `installGame` alone must install all interfaces that a scene needs, without help from the test.
TEST(WholeGame, EachSceneHasTheInterfacesItNeeds) {
    App game({.assets = "assets"});
    installGame(game);
    App::Enter in(game);
    developerAccess() = {.code = "code", .isGranted = true};
    std::set<std::string> looked;
    for (auto& row : scenes) {
        looked.insert(row.scene);
        matchByHand().GameType = row.type;
        matchByHand().GameVsType = row.seats;
        ASSERT_TRUE(game.scenes().load(row.scene));
        game.tick(0.1, 0);
        game.tick(0.1, 0);
        for (auto& need : {NEED(Sound), NEED(Toasts), NEED(LoadingOverlay), NEED(PopupManager), NEED(Account),
                           NEED(CloudFunctionCaller), NEED(SignInGift), NEED(Presence), NEED(ServerTime),
                           NEED(InternetCheck), NEED(Analytics), NEED(MatchLog), NEED(SocialNetwork)})
            EXPECT_TRUE(need.isPlayed()) << "no implementation of " << need.role << " in " << row.scene;
        for (auto& need : row.needs)
            EXPECT_TRUE(need.isPlayed()) << "no implementation of " << need.role << " in " << row.scene;
    }
    for (auto& scene : game.scenes().names())
        EXPECT_TRUE(looked.contains(scene)) << scene << " has no row in `scenes`";
}

TEST(WholeGame, SurvivesMonkeys) {
    for (uint64_t seed = 0; seed < Monkey::count(4) && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Monkey(seed).play(1000);
    }
}

} // namespace
