#pragma once

#include "records/VoiceChatPojo.h"

/// The record with which the devices of a match arrange voice calls. It is part of the match's record of its
/// users.
struct VoiceNode {
    int v1 = 0, v2 = 0, v3 = 0, v4 = 0; ///< whether the players "i" to "l" are ready for calls
    VoiceChatInnerPojo v;               ///< the calls in a match of two players
    VoiceChatInnerPojo vA, vB;          ///< the calls of each team in a match of four
    TextMap<int> nr;                    ///< how often each player was rung, by seat key
    int tA = 0, tB = 0;                 ///< 1 while that team is in a call

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"v1", &Me::v1}, {"v2", &Me::v2}, {"v3", &Me::v3}, {"v4", &Me::v4}, {"v", &Me::v},
        {"vA", &Me::vA}, {"vB", &Me::vB}, {"nr", &Me::nr}, {"tA", &Me::tA}, {"tB", &Me::tB},
    };
};

/// Changes to a voice call that the panel must show to the player.
enum class CallState {
    NONE = 0,                         ///< nothing new
    SHOW_DEFAULT_UI = 2,              ///< the partner can be called
    OPPONET_NOT_READY = 4,            ///< the partner's game has no voice calls
    OPPONET_SILENT_CALLING = 5,       ///< the partner is calling
    OPPONET_ACCEPTED_CALL = 6,        ///< both have accepted the latest call, so the player can join it
    OPPONET_PERMISSION_NOT_GIVEN = 8, ///< the partner has no microphone yet, so the player can only ring
    OPPONET_RING_RECIVED = 9,         ///< the partner has rung
};

/// Interprets the record of voice calls for one player. It only computes: it writes nothing and uses no
/// clock.
class CallSignals {
public:
    /// `player` is the seat number, 0 for "i". In a match of four, the even seats are one team, the odd seats
    /// the other. Calls are counted from 1. Call number `mostCalls` and all later calls are ignored.
    CallSignals(int player, bool fourSeats, int mostCalls);

    const int player, other;
    const std::string own, partner; ///< seat keys of the player and the partner
    const std::string team;         ///< "A" or "B"; empty in a match of two
    /// The field of `VoiceNode` with the calls of this player: "v", "vA" or "vB".
    const std::string calls;

    /// Returns what has changed in a new version of the record: a new call, a new ring, or whether the other
    /// player can be called. Returns `NONE` if nothing has changed for the player.
    CallState receive(const VoiceNode& node);
    /// Call this before listening again after a pause. Calls from the time of the pause are then ignored.
    void ignoreOldCalls() { offer = CallState::NONE; }

    /// Whether both players are ready for calls, as last received.
    int ownStatus = 0, opponentStatus = 0;
    /// The calls in this match so far. `ringsSent` is the number of times that the player has rung because
    /// the other player hadn't allowed voice calls.
    VoiceChatInnerPojo attempts;
    int ringsSent = 0;
    /// Returns whether the other player has called and the local player hasn't accepted. The caller may have
    /// given up since.
    bool isCalled() const { return stateOf(attempts) == CallState::OPPONET_SILENT_CALLING; }
    bool othersTalk = false;

private:
    CallState stateOf(const VoiceChatInnerPojo& calls) const;
    /// A number that grows with each call, and again when the call is accepted.
    int rank(const VoiceChatInnerPojo& calls) const { return 10 * calls.a + int(stateOf(calls)); }

    const int mostCalls;
    int told = 0, ringsHeard = 0;
    CallState offer = CallState::NONE;
};
