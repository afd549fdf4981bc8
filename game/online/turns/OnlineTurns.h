#pragma once

#include "online/turns/AimFollower.h"
#include "online/turns/TurnHandover.h"
#include "platform/Reply.h"
#include "rules/TurnRecord.h"

class GameManager;

/// Interface that sends the turns of an online match to the server.
class TurnSender {
public:
    virtual ~TurnSender() = default;
    virtual void post(const TurnAction::SendAim& aim) = 0;
    /// `onAnswer` gets false if the server has rejected the shot.
    virtual void post(const TurnAction::SendShot& shot, Reply<bool> onAnswer) = 0;
    virtual void post(const TurnAction::SendSkip& skip) = 0;
    /// `nextSeat` is the seat that shoots next by the rules, or -1 if the match is over.
    virtual void post(const TurnAction::SendBoard& board, TokensFinalPosition record, int nextSeat) = 0;
};

/// Connects the board of an online match with `TurnHandover`: reports to it what happens on the board, and
/// carries out the actions that it returns.
class OnlineTurns : public Object {
public:
    OnlineTurns(Object& link, GameManager& match, TurnSender& sender);

    // --- From the server

    void receiveBoard(const TokensFinalPosition& record) { execute(handover.receiveBoard(record)); }
    void receiveMove(const MoveResponse& move) { execute(handover.receiveMove(move)); }

    // --- From the local player's striker

    void updateAim(double powerScale, double thrust, double yaw);
    void fireShot(double powerScale, double thrust, double yaw);
    /// Called when a shot has come to rest, whichever player made it.
    void shotSettled();
    bool isOwnTurn() const { return handover.isOwnTurn(); }

    const std::optional<TokensFinalPosition>& turn() const { return handover.turn(); }
    /// Returns whether nothing moves on the board and no board record waits to be applied.
    bool isQuiet() const { return !handover.hasNextTurn() && isResting(); }

private:
    struct ActionHandler;

    void frame() override;
    void paused(bool on) override;

    void execute(const TurnActions& actions);
    bool isResting() const;
    /// Places the tokens as in the record. Returns false and changes nothing if the record is invalid.
    bool applyBoard(const TokensFinalPosition& record);
    void startTurn(const TokensFinalPosition& record);
    void startTimer();
    void stopTimer();
    TokensFinalPosition currentBoard() const;
    MoveResponse ownAim(double powerScale, double thrust, double yaw) const;

    GameManager& match;
    TurnSender& sender;
    TurnHandover handover;
    AimFollower aimFollower{*this};
    /// Tokens that aren't used in this match.
    Tokens::Board unusedTokens;
    /// When the turn's time is up, and when this device then asks the server to skip the turn. Both are in
    /// the app's real time, which adverts and payment pages don't stop.
    double turnEndsAt = 0;
    std::optional<double> skipAt;
};
