#pragma once

/// Ids of some items in the store's catalogue.
namespace SomeAssets {

constexpr int Casino = 1, ///< a striker for 15,000 coins, for sale from the start
    Crown = 10,           ///< a striker that chests unlock
    Teal = 13,            ///< a board for 20,000 coins
    Sherwood = 23,        ///< a board that chests unlock, and that then costs gems
    Nick = 83,            ///< an avatar of the welcome week
    Zahi = 88;            ///< a frame that is sold for money

} // namespace SomeAssets
