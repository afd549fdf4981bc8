#pragma once

#include "platform/Record.h"

/// The players' reactions to one call attempt, by seat. 1: in the call, 2: declined, 0: no reaction.
struct VoiceChatCalling {
    int i = 0;
    int j = 0;
    int k = 0;
    int l = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"i", &Me::i}, {"j", &Me::j}, {"k", &Me::k}, {"l", &Me::l}};
};

/// The call attempts of a match.
struct VoiceChatInnerPojo {
    int a = 0;                   ///< number of the latest attempt, counted from 1
    TextMap<VoiceChatCalling> r; ///< the attempts; the keys are "r" and the number of the attempt

    template <class Me> static inline const Field<Me> fields[] = {{"a", &Me::a}, {"r", &Me::r}};
};

/// The voice call of a match. `v1` to `v4` are the voice states of the seats "i" to "l". State 4: ready;
/// state 3: voice chat is off or not permitted; state 0: the app can't make voice calls.
struct VoiceChatPojo {
    int v1 = 0;
    int v2 = 0;
    int v3 = 0;
    int v4 = 0;
    int s = 0;
    int r = 0;
    std::optional<VoiceChatInnerPojo> v;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"v1", &Me::v1}, {"v2", &Me::v2}, {"v3", &Me::v3}, {"v4", &Me::v4},
        {"s", &Me::s},   {"r", &Me::r},   {"v", &Me::v},
    };
};
