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
    int depth = 0;
    bool inText = false;
    for (size_t i = 0; i < text.size(); ++i) {
        char c = text[i];
        if (c == '"') inText = !inText;
        if (inText)
            i += c == '\\';
        else if (c == '{' || c == '[')
            ++depth;
        else if ((c == '}' || c == ']') && --depth <= 0)
            return text.substr(0, i + 1);
    }
    return text;
}

/// Returns the reason why a level can't be played, or an empty text if it can.
std::string findProblem(const LevelObjectClass& level) {
    auto isOffBoard = [](Vec2 spot) {
        return std::max(std::abs(spot.x), std::abs(spot.z)) >= BoardSheet::FieldHalfWidth;
    };
    LevelLayout layout(level);
    if (layout.tokens.none()) return "it has no token";
    if (std::ranges::any_of(layout.tokenPositions, isOffBoard)) return "a token is off the board";
    if (std::ranges::any_of(layout.obstacles, isOffBoard, &BodyDef::position))
        return "an obstacle is off the board";
    return {};
}

} // namespace

bool LevelReader::readNextLevels() {
    if (position == 0 && !isFinished) {
        if (content.starts_with(ByteOrderMark)) position = ByteOrderMark.size();
        if (!skipSign('[')) finish("the text isn't a JSON array");
    }
    for (int count = 0; count < LevelsPerFrame && !isFinished; ++count) readLevel();
    return !isFinished;
}

void LevelReader::readLevel() {
    auto levelText = firstValue(std::string_view(content).substr(position));
    auto level = readRecordText<LevelObjectClass>(levelText);
    if (auto reason = level ? findProblem(*level) : level.problem; !level || !reason.empty())
        return finish("position " + std::to_string(levels.size()) + ": " + reason);
    levels.push_back(std::move(*level));
    position += levelText.size();

    if (skipSign(',')) return;
    if (!skipSign(']') || position < content.size())
        return finish("the list doesn't end where the text does");
    finish(int(levels.size()) < LevelNumbers::BlockSize ? "the file has no complete block of levels" : "");
}

bool LevelReader::skipSign(char sign) {
    auto skipBlanks = [this] {
        position = std::min(content.find_first_not_of(Blanks, position), content.size());
    };
    skipBlanks();
    if (position == content.size() || content[position] != sign) return false;
    ++position;
    skipBlanks();
    return true;
}

void LevelReader::finish(std::string problem) {
    isFinished = true;
    problemText = std::move(problem);
}
