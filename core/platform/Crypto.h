#pragma once

#include <optional>
#include <string>
#include <string_view>

/// Returns the SHA-256 hash of `bytes` as 64 lowercase hexadecimal digits.
std::string sha256Text(std::string_view bytes);
/// Returns the HMAC-SHA256 of `bytes` as 64 lowercase hexadecimal digits. It can't be computed without the
/// key.
std::string keyedHash(std::string_view key, std::string_view bytes);

/// Returns random bytes that can't be predicted. They come from the system, not from the game's seed. So the
/// course of a game must not depend on their value.
std::string strongRandomBytes(size_t count);
/// Returns 32 strong random bytes as 64 hexadecimal digits.
std::string newSecret();

std::string toBase64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string_view text);
