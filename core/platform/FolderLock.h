#pragma once

#include <string>

/// One folder, one game: each writes its whole memory, so two would undo each other's changes. The lock ends
/// with this object or with its process, however that ends.
class FolderLock {
public:
    /// Makes the folder where it is missing. An empty name locks nothing.
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

    /// Why nothing can be kept in that folder, for a terminal; else empty. One that can't be locked at all
    /// keeps nobody from playing.
    std::string refusal;
    /// Another game has it.
    bool isTaken = false;
    /// What this user may not read or write there, like what a start as another one has left.
    std::string closed;

private:
    int handle = -1;
};
