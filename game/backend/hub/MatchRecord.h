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
/// Deletes the record of the player's match. `done` is called when the record is deleted or deleting it has
/// failed. While the app is offline, `done` isn't called. If `match` isn't empty, the record is deleted only
/// if it is about that match, because another device might have started the next one.
void deletePsNode(Reply<> done = {}, const std::string& match = "");
void ReConnectToOldGame(const PlayerStatus& ps);
void showGameOverPopup(const std::optional<PlayerStatus>& ps);

/// Interface to show the result of a match that ended without the player.
class AwayResults {
public:
    virtual ~AwayResults() = default;
    /// Queues a result. `title`, `message` and `button` are keys of translated texts; `prize` is shown
    /// unchanged.
    virtual void queue(const std::string& title, const std::string& message, const std::string& button,
                       const std::string& prize) = 0;
};
