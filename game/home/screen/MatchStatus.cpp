#include "home/screen/MatchStatus.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/MatchRecord.h"
#include "home/startup/StartRoutes.h"
#include "shared/Constants.h"
#include "shared/session/LocalStorage.h"
#include "shell/SceneManager.h"
#include "shell/waiting/Ask.h"
#include "store/assets/AssetsManager.h"

void MatchStatus::started() {
    connection = cloud().session.whenConnected(this, [this] { check(); });
}

/// Reads the player's match status on the server. Without a connection, the next one does this.
void MatchStatus::check() {
    if (!cloud().session.isConnected() || hub().getCurrentUserId().empty()) return;
    getPsNodeData({this, [this](Snapshot value) { handleStatus(value); }});
}

void MatchStatus::handleStatus(const Snapshot& value) {
    using StartRoutes::Match;
    auto status = value.as<PlayerStatus>();
    // The scene of online matches follows the record itself. A record without an id belongs to a search that
    // another device has started.
    if (!status || status->matchId.empty() || SceneManager::isAtOnlineMatch()) return;
    auto match = StartRoutes::matchStateOf(status);
    if (match == Match::Stale) return deletePsNode({}, status->matchId);
    bool isAtHome = SceneManager::GetCurrentSceneName() == SceneManager::maineMenuSceneName2;
    if (match == Match::Ended && isAtHome) return showGameOverPopup(status);
    // Another device may be playing the match. So the player is only taken away from what they are doing if
    // this device has played it.
    bool isOwnMatch = localStorage().getLastGameId() == status->matchId;
    if (match != Match::Running || !(isAtHome || isOwnMatch)) return;

    localStorage().setPsNodeData(recordText(*status));
    auto openMatch = [this] { mustReturn = true; }; // `frame` opens it when no scene is being loaded
    // A match needs the catalogue of boards and strikers. After the time limit, it opens without them.
    if (assetsManager().isLoaded()) return openMatch();
    assetsManager().GetAssetStoreData(ask<>(this, {Constants::LOGIN_TIMEOUT_DURATION}, openMatch));
}

/// Returns to the match as soon as no other scene is being loaded. `StartUp` leaves its scene by itself.
void MatchStatus::frame() {
    auto& scene = SceneManager::GetCurrentSceneName();
    bool isStarting = scene.empty() || scene == SceneManager::splashSceneName;
    if (!mustReturn || isStarting || sceneManager().isLeaving()) return;
    mustReturn = false;
    // The match may have ended meanwhile, and its record may have been deleted.
    auto running = localStorage().runningMatch();
    if (running && !SceneManager::isAtOnlineMatch()) ReConnectToOldGame(*running);
}
