#pragma once

#include "AutomaticPlayer.h"
#include "platform/Object.h"
#include "platform/TextMap.h"
#include "server/numbers/AutomaticData.h"
#include "server/numbers/ServerData.h"

#include <list>
#include <memory>

struct MatchKind;

/// Starts automatic (computer-controlled) players if the game runs a server of its own (`ServerInGame`),
/// where no other people play. They join when the player waits for a match, or challenges one of them. Each
/// plays one match, and rematches if asked. If the game is closed during a match, its automatic players
/// rejoin the match at the next start.
class AutomaticPlayers : public Object {
public:
    AutomaticPlayers();
    ~AutomaticPlayers() override;

private:
    using Roster = AutomaticData;
    struct LobbyState;
    struct Guest;

    void started() override;
    void frame() override;
    void paused(bool on) override;

    void requestLobbyState();
    /// Returns how many automatic players are already about to join a match of this kind.
    int joiningCount(const MatchKind& kind) const;
    void invite(const LobbyState& lobby, const MatchKind& kind, int count);
    /// Starts an automatic player. It gets enough coins to pay `fee`.
    void startPlayer(const Roster::Player& profile, const AutomaticPlayer::WantedMatch& wantedMatch,
                     int64_t fee);
    void resumeMatches(const Roster& roster);
    void rememberGuests();
    bool isRunning(const std::string& name) const;

    std::string secret;
    /// Caches the device id of each automatic player, by the player's name.
    std::shared_ptr<TextMap<std::string>> deviceIds = std::make_shared<TextMap<std::string>>();
    std::shared_ptr<LobbyState> pendingLobby;
    std::list<Guest> guests;
    bool hasResumedMatches = false;
    /// How many seconds a player waits alone before the next automatic player joins.
    double joinDelay = 3;
};
