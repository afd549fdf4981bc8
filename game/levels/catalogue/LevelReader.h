#pragma once

#include "board/LevelObjectClass.h"

/// Reads the text of a level file a few levels at a time. No tree of the whole text is built, which for a
/// long campaign would take more than a frame.
///
/// A level is known by its position, so none can be left out: one that can't be played refuses the file. So
/// does a file without one whole block.
class LevelReader {
public:
    /// So many levels are one frame's work.
    static constexpr int Slice = 15;

    explicit LevelReader(std::string text) : whole(std::move(text)) {}

    /// False once there is nothing more to do.
    bool readSlice();

    const std::string& text() const { return whole; }
    /// Why the text is refused; empty when it isn't.
    const std::string& problem() const { return why; }
    /// All of them only at the end, and without a problem.
    std::vector<LevelObjectClass> levels;

private:
    void readLevel();
    /// Passes that sign if it is the next, and the blanks around it.
    bool take(char sign);
    void end(std::string problem);

    std::string whole, why;
    size_t at = 0;
    bool hasEnded = false;
};
