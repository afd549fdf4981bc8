#pragma once

/// Ids of some items in the store's catalogue, and of the default items, which all players own.
namespace SomeAssets {

// Strikers
constexpr int DefaultStriker = 73;
constexpr int Casino = 1; ///< for 15,000 coins, for sale from the start
constexpr int Maze = 2, Doughnut = 3, Vega = 12;
constexpr int Crown = 10; ///< unlocked by chests
constexpr int Blaze = 79; ///< a gift of the welcome week
constexpr int Chand = 87; ///< sold for money

// Boards
constexpr int DefaultBoard = 74;
constexpr int Teal = 13;     ///< for 20,000 coins, for sale from the start
constexpr int Aina = 14;     ///< for 25,000 coins, for sale from the start
constexpr int Sherwood = 23; ///< unlocked by chests; then it costs gems
constexpr int Aiman = 86;    ///< sold for money

// Sets of tokens
constexpr int DefaultWhiteTokens = 75, DefaultBlackTokens = 76;
constexpr int Azure = 25, Viola = 26, Blaine = 28, Tricolor = 29, Soccer = 31;
constexpr int NeonGreen = 81; ///< the first gift of the welcome week

// Avatars
constexpr int DefaultAvatar = 78; ///< the picture of the player's profile
constexpr int Luke = 49;
constexpr int Nick = 83; ///< a gift of the welcome week

// Frames
constexpr int DefaultFrame = 77, Dazzle = 47;
constexpr int Zahi = 88; ///< sold for money

} // namespace SomeAssets
