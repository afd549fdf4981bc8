#pragma once

/// Ids of some items in the store's catalogue, by type. All players own the default items.
namespace SomeAssets {

// Strikers. Casino costs 15,000 coins, Chand costs money, chests unlock Crown, and the welcome week has
// Blaze.
constexpr int DefaultStriker = 73, Casino = 1, Maze = 2, Doughnut = 3, Crown = 10, Vega = 12, Blaze = 79,
              Chand = 87;

// Boards. Teal costs 20,000 coins, Aina 25,000, and Aiman costs money. Chests unlock Sherwood for sale.
constexpr int DefaultBoard = 74, Teal = 13, Aina = 14, Sherwood = 23, Aiman = 86;

// Sets of tokens. The welcome week has NeonGreen.
constexpr int DefaultWhiteTokens = 75, DefaultBlackTokens = 76, Azure = 25, Viola = 26, Blaine = 28,
              Tricolor = 29, Soccer = 31, NeonGreen = 81;

// Avatars. The default is the picture of the player's profile. The welcome week has Nick.
constexpr int DefaultAvatar = 78, Luke = 49, Nick = 83;

// Frames. Zahi costs money.
constexpr int DefaultFrame = 77, Dazzle = 47, Zahi = 88;

} // namespace SomeAssets
