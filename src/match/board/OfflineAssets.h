#pragma once

#include <span>
#include <string>
#include <string_view>

class Board;

/// Kinds of cosmetics that offline matches know.
enum class OfflineAssetsType { BOARD, TOKENS, STRIKER };

constexpr std::string_view nameOf(OfflineAssetsType type) {
    constexpr std::string_view names[] = {"BOARD", "TOKENS", "STRIKER"};
    return names[size_t(type)];
}

/// A cosmetic for one offline match. Players unlock it with videos, and again for the next match.
struct CarromAssets {
    int Id;
    OfflineAssetsType Type;
    const char* picture;    ///< a file of assets/art/strikers
    bool isDefault = false; ///< always unlocked
    int adCountToUse = 2;   ///< videos that unlock it

    enum State { Locked, OneMoreVideo, Unlocked, InUse };
    /// What is stored; `InUse` never is.
    State LoadAssetsState() const;
    void SaveState(State state) const;

    /// All that there are, in the order in which they are offered.
    static std::span<const CarromAssets> all();
};

/// Gives an offline match what was chosen for it, once: the next one starts with the usual looks. True if
/// that was another striker.
bool useOfflineAssets(Board& board);
