#pragma once

#include <string>

/// Locks a data folder, so that only one game uses it. Each game writes everything that it has in memory, so
/// two games would undo each other's changes. The lock ends with this object or with the process, even after
/// a crash.
class FolderLock {
public:
    /// Creates the folder if it doesn't exist. An empty name locks nothing.
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

    /// Message for the terminal that explains why the game can't store data in the folder. Empty if it can,
    /// even if the folder doesn't support locks.
    std::string refusal;
    /// True if another running game has locked the folder.
    bool isTaken = false;
    /// Path of a file or folder that this user can't read or write. For example, another user may have
    /// created it by starting the game.
    std::string closed;

private:
    int handle = -1;
};
