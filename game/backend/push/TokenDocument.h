#pragma once

#include "platform/Record.h"

/// A player's push token, as the server stores it.
struct TokenDocument {
    std::string token;

    template <class Me> static inline const Field<Me> fields[] = {{"t", &Me::token}};
};
