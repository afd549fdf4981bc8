#include "server/records/Tree.h"

#include "platform/JsonShape.h"
#include "wire/Protocol.h"

#include <algorithm>

bool Tree::isTransient(std::string_view record) {
    return record.starts_with("system/calls/") || record.starts_with("system/pace/") ||
           record.starts_with("hotwheel/") ||
           (record.starts_with("default/A/") && (record.ends_with("/Z") || record.ends_with("/sp")));
}

Path Tree::recordOf(const Path& path) {
    // Most records have a path of three pieces, such as "default/E/<user id>". These have fewer or more.
    static constexpr std::string_view otherRecords[] = {"configuration/*", "levels/LV",  "default/A/*/Z",
                                                        "default/A/*/sp",  "hotwheel/*", "hotwheel/L/*"};

    if (!path.isValid()) throw Refusal("no such path");
    size_t pieces = 3;
    for (auto pattern : otherRecords)
        if (size_t count = matches(pattern, path)) pieces = count;
    if (path.size() < pieces) throw Refusal(path.text() + " is more than one record");
    return path.first(pieces);
}

size_t Tree::matches(std::string_view pattern, const Path& path, std::string_view me) {
    auto removeFirstPiece = [](std::string_view& text) {
        auto piece = text.substr(0, text.find('/'));
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
        return piece;
    };
    size_t count = 0;
    for (std::string_view rest = path.text(); !pattern.empty(); ++count) {
        auto patternPiece = removeFirstPiece(pattern), piece = removeFirstPiece(rest);
        auto expectedPiece = patternPiece == "$me" ? me : patternPiece;
        bool isMatch = patternPiece == "*" || piece == expectedPiece;
        if (piece.empty() || !isMatch) return 0;
    }
    return count;
}

const Json& Tree::member(const Json& object, std::string_view key) {
    static const Json none;
    if (object.is_object())
        for (auto& [name, value] : object.get_ref<const Json::object_t&>())
            if (name == key) return value;
    return none;
}

const Json& Tree::valueAt(const Json& root, const Path& path, size_t depth) {
    return depth == path.size() ? root : valueAt(member(root, path[depth]), path, depth + 1);
}

void Tree::setValue(Json& root, const Path& path, size_t depth, Json value) {
    if (depth == path.size()) {
        root = std::move(value);
        return;
    }
    if (!root.is_object() && value.is_null()) return; // there is nothing to remove
    if (!root.is_object()) root = Json::object();
    std::string key(path[depth]);
    auto& inner = root[key];
    setValue(inner, path, depth + 1, std::move(value));
    if (inner.is_null()) root.erase(key);
    if (root.empty()) root = nullptr; // an object without members is never stored
}

void Tree::normalize(Json& value, size_t depth, int64_t now) {
    if (depth > Path::MostPieces) throw Refusal("a value is too deep");
    if (value.is_array())
        for (auto& item : value) normalize(item, depth + 1, now);
    if (!value.is_object()) return;
    bool isTimePlaceholder = value.size() == 1 && member(value, Protocol::ServerValue) == "now";
    if (isTimePlaceholder) {
        value = now;
        return;
    }
    for (auto it = value.begin(); it != value.end();) {
        if (!Path::isPiece(it.key())) throw Refusal("a value has a key that no path can name");
        normalize(*it, depth + 1, now);
        it = it->is_null() ? value.erase(it) : std::next(it);
    }
    if (value.empty()) value = nullptr;
}

Json Tree::parse(std::string_view text) {
    constexpr int Deepest = 2 * Path::MostPieces, MostKeys = 2000;
    if (JsonShape shape(text); shape.depth > Deepest || shape.keys > MostKeys) return {};
    auto tree = Json::parse(text, nullptr, false);
    return tree.is_discarded() ? Json() : std::move(tree);
}
