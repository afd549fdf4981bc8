#pragma once

#include "platform/App.h"
#include "platform/Scenes.h"

#include <string>

/// The names of the game's scenes and the ways from one to the next. A scene that only its own
/// feature opens keeps its name there, and is reached by `LoadSceneMain`.
///
/// Each way answers whether it was taken: a scene that the game doesn't have, or one asked for while another
/// is on its way, leaves everything as it is, with a line in the log.
class SceneManager {
public:
    // --- Names

    static constexpr const char* splashSceneName = "StartupScene";
    static constexpr const char* exitSceneName = "ExitScene";
    /// The home scene's name contains it.
    static constexpr const char* mainMenuSceneName = "MainMenu";
    static constexpr const char* maineMenuSceneName2 = "MainMenu_NewUI";
    static constexpr const char* editProfileSceneName = "EditProfile";
    static constexpr const char* settingSceneName = "Setting";
    static constexpr const char* levelSceneName = "LevelScene";
    static constexpr const char* Game_Level = "Game_Level";
    static constexpr const char* localMatchSceneName = "Game_Local";
    static constexpr const char* onlineMatchSceneName1 = "Game_Multiplayer";
    static constexpr const char* onlineMatchSceneName2 = "Game_Multiplayer2";
    static constexpr const char* teamUpSceneName = "Game_TeamUp";
    static constexpr const char* cityBetSceneName = "Bet_Scene2";
    static constexpr const char* loginSceneName = "LoginScene";
    static constexpr const char* TutorialSceneName = "Tutorial";
    static constexpr const char* DebugSceneName = "DebugScene";
    static constexpr const char* LeaderBoardSceneName = "LeaderBoard";
    static constexpr const char* HotWheel = "HotWheel";
    static constexpr const char* LeagueAndLeaderBoardSceneName = "LeagueAndLeaderBoard";
    static constexpr const char* SuperShotSceneName = "SuperShot";
    static constexpr const char* DailyBonusScene = "DailyBonusScene";
    static constexpr const char* KestroJoinScene = "KestroJoinScene";

    /// The online match's: it depends on the number of seats.
    static const char* onlineMatchSceneName();
    static const std::string& GetCurrentSceneName() { return app().scenes().active(); }

    /// Another scene is on its way.
    bool isLeaving() const { return isLoading || !app().scenes().next().empty(); }

    /// The scene that the exit scene goes back to; whoever opens that one sets it.
    std::string Prev_Scene;

    // --- Behind the loading overlay

    bool GoToMainMenu() { return GoToSceneAsync(maineMenuSceneName2); }
    bool GoToLevel() { return GoToSceneAsync(levelSceneName); }
    bool GoToGameLevel() { return GoToSceneAsync(Game_Level); }
    bool StartPassNPlayMatch() { return GoToSceneAsync(localMatchSceneName); }
    bool StartTeamUpMatch() { return GoToSceneAsync(teamUpSceneName); }
    /// An offline match of the kind that is chosen.
    bool StartBotMatch();
    /// Any scene. The overlay shows only when the player comes from the login.
    bool LoadSceneMain(const std::string& scene);

    // --- Directly

    bool GoToExitScene() { return LoadScene(exitSceneName); }
    bool GoToEditProfile() { return LoadScene(editProfileSceneName); }
    bool GoToSetting() { return LoadScene(settingSceneName); }
    bool GoToBetScene() { return LoadScene(cityBetSceneName); }
    bool GoToLoginScene() { return LoadScene(loginSceneName); }
    bool GoToTutorialScene() { return LoadScene(TutorialSceneName); }
    bool GoToDebugScene() { return LoadScene(DebugSceneName); }
    bool GoToLeaderBoardScene() { return LoadScene(LeaderBoardSceneName); }
    bool GoToHotWheel() { return LoadScene(HotWheel); }
    bool GoToLeagueAndLeaderBoardScene() { return LoadScene(LeagueAndLeaderBoardSceneName); }
    bool GoToSuperShotScene() { return LoadScene(SuperShotSceneName); }
    bool GoToDailyBonusScene() { return LoadScene(DailyBonusScene); }
    bool GoToKestroJoinScene() { return LoadScene(KestroJoinScene); }
    bool RestartScene() { return LoadScene(GetCurrentSceneName()); }

    /// Into an online match that is known already.
    bool GoToOnlineMatch();
    /// To the search for an online match, which is part of its scene. Everything but the gold mode becomes a
    /// `MULTIPLAYER` match.
    bool GoToPreGameScene();
    /// The same for who has chosen nothing: a classic match of two for the default bet.
    bool GoToDefaultMatch();

private:
    bool LoadScene(const std::string& scene);
    bool GoToSceneAsync(const std::string& scene, bool showLoading = true);

    bool isLoading = false;    ///< a scene waits for the overlay to be seen
    bool hidesOverlay = false; ///< the next scene does
};

/// The way through the scenes of the running game.
inline SceneManager& sceneManager() { return app().the<SceneManager>(); }
