#pragma once

#include "board/LevelObjectClass.h"

/// Reads the text of a level file, a few levels at a time. It doesn't parse the whole text in one step,
/// because that would take longer than a frame for a long campaign.
///
/// A level is identified by its position in the file, so no level can be skipped. If one level can't be
/// played, the whole file is rejected. A file without a complete block of levels is rejected, too.
class LevelReader {
public:
    /// The number of levels to read in one frame.
    static constexpr int Slice = 15;

    explicit LevelReader(std::string text) : whole(std::move(text)) {}

    /// Reads the next few levels. Returns false when the reader has finished, with or without an error.
    bool readSlice();

    const std::string& text() const { return whole; }
    /// Returns the reason why the file was rejected. Empty if there was no error.
    const std::string& problem() const { return why; }
    /// The levels read so far. Use them only after the whole file was read without an error.
    std::vector<LevelObjectClass> levels;

private:
    void readLevel();
    /// If the next character is `sign`, skips it and the blanks around it, and returns true.
    bool take(char sign);
    void end(std::string problem);

    std::string whole, why;
    size_t at = 0;
    bool hasEnded = false;
};
