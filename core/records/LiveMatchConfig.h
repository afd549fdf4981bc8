#pragma once

#include "platform/Record.h"

/// A variant of online matches: whether it is offered, and when.
struct LiveMatchConfig {
    bool Active = false; ///< it is offered at all
    bool Live = false;   ///< at any time
    /// When it opens and closes: times of day in UTC, "11:30:00", with commas between them.
    std::string StartNew, EndNew;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"Active", &Me::Active}, {"Live", &Me::Live}, {"StartNew", &Me::StartNew}, {"EndNew", &Me::EndNew}};
};
