#pragma once

#include <optional>
#include <string>
#include <string_view>

/// 64 lowercase hexadecimal digits.
std::string sha256Text(std::string_view bytes);
/// HMAC-SHA256 in the same form: only who has the key can make it.
std::string keyedHash(std::string_view key, std::string_view bytes);

/// Bytes that nobody can guess. They come from the machine, not from the game's seed, so nothing of a run may
/// depend on their value.
std::string strongRandomBytes(size_t count);
/// 32 of them, as 64 hexadecimal digits.
std::string newSecret();

std::string toBase64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string_view text);
