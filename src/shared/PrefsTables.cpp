/*
 * Joins the rows of several tables into one list and finds a row in it by either of its two names.
 * Where two rows fit, the table added earlier wins.
 */
#include "shared/PrefsTables.h"

#include "shared/LocalStorage.h"
#include "shared/Prefs.h"
#include "shared/UserPrefs.h"

#include <algorithm>

PrefsTables::PrefsTables() {
    add(Prefs::rows());
    add(Prefs::userRows());
    add(Prefs_LeaderBoard::rows());
    add(StoredMatch::rows());
}

const PrefRow* PrefsTables::find(std::string_view nameOrKey) const {
    auto first = [&](auto&& fits) {
        auto it = std::find_if(all.begin(), all.end(), fits);
        return it == all.end() ? nullptr : *it;
    };
    // Every name is tried before the first store key, so a name beats an equal key of another row.
    if (auto* row = first([&](auto* row) { return row->name == nameOrKey; })) return row;
    return first([&](auto* row) { return row->storeKey() == nameOrKey; });
}
