#pragma once

#include "online/turns/AimFollower.h"
#include "online/turns/TurnHandover.h"
#include "rules/TurnRecord.h"

class GameManager;

/// Where an online match sends what happens at this device.
class TurnPost {
public:
    virtual ~TurnPost() = default;
    virtual void post(const TurnAction::SendAim& aim) = 0;
    virtual void post(const TurnAction::SendShot& shot) = 0;
    virtual void post(const TurnAction::SendSkip& skip) = 0;
    /// `next` is the seat that the rules give the turn, -1 when they say that the match is over.
    virtual void post(const TurnAction::SendBoard& board, TokensFinalPosition record, int next) = 0;
};

/// The online half of a match: does on its board what `TurnHandover` says, and tells it what happens there.
class OnlineTurns : public Object {
public:
    OnlineTurns(Object& link, GameManager& match, TurnPost& post);

    // --- From the server

    void boardCame(const TokensFinalPosition& record) { act(handover.boardCame(record)); }
    void moveCame(const MoveResponse& move) { act(handover.moveCame(move)); }

    // --- From the striker of the player at this device

    void aims(double powerScale, double thrust, double yaw);
    void shoots(double powerScale, double thrust, double yaw);
    /// Anybody's shot has come to rest.
    void shotSettled();
    bool isOwnTurn() const { return handover.isOwnTurn(); }

    const std::optional<TokensFinalPosition>& turn() const { return handover.turn(); }
    /// No shot is under way, and no record waits.
    bool isQuiet() const { return !handover.awaitsRest() && isResting(); }

private:
    struct Doing;

    void frame() override;
    void paused(bool on) override;

    void act(const TurnActions& actions);
    bool isResting() const;
    /// False for one that can't be read; nothing has changed then.
    bool layOut(const TokensFinalPosition& record);
    void giveTurn(const TokensFinalPosition& record);
    void runClock();
    void stopClock();
    TokensFinalPosition boardNow() const;
    MoveResponse ownAim(double powerScale, double thrust, double yaw) const;

    GameManager& match;
    TurnPost& post;
    TurnHandover handover;
    AimFollower follower{*this};
    /// Tokens that take no part in this match.
    Tokens::Board away;
};
