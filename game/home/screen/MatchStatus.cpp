#include "home/screen/MatchStatus.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/MatchRecord.h"
#include "records/PlayerStatus.h"
#include "shared/Constants.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/LocalStorage.h"
#include "shell/waiting/Ask.h"
#include "store/assets/AssetsManager.h"

MatchStatus::MatchStatus(Object& home) : Object(home) {
    Prefs::IsPrivateModeJoined = false; // may still be true if the app was closed in a private room
    // Reads the player's match status on the server.
    connection = cloud().session.whenConnected(this, [this] {
        getPsNodeData({this, [this](Snapshot value) { handleStatus(value); }});
    });
}

/// Returns the player to a running match, or shows the result of a match that ended while they were away.
void MatchStatus::handleStatus(const Snapshot& value) {
    if (!value.exists()) return;
    auto status = readRecord<PlayerStatus>(value.value());
    if (!status || status->matchId.empty()) return;
    // An id such as "-1" is only a placeholder. The record then contains no match, and is deleted.
    if (!status->hasMatch()) return deletePsNode(/*done=*/{}, status->matchId);
    constexpr int Running = 0, Over = 4; // values of `matchState`
    if (status->matchState == Over) return showGameOverPopup(status);
    if (status->matchState != Running) return;

    localStorage().setPsNodeData(recordText(*status));
    // A match needs the catalogue of boards and strikers. The match might have ended while the catalogue was
    // loading, so `rejoin` reads the stored match status again.
    auto rejoin = [] {
        if (auto running = readRecordText<PlayerStatus>(localStorage().getPsNodeData()))
            ReConnectToOldGame(*running);
    };
    if (!assetsManager().isLoaded())
        return assetsManager().GetAssetStoreData(ask<>(this, {Constants::LOGIN_TIMEOUT_DURATION}, rejoin));
    rejoin();
}
