#pragma once

#include "platform/App.h"
#include "shared/prefs/Pref.h"

/// Lists all preferences of the app, for developer tools. A feature that has its own table adds it when it is
/// installed: `prefsTables().add(Prefs::aimRows)`.
class PrefsTables {
public:
    /// Adds the tables that are defined in this folder.
    PrefsTables();
    void add(PrefTable table) { all.insert(all.end(), table.begin(), table.end()); }

    const std::vector<const PrefRow*>& rows() const { return all; }
    /// Finds a preference by its C++ name, or else by its key. Returns null if there is none.
    const PrefRow* find(std::string_view nameOrKey) const;

    /// Sets a preference from a text, like `PrefRow::storeText`. Values from remote configuration then don't
    /// replace this one until the app is closed.
    bool setByHand(const PrefRow& row, std::string_view text);
    bool isSetByHand(const PrefRow& row) const;

private:
    std::vector<const PrefRow*> all, byHand;
};

inline PrefsTables& prefsTables() { return app().the<PrefsTables>(); }
