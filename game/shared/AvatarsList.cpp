#include "shared/AvatarsList.h"

#include "shared/services/Cosmetics.h"
#include "shared/services/SocialNetwork.h"
#include "shared/session/PlayerIdentity.h"

#include <algorithm>
#include <charconv>
#include <numeric>

const std::vector<std::string>& AvatarsList::avatars() {
    static const std::vector<std::string> all = [] {
        std::vector<std::string> files;
        // An avatar's id is its index in this list. So the order must not change, and "tiger" stays in it
        // twice.
        for (const char* name : {"tiger", "aisha",    "arjun",  "meera",   "kabir",  "sofia", "omar",  "mei",
                                 "leo",   "zuri",     "dada",   "cat",     "tiger",  "owl",   "panda", "fox",
                                 "lion",  "elephant", "monkey", "penguin", "rabbit", "bear",  "parrot"})
            files.push_back("avatars/" + std::string(name) + ".png");
        return files;
    }();
    return all;
}

std::string AvatarsList::getImage(const std::string& id) {
    if (id.empty()) return defaultAvatar;
    bool isOwnPicture = id == "0", isSocialId = id.size() > 2; // ids of avatars have at most two digits
    if (isOwnPicture || isSocialId) {
        auto* pictures = find<SocialPictures>();
        auto socialId = isOwnPicture ? PlayerIdentity::UserData().value_or(AuthUser()).fbId : id;
        auto picture = pictures && !socialId.empty() ? pictures->pictureOf(socialId) : "";
        return picture.empty() ? avatars().front() : picture;
    }
    size_t index = 0;
    auto [end, error] = std::from_chars(id.data(), id.data() + id.size(), index);
    if (error != std::errc() || end != id.data() + id.size()) {
        logFailure("unknown avatar id: " + id);
        return defaultAvatar;
    }
    if (index < avatars().size()) return avatars()[index];
    auto* cosmetics = find<Cosmetics>(); // has the avatars that players can buy
    auto picture = cosmetics ? cosmetics->avatar(id) : "";
    return picture.empty() ? defaultAvatar : picture;
}

std::string AvatarsList::BotAvatar() {
    static constexpr const char* Bots[] = {"fox", "owl", "panda", "lion", "monkey"};
    // `avatarRandom` contains the indices that weren't picked yet. So no avatar repeats before all were used.
    if (avatarRandom.empty()) {
        avatarRandom.resize(std::size(Bots));
        std::iota(avatarRandom.begin(), avatarRandom.end(), 0);
    }
    auto picked = avatarRandom.begin() + app().random().range(0, int(avatarRandom.size()));
    std::string name = Bots[*picked];
    avatarRandom.erase(picked);
    return "avatars/" + name + ".png";
}

std::string FlagList::GetFlag(std::string_view country) {
    auto isCapital = [](char c) { return c >= 'A' && c <= 'Z'; };
    if (country.size() != 2 || !std::ranges::all_of(country, isCapital) || country == "OT") return "🌐";
    std::string flag; // the flag is encoded as two regional indicator characters; U+1F1E6 is the one for A
    for (char c : country) flag += {'\xf0', '\x9f', '\x87', char('\xa6' + (c - 'A'))};
    return flag;
}
