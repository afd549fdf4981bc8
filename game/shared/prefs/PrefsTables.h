#pragma once

#include "platform/App.h"
#include "shared/prefs/Pref.h"

/// Lists all preferences of the app, for developer tools. A feature adds its own table in its `install`
/// function: `prefsTables().add(Prefs::aimRows)`.
class PrefsTables {
public:
    /// Adds the tables that are defined in this folder.
    PrefsTables();
    void add(PrefTable table) { allRows.insert(allRows.end(), table.begin(), table.end()); }

    const std::vector<const PrefRow*>& rows() const { return allRows; }
    /// Finds a preference by its C++ name, or else by its key. Returns null if there is none.
    const PrefRow* find(std::string_view nameOrKey) const;

    /// Sets a preference to a value that a developer has entered. Remote configuration doesn't overwrite the
    /// value until the app is restarted. Returns false if `text` is invalid.
    bool setOverride(const PrefRow& row, std::string_view text);
    bool isOverridden(const PrefRow& row) const;

private:
    std::vector<const PrefRow*> allRows, overridden;
};

inline PrefsTables& prefsTables() { return app().singleton<PrefsTables>(); }
