#pragma once

#include "records/VoiceChatPojo.h"

/// Where the devices of a match agree on its calls: under its users record.
struct VoiceNode {
    int v1 = 0, v2 = 0, v3 = 0, v4 = 0; ///< how ready the players "i" to "l" are
    VoiceChatInnerPojo v;               ///< the calls between two players
    VoiceChatInnerPojo vA, vB;          ///< of four, those of each team
    TextMap<int> nr;                    ///< by seat key: how often he was rung for
    int tA = 0, tB = 0;                 ///< 1 while that team talks

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"v1", &Me::v1}, {"v2", &Me::v2}, {"v3", &Me::v3}, {"v4", &Me::v4}, {"v", &Me::v},
        {"vA", &Me::vA}, {"vB", &Me::vB}, {"nr", &Me::nr}, {"tA", &Me::tA}, {"tB", &Me::tB},
    };
};

/// What a player has to know of the call with his partner.
enum class CallState {
    NONE = 0,                         ///< nothing new
    SHOW_DEFAULT_UI = 2,              ///< he can be called
    OPPONET_NOT_READY = 4,            ///< his game has no voice
    OPPONET_SILENT_CALLING = 5,       ///< he has called
    OPPONET_ACCEPTED_CALL = 6,        ///< both are in the latest call: time to join it
    OPPONET_PERMISSION_NOT_GIVEN = 8, ///< he can only be rung for
    OPPONET_RING_RECIVED = 9,         ///< he has rung
};

/// One player's part in the agreement: it is told what the node holds, and says what that means for him. It
/// writes nothing, waits for nothing and knows no clock.
class CallSignals {
public:
    /// The player's number, 0 for "i". Two play against each other, of four the even ones together and the
    /// odd ones. `mostCalls`: from that call on none is answered.
    CallSignals(int player, bool fourSeats, int mostCalls);

    const int player, other;
    const std::string own, partner; ///< their seat keys
    const std::string team;         ///< "A" or "B"; empty for two
    /// Where their calls lie, "v" with the team.
    const std::string calls;

    /// Each call and each ring is told once; else what the player can do, when that has changed.
    CallState hear(const VoiceNode& node);
    /// Nobody has listened for a while: what is there by then is over.
    void listenAnew() { offer = CallState::NONE; }

    /// Of both, as last heard.
    int ownStatus = 0, opponentStatus = 0;
    /// The calls so far, and the rings for the partner.
    VoiceChatInnerPojo attempts;
    int ringsSent = 0;
    /// He has called, and waits for an answer or has given up.
    bool isCalled() const { return stateOf(attempts) == CallState::OPPONET_SILENT_CALLING; }
    bool othersTalk = false;

private:
    CallState stateOf(const VoiceChatInnerPojo& calls) const;
    /// Grows with each call, and when that is answered.
    int rank(const VoiceChatInnerPojo& calls) const { return 10 * calls.a + int(stateOf(calls)); }

    const int mostCalls;
    int told = 0, ringsHeard = 0;
    CallState offer = CallState::NONE;
};
