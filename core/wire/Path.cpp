#include "wire/Path.h"

#include <algorithm>

bool Path::isPiece(std::string_view text) {
    auto isForbidden = [](unsigned char c) {
        return c < ' ' || c == 127 || c == '.' || c == '#' || c == '$' || c == '[' || c == ']' || c == '/';
    };
    return !text.empty() && text.size() <= LongestPiece && std::ranges::none_of(text, isForbidden);
}

bool Path::add(std::string_view piece) {
    if (!isPiece(piece) || pieces == MostPieces) {
        *this = Path(); // the whole path becomes invalid, so that it can't lead to another record
        return false;
    }
    if (pieces > 0) joined += '/';
    joined += piece;
    ++pieces;
    return true;
}

Path::Path(std::initializer_list<std::string_view> pieces) {
    for (auto piece : pieces)
        if (!add(piece)) return;
}

Path Path::parse(std::string_view text) {
    Path path;
    for (size_t from = 0, to = 0; to != text.npos; from = to + 1) {
        to = text.find('/', from);
        if (!path.add(text.substr(from, to - from))) break;
    }
    return path;
}

Path Path::operator/(std::string_view piece) const {
    Path longer = *this;
    if (isValid()) longer.add(piece);
    return longer;
}

Path Path::first(size_t count) const {
    Path front;
    if (count == 0 || count > pieces) return front;
    auto last = (*this)[count - 1];
    front.joined.assign(joined.data(), last.data() + last.size());
    front.pieces = count;
    return front;
}

std::string_view Path::operator[](size_t index) const {
    if (index >= pieces) return {};
    std::string_view rest = joined;
    while (index--) rest.remove_prefix(rest.find('/') + 1);
    return rest.substr(0, rest.find('/'));
}
