#pragma once

#include <span>
#include <string>
#include <string_view>

class Board;

/// Kinds of cosmetic items for offline matches.
enum class OfflineAssetsType { BOARD, TOKENS, STRIKER };

/// A cosmetic item for a single offline match. Players unlock it by watching videos, and must do so again for
/// the next match.
struct CarromAssets {
    int Id;
    OfflineAssetsType Type;
    /// Name of a board in assets/art/board, a token set in assets/art/discs or a striker in
    /// assets/art/strikers. Empty for the default board and tokens.
    const char* image;
    bool isDefault = false; ///< always unlocked
    int adCountToUse = 2;   ///< number of videos that unlock it

    enum State : int { Locked, OneMoreVideo, Unlocked, InUse };
    /// Returns `Locked`, `OneMoreVideo` or `Unlocked`.
    State LoadAssetsState() const;
    void SaveState(State state) const;

    /// All cosmetic items, in the order in which they are offered.
    static std::span<const CarromAssets> all();
};

/// Applies the items that the player has chosen for this offline match. The next match starts with the
/// default look again.
void useOfflineAssets(Board& board);
