#pragma once

#include <string>
#include <string_view>

/// Translation keys of texts that C++ code shows in several places.
struct LanguageTerms {
#define TERM(name, key) static constexpr const char* name = key;
#define PARAMETER(name) static constexpr const char* name = #name;
#include "shell/language/LanguageTerms.inc"
#undef TERM
#undef PARAMETER

    /// Returns the translation key for a quick-chat message. Players send these messages in English, and each
    /// player sees them in their own language. Returns the key of "PLAY FAST." for an unknown message.
    static const char* getChatTerm(std::string_view message);
    /// Returns the English text of a quick-chat message by its number, from 1 to 18.
    static std::string getChatMessage(int number);
};
