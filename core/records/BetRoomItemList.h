#pragma once

#include <algorithm>
#include <cctype>
#include <string_view>

/// The designs that the card of a bet room can have.
struct BetRoomItemList {
    static constexpr std::string_view names[] = {"India", "Singapore", "France", "London", "USA"};

    /// In either case; -1 when no design has that name.
    static int GetIndexbyName(std::string_view name) {
        auto lower = [](unsigned char c) { return std::tolower(c); };
        for (int index = 0; index < int(std::size(names)); ++index)
            if (std::ranges::equal(names[index], name, {}, lower, lower)) return index;
        return -1;
    }
};
