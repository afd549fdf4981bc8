#pragma once

#include "platform/App.h"
#include "shared/prefs/Pref.h"

/// All preferences of a game, for developer tools. A feature with a table of its own adds it when it is
/// installed: `prefsTables().add(Prefs::aimRows)`.
class PrefsTables {
public:
    /// Knows the tables of this folder.
    PrefsTables();
    void add(PrefTable table) { all.insert(all.end(), table.begin(), table.end()); }

    const std::vector<const PrefRow*>& rows() const { return all; }
    /// The row with that accessor, or else with that key; null when there is none.
    const PrefRow* find(std::string_view nameOrKey) const;

    /// As `PrefRow::storeText`, and for the rest of this run remote configuration leaves the row alone.
    bool setByHand(const PrefRow& row, std::string_view text);
    bool isSetByHand(const PrefRow& row) const;

private:
    std::vector<const PrefRow*> all, byHand;
};

inline PrefsTables& prefsTables() { return app().the<PrefsTables>(); }
