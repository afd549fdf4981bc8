#include "backend/analytics/JournalFile.h"

/// Appends a line to the file. If the file would get too large, renames it to ".old" and begins a new one.
void JournalFile::append(std::string line) {
    line += '\n';
    if (line.size() > maxBytes) return;
    std::error_code error;
    if (!file.is_open()) {
        fileSize = std::filesystem::file_size(path, error);
        if (error) fileSize = 0;
    }
    if (fileSize + line.size() > maxBytes) {
        file.close();
        auto oldPath = std::filesystem::path(path) += ".old";
        // Deletes the previous ".old" file before the rename. If the rename replaced an existing file, the
        // system would write the new one to disk immediately, which takes time.
        std::filesystem::remove(oldPath, error);
        std::filesystem::rename(path, oldPath, error);
        if (error && error != std::errc::no_such_file_or_directory) return;
        fileSize = 0;
    }
    if (!file.is_open()) file.open(path, std::ios::app | std::ios::binary);
    fileSize += line.size();
    if (!(file << line << std::flush)) file.close();
}
