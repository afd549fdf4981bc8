#include "shell/language/LanguageHandler.h"

#include "platform/Characters.h"
#include "shell/language/Devanagari.h"

#include <utility>

namespace {

using namespace Devanagari;
constexpr char32_t Removed = 0;

/// Returns the character that replaces a Hindi letter and the nukta (a dot below the letter) that follows it.
/// Returns `Removed` if there is no such character.
char32_t withNukta(char32_t letter) {
    constexpr std::pair<char32_t, char32_t> pairs[] = {
        {U'\u0901', U'\u0950'}, {U'\u0907', U'\u090C'}, {U'\u0908', U'\u0961'}, {U'\u090B', U'\u0960'},
        {U'\u093F', U'\u0962'}, {U'\u0940', U'\u0963'}, {U'\u0943', U'\u0944'}, {U'\u0964', U'\u093D'},
    };
    for (auto [plain, combined] : pairs)
        if (plain == letter) return combined;
    return Removed;
}

} // namespace

std::string LanguageHandler::Fix_Hindi(std::string_view text) {
    auto letters = toCharacters(text);
    const std::u32string separators{U' ', U'\t', U'\n', U'\r', U'\u00A0', Removed};
    for (size_t i = 0; i < letters.size(); ++i) {
        // The sign "short i" follows its consonant in the text, but is drawn before it. Simple fonts can't
        // reorder the two.
        bool isAfterLetter = i > 0 && separators.find(letters[i - 1]) == separators.npos;
        if (letters[i] == ShortI && isAfterLetter) std::swap(letters[i - 1], letters[i]);
        if (i + 1 == letters.size() || letters[i + 1] != Nukta) continue;
        if (char32_t combined = withNukta(letters[i])) { // `Removed` is 0
            letters[i] = combined;
            letters[++i] = Removed; // the nukta
        }
    }
    std::erase(letters, Removed);
    return toUtf8(letters);
}
