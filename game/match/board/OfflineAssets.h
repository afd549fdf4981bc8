#pragma once

#include <span>
#include <string>
#include <string_view>

class Board;

/// Kinds of cosmetics that offline matches know.
enum class OfflineAssetsType { BOARD, TOKENS, STRIKER };

/// A cosmetic for one offline match. Players unlock it with videos, and again for the next match.
struct CarromAssets {
    int Id;
    OfflineAssetsType Type;
    /// A board of assets/art/board, a set of assets/art/discs or a striker of assets/art/strikers; empty for
    /// the usual board and tokens.
    const char* picture;
    bool isDefault = false; ///< always unlocked
    int adCountToUse = 2;   ///< videos that unlock it

    enum State : int { Locked, OneMoreVideo, Unlocked, InUse };
    /// What is stored; `InUse` never is.
    State LoadAssetsState() const;
    void SaveState(State state) const;

    /// All that there are, in the order in which they are offered.
    static std::span<const CarromAssets> all();
};

/// Gives an offline match what was chosen for it, once: the next one starts with the usual looks.
void useOfflineAssets(Board& board);
