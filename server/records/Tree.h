#pragma once

#include "platform/Json.h"
#include "wire/Path.h"

#include <stdexcept>

/// Why something is not done. Nothing of it counts; the caller gets the reason.
struct Refusal : std::runtime_error {
    using runtime_error::runtime_error;
};

/// Values as the databases hold them. Null is "no value", and so is an object without members: neither is
/// ever kept.
namespace Tree {

/// The record that a place lies in; refuses a place that lies in none.
Path recordOf(const Path& place);
/// A record that means nothing after a moment, like the aim in a match: it is never stored.
bool isPassing(std::string_view record);
/// Whether a place is, or lies under, one that fits the pattern. A piece "*" of the pattern fits any piece,
/// "$me" fits `me`. Gives the number of the pattern's pieces, or 0.
size_t fits(std::string_view pattern, const Path& place, std::string_view me = {});

/// A member of an object; null when it has none, or is none.
const Json& member(const Json& object, std::string_view key);
/// What lies at `place` in a tree whose root lies at its first `depth` pieces.
const Json& at(const Json& root, const Path& place, size_t depth);
/// Puts a tidy value there.
void put(Json& root, const Path& place, size_t depth, Json value);
/// Takes out what is no value, and puts the time in where it is asked for. Refuses keys that no path could
/// name.
void tidy(Json& value, size_t depth, int64_t now);

/// For texts from outside: null for one that is no JSON, or deeper or broader than any that a game sends.
Json parse(std::string_view text);

} // namespace Tree
