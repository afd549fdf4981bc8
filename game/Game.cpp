#include "Game.h"

#include "AutomaticPlayers.h"
#include "ServerInGame.h"
#include "platform/App.h"
#include "platform/Scenes.h"
#include "shell/MatchOfScene.h"

/// Calls the function that a feature defines in its install.cpp.
#define FEATURE(install)                                                                                     \
    void install(App&);                                                                                      \
    install(app)

// Lists all features, in any order. Where an order matters, such as for the icons on the home screen,
// `shared/Ranks.h` defines it.
void installGame(App& app) {
    App::Enter in(app);
    FEATURE(installAds);
    FEATURE(installAim);
    FEATURE(installAnalytics);
    FEATURE(installAssets);
    FEATURE(installBets);
    FEATURE(installBoard);
    FEATURE(installCard);
    FEATURE(installCatalogue);
    FEATURE(installChallenges);
    FEATURE(installChests);
    FEATURE(installClaims);
    FEATURE(installCloud);
    FEATURE(installComputer);
    FEATURE(installConfig);
    FEATURE(installCounter);
    FEATURE(installDeals);
    FEATURE(installDeveloper);
    FEATURE(installExit);
    FEATURE(installFeedback);
    FEATURE(installFloating);
    FEATURE(installFriendLists);
    FEATURE(installFriendsPage);
    FEATURE(installFriendsRooms);
    FEATURE(installHome);
    FEATURE(installHotWheel);
    FEATURE(installHours);
    FEATURE(installHub);
    FEATURE(installHud);
    FEATURE(installInternet);
    FEATURE(installLeagues);
    FEATURE(installLevelUp);
    FEATURE(installLinks);
    FEATURE(installLiveCall);
    FEATURE(installLobby);
    FEATURE(installLogin);
    FEATURE(installLogs);
    FEATURE(installLooks);
    FEATURE(installMap);
    FEATURE(installNotices);
    FEATURE(installNotifications);
    FEATURE(installOffers);
    FEATURE(installOnlineResult);
    FEATURE(installPage);
    FEATURE(installPartner);
    FEATURE(installPictures);
    FEATURE(installPiggy);
    FEATURE(installPlay);
    FEATURE(installPopups);
    FEATURE(installProfile);
    FEATURE(installPurchases);
    FEATURE(installPush);
    FEATURE(installQueue);
    FEATURE(installRating);
    FEATURE(installRequests);
    FEATURE(installResult);
    FEATURE(installSales);
    FEATURE(installSearch);
    FEATURE(installSettings);
    FEATURE(installShop);
    FEATURE(installSocial);
    FEATURE(installSound);
    FEATURE(installSpins);
    FEATURE(installStartUp);
    FEATURE(installTasks);
    FEATURE(installTimeline);
    FEATURE(installToasts);
    FEATURE(installTournaments);
    FEATURE(installTrickShots);
    FEATURE(installTutorial);
    FEATURE(installVoice);
    FEATURE(installWaiting);
    FEATURE(installWeek);
    FEATURE(installWhatsNew);
    FEATURE(installWheel);
}

void installServer(App& app, const std::string& data, bool waitsForStorage, const std::string& records) {
    App::Enter in(app);
    bool isInDataFolder = records.empty() && !app.dataFolder().empty();
    app.make<ServerInGame>(data, waitsForStorage, isInDataFolder ? app.dataFolder() + "/server" : records);
}

void inviteAutomaticPlayers(App& app) {
    App::Enter in(app);
    app.make<AutomaticPlayers>();
}

void startGame(App& app, const std::string& scene) {
    App::Enter in(app);
    // A developer can start the game in any scene. The scene of a match opens only if the current match is of
    // the right kind, so set such a match first.
    if (auto match = matchOfScene(scene, chosenMatch()); match != chosenMatch()) setCurrentMatch(match);
    auto first = scene.empty() ? SceneManager::splashSceneName : scene;
    bool isOpening = app.scenes().load(first);
    if (!isOpening) throw std::runtime_error(app.scenes().refusal(first)); // the reason as a text
}
