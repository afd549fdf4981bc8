#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

/// The path of a value on the server, such as "default/Y/<uid>/m": a database, and the keys that lead to the
/// value.
///
/// Use `operator/` to append an id from a client. An id that contains a slash makes the path invalid, so it
/// can't lead to another record.
class Path {
public:
    static constexpr size_t MostPieces = 16, LongestPiece = 128;

    /// Returns whether a text can be a piece of a path. It must not be empty or too long, or contain `. # $ [
    /// ] /` or control characters.
    static bool isPiece(std::string_view text);

    Path() = default;
    Path(std::initializer_list<std::string_view> pieces);
    /// Reads a path whose pieces are separated by "/".
    static Path parse(std::string_view text);

    Path operator/(std::string_view piece) const;
    /// Returns the first `count` pieces as a path. The result is invalid if this path has fewer pieces.
    Path first(size_t count) const;

    bool isValid() const { return pieces > 0; }
    size_t size() const { return pieces; }
    /// Returns a piece of the path, or an empty text if `index` is too large.
    std::string_view operator[](size_t index) const;
    const std::string& text() const { return joined; }
    bool operator==(const Path&) const = default;

private:
    bool add(std::string_view piece);

    std::string joined;
    size_t pieces = 0;
};
