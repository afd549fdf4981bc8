#pragma once

#include "platform/JsonName.h"
#include "platform/TextMap.h"

#include <array>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// A record is a plain struct that can be read from JSON and written as JSON. A table gives its members their
/// JSON keys:
///
///     struct Seat {
///         std::string name;
///         int level = 1;
///         std::optional<Frame> frame; // a record too
///
///         template <class Me>
///         static inline const Field<Me> fields[] = {
///             {"n", &Me::name},
///             {"l", &Me::level},
///             {"f", &Me::frame, WhenEmpty::Null},
///         };
///     };
///
///     auto seat = readRecordText<Seat>(text);
///     if (!seat) return logFailure("seat refused: " + seat.problem);
///     store(recordText(*seat));
///
/// `Me` is the record itself. The table is a template, so that it is compiled only in files that read or
/// write the record.
///
/// Members may be numbers, flags, text, enums, records, raw Json, and std::optional, std::vector and TextMap
/// of these types. They are written in the order of the table. A row may also name one element of a
/// std::array: `{"s2", &Me::scores, 1}`. A last row `{&Me::others}` stores all members that no other row
/// names.
///
/// Reading ignores unknown keys. If a key is missing or null, its member keeps the default value. Numbers and
/// flags may be written as text, and text as a number. If any other value has the wrong type, the whole
/// record is refused.

/// How to write an empty text, list, map or std::optional. `AsIs` leaves out an empty std::optional, and
/// writes the others as "", [] or {}.
enum class WhenEmpty { AsIs, LeftOut, Null };

/// All members of a JSON object for which the record has no `Field`, as they were read.
struct OtherMembers {
    std::string json;
    bool operator==(const OtherMembers&) const = default;
};

/// The result of reading a record. If reading fails, there is no record, and `problem` has the reason, such
/// as `m.l: "abc" is no whole number`.
template <class R> struct Reading : std::optional<R> {
    std::string problem;
};

/// Reads a record from a JSON tree. If a key is missing, its member keeps the value from `defaults`.
template <class R> Reading<R> readRecord(const Json& from, R defaults = {});
/// Reads a record from JSON text.
template <class R> Reading<R> readRecordText(std::string_view text, R defaults = {});

/// Returns the record as a JSON tree.
template <class R, class Tree = Json> Tree recordJson(const R& record);
/// Returns the record as JSON text without blanks.
template <class R> std::string recordText(const R& record);

// The rest of this file is the implementation. All records share one pair of functions for each type of
// member.

namespace record {

bool read(const Json& from, bool& to, std::string& problem);
bool read(const Json& from, float& to, std::string& problem);
bool read(const Json& from, double& to, std::string& problem);
bool read(const Json& from, std::string& to, std::string& problem);
bool readWhole(const Json& from, long long& to, long long least, long long most, std::string& problem);
void write(Json& to, bool from);
void write(Json& to, long long from);
void write(Json& to, float from);
void write(Json& to, double from);
void write(Json& to, const std::string& from);
void writeNull(Json& to);

bool isObject(const Json& from, std::string& problem);
bool isList(const Json& from, std::string& problem);
std::size_t size(const Json& from);
const Json* valueOf(const Json& object, const char* key); // null if the key is missing or its value is null
const Json* valueAt(const Json& from, std::size_t index); // null if the value is null
const std::string& keyAt(const Json& object, std::size_t index);
void makeObject(Json& to);
void makeList(Json& to);
Json& add(Json& object, const std::string& key);
Json& add(Json& list);
void readOthers(const Json& from, bool (*isNamed)(const std::string& key), OtherMembers& to);
void writeOthers(Json& to, const void* from);

/// Adds the path of a wrong value at the front of the error message. Returns false.
bool refuse(std::string& problem, const std::string& path);
std::string indexText(std::size_t index);

using Read = bool(const Json& from, void* to, std::string& problem);
using Write = void(Json& to, const void* from);
bool readTree(const Json& from, Read* read, void* to, std::string& problem);
bool readText(std::string_view from, Read* read, void* to, std::string& problem);
std::string treeText(Write* write, const void* from);

template <class T>
inline constexpr bool isPlain =
    std::is_same_v<T, bool> || std::is_same_v<T, std::string> || std::is_floating_point_v<T>;
template <class T> inline constexpr bool isOptional = false;
template <class T> inline constexpr bool isOptional<std::optional<T>> = true;
template <class T> inline constexpr bool isVector = false;
template <class T> inline constexpr bool isVector<std::vector<T>> = true;
template <class T> inline constexpr bool isTextMap = false;
template <class T> inline constexpr bool isTextMap<TextMap<T>> = true;

template <class T> bool readValue(const Json& from, void* into, std::string& problem) {
    T& to = *static_cast<T*>(into);
    if constexpr (std::is_same_v<T, Json>) {
        to = from;
    } else if constexpr (isPlain<T>) {
        return read(from, to, problem);
    } else if constexpr (std::is_integral_v<T>) {
        static_assert(std::is_signed_v<T> || sizeof(T) < sizeof(long long));
        long long value = 0;
        if (!readWhole(from, value, std::numeric_limits<T>::min(), std::numeric_limits<T>::max(), problem))
            return false;
        to = static_cast<T>(value);
    } else if constexpr (std::is_enum_v<T>) {
        std::underlying_type_t<T> value{};
        if (!readValue<decltype(value)>(from, &value, problem)) return false;
        to = static_cast<T>(value);
    } else if constexpr (isOptional<T>) {
        if (!to) to = typename T::value_type{};
        return readValue<typename T::value_type>(from, &*to, problem);
    } else if constexpr (isVector<T>) {
        if (!isList(from, problem)) return false;
        to.clear();
        for (std::size_t i = 0; i < size(from); ++i) {
            typename T::value_type item{};
            const Json* value = valueAt(from, i);
            if (value && !readValue<decltype(item)>(*value, &item, problem))
                return refuse(problem, indexText(i));
            to.push_back(std::move(item));
        }
    } else if constexpr (isTextMap<T>) {
        if (!isObject(from, problem)) return false;
        to.clear();
        for (std::size_t i = 0; i < size(from); ++i) {
            const Json* value = valueAt(from, i);
            const std::string& key = keyAt(from, i);
            if (value && !readValue<typename T::Entry::second_type>(*value, &to[key], problem))
                return refuse(problem, key);
        }
    } else {
        if (!isObject(from, problem)) return false;
        for (const auto& field : T::template fields<T>) {
            const Json* value = field.key ? valueOf(from, field.key) : &from;
            if (value && !field.read(*value, field.of(to), problem)) return refuse(problem, field.key);
        }
    }
    return true;
}

template <class T> void writeValue(Json& to, const void* source) {
    const T& from = *static_cast<const T*>(source);
    if constexpr (std::is_same_v<T, Json>) {
        to = from;
    } else if constexpr (isPlain<T>) {
        write(to, from);
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        write(to, static_cast<long long>(from));
    } else if constexpr (isOptional<T>) {
        if (from)
            writeValue<typename T::value_type>(to, &*from);
        else
            writeNull(to);
    } else if constexpr (isVector<T>) {
        makeList(to);
        for (const typename T::value_type& item : from) writeValue<typename T::value_type>(add(to), &item);
    } else if constexpr (isTextMap<T>) {
        makeObject(to);
        for (const auto& [key, value] : from)
            writeValue<typename T::Entry::second_type>(add(to, key), &value);
    } else {
        makeObject(to);
        for (const auto& field : T::template fields<T>) {
            const void* value = field.of(from);
            // A field without the function `isEmpty` is always written.
            const bool hasValue = !field.isEmpty || !field.isEmpty(value);
            if (hasValue)
                field.write(field.key ? add(to, field.key) : to, value); // `OtherMembers` has no key
            else if (field.whenEmpty == WhenEmpty::Null)
                writeNull(add(to, field.key));
        }
    }
}

template <class T> bool isEmpty(const void* value) {
    if constexpr (isOptional<T>)
        return !*static_cast<const T*>(value);
    else
        return static_cast<const T*>(value)->empty();
}

template <class R> bool isNamed(const std::string& key) {
    for (const auto& field : R::template fields<R>)
        if (field.key && key == field.key) return true;
    return false;
}

template <class R> bool readOthers(const Json& from, void* to, std::string&) {
    readOthers(from, &isNamed<R>, *static_cast<OtherMembers*>(to));
    return true;
}

} // namespace record

/// Connects a member of a record to its JSON key.
template <class R> class Field {
public:
    template <class T, class Owner>
    Field(const char* key, T Owner::* member, WhenEmpty whenEmpty = WhenEmpty::AsIs)
        : key(key), read(&record::readValue<T>), write(&record::writeValue<T>), whenEmpty(whenEmpty),
          member(erased(member)) {
        if constexpr (record::isOptional<T>)
            isEmpty = &record::isEmpty<T>;
        else if constexpr (requires(T value) { value.empty(); })
            if (whenEmpty != WhenEmpty::AsIs) isEmpty = &record::isEmpty<T>;
    }
    template <class T, std::size_t N, class Owner>
    Field(const char* key, std::array<T, N> Owner::* member, std::size_t index)
        : key(key), read(&record::readValue<T>), write(&record::writeValue<T>), member(erased(member)),
          offset(index * sizeof(T)) {}
    template <class Owner>
    Field(OtherMembers Owner::* member)
        : read(&record::readOthers<R>), write(&record::writeOthers), member(erased(member)) {}

    void* of(R& record) const { return &(record.*member) + offset; }
    const void* of(const R& record) const { return &(record.*member) + offset; }

    const char* key = nullptr; // null for `OtherMembers`, whose row reads and writes the whole record
    record::Read* read;
    record::Write* write;
    bool (*isEmpty)(const void* value) = nullptr;
    WhenEmpty whenEmpty = WhenEmpty::AsIs;

private:
    template <class T, class Owner> static char R::* erased(T Owner::* member) {
        return reinterpret_cast<char R::*>(static_cast<T R::*>(member));
    }

    char R::* member; // not the member's real type, which only `read` and `write` know
    std::size_t offset = 0;
};

template <class R> Reading<R> readRecord(const Json& from, R defaults) {
    Reading<R> reading;
    if (record::readTree(from, &record::readValue<R>, &defaults, reading.problem))
        reading.emplace(std::move(defaults));
    return reading;
}

template <class R> Reading<R> readRecordText(std::string_view text, R defaults) {
    Reading<R> reading;
    if (record::readText(text, &record::readValue<R>, &defaults, reading.problem))
        reading.emplace(std::move(defaults));
    return reading;
}

template <class R, class Tree> Tree recordJson(const R& record) {
    Tree json;
    record::writeValue<R>(json, &record);
    return json;
}

template <class R> std::string recordText(const R& record) {
    return record::treeText(&record::writeValue<R>, &record);
}
