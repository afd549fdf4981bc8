#pragma once

#include <optional>
#include <string>
#include <string_view>

/// Returns the SHA-256 hash of `bytes` as 64 lowercase hexadecimal digits.
std::string sha256Text(std::string_view bytes);
/// Returns the HMAC-SHA256 of `bytes` as 64 lowercase hexadecimal digits. Only code that knows the key can
/// compute this hash.
std::string keyedHash(std::string_view key, std::string_view bytes);

/// Returns unpredictable random bytes for secrets and ids. Use `Random` where results must be repeatable.
std::string strongRandomBytes(size_t count);
/// Returns 32 strong random bytes as 64 hexadecimal digits.
std::string newSecret();

/// Returns whether a private key belongs to a certificate. Both are in DER form.
bool isKeyOf(std::string_view certificate, std::string_view key);

std::string toBase64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string_view text);
