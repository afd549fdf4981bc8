#pragma once

/// How far a player has come: a level, and the experience gathered since it was reached.
struct Standing {
    int level = 0, xp = 0;

    bool operator==(const Standing&) const = default;
};

/// What a player passes on the way from one to a later one, through all levels between; `part` is 0 to 1.
Standing onTheWay(Standing from, Standing to, double part);
