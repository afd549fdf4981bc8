#include "platform/Crypto.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <openssl/sha.h>
#include <openssl/x509.h>

#include <stdexcept>

namespace {

auto* raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }
auto* raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }

std::string hexText(std::string_view bytes) {
    std::string text;
    for (unsigned char byte : bytes) text += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    return text;
}

} // namespace

std::string sha256Text(std::string_view bytes) {
    std::string digest(SHA256_DIGEST_LENGTH, 0);
    if (!SHA256(raw(bytes), bytes.size(), raw(digest))) throw std::runtime_error("no SHA-256 here");
    return hexText(digest);
}

std::string keyedHash(std::string_view key, std::string_view bytes) {
    std::string digest(SHA256_DIGEST_LENGTH, 0);
    if (!HMAC(EVP_sha256(), key.data(), int(key.size()), raw(bytes), bytes.size(), raw(digest), nullptr))
        throw std::runtime_error("no HMAC here");
    return hexText(digest);
}

std::string strongRandomBytes(size_t count) {
    std::string bytes(count, 0);
    if (RAND_bytes(raw(bytes), int(count)) != 1) throw std::runtime_error("the system has no random numbers");
    return bytes;
}

std::string newSecret() { return hexText(strongRandomBytes(32)); }

bool isKeyOf(std::string_view certificate, std::string_view key) {
    // The `d2i` functions parse DER data. They also move the pointers that they receive.
    auto *certificateBytes = raw(certificate), *keyBytes = raw(key);
    auto* parsedCertificate = d2i_X509(nullptr, &certificateBytes, long(certificate.size()));
    auto* parsedKey = d2i_AutoPrivateKey(nullptr, &keyBytes, long(key.size()));
    bool fits = parsedCertificate && parsedKey && X509_check_private_key(parsedCertificate, parsedKey) == 1;
    X509_free(parsedCertificate);
    EVP_PKEY_free(parsedKey);
    return fits;
}

std::string toBase64(std::string_view bytes) {
    size_t textSize = (bytes.size() + 2) / 3 * 4;
    std::string text(textSize + 1, 0); // OpenSSL adds a null byte
    text.resize(size_t(EVP_EncodeBlock(raw(text), raw(bytes), int(bytes.size()))));
    return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
    std::string bytes(text.size() / 4 * 3 + 3, 0);
    int size = EVP_DecodeBlock(raw(bytes), raw(text), int(text.size()));
    int padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    if (size < padding) return {}; // `size` is -1 if the text is invalid
    bytes.resize(size_t(size - padding));
    return bytes;
}
