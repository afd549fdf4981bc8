#pragma once

#include "platform/Record.h"

/// The players' reactions to one call attempt, by seat.
struct VoiceChatCalling {
    enum Reaction { NoReaction, InCall, Declined };
    int player1 = 0;
    int player2 = 0;
    int player3 = 0;
    int player4 = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"i", &Me::player1}, {"j", &Me::player2}, {"k", &Me::player3}, {"l", &Me::player4}};
};

/// The call attempts of a match.
struct VoiceChatInnerPojo {
    int attemptCount = 0;                ///< number of the latest attempt, counted from 1
    TextMap<VoiceChatCalling> reactions; ///< the attempts; the keys are "r" and the number of the attempt

    template <class Me>
    static inline const Field<Me> fields[] = {{"a", &Me::attemptCount}, {"r", &Me::reactions}};
};

/// The voice call of a match. `state1` to `state4` are the voice states of the seats "i" to "l". State 4:
/// ready; state 3: voice chat is off or not permitted; state 0: the app can't make voice calls.
struct VoiceChatPojo {
    int state1 = 0;
    int state2 = 0;
    int state3 = 0;
    int state4 = 0;
    int s = 0;
    int r = 0;
    std::optional<VoiceChatInnerPojo> calls;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"v1", &Me::state1}, {"v2", &Me::state2}, {"v3", &Me::state3}, {"v4", &Me::state4},
        {"s", &Me::s},       {"r", &Me::r},       {"v", &Me::calls},
    };
};
