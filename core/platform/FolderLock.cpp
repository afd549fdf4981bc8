#include "platform/FolderLock.h"

#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

bool isInaccessible(const fs::path& path, int mode) {
    return ::access(path.c_str(), mode) != 0 && errno == EACCES;
}

/// Returns the path of a data file or folder that the app can't read or write. Empty if there is no problem.
std::string findInaccessible(const fs::path& folder) {
    // Write a megabyte as a test. An almost full disk still accepts a few bytes, but would soon be unable to
    // store the player's progress.
    bool hasRoom = bool(std::ofstream(folder / "writable") << std::string(1 << 20, ' ') << std::flush);
    std::error_code ignored;
    fs::remove(folder / "writable", ignored);
    if (!hasRoom) return folder;
    auto server = folder / "server"; // database of the server that runs inside the game
    if (isInaccessible(server, R_OK | W_OK | X_OK)) return server;
    for (auto& directory : {folder, server})
        for (fs::directory_iterator file(directory, ignored), end; file != end; file.increment(ignored)) {
            auto ending = file->path().extension();
            bool isNeeded = ending == ".json" || ending == ".db";
            if (isNeeded && isInaccessible(file->path(), R_OK | W_OK)) return file->path();
        }
    return "";
}

} // namespace

FolderLock::FolderLock(const std::string& folder) {
    if (folder.empty()) return;
    std::error_code ignored;
    fs::create_directories(folder, ignored);
    handle = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    isTaken = handle >= 0 && ::flock(handle, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (isTaken) {
        refusal = "Carrom is already running with the data in " + folder +
                  ". Close it first, or choose another folder with --data.";
        return;
    }
    inaccessiblePath = findInaccessible(folder);
    if (!inaccessiblePath.empty())
        refusal = "Carrom can't read or write " + inaccessiblePath + ", and nothing could be kept.";
}

FolderLock::~FolderLock() {
    if (handle >= 0) ::close(handle);
}
