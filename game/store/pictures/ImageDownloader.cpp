#include "store/pictures/ImageDownloader.h"

#include "platform/Characters.h"
#include "platform/Crypto.h"
#include "platform/Device.h"
#include "shared/Pictures.h"
#include "shared/Url.h"
#include "shell/waiting/Ask.h"

#include <charconv>

void ImageDownloader::getCachedWWW(const std::string& address, Reply<std::string> done) {
    if (auto kept = Pictures::kept(nameOf(address)); !kept.empty()) return done(kept);
    getAnew(address, std::move(done));
}

void ImageDownloader::getAnew(const std::string& address, Reply<std::string> done) {
    auto* http = find<Http>();
    if (!http || !(isWebAddress(address) || address.starts_with("server:"))) return done("");
    auto name = nameOf(address);

    auto& askers = waiting[name];
    askers.push_back(done);
    if (askers.size() > 1) return;
    auto take = [this, name](HttpResponse response) {
        bool isGood =
            response.ok() && response.body.size() <= MostBytes && Pictures::isPicture(response.body);
        auto picture = isGood ? Pictures::keep(name, response.body) : "";
        for (auto& asker : std::exchange(waiting[name], {})) asker(picture);
    };
    http->send({.url = address, .mostBytes = MostBytes}, ask<HttpResponse>(this, {.seconds = Seconds}, take));
}

// Computes the name from the SHA-256 digest of the URL, encoded as UTF-16.
std::string ImageDownloader::nameOf(const std::string& address) {
    if (address.empty()) return "0";
    std::string utf16;
    auto add = [&](char32_t unit) { utf16 += {char(unit & 0xFF), char(unit >> 8)}; };
    for (char32_t c : toCharacters(address)) {
        if (c > 0xFFFF) add(0xD800 + ((c - 0x10000) >> 10));
        add(c > 0xFFFF ? 0xDC00 + (c & 0x3FF) : c);
    }
    auto digest = sha256Text(utf16);
    uint64_t name = 0;
    for (int number : {0, 1, 3})
        for (int byte = 0; byte < 8; ++byte) {
            uint64_t value = 0;
            auto* digits = digest.data() + number * 16 + byte * 2;
            std::from_chars(digits, digits + 2, value, 16);
            name ^= value << (8 * byte);
        }
    return std::to_string(int64_t(name));
}
