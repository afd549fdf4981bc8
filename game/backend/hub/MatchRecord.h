#pragma once

#include "backend/cloud/Snapshot.h"
#include "platform/Reply.h"

#include <optional>
#include <string>

class DatabaseReference;
struct PlayerStatus;

// The record by which the server tells the player which match he is in.

DatabaseReference psNode();
void getPsNodeData(Reply<Snapshot> done);
/// Answers when it is removed or can't be; offline that may never be. With a match's id only as long as it
/// tells of that one: another device may have begun the next.
void deletePsNode(Reply<> done = {}, const std::string& match = "");
void ReConnectToOldGame(const PlayerStatus& ps);
void showGameOverPopup(const std::optional<PlayerStatus>& ps);

/// The role of who shows the result of a match that ended without the player, when its turn has come.
class AwayResults {
public:
    virtual ~AwayResults() = default;
    /// Terms, and the prize as it is to be shown.
    virtual void queue(const std::string& title, const std::string& message, const std::string& button,
                       const std::string& prize) = 0;
};
