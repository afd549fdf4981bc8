#pragma once

#include "backend/cloud/Snapshot.h"
#include "platform/Reply.h"

#include <functional>
#include <optional>
#include <string>

class DatabaseReference;
struct PlayerStatus;

// The record in which the server stores the player's current match.

DatabaseReference psNode();
void getPsNodeData(Reply<Snapshot> done);
/// Deletes the record of the player's current match. If `matchId` is set and the current match has another
/// id, nothing is deleted. `done` isn't called while the app is offline.
void deletePsNode(Reply<> done = {}, const std::string& matchId = "");
void ReConnectToOldGame(const PlayerStatus& status);
/// Shows the player the result of a match that ended while they were away. The server keeps the result until
/// the player sees it.
void showGameOverPopup(const std::optional<PlayerStatus>& status);
/// Must be called when the player sees the result of an online match. Deletes the server's record of the
/// match. If the match `countsForTournaments`, also reports the result to the partner company.
void markResultSeen(const std::string& matchId, bool hasWon, bool countsForTournaments);

/// Interface that shows the result of a match that ended while the player was away.
class AwayResults {
public:
    virtual ~AwayResults() = default;
    /// Queues a result. `message` is the key of a translated text, into which `prize` is inserted unchanged.
    /// `onShown` is called when the player sees the result.
    virtual void queue(const std::string& message, const std::string& prize,
                       std::function<void()> onShown) = 0;
};
