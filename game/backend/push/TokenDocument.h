#pragma once

#include "platform/Record.h"

/// A player's push token, as the server stores it.
struct TokenDocument {
    static constexpr const char* Collection = "T"; ///< the server's collection of these documents

    std::string token;

    template <class Me> static inline const Field<Me> fields[] = {{"t", &Me::token}};
};
