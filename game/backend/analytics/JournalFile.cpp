#include "backend/analytics/JournalFile.h"

void JournalFile::append(std::string line) {
    line += '\n';
    if (line.size() > mostBytes) return;
    std::error_code error;
    if (!file.is_open()) {
        bytes = std::filesystem::file_size(path, error);
        if (error) bytes = 0;
    }
    if (bytes + line.size() > mostBytes) {
        file.close();
        auto old = std::filesystem::path(path) += ".old";
        // Deletes the previous ".old" file before the rename. If the rename replaced an existing file, the
        // system would write the new one to disk immediately, which takes time.
        std::filesystem::remove(old, error);
        std::filesystem::rename(path, old, error);
        if (error && error != std::errc::no_such_file_or_directory) return;
        bytes = 0;
    }
    if (!file.is_open()) file.open(path, std::ios::app | std::ios::binary);
    bytes += line.size();
    if (!(file << line << std::flush)) file.close();
}
