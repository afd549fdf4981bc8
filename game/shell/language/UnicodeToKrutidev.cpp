#include "shell/language/UnicodeToKrutidev.h"

#include "platform/Characters.h"
#include "shell/language/Devanagari.h"

#include <algorithm>
#include <utility>

namespace {

using Letters = std::u32string;

using namespace Devanagari;

constexpr std::pair<char32_t, char32_t> nuktaLetters[] = {
    {U'\u0915', U'\u0958'}, {U'\u0916', U'\u0959'}, {U'\u0917', U'\u095A'}, {U'\u091C', U'\u095B'},
    {U'\u0921', U'\u095C'}, {U'\u0922', U'\u095D'}, {U'\u0928', U'\u0929'}, {U'\u092B', U'\u095E'},
    {U'\u092F', U'\u095F'}, {U'\u0930', U'\u0931'},
};

// Each text and its replacement, applied in this order. Groups of letters must come before single letters. A
// pair must not replace characters that an earlier pair has inserted.
constexpr std::pair<std::u32string_view, std::u32string_view> replacements[] = {
    // clang-format off
    {U"‘", U"^"}, {U"’", U"*"}, {U"“", U"Þ"}, {U"”", U"ß"},
    {U"(", U"¼"}, {U")", U"½"}, {U"{", U"¿"}, {U"}", U"À"},
    {U"=", U"¾"}, {U"।", U"A"}, {U"?", U"\\"}, {U"-", U"&"},
    {U"µ", U"&"}, {U"॰", U"Œ"}, {U",", U"]"}, {U".", U"-"},
    {U"् ", U"~ "}, {U"०", U"å"}, {U"१", U"ƒ"}, {U"२", U"„"},
    {U"३", U"…"}, {U"४", U"†"}, {U"५", U"‡"}, {U"६", U"ˆ"},
    {U"७", U"‰"}, {U"८", U"Š"}, {U"९", U"‹"}, {U"x", U"Û"},
    {U"\u095E्", U"¶"}, {U"\u0958", U"d"}, {U"\u0959", U"[k"}, {U"\u095A", U"x"},
    {U"\u095B्", U"T"}, {U"\u095B", U"t"}, {U"\u095C", U"M+"}, {U"\u095D", U"<+"},
    {U"\u095E", U"Q"}, {U"\u095F", U";"}, {U"\u0931", U"j"}, {U"\u0929", U"u"},
    {U"त्त्", U"Ù"}, {U"त्त", U"Ùk"}, {U"क्त", U"Dr"}, {U"दृ", U"–"},
    {U"कृ", U"—"}, {U"ह्न", U"à"}, {U"ह्य", U"á"}, {U"हृ", U"â"},
    {U"ह्म", U"ã"}, {U"ह्र", U"ºz"}, {U"ह्", U"º"}, {U"द्द", U"í"},
    {U"क्ष्", U"{"}, {U"क्ष", U"{k"}, {U"त्र्", U"«"}, {U"त्र", U"="},
    {U"ज्ञ", U"K"}, {U"छ्य", U"Nî"}, {U"ट्य", U"Vî"}, {U"ठ्य", U"Bî"},
    {U"ड्य", U"Mî"}, {U"ढ्य", U"<î"}, {U"द्य", U"|"}, {U"द्व", U"}"},
    {U"श्र", U"J"}, {U"ट्र", U"Vª"}, {U"ड्र", U"Mª"}, {U"ढ्र", U"<ªª"},
    {U"छ्र", U"Nª"}, {U"क्र", U"Ø"}, {U"फ्र", U"Ý"}, {U"द्र", U"æ"},
    {U"प्र", U"ç"}, {U"ग्र", U"xz"}, {U"रु", U"#"}, {U"रू", U":"},
    {U"्र", U"z"}, {U"ओ", U"vks"}, {U"औ", U"vkS"}, {U"आ", U"vk"},
    {U"अ", U"v"}, {U"ई", U"bZ"}, {U"इ", U"b"}, {U"उ", U"m"},
    {U"ऊ", U"Å"}, {U"ऐ", U",s"}, {U"ए", U","}, {U"ऋ", U"_"},
    {U"क्", U"D"}, {U"क", U"d"}, {U"ख्", U"["}, {U"ख", U"[k"},
    {U"ग्", U"X"}, {U"ग", U"x"}, {U"घ्", U"?"}, {U"घ", U"?k"},
    {U"ङ", U"³"}, {U"चै", U"pkS"}, {U"च्", U"P"}, {U"च", U"p"},
    {U"छ", U"N"}, {U"ज्", U"T"}, {U"ज", U"t"}, {U"झ्", U"÷"},
    {U"झ", U">"}, {U"ञ", U"¥"}, {U"ट्ट", U"ê"}, {U"ट्ठ", U"ë"},
    {U"ट", U"V"}, {U"ठ", U"B"}, {U"ड्ड", U"ì"}, {U"ड्ढ", U"ï"},
    {U"ड", U"M"}, {U"ढ", U"<"}, {U"ण्", U"."}, {U"ण", U".k"},
    {U"त्", U"R"}, {U"त", U"r"}, {U"थ्", U"F"}, {U"थ", U"Fk"},
    {U"द्ध", U")"}, {U"द", U"n"}, {U"ध्", U"/"}, {U"ध", U"/k"},
    {U"न्", U"U"}, {U"न", U"u"}, {U"प्", U"I"}, {U"प", U"i"},
    {U"फ्", U"¶"}, {U"फ", U"Q"}, {U"ब्", U"C"}, {U"ब", U"c"},
    {U"भ्", U"H"}, {U"भ", U"Hk"}, {U"म्", U"E"}, {U"म", U"e"},
    {U"य्", U"¸"}, {U"य", U";"}, {U"र", U"j"}, {U"ल्", U"Y"},
    {U"ल", U"y"}, {U"ळ", U"G"}, {U"व्", U"O"}, {U"व", U"o"},
    {U"श्", U"'"}, {U"श", U"'k"}, {U"ष्", U"\""}, {U"ष", U"\"k"},
    {U"स्", U"L"}, {U"स", U"l"}, {U"ह", U"g"}, {U"ऑ", U"v‚"},
    {U"ॉ", U"‚"}, {U"ो", U"ks"}, {U"ौ", U"kS"}, {U"ा", U"k"},
    {U"ी", U"h"}, {U"ु", U"q"}, {U"ू", U"w"}, {U"ृ", U"`"},
    {U"े", U"s"}, {U"ै", U"S"}, {U"ं", U"a"}, {U"ँ", U"¡"},
    {U"ः", U"%"}, {U"ॅ", U"W"}, {U"ऽ", U"·"}, {U"्", U"~"},
    // clang-format on
};

void replaceAll(Letters& text, std::u32string_view from, std::u32string_view to) {
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
        text.replace(at, from.size(), to);
}

/// Replaces straight quotes by opening and closing quotes in turn. If their number is odd, the last one is an
/// opening quote.
void curlQuotes(Letters& text, char32_t quote, char32_t open, char32_t close) {
    bool isOpening = true;
    for (auto& c : text) {
        if (c != quote) continue;
        c = isOpening ? open : close;
        isOpening = !isOpening;
    }
}

/// Moves the vowel sign "short i" to where it is drawn: before its group of joined consonants.
void moveShortI(Letters& text) {
    for (size_t at = text.find(ShortI, 1); at != text.npos; at = text.find(ShortI, at + 1)) {
        size_t groupStart = at - 1;
        while (groupStart >= 2 && text[groupStart - 1] == Virama) groupStart -= 2;
        text.erase(at, 1);
        text.insert(groupStart, 1, U'f'); // these fonts draw "f" as a short i
    }
}

/// Moves an "r" without a vowel behind the next letter and its signs, where it is drawn as a hook (reph).
void moveReph(Letters& text) {
    constexpr std::u32string_view signs =
        U"\u093E\u093F\u0940\u0941\u0942\u0943\u0947\u0948\u094B\u094C\u0902:\u0901\u0945";
    const Letters reph{Ra, Virama};
    // The search starts at 1, because no word begins with a reph.
    for (size_t at = text.find(reph, 1); at != text.npos; at = text.find(reph, 1)) {
        size_t end = std::min(at + 3, text.size()); // after the "r", its virama and the next letter
        while (end < text.size() && signs.find(text[end]) != signs.npos) ++end;
        text.insert(end, 1, U'Z'); // these fonts draw "Z" as a reph
        text.erase(at, 2);
    }
}

} // namespace

std::string UnicodeToKrutidev::UnicodeToKrutiDev(std::string_view unicode) {
    // Kruti Dev fonts draw Hindi letters in place of Latin characters. For example, they draw "^" and "*" as
    // quotes. So each letter is replaced by the character that these fonts draw as that letter.
    auto text = toCharacters(unicode);
    curlQuotes(text, U'\'', U'^', U'*');
    curlQuotes(text, U'"', U'\u00DF', U'\u00DE');
    for (auto [letter, combined] : nuktaLetters) replaceAll(text, Letters{letter, Nukta}, Letters{combined});
    moveShortI(text);
    moveReph(text);
    for (auto [letters, code] : replacements) replaceAll(text, letters, code);
    return toUtf8(text);
}
