/*
 * Answers questions about the signed-in player by decoding the stored PlayerInfo text on each
 * call, so a newly stored record takes effect at once. The accessors for name, country and avatar
 * fall back to a default AuthUser if there is no readable record. An equipped avatar comes from
 * the player's statistics instead and takes priority over the profile's. Separate helpers make up
 * a name and an avatar for new guests.
 */
#include "shared/session/PlayerIdentity.h"

#include "platform/App.h"
#include "platform/Scenes.h"
#include "records/AssetConfig.h"
#include "shared/Formatter.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>
#include <iterator>

namespace {

// Words in both lists have at most five letters, so a random name has at most ten.
constexpr const char* adjectives[] = {
    "Red",   "Icy",   "Epic",  "Fair",  "Rosy",  "Gray",  "Cozy",  "Pink",  "Chic",  "Soft",  "Cute",
    "Puny",  "White", "Young", "Fancy", "Grand", "Zesty", "Black", "Minty", "Raspy", "Shiny", "Vital",
    "Tangy", "Jolly", "Novel", "Witty", "Dingy", "Funny", "Proud", "Sassy", "Showy", "Swift", "Woozy",
    "Yummy", "Alive", "Crazy", "Elite", "Jazzy", "Lucky", "Mushy", "Teeny",
};
constexpr const char* nouns[] = {
    "bun",   "user",  "win",   "egg",   "nut",   "mom",   "moon",  "dime",  "heart", "wonky", "virus",
    "buddy", "boy",   "bae",   "boss",  "punk",  "mint",  "feel",  "high",  "wave",  "lamp",  "wife",
    "love",  "pizza", "wagon", "Ghost", "honey", "shape", "jelly", "jewel", "magic", "devil", "royal",
    "pie",   "wing",  "poem",  "girl",  "beer",  "doll",  "bird",  "hook",  "wine",  "bone",  "chip",
    "mind",  "tail",  "fizzy", "kitty", "actor", "model", "earth", "woman", "donut", "brain",
};
// Catches a forgotten comma, which would silently join two neighbouring words into one and lower
// the count.
static_assert(std::size(adjectives) == 41 && std::size(nouns) == 54);

/// Random names never combine an adjective from `colours` with a noun from `people`, because that could
/// describe a person's appearance.
constexpr std::string_view colours[] = {"Red", "Fair", "Gray", "Pink", "White", "Black"};
// The comparison is exact, so each word must be spelled as in nouns, including the capital in
// "Ghost".
constexpr std::string_view people[] = {"mom",   "boy",   "bae",   "wife",  "girl", "doll",
                                       "woman", "user",  "buddy", "boss",  "punk", "Ghost",
                                       "honey", "devil", "royal", "actor", "model"};

// The upper bound of the range is exclusive, so the index stays between 0 and N - 1.
template <size_t N> const char* pickRandom(const char* const (&words)[N]) {
    return words[app().random().range(0, N)];
}

template <class R> std::optional<R> storedUser() {
    std::string text = Prefs::PlayerInfo;
    if (text.empty()) return {};
    return readRecordText<R>(text);
}

} // namespace

std::optional<AuthUser> PlayerIdentity::UserData() { return storedUser<AuthUser>(); }

std::optional<User> PlayerIdentity::UsersData() { return storedUser<User>(); }

std::string PlayerIdentity::PlayerName() {
    auto name = MyName();
    return app().scenes().active() == "EditProfile" ? name : Formatter::FormatName(name);
}

std::string PlayerIdentity::MyName() { return UserData().value_or(AuthUser()).name; }

std::string PlayerIdentity::PlayerCountry() {
    auto country = UserData().value_or(AuthUser()).countryId;
    if (country.empty()) return "OT"; // the code for an unknown country
    // Changes only the ASCII letters a to z, independently of the device's language: "in" becomes
    // "IN".
    for (char& c : country)
        if (c >= 'a' && c <= 'z') c -= 'a' - 'A';
    return country;
}

std::string PlayerIdentity::PlayerAvatarId() { return UserData().value_or(AuthUser()).avatarId; }

std::string PlayerIdentity::getUserAvatar() {
    // While the asset store is off, an equipped avatar is ignored and the statistics aren't even
    // loaded.
    auto* equipped =
        Prefs::ActiveAssetStore ? equippedAssets().find(equippedKey(AssetType::AVATAR)) : nullptr;
    return equipped ? std::to_string(*equipped) : getUserAvatarOld();
}

std::string PlayerIdentity::getUserAvatarOld() {
    auto user = UserData().value_or(AuthUser());
    return user.avatarId == "0" ? user.fbId : user.avatarId;
}

std::string PlayerIdentity::RandomName() {
    std::string name = pickRandom(adjectives), noun;
    bool isColour = std::ranges::count(colours, name);
    // Draws only the noun again and keeps the adjective: "Pink" with "girl" is redrawn, while
    // "Lucky" with "girl" stands. The loop can end because 37 of the 54 nouns are not in people.
    do noun = pickRandom(nouns);
    while (isColour && std::ranges::count(people, noun));
    return name + noun;
}

std::string PlayerIdentity::RandomAvatar() { return std::to_string(app().random().range(1, 21)); }
