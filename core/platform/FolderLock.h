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

    /// Message for the terminal if the app can't use the folder; otherwise empty.
    std::string refusal;
    /// True if another running copy of the app has locked the folder.
    bool isTaken = false;
    /// Path of a file or folder that the app can't read or write; empty if there is none. For example,
    /// another user owns the file, or the disk is full.
    std::string inaccessiblePath;

private:
    int handle = -1;
};
