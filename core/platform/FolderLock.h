#pragma once

#include <string>

/// Locks a data folder, so that only one running copy of the app uses it. Each copy writes everything that it
/// has in memory, so two copies would undo each other's changes. The lock ends with this object or with the
/// process, even after a crash.
class FolderLock {
public:
    /// Creates the folder if it doesn't exist. An empty name locks nothing.
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

    /// Message for the terminal that explains why the app can't store data in the folder. Empty if it can,
    /// even if the folder doesn't support locks.
    std::string refusal;
    /// True if another running copy of the app has locked the folder.
    bool isTaken = false;
    /// Path of a file or folder that the app isn't allowed to read or write; empty if there is none. For
    /// example, another user of this computer has created it.
    std::string closed;

private:
    int handle = -1;
};
