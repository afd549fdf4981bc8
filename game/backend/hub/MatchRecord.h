#pragma once

#include "backend/cloud/Snapshot.h"
#include "platform/Reply.h"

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
void showGameOverPopup(const std::optional<PlayerStatus>& status);

/// Interface that shows the result of a match that ended while the player was away.
class AwayResults {
public:
    virtual ~AwayResults() = default;
    /// Queues a result. `title`, `message` and `button` are keys of translated texts; `prize` is shown
    /// unchanged.
    virtual void queue(const std::string& title, const std::string& message, const std::string& button,
                       const std::string& prize) = 0;
};
