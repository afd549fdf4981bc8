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

    /// What to tell the player when another game has the folder; else empty. A folder that can't be locked at
    /// all keeps nobody from playing.
    std::string refusal;

private:
    int handle = -1;
};
