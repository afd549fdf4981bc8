#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "online/turns/OnlineTurns.h"

/// Sends and receives the turns of a match as database records. `DbSchema::Match` describes them. Their keys
/// depend on the protocol of the match:
///
///     protocol 1     Z: aim or shot     R: final board, or a skipped turn     T: next board, from the server
///     protocol 0     sp: aim            M: shot                               T: next board, from a device
class TurnTransport : public Object, public TurnSender {
public:
    TurnTransport(Object& link, DatabaseReference match, int protocol);

    void listen(OnlineTurns& turns);
    void stop();

    void post(const TurnAction::SendAim& aim) override;
    void post(const TurnAction::SendShot& shot, Reply<bool> onAnswer) override;
    void post(const TurnAction::SendSkip& skip) override;
    void post(const TurnAction::SendBoard& board, TokensFinalPosition record, int nextSeat) override;

    /// Emitted with true when a board is sent, and with false when the server has answered.
    Event<bool> onSending;
    /// Emitted with true when the server is asked to skip a turn that timed out, and with false when the
    /// match continues.
    Event<bool> onSkipping;

private:
    void receiveOldShot(OnlineTurns& turns, MoveResponse shot);

    const DatabaseReference matchNode;
    const bool isOldProtocol; ///< protocol 0
    Subscription boardListener, moveListener, aimListener;
    /// The last received aim in protocol 0. The record of a shot has no position and thrust, so they are
    /// taken from here.
    PlayerStriker lastAim;
};
