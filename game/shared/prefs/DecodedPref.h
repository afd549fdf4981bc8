#pragma once

#include "platform/Log.h"
#include "platform/Record.h"

#include <optional>

/// Returns a record that a preference stores as text. The first call decodes the text and stores the result
/// in `cache` for later calls. Returns null if nothing is stored or the text can't be read.
template <class R> R* decodeOnce(std::optional<R>& cache, const std::string& stored) {
    if (!cache && !stored.empty()) {
        auto record = readRecordText<R>(stored);
        if (!record) logFailure("stored record is invalid: " + record.problem);
        cache = std::move(record);
    }
    return cache ? &*cache : nullptr;
}
