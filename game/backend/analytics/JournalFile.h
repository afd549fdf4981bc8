#pragma once

#include <filesystem>
#include <fstream>

/// A log file with a limited size. A full file is renamed to "<name>.old", which replaces the previous one.
/// Each line is passed to the system immediately, but the app doesn't wait for the disk. A line that can't be
/// written is dropped.
class JournalFile {
public:
    JournalFile(std::filesystem::path path, size_t maxBytes) : path(std::move(path)), maxBytes(maxBytes) {}

    void append(std::string line);

private:
    const std::filesystem::path path;
    const size_t maxBytes;
    std::ofstream file;
    size_t fileSize = 0;
};
