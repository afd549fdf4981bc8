#include "store/pictures/ImageDownloader.h"

#include "platform/Characters.h"
#include "platform/Crypto.h"
#include "platform/Device.h"
#include "shared/Pictures.h"
#include "shared/Url.h"
#include "shell/waiting/Ask.h"

#include <charconv>

void ImageDownloader::getCachedWWW(const std::string& address, Reply<std::string> done) {
    if (auto storedUrl = Pictures::storedUrl(fileNameOf(address)); !storedUrl.empty()) return done(storedUrl);
    download(address, std::move(done));
}

void ImageDownloader::download(const std::string& address, Reply<std::string> done) {
    auto* http = find<Http>();
    bool isSupported = isWebAddress(address) || address.starts_with("server:"); // the app's own server
    if (!http || !isSupported) return done("");
    auto name = fileNameOf(address);

    auto& callbacks = pendingCallbacks[name];
    callbacks.push_back(done);
    if (callbacks.size() > 1) return; // the picture is already being downloaded
    auto onResponse = [this, name](HttpResponse response) {
        bool isValid =
            response.ok() && response.body.size() <= MaxBytes && Pictures::isPicture(response.body);
        auto url = isValid ? Pictures::store(name, response.body) : "";
        for (auto& callback : std::exchange(pendingCallbacks[name], {})) callback(url);
    };
    http->send({.url = address, .mostBytes = MaxBytes},
               ask<HttpResponse>(this, {.seconds = TimeoutSeconds}, onResponse));
}

// Computes the name from the SHA-256 digest of the URL, encoded as UTF-16.
std::string ImageDownloader::fileNameOf(const std::string& address) {
    if (address.empty()) return "0";
    std::string utf16;
    auto append = [&](char32_t unit) { utf16 += {char(unit & 0xFF), char(unit >> 8)}; };
    for (char32_t character : toCharacters(address)) {
        bool isPair = character > 0xFFFF; // UTF-16 has two units for such a character
        if (isPair) append(0xD800 + ((character - 0x10000) >> 10));
        append(isPair ? 0xDC00 + (character & 0x3FF) : character);
    }
    auto digest = sha256Text(utf16); // in hexadecimal digits
    // The digest has four 64-bit numbers, which start with their lowest byte. The third isn't used, because
    // devices already have files with these names.
    uint64_t hash = 0;
    for (int part : {0, 1, 3})
        for (int byte = 0; byte < 8; ++byte) {
            uint64_t value = 0;
            auto* digits = digest.data() + part * 16 + byte * 2;
            std::from_chars(digits, digits + 2, value, 16);
            hash ^= value << (8 * byte);
        }
    return std::to_string(int64_t(hash));
}
