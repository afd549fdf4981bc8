#pragma once

#include "server/storage/Storage.h"

// The writes of a `Storage::Commit`. The storage rejects a commit if one of its records doesn't have the
// version that the write expects. Version 0 means that there is no such record.

/// Creates a record with version 1.
inline Storage::Commit::Write createRecord(std::string key, std::string text, int64_t deadline = 0) {
    return {{std::move(key), std::move(text), 1, deadline}, 0};
}
/// Replaces a record that has the version `expected`. Its next version is one higher.
inline Storage::Commit::Write replaceRecord(std::string key, int64_t expected, std::string text,
                                            int64_t deadline = 0) {
    return {{std::move(key), std::move(text), expected + 1, deadline}, expected};
}
inline Storage::Commit::Write removeRecord(std::string key, int64_t expected) {
    return {{std::move(key), "", 0}, expected};
}
