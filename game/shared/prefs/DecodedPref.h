#pragma once

#include "platform/Log.h"
#include "platform/Record.h"

#include <optional>

/// Of a record that a preference holds as text: the one kept, or else the stored text decoded. Null when
/// nothing is stored or it can't be read.
template <class R> R* decoded(std::optional<R>& cache, const std::string& stored) {
    if (!cache && !stored.empty()) {
        auto read = readRecordText<R>(stored);
        if (!read) logFailure("stored record refused: " + read.problem);
        cache = std::move(read);
    }
    return cache ? &*cache : nullptr;
}
