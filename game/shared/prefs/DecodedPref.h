#pragma once

#include "platform/Log.h"
#include "platform/Record.h"

#include <optional>

/// Returns a record that a preference stores as text. The first call decodes the text and stores the result
/// in `cache` for later calls. Returns null if nothing is stored or the text can't be read.
template <class R> R* decoded(std::optional<R>& cache, const std::string& stored) {
    if (!cache && !stored.empty()) {
        auto read = readRecordText<R>(stored);
        if (!read) logFailure("stored record is invalid: " + read.problem);
        cache = std::move(read);
    }
    return cache ? &*cache : nullptr;
}
