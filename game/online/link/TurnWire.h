#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "online/turns/OnlineTurns.h"

/// Carries the turns of a match to and from its node, in the records of its protocol.
///
///     protocol 1     aim and shot on Z, the board or a skip on R; the server answers with T
///     protocol 0     aim on sp, the shot on M, and the shooter writes T itself; the server answers a skip
class TurnWire : public Object, public TurnPost {
public:
    TurnWire(Object& link, DatabaseReference match, int protocol);

    void listen(OnlineTurns& turns);
    void stop();

    void post(const TurnAction::SendAim& aim) override;
    void post(const TurnAction::SendShot& shot) override;
    void post(const TurnAction::SendSkip& skip) override;
    void post(const TurnAction::SendBoard& board, TokensFinalPosition record, int next) override;

    /// A board is on its way (true), and has arrived (false).
    Event<bool> onSending;
    /// A turn that ran out was told (true), and the match has gone on (false).
    Event<bool> onSkipping;

private:
    void oldMoveCame(OnlineTurns& turns, MoveResponse fired);

    const DatabaseReference match;
    const int protocol;
    Listening boards, moves, aims;
    /// Protocol 0: the last aim, which a shot follows.
    PlayerStriker lastAim;
};
