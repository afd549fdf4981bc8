#pragma once

#include "board/LevelObjectClass.h"

/// Reads a level file over several frames, because a long file would delay a single frame.
///
/// If one level can't be played, the whole file is rejected. Leaving out this level would change the numbers
/// of all later levels.
class LevelReader {
public:
    /// The number of levels to read in one frame.
    static constexpr int LevelsPerFrame = 15;

    explicit LevelReader(std::string text) : content(std::move(text)) {}

    /// Reads the next few levels. Returns false when the reader has finished, with or without an error.
    bool readNextLevels();

    const std::string& text() const { return content; }
    /// Returns the reason why the file was rejected. Empty if there was no error.
    const std::string& problem() const { return problemText; }
    /// The levels read so far. Use them only after the whole file was read without an error.
    std::vector<LevelObjectClass> levels;

private:
    void readLevel();
    /// If the next character is `sign`, skips it and the blanks around it, and returns true.
    bool skipSign(char sign);
    void finish(std::string problem);

    std::string content, problemText;
    size_t position = 0;
    bool isFinished = false;
};
