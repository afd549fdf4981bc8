#pragma once

#include "platform/Record.h"

/// Where push messages reach a player, as the server keeps it.
struct TokenDocument {
    std::string t;

    template <class Me> static inline const Field<Me> fields[] = {{"t", &Me::t}};
};
