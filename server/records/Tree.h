#pragma once

#include "platform/Json.h"
#include "wire/Path.h"

#include <stdexcept>

/// Thrown if the server rejects a request. None of the request's writes take effect, and the client gets the
/// reason.
struct Refusal : std::runtime_error {
    using runtime_error::runtime_error;
};

/// Functions for the JSON trees of the databases. Null means "no value", and so does an object without
/// members: neither is ever stored.
namespace Tree {

/// The path of the record that contains `path`. Throws a `Refusal` if `path` is invalid or covers more than
/// one record.
Path recordOf(const Path& path);
/// True for short-lived records, such as the aim in a match. They are never stored.
bool isTransient(std::string_view record);
/// Compares a path with a pattern. "*" in the pattern matches any piece, and "$me" matches `me`. If the
/// pattern matches the beginning of `path`, returns the number of the pattern's pieces, and otherwise 0.
size_t matches(std::string_view pattern, const Path& path, std::string_view me = {});

/// Returns a member of an object. Returns null if there is no such member, or if the value isn't an object.
const Json& member(const Json& object, std::string_view key);
/// Returns the value at `path`, which is inside `root`. `depth` is the number of pieces in the path of
/// `root`.
const Json& valueAt(const Json& root, const Path& path, size_t depth);
/// Sets the value at `path`. Call `normalize` on the value first.
void setValue(Json& root, const Path& path, size_t depth, Json value);
/// Removes empty members, and replaces placeholders for the server's time with `now`. Throws a `Refusal` if
/// the value is nested too deeply or has an invalid key.
void normalize(Json& value, size_t depth, int64_t now);

/// Parses text from a client. Returns null if the text isn't valid JSON, or if it has too many levels or
/// keys.
Json parse(std::string_view text);

} // namespace Tree
