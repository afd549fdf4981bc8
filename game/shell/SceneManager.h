#pragma once

#include "platform/App.h"
#include "platform/Scenes.h"
#include "shared/session/ChosenMatch.h"

#include <string>

struct PlayerStatus;

/// Opens the app's scenes. A scene that only one feature opens is defined in that feature, and opened with
/// `LoadSceneMain`.
///
/// The functions that open a scene return false if it can't be opened now, for example because another scene
/// is being loaded.
class SceneManager {
public:
    // --- Names of scenes

    static constexpr const char* splashSceneName = "StartupScene";
    static constexpr const char* exitSceneName = "ExitScene";
    /// The names of all home scenes contain this text.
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

    /// Returns the name of the scene that plays a match.
    static const char* sceneOf(const ChosenMatch& match);
    /// Returns a condition for `Scenes::add`: the scene can only be opened if it can play the current match.
    static std::function<bool()> playsCurrentMatch(const char* scene) {
        return [scene] { return sceneOf(chosenMatch()) == std::string_view(scene); };
    }
    static const std::string& GetCurrentSceneName() { return app().scenes().active(); }

    /// Returns whether another scene is being loaded.
    bool isLeaving() const { return isLoading || !app().scenes().next().empty(); }

    /// Returns whether the scene of a match is open or being loaded. In this scene, the player may also
    /// search for opponents or see the result.
    static bool isAtMatch();
    /// Returns whether the scene of online matches is open or being loaded.
    static bool isAtOnlineMatch();

    /// The scene to return to if the player decides not to close the app. Must be set before `GoToExitScene`.
    std::string Prev_Scene;

    // --- Starting a match

    /// Starts a match by opening its scene. All matches must be started with this function. Returns false if
    /// the scene can't be opened now.
    bool startMatch(ChosenMatch match);
    /// Opens an online match that is already running on the server, so that the player can continue it.
    /// Returns false if its scene can't be opened now.
    bool rejoin(const PlayerStatus& status);
    /// Opens the scene with the cities, where the player chooses the bet for the online match `match`.
    bool GoToBetScene(ChosenMatch match);
    /// The match for which the player is choosing a bet in the scene with the cities.
    ChosenMatch matchToBetOn;

    // --- Scenes that open behind the loading overlay

    bool GoToMainMenu() { return GoToSceneAsync(maineMenuSceneName2); }
    bool GoToLevel() { return GoToSceneAsync(levelSceneName); }
    /// Opens any scene. The loading overlay is visible only if the player comes from the login scene.
    bool LoadSceneMain(const std::string& scene);

    // --- Scenes that open without the loading overlay

    bool GoToExitScene() { return LoadScene(exitSceneName); }
    bool GoToEditProfile() { return LoadScene(editProfileSceneName); }
    bool GoToSetting() { return LoadScene(settingSceneName); }
    bool GoToLoginScene() { return LoadScene(loginSceneName); }
    bool GoToDebugScene() { return LoadScene(DebugSceneName); }
    bool GoToLeaderBoardScene() { return LoadScene(LeaderBoardSceneName); }
    bool GoToHotWheel() { return LoadScene(HotWheel); }
    bool GoToLeagueAndLeaderBoardScene() { return LoadScene(LeagueAndLeaderBoardSceneName); }
    bool GoToDailyBonusScene() { return LoadScene(DailyBonusScene); }
    bool GoToKestroJoinScene() { return LoadScene(KestroJoinScene); }
    bool RestartScene() { return LoadScene(GetCurrentSceneName()); }

private:
    bool LoadScene(const std::string& scene);
    bool GoToSceneAsync(const std::string& scene, bool showLoading = true);

    bool isLoading = false;       ///< true until the overlay has been drawn and the scene can be loaded
    bool mustHideOverlay = false; ///< true if the next scene has to hide the overlay
};

inline SceneManager& sceneManager() { return app().singleton<SceneManager>(); }
