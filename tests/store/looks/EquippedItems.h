#pragma once

#include "records/AssetConfig.h"

/// The items that a player uses, by their ids. Of a type with 0, the player uses none.
struct EquippedItems {
    int striker = 0, board = 0, tokens = 0, avatar = 0, frame = 0;

    /// Returns the items as an account stores them.
    operator TextMap<int>() const {
        TextMap<int> stored;
        for (auto [key, id] :
             {std::pair{"a0", striker}, {"a1", board}, {"a2", tokens}, {"a3", avatar}, {"a4", frame}})
            if (id) stored[key] = id;
        return stored;
    }
};
