#pragma once

#include "platform/App.h"
#include "platform/Scenes.h"
#include "shared/session/ChosenMatch.h"

#include <string>

struct PlayerStatus;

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

    /// Where a match is played.
    static const char* sceneOf(const ChosenMatch& match);
    /// What such a scene asks before it opens: whether the match of the running game is one for it.
    static std::function<bool()> fits(const char* scene) {
        return [scene] { return sceneOf(chosenMatch()) == std::string_view(scene); };
    }
    static const std::string& GetCurrentSceneName() { return app().scenes().active(); }

    /// Another scene is on its way.
    bool isLeaving() const { return isLoading || !app().scenes().next().empty(); }

    /// The player is in the scene of online matches, or on his way there.
    static bool isAtOnlineMatch();

    /// The scene that the exit scene goes back to; whoever opens that one sets it.
    std::string Prev_Scene;

    // --- Into a match

    /// The one way to begin a match. It opens the scene that plays it, and that is the search or the lobby
    /// for an online one. Where it can't be opened now, the match of the running game stays what it was.
    bool begin(ChosenMatch match);
    /// Back into an online match that runs already.
    bool rejoin(const PlayerStatus& running);
    /// To the cities, where the player chooses the bet of an online match that is chosen otherwise.
    bool GoToBetScene(ChosenMatch match);
    /// That match, for the bet rooms.
    ChosenMatch matchToBetOn;

    // --- Behind the loading overlay

    bool GoToMainMenu() { return GoToSceneAsync(maineMenuSceneName2); }
    bool GoToLevel() { return GoToSceneAsync(levelSceneName); }
    /// Any scene. The overlay shows only when the player comes from the login.
    bool LoadSceneMain(const std::string& scene);

    // --- Directly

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

    bool isLoading = false;    ///< a scene waits for the overlay to be seen
    bool hidesOverlay = false; ///< the next scene does
};

/// The way through the scenes of the running game.
inline SceneManager& sceneManager() { return app().the<SceneManager>(); }
