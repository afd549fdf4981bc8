#pragma once

/// Of the catalogue.
namespace SomeAssets {

constexpr int Casino = 1, ///< for 15,000 coins, from the start
    Crown = 10,           ///< a striker that chests unlock
    Teal = 13,            ///< a board for 20,000 coins
    Sherwood = 23,        ///< a board that chests unlock, and then gems buy
    Nick = 83,            ///< one of the welcome week
    Zahi = 88;            ///< a frame that is sold for money

} // namespace SomeAssets
