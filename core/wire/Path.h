#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

/// A place on the server: a database, and the keys that lead into it, "default/Y/<uid>/m".
///
/// It is put together piece by piece, so an id from outside is one piece or makes the path invalid: it can
/// never lead somewhere else. What is added to an invalid path is invalid.
class Path {
public:
    static constexpr size_t MostPieces = 16, LongestPiece = 128;

    /// Not empty, and without `. # $ [ ] /` and control characters.
    static bool isPiece(std::string_view text);

    Path() = default;
    Path(std::initializer_list<std::string_view> pieces);
    /// From pieces with "/" between them.
    static Path parse(std::string_view text);

    Path operator/(std::string_view piece) const;
    /// So many pieces from the front; invalid when it has fewer.
    Path first(size_t count) const;

    bool isValid() const { return pieces > 0; }
    size_t size() const { return pieces; }
    /// Empty beyond the last.
    std::string_view operator[](size_t index) const;
    const std::string& text() const { return joined; }
    bool operator==(const Path&) const = default;

private:
    bool add(std::string_view piece);

    std::string joined;
    size_t pieces = 0;
};
