#include "platform/Record.h"

#include "platform/Json.h"
#include "platform/JsonShape.h"

#include <charconv>
#include <cmath>

namespace {

// The largest depth of a JSON tree. Deeper trees come only from faulty or hostile senders. Copying them would
// overflow the stack.
constexpr int mostDepth = 100;

/// Sets `problem` to a message such as `: "abc" is no number`, and returns false. `refuse` later puts the
/// value's path before the colon.
bool refuseValue(const Json& found, const char* wanted, std::string& problem) {
    constexpr std::size_t longest = 60;
    std::string value = found.is_object() ? "an object" : found.is_array() ? "a list" : jsonText(found);
    if (value.size() > longest) value = value.substr(0, longest) + "...";
    problem = ": " + value + " is no " + wanted;
    return false;
}

template <class T> std::optional<T> parse(const std::string& text) {
    T value{};
    const char* end = text.data() + text.size();
    auto [stop, error] = std::from_chars(text.data(), end, value);
    if (error != std::errc{} || stop != end || text.empty()) return {};
    return value;
}

/// If a value is a text such as "12", returns the number in it. Returns any other value unchanged.
Json numberIn(const Json& from) {
    if (!from.is_string()) return from;
    const auto& text = from.get_ref<const std::string&>();
    if (auto whole = parse<long long>(text)) return *whole;
    if (auto real = parse<double>(text); real && std::isfinite(*real)) return *real;
    return from;
}

} // namespace

namespace record {

/// Reads a flag, which may also be stored as a number or a text. If the value isn't a flag, returns false
/// and sets `problem`.
bool read(const Json& from, bool& to, std::string& problem) {
    if (from.is_boolean()) {
        to = from.get<bool>();
        return true;
    }
    if (from == "true" || from == "True" || from == "false" || from == "False") {
        to = from == "true" || from == "True";
        return true;
    }
    const Json number = numberIn(from); // also converts a text such as "1"
    if (number != 0 && number != 1) return refuseValue(from, "flag", problem);
    to = number == 1;
    return true;
}

bool read(const Json& from, double& to, std::string& problem) {
    const Json number = numberIn(from);
    if (!number.is_number()) return refuseValue(from, "number", problem);
    to = number.get<double>();
    return true;
}

bool read(const Json& from, float& to, std::string& problem) {
    double value = 0;
    if (!read(from, value, problem)) return false;
    if (std::abs(value) > std::numeric_limits<float>::max())
        return refuseValue(from, "number in range", problem);
    to = static_cast<float>(value);
    return true;
}

/// Reads a whole number from `least` to `most`. If the value doesn't fit, returns false and sets `problem`.
bool readWhole(const Json& from, long long& to, long long least, long long most, std::string& problem) {
    const Json number = numberIn(from); // a text such as "12" is accepted, too
    constexpr double limit = 0x1p63;    // 2^63, the first number that is too large for `long long`
    // First check that the number can be converted to `long long`, then that it is in the range.
    bool isConvertible = false;
    if (number.is_number_unsigned()) {
        isConvertible = number.get<unsigned long long>() <= static_cast<unsigned long long>(most);
    } else if (number.is_number_integer()) {
        isConvertible = true;
    } else if (number.is_number_float()) {
        const double value = number.get<double>();
        isConvertible = value == std::trunc(value) && value >= -limit && value < limit;
    }
    if (isConvertible) {
        const auto value = number.get<long long>();
        if (value >= least && value <= most) {
            to = value;
            return true;
        }
    }
    return refuseValue(from, "whole number in range", problem);
}

bool read(const Json& from, std::string& to, std::string& problem) {
    if (from.is_structured()) return refuseValue(from, "text", problem);
    to = from.is_string() ? from.get<std::string>() : from.dump();
    return true;
}

void write(Json& to, bool from) { to = from; }
void write(Json& to, long long from) { to = from; }
void write(Json& to, double from) { to = from; }
void write(Json& to, const std::string& from) { to = from; }
void writeNull(Json& to) { to = nullptr; }

void write(Json& to, float from) {
    // Writes the shortest number that represents the float: 0.1, not 0.10000000149011612.
    char text[32];
    const auto written = std::to_chars(text, text + sizeof text, from);
    to = parse<double>({text, written.ptr}).value_or(from);
}

bool isObject(const Json& from, std::string& problem) {
    return from.is_object() || refuseValue(from, "record", problem);
}

bool isList(const Json& from, std::string& problem) {
    return from.is_array() || refuseValue(from, "list", problem);
}

std::size_t size(const Json& from) { return from.size(); }

const Json* valueOf(const Json& object, const char* key) {
    const auto found = object.find(key);
    return found == object.end() || found->is_null() ? nullptr : &*found;
}

// The members of an `ordered_json` object are in a vector, so they can be found by index.
const Json* valueAt(const Json& from, std::size_t index) {
    const Json& value =
        from.is_array() ? from[index] : from.get_ref<const Json::object_t&>().begin()[index].second;
    return value.is_null() ? nullptr : &value;
}

const std::string& keyAt(const Json& object, std::size_t index) {
    return object.get_ref<const Json::object_t&>().begin()[index].first;
}

void makeObject(Json& to) { to = Json::object(); }
void makeList(Json& to) { to = Json::array(); }
Json& add(Json& object, const std::string& key) { return object[key]; }
Json& add(Json& list) { return list.emplace_back(); }

/// Stores the members of a JSON object that have no `Field` in the record. `writeOthers` writes them back
/// later, so they aren't lost.
void readOthers(const Json& from, bool (*isNamed)(const std::string& key), OtherMembers& to) {
    to.json.clear();
    for (const auto& [key, value] : from.items())
        if (!isNamed(key))
            to.json.append(to.json.empty() ? "{" : ",")
                .append(jsonText(key))
                .append(":")
                .append(jsonText(value));
    if (!to.json.empty()) to.json += '}';
}

void writeOthers(Json& to, const void* from) {
    Json others = Json::parse(static_cast<const OtherMembers*>(from)->json, nullptr, false);
    if (others.is_object())
        for (auto& [key, value] : others.items()) to[key] = std::move(value);
}

bool refuse(std::string& problem, const std::string& path) {
    const bool needsNoDot = problem.starts_with(':') || problem.starts_with('[');
    problem = path + (needsNoDot ? "" : ".") + problem;
    return false;
}

std::string indexText(std::size_t index) { return '[' + std::to_string(index) + ']'; }

bool readTree(const Json& from, Read* read, void* to, std::string& problem) {
    if (read(from, to, problem)) return true;
    if (problem.starts_with(": "))
        problem.erase(0, 2); // the error concerns the whole tree, so there is no path before the colon
    return false;
}

bool readText(std::string_view from, Read* read, void* to, std::string& problem) {
    // Copying a very deep tree would overflow the stack. So such a text is replaced by an empty one, which is
    // rejected as invalid JSON.
    const bool isTooDeep = JsonShape(from).depth > mostDepth;
    const Json tree = Json::parse(isTooDeep ? "" : from, nullptr, false);
    if (tree.is_discarded()) {
        problem = "no JSON text";
        return false;
    }
    return readTree(tree, read, to, problem);
}

std::string treeText(Write* write, const void* from) {
    Json tree;
    write(tree, from);
    return jsonText(tree);
}

} // namespace record
