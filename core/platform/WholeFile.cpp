#include "platform/WholeFile.h"

#include <cerrno>
#include <chrono>
#include <cstring>
#include <fcntl.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr const char* TemporarySuffix = ".new-";

std::string systemError(const char* what) { return std::string(what) + ": " + std::strerror(errno); }

bool writeAll(int file, std::string_view text) {
    while (!text.empty()) {
        auto count = ::write(file, text.data(), text.size());
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        text.remove_prefix(count);
    }
    return true;
}

/// Syncs a folder to disk. Otherwise, the old version of a replaced file could come back after a power
/// failure.
void syncFolder(const fs::path& folder) {
    int handle = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0) return;
    ::fsync(handle);
    ::close(handle);
}

} // namespace

std::string writeWholeFile(const fs::path& path, std::string_view text) {
    auto temporary = path.string() + TemporarySuffix + "XXXXXX";
    int file = ::mkstemp(temporary.data()); // only the owner can read this file
    if (file < 0) return systemError("create");
    std::string problem;
    if (!writeAll(file, text))
        problem = systemError("write");
    else if (::fsync(file) != 0)
        problem = systemError("sync");
    ::close(file);
    if (problem.empty() && ::rename(temporary.c_str(), path.c_str()) != 0) problem = systemError("rename");
    if (problem.empty())
        syncFolder(path.parent_path()); // so that the new file survives a power failure
    else
        ::unlink(temporary.c_str());
    return problem;
}

// Doesn't remove files that are younger than a minute, because another process may still be writing them.
void removeHalfWritten(const fs::path& path) {
    auto prefix = path.filename().string() + TemporarySuffix;
    std::error_code error;
    // This isn't a range-based loop, because an error in the middle of the folder must not throw.
    for (fs::directory_iterator it(path.parent_path(), error), end; it != end; it.increment(error)) {
        auto& entry = *it;
        if (!entry.path().filename().string().starts_with(prefix)) continue;
        auto age = fs::file_time_type::clock::now() - entry.last_write_time(error);
        if (!error && age > std::chrono::minutes(1)) fs::remove(entry.path(), error);
    }
}
