#pragma once

#include "platform/Record.h"

#include <memory>

/// What the server has answered: a value, no value, or why there is no answer.
class Snapshot {
public:
    /// No value.
    Snapshot() = default;
    explicit Snapshot(Json&& value);
    static Snapshot failure(std::string why);

    bool ok() const { return why.empty(); }
    const std::string& error() const { return why; }
    bool exists() const { return tree != nullptr; }

    /// Null where there is none.
    const Json& value() const;
    /// As JSON text; empty where there is none.
    std::string json() const;
    /// The same, but a text without its quotes.
    std::string text() const;
    /// Nothing where there is no value, or one that is no such record.
    template <class R> std::optional<R> as() const {
        if (!exists()) return {};
        return readRecord<R>(value());
    }

private:
    std::shared_ptr<const Json> tree;
    std::string why;
};
