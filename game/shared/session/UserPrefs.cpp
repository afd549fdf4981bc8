/*
 * Sets a session field from text through a table of names and member pointers; a field without a
 * pair there can't be set.
 */
#include "shared/session/UserPrefs.h"

#include "shared/session/SetByName.h"

bool UserPrefs::set(std::string_view field, std::string_view value) {
    static constexpr std::tuple members{
        std::pair{"IsGameRunning", &UserPrefs::IsGameRunning},
        std::pair{"DbOnline", &UserPrefs::DbOnline},
        std::pair{"TabNumber", &UserPrefs::TabNumber},
    };
    return setByName(*this, field, value, members);
}
