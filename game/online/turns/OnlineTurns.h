#pragma once

#include "online/turns/AimFollower.h"
#include "online/turns/TurnHandover.h"
#include "rules/TurnRecord.h"

class GameManager;

/// Interface that sends the turns of an online match to the server.
class TurnPost {
public:
    virtual ~TurnPost() = default;
    virtual void post(const TurnAction::SendAim& aim) = 0;
    virtual void post(const TurnAction::SendShot& shot) = 0;
    virtual void post(const TurnAction::SendSkip& skip) = 0;
    /// `next` is the seat that shoots next by the rules, or -1 if the match is over.
    virtual void post(const TurnAction::SendBoard& board, TokensFinalPosition record, int next) = 0;
};

/// Connects the board of an online match with `TurnHandover`: reports to it what happens on the board, and
/// carries out the actions that it returns.
class OnlineTurns : public Object {
public:
    OnlineTurns(Object& link, GameManager& match, TurnPost& post);

    // --- From the server

    void boardCame(const TokensFinalPosition& record) { act(handover.boardCame(record)); }
    void moveCame(const MoveResponse& move) { act(handover.moveCame(move)); }

    // --- From the local player's striker

    void aims(double powerScale, double thrust, double yaw);
    void shoots(double powerScale, double thrust, double yaw);
    /// Called when a shot has come to rest, whichever player made it.
    void shotSettled();
    bool isOwnTurn() const { return handover.isOwnTurn(); }

    const std::optional<TokensFinalPosition>& turn() const { return handover.turn(); }
    /// Returns whether nothing moves on the board and no board record waits to be applied.
    bool isQuiet() const { return !handover.awaitsRest() && isResting(); }

private:
    struct Doing;

    void frame() override;
    void paused(bool on) override;

    void act(const TurnActions& actions);
    bool isResting() const;
    /// Places the tokens as in the record. Returns false and changes nothing if the record is invalid.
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
    /// Tokens that aren't used in this match.
    Tokens::Board away;
};
