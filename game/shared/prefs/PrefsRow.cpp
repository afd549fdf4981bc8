#include "shared/prefs/PrefsRow.h"

#include "platform/App.h"
#include "platform/Numbers.h"
#include "platform/PreferenceStore.h"
#include "shared/services/Backend.h"

#include <algorithm>

namespace {

template <class... F> struct Each : F... { using F::operator()...; };
template <class... F> Each(F...) -> Each<F...>;

} // namespace

std::string PrefRow::storeKey() const {
    std::string full(key);
    if (auto* account = traits.perUser ? find<Account>() : nullptr)
        full.insert(0, account->getCurrentUserId());
    return full;
}

PrefRow::Value PrefRow::value() const {
    auto& store = app().preferences();
    auto key = storeKey();
    return std::visit(Each{
                          [&](bool missing) -> Value { return store.getInt(key, missing) == 1; },
                          [&](int missing) -> Value { return store.getInt(key, missing); },
                          [&](float missing) -> Value { return store.getFloat(key, missing); },
                          [&](std::string_view missing) -> Value { return store.getText(key, missing); },
                      },
                      missing);
}

void PrefRow::store(const Value& value) const {
    auto& store = app().preferences();
    auto key = storeKey();
    std::visit(Each{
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

bool PrefRow::storeText(std::string_view text) const {
    auto value = std::visit(Each{
                                [&](bool) -> std::optional<Value> {
                                    if (text == "true" || text == "1") return true;
                                    if (text == "false" || text == "0") return false;
                                    return {};
                                },
                                [&](int) -> std::optional<Value> {
                                    auto named = member ? member(text) : std::nullopt;
                                    return named ? named : numberOf<int>(text);
                                },
                                [&](float) -> std::optional<Value> { return numberOf<float>(text); },
                                [&](std::string_view) -> std::optional<Value> { return std::string(text); },
                            },
                            missing);
    if (value) store(*value);
    return value.has_value();
}

void PrefRow::remove() const { app().preferences().remove(storeKey()); }

// --- Reading and writing preferences

template <class T> T readPref(const PrefRow& row) {
    if constexpr (std::is_same_v<T, std::vector<bool>>)
        return flagsOfText(std::get<std::string>(row.value()));
    else
        return std::get<T>(row.value());
}

template <class T> void writePref(const PrefRow& row, T now) {
    if constexpr (std::is_same_v<T, std::vector<bool>>)
        row.store(flagsText(now));
    else
        row.store(std::move(now));
}

#define PREF_TYPE(...)                                                                                       \
    template __VA_ARGS__ readPref(const PrefRow&);                                                           \
    template void writePref(const PrefRow&, __VA_ARGS__);
PREF_TYPE(bool)
PREF_TYPE(int)
PREF_TYPE(float)
PREF_TYPE(std::string)
PREF_TYPE(std::vector<bool>)

void removePref(const PrefRow& row) { row.remove(); }

// --- Encoding of flag arrays as Base64. The first byte is 2. Four bytes contain the number of flags, lowest
// byte first. The flags follow, eight in a byte.

namespace {

constexpr std::string_view Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr size_t Header = 5;

std::string base64(const std::vector<uint8_t>& bytes) {
    std::string text;
    for (size_t at = 0; at < bytes.size(); at += 3) {
        auto byte = [&](size_t n) { return at + n < bytes.size() ? bytes[at + n] : 0; };
        unsigned group = byte(0) << 16 | byte(1) << 8 | byte(2);
        for (size_t n = 0; n < 4; ++n)
            text += at + n > bytes.size() ? '=' : Digits[group >> (18 - 6 * n) & 63];
    }
    return text;
}

std::vector<uint8_t> bytesOfBase64(std::string_view text) {
    std::vector<uint8_t> bytes;
    unsigned group = 0;
    int bits = 0;
    for (char c : text.substr(0, text.find('='))) {
        auto digit = Digits.find(c);
        if (digit == Digits.npos) return {};
        group = group << 6 | unsigned(digit);
        if ((bits += 6) >= 8) bytes.push_back(group >> (bits -= 8) & 255);
    }
    return bytes;
}

} // namespace

std::string flagsText(const std::vector<bool>& flags) {
    std::vector<uint8_t> bytes(Header + (flags.size() + 7) / 8);
    bytes[0] = 2;
    for (int n = 0; n < 4; ++n) bytes[1 + n] = flags.size() >> 8 * n;
    for (size_t n = 0; n < flags.size(); ++n) bytes[Header + n / 8] |= flags[n] << n % 8;
    return base64(bytes);
}

std::vector<bool> flagsOfText(std::string_view text) {
    auto bytes = bytesOfBase64(text);
    if (bytes.size() < Header || bytes[0] != 2) return {};
    size_t count = 0;
    for (int n = 0; n < 4; ++n) count |= size_t(bytes[1 + n]) << 8 * n;
    if (count > (bytes.size() - Header) * 8) return {}; // the data is truncated
    std::vector<bool> flags(count);
    for (size_t n = 0; n < count; ++n) flags[n] = bytes[Header + n / 8] >> n % 8 & 1;
    return flags;
}
