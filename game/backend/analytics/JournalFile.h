#pragma once

#include <filesystem>
#include <fstream>

/// A file that lines are added to, and that never grows beyond a size: a full one becomes "<name>.old", in
/// the place of the one before. Lines go to the system at once, but nothing waits for the disk; one that
/// can't be written is dropped.
class JournalFile {
public:
    JournalFile(std::filesystem::path path, size_t mostBytes) : path(std::move(path)), mostBytes(mostBytes) {}

    void append(std::string line);

private:
    const std::filesystem::path path;
    const size_t mostBytes;
    std::ofstream file;
    size_t bytes = 0;
};
