/*
 * Turns a set of moves into words and back. A word's place in `Names` is its bit number, so `read`
 * restores what `text` wrote, even an empty set.
 */
#include "prove/Moves.h"

#include <algorithm>
#include <sstream>

namespace {
// The order must be that of `Move`: "cut" is at 1, like `Move::Cut`. The check below compares only
// the counts, so it wouldn't notice two swapped names.
constexpr std::string_view Names[] = {"straight", "cut",     "thin",   "back",  "wide", "long",  "rail",
                                      "side",     "return",  "heel",   "round", "bank", "order", "plant",
                                      "glance",   "kiss",    "double", "break", "gate", "slot",  "lane",
                                      "ricochet", "deflect", "glove",  "queen", "far",  "near",  "twice"};
static_assert(std::size(Names) == size_t(Move::Count));
} // namespace

std::string Moves::text() const {
    std::string words;
    for (size_t move = 0; move < size(); ++move)
        if (test(move)) words.append(words.empty() ? "" : " ").append(Names[move]);
    return words;
}

std::optional<Moves> Moves::read(const std::string& text) {
    Moves moves;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        auto name = std::ranges::find(Names, word);
        if (name == std::end(Names)) return {};
        moves.set(size_t(name - Names));
    }
    return moves;
}
