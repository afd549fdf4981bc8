#pragma once

#include "platform/Record.h"

/// Settings of a variant of online matches: whether it is offered, and when.
struct LiveMatchConfig {
    bool Active = false; ///< whether the variant is offered at all
    bool Live = false;   ///< whether the variant is open at any time
    /// Opening and closing times of the variant: times of day in UTC, such as "11:30:00", separated by
    /// commas.
    std::string StartNew, EndNew;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"Active", &Me::Active}, {"Live", &Me::Live}, {"StartNew", &Me::StartNew}, {"EndNew", &Me::EndNew}};
};
