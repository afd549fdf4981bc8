#pragma once

#include "match/roles.h"
#include "online/link/MatchNote.h"
#include "online/link/SideChannels.h"
#include "platform/Reply.h"
#include "records/PlayerStatus.h"
#include "records/WinnerNode.h"

class GameManager;
struct Users_Node;

/// The way of one online match to its server: it joins the match, follows it, and leaves it. One lives in the
/// match's scene, from the moment the match is known until the scene ends, and others reach it by
/// `find<RealTimeMultiplayer>()`.
class RealTimeMultiplayer : public Object, public MatchLink {
public:
    RealTimeMultiplayer();
    ~RealTimeMultiplayer() override;

    // --- The way in

    /// Goes to the match of the stored player status; does nothing without one.
    void Connect();
    /// Plays the match on this board. To be called when `onOpponnetJoined` tells at the latest.
    void playOn(GameManager& match);

    /// What the server says of the match.
    enum State { Unknown, Joining = 1, Started = 2, Failed = 3, Finished = 4, Absent = 5 };
    State state = Unknown;
    /// It began in this scene: its entry fees are yet to be shown.
    bool isNewMatch = false;
    /// Somebody hasn't come, and there is no match. Without a handler the player is told, and goes home.
    std::function<void()> lookAgain;
    /// How he is told. Of four it may be his own partner who hasn't come.
    static const char* absenceTerm();
    /// It has started, or is found finished: time for the board and its HUD.
    Signal<> onOpponnetJoined;
    /// An opponent hasn't come for 20 seconds (true), or all are there (false).
    Event<bool> onOpponentMissing;
    /// The player goes on waiting. If nobody comes, it is told again in 20 seconds.
    void waitForOpponent();

    // --- The way out

    enum class Leaving {
        Left,
        Starts, ///< too late: all are there, and the match begins
        Failed,
    };
    void LeaveBeforeStart(Reply<Leaving> done);
    /// Gives a running match up.
    void GameLeft();
    /// Forgets the match on this device, without a word to the server.
    void UserLeftGame();

    // --- For the HUD

    /// Hearts that the own seat has lost, in a match of four; 0 in one of two.
    int getLive() const;
    /// The line to the match's database went down, or is back.
    Event<bool> onConnection;
    /// Who plays is known: `localStorage().node_U`.
    Event<const Users_Node&> onUsers;
    /// Hearts were lost or given back, or somebody has left: `localStorage().node_P`.
    Event<> onPlayers;
    /// The match is decided; with the private kind of the match, which the result wants to know.
    Event<const WinnerNode&, int> onWinner;

    SideChannels sideChannels{*this};
    MatchNote& matchMakeToastText;

    // --- For the board: MatchLink

    bool isConnected() const override;
    bool isOwnTurn() const override;
    double turnAge() const override;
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
    void stateChanged(int now);
    void sendjoinRequest();
    void addMatchListeners();
    void fetchUsers();
    void add_Node_W_Listeners();
    void connectionChanged(bool isUp);
    void watch(const char* what, bool isAwaited, int seconds);
    void watchNothing();
    void giveUp(const std::string& why);
    void GoToHome();
    void forgetTurns();

    std::unique_ptr<Match> match;
    Listening connection;
    std::optional<bool> isOnline; ///< nothing before anybody has said
};
