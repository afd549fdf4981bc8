#include "levels/catalogue/LevelReader.h"

#include "board/LevelLayout.h"
#include "levels/catalogue/LevelNumbers.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr std::string_view Blanks = " \t\r\n", ByteOrderMark = "\xEF\xBB\xBF";

/// Returns the JSON object or array at the beginning of `text`. Returns all of `text` if its brackets aren't
/// closed.
std::string_view firstValue(std::string_view text) {
    int open = 0;
    bool inText = false;
    for (size_t i = 0; i < text.size(); ++i) {
        char c = text[i];
        if (c == '"') inText = !inText;
        if (inText)
            i += c == '\\';
        else if (c == '{' || c == '[')
            ++open;
        else if ((c == '}' || c == ']') && --open <= 0)
            return text.substr(0, i + 1);
    }
    return text;
}

/// Returns the reason why a level can't be played, or an empty text if it can.
std::string flawOf(const LevelObjectClass& level) {
    auto isOff = [](Vec2 spot) {
        return std::max(std::abs(spot.x), std::abs(spot.z)) >= BoardSheet::FieldHalfWidth;
    };
    LevelLayout layout(level);
    if (layout.tokens.none()) return "it has no token";
    if (std::ranges::any_of(layout.tokenPositions, isOff)) return "a token is off the board";
    if (std::ranges::any_of(layout.obstacles, isOff, &BodyDef::position))
        return "an obstacle is off the board";
    return {};
}

} // namespace

bool LevelReader::readSlice() {
    if (at == 0 && !hasEnded) {
        if (whole.starts_with(ByteOrderMark)) at = ByteOrderMark.size();
        if (!take('[')) end("the text isn't a JSON array");
    }
    for (int count = 0; count < Slice && !hasEnded; ++count) readLevel();
    return !hasEnded;
}

void LevelReader::readLevel() {
    auto piece = firstValue(std::string_view(whole).substr(at));
    auto level = readRecordText<LevelObjectClass>(piece);
    if (auto flaw = level ? flawOf(*level) : level.problem; !level || !flaw.empty())
        return end("position " + std::to_string(levels.size()) + ": " + flaw);
    levels.push_back(std::move(*level));
    at += piece.size();

    if (take(',')) return;
    if (!take(']') || at < whole.size()) return end("the list doesn't end where the text does");
    end(int(levels.size()) < LevelNumbers::BlockSize ? "the file has no complete block of levels" : "");
}

bool LevelReader::take(char sign) {
    auto passBlanks = [this] { at = std::min(whole.find_first_not_of(Blanks, at), whole.size()); };
    passBlanks();
    if (at == whole.size() || whole[at] != sign) return false;
    ++at;
    passBlanks();
    return true;
}

void LevelReader::end(std::string problem) {
    hasEnded = true;
    why = std::move(problem);
}
