#pragma once

#include <string>
#include <string_view>

/// Keys of the texts that code puts on screen in many places.
struct LanguageTerms {
#define TERM(name, key) static constexpr const char* name = key;
#define PARAMETER(name) static constexpr const char* name = #name;
#include "shell/language/LanguageTerms.inc"
#undef TERM
#undef PARAMETER

    /// Players send each other quick-chat messages in fixed English; each sees the term in their own
    /// language. "PLAY FAST." for a message that isn't one of them.
    static const char* getChatTerm(std::string_view message);
    /// The message of a number from 1 to 18, in English.
    static std::string getChatMessage(int number);
};
