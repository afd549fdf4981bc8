#pragma once

#include "match/roles.h"
#include "online/link/MatchNote.h"
#include "online/link/SideChannels.h"
#include "platform/Reply.h"
#include "records/DbSchema.h"
#include "records/PlayerStatus.h"
#include "records/WinnerNode.h"

class GameManager;
struct Users_Node;

/// Connects one online match with its server: joins the match, follows its records, and leaves it. It is
/// created in the match's scene when the match is known, and destroyed with the scene. Other objects reach it
/// with `find<RealTimeMultiplayer>()`.
class RealTimeMultiplayer : public Object, public MatchLink {
public:
    RealTimeMultiplayer();
    ~RealTimeMultiplayer() override;

    // --- Joining

    /// Joins the match that the stored player status names. Does nothing if no status is stored.
    void Connect();
    /// Sets the board on which the match is played. Call this in the handler of `onOpponnetJoined`.
    void setBoard(GameManager& board);

    /// The state of the match on the server.
    using enum DbSchema::Match::State;
    DbSchema::Match::State state = Unknown;
    /// False if the player has returned to a match that was already running.
    bool isNewMatch = false;
    /// True if the server has accepted that the local player joins. Otherwise, a match may have been
    /// cancelled because of them.
    bool hasJoined = false;
    /// Searches for new opponents after a player didn't join. If not set, the local player gets a message and
    /// returns to the home screen.
    std::function<void()> searchAgain;
    /// Returns the message for a player whose match was cancelled because somebody didn't join. In a match of
    /// four, the missing player may be their own team partner.
    static const char* missingPlayerTerm();
    /// Emitted when the match has started, or is already over. The handler creates the board and its HUD.
    Signal<> onOpponnetJoined;
    /// Emitted with true when an opponent hasn't joined for 20 seconds, and with false when all players have
    /// joined.
    Event<bool> onOpponentMissing;
    /// Called when the player decides to wait longer. If nobody joins, `onOpponentMissing` is emitted again
    /// after 20 seconds.
    void waitForOpponent();

    // --- Leaving

    enum class LeaveResult {
        Left,
        Starts, ///< too late to leave: all players have joined, and the match begins
        Failed,
    };
    void LeaveBeforeStart(Reply<LeaveResult> done);
    /// Gives up a running match.
    void GameLeft();
    /// Deletes the match's data on this device, without notifying the server.
    void UserLeftGame();

    // --- For the HUD

    /// Returns how many hearts the local player has lost in a match of four. Always 0 in a match of two.
    int getLive() const;
    /// Emitted with false when the connection to the match's server is lost, and with true when it is
    /// restored.
    Event<bool> onConnection;
    /// Emitted when the data of all players has arrived in `localStorage().node_U`.
    Event<const Users_Node&> onUsers;
    /// Emitted when a player has lost or regained hearts, or has left. `localStorage().node_P` has the new
    /// values.
    Event<> onPlayers;
    /// Emitted when the match is decided. The second argument is 1 if the player came from a private room.
    Event<const WinnerNode&, int> onWinner;

    SideChannels sideChannels{*this};
    MatchNote& matchMakeToastText;

    // --- For the board: MatchLink

    bool isConnected() const override;
    bool isOwnTurn() const override;
    double elapsedTurnTime() const override;
    void sendAim(double powerScale, double thrust, double yaw) override;
    void sendShot(double powerScale, double thrust, double yaw) override;
    void shotSettled() override;
    void addTokenPotted(int count) override { sideChannels.AddTokenPotted(count); }
    void fireXpEvent(const std::string& event, int seat) override;

private:
    struct Match;

    void started() override { Connect(); }
    void frame() override;
    void destroyed() override;

    void matchIsMissing();
    void stateChanged(int newState);
    void sendjoinRequest();
    void addMatchListeners();
    void fetchUsers();
    void add_Node_W_Listeners();
    void connectionChanged(bool isUp);
    void setStuckWarning(const char* name, bool isAwaited, int seconds);
    void cancelStuckWarnings();
    void abortMatch(const std::string& reasonTerm);
    void GoToHome();
    void clearMatchState();

    std::unique_ptr<Match> match;
    Subscription connectionListener;
    std::optional<bool> isOnline; ///< empty until the game has first connected
    bool isLeaving = false;       ///< true while the player withdraws from a match that hasn't begun
};
