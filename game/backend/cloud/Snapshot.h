#pragma once

#include "platform/Record.h"

#include <memory>

/// A value that the server has sent, or the error of a failed request. The value may be empty.
class Snapshot {
public:
    /// Creates an empty value.
    Snapshot() = default;
    explicit Snapshot(Json&& value);
    static Snapshot failure(std::string reason);

    bool ok() const { return errorText.empty(); }
    const std::string& error() const { return errorText; }
    bool exists() const { return tree != nullptr; }

    /// Returns a null JSON value if the answer has no value.
    const Json& value() const;
    /// Returns the value as JSON text, or an empty text if there is no value.
    std::string json() const;
    /// Like `json()`, but returns a string without its quotes.
    std::string text() const;
    /// Returns the value as a record of type `R`. Empty if there is no value, or if it isn't a valid `R`.
    template <class R> std::optional<R> as() const {
        if (!exists()) return {};
        return readRecord<R>(value());
    }

private:
    std::shared_ptr<const Json> tree;
    std::string errorText;
};
