#include "shared/prefs/PrefsRow.h"

#include "platform/App.h"
#include "platform/Numbers.h"
#include "platform/PreferenceStore.h"
#include "shared/services/Backend.h"

#include <algorithm>

namespace {

template <class... F> struct Overloaded : F... { using F::operator()...; };
template <class... F> Overloaded(F...) -> Overloaded<F...>;

} // namespace

std::string PrefRow::storeKey() const {
    std::string fullKey(key);
    if (auto* account = traits.perUser ? find<Account>() : nullptr)
        fullKey.insert(0, account->getCurrentUserId());
    return fullKey;
}

/// Reads the preference from the device's store. The type of the default value decides how it is read.
PrefRow::Value PrefRow::value() const {
    auto& store = app().preferences();
    auto key = storeKey();
    return std::visit(Overloaded{
                          [&](bool fallback) -> Value { return store.getInt(key, fallback) == 1; },
                          [&](int fallback) -> Value { return store.getInt(key, fallback); },
                          [&](float fallback) -> Value { return store.getFloat(key, fallback); },
                          [&](std::string_view fallback) -> Value { return store.getText(key, fallback); },
                      },
                      defaultValue);
}

/// Stores a new value. If `neverEmpty` is set, an empty text or a number below 1 leaves the old value
/// unchanged.
void PrefRow::store(const Value& value) const {
    auto& store = app().preferences();
    auto key = storeKey();
    std::visit(Overloaded{
                   [&](bool now) { store.setInt(key, now); },
                   [&](int now) {
                       if (now >= 1 || !traits.neverEmpty) store.setInt(key, now);
                   },
                   [&](float now) { store.setFloat(key, now); },
                   [&](const std::string& now) {
                       if (now.empty() && traits.neverEmpty) return;
                       if (traits.secret)
                           store.setSecret(key, now);
                       else
                           store.setText(key, now);
                   },
               },
               value);
}

bool PrefRow::parseAndStore(std::string_view text) const {
    // The default value has the preference's type.
    auto value = std::visit(Overloaded{
                                [&](bool) -> std::optional<Value> {
                                    if (text == "true" || text == "1") return true;
                                    if (text == "false" || text == "0") return false;
                                    return {};
                                },
                                [&](int) -> std::optional<Value> {
                                    auto enumValue = parseEnum ? parseEnum(text) : std::nullopt;
                                    return enumValue ? enumValue : numberOf<int>(text);
                                },
                                [&](float) -> std::optional<Value> { return numberOf<float>(text); },
                                [&](std::string_view) -> std::optional<Value> { return std::string(text); },
                            },
                            defaultValue);
    if (value) store(*value);
    return value.has_value();
}

void PrefRow::remove() const { app().preferences().remove(storeKey()); }

// --- Reading and writing preferences

template <class T> T readPref(const PrefRow& row) {
    if constexpr (std::is_same_v<T, std::vector<bool>>) // stored as Base64 text
        return flagsOfText(std::get<std::string>(row.value()));
    else
        return std::get<T>(row.value());
}

template <class T> void writePref(const PrefRow& row, T value) {
    if constexpr (std::is_same_v<T, std::vector<bool>>)
        row.store(flagsText(value));
    else
        row.store(std::move(value));
}

#define PREF_TYPE(...)                                                                                       \
    template __VA_ARGS__ readPref(const PrefRow&);                                                           \
    template void writePref(const PrefRow&, __VA_ARGS__);
PREF_TYPE(bool)
PREF_TYPE(int)
PREF_TYPE(float)
PREF_TYPE(std::string)
PREF_TYPE(std::vector<bool>) // instantiates `readPref` and `writePref` for this type

void removePref(const PrefRow& row) { row.remove(); }

// --- Encoding of flag arrays as Base64. The first byte is 2. Four bytes contain the number of flags, lowest
// byte first. The flags follow, eight in a byte.

namespace {

constexpr std::string_view Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr size_t Header = 5;

std::string encodeBase64(const std::vector<uint8_t>& bytes) {
    std::string text;
    for (size_t offset = 0; offset < bytes.size(); offset += 3) {
        auto byteAt = [&](size_t n) { return offset + n < bytes.size() ? bytes[offset + n] : 0; };
        unsigned group = byteAt(0) << 16 | byteAt(1) << 8 | byteAt(2); // 24 bits make four digits of 6 bits
        for (size_t n = 0; n < 4; ++n)
            text += offset + n > bytes.size() ? '=' : Digits[group >> (18 - 6 * n) & 63];
    }
    return text;
}

std::vector<uint8_t> decodeBase64(std::string_view text) {
    std::vector<uint8_t> bytes;
    unsigned group = 0;
    int bits = 0;
    for (char c : text.substr(0, text.find('='))) {
        auto digit = Digits.find(c);
        if (digit == Digits.npos) return {};
        group = group << 6 | unsigned(digit);
        bits += 6; // number of bits in `group` that aren't in `bytes` yet
        if (bits >= 8) {
            bits -= 8;
            bytes.push_back(group >> bits & 255);
        }
    }
    return bytes;
}

} // namespace

std::string flagsText(const std::vector<bool>& flags) {
    std::vector<uint8_t> bytes(Header + (flags.size() + 7) / 8);
    bytes[0] = 2;
    for (int n = 0; n < 4; ++n) bytes[1 + n] = flags.size() >> 8 * n;
    for (size_t n = 0; n < flags.size(); ++n) bytes[Header + n / 8] |= flags[n] << n % 8;
    return encodeBase64(bytes);
}

/// Decodes an array of flags. After the header, each byte contains eight flags.
std::vector<bool> flagsOfText(std::string_view text) {
    auto bytes = decodeBase64(text);
    if (bytes.size() < Header || bytes[0] != 2) return {}; // 2 marks an array of flags
    size_t count = 0;
    for (int n = 0; n < 4; ++n) count |= size_t(bytes[1 + n]) << 8 * n;
    if (count > (bytes.size() - Header) * 8) return {}; // the data is truncated
    std::vector<bool> flags(count);
    for (size_t n = 0; n < count; ++n) flags[n] = bytes[Header + n / 8] >> n % 8 & 1;
    return flags;
}
