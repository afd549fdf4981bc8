#pragma once

#include "records/HotWheel.h"

/// What the hot wheel's screen shows, from one lobby to the next. It is told what arrives, in whatever order
/// and as often as it comes: the lobby's own state, the player's bet in it, and the time. Each lobby has one
/// result, and the player is told of it once.
///
/// The screen follows `phase()`, and says when it has shown something to its end. All times are the server's,
/// in Unix milliseconds.
class HotWheelCycle {
public:
    enum class Phase {
        Wait,    ///< for the next lobby
        Bets,    ///< the player may bet
        Draw,    ///< the wheel turns
        Land,    ///< it comes to rest on `winner()`, then `landed()`. It may lie there for a moment
        Callout, ///< the player is told how he did, then `told()`. Only where he has bet
        Coins,   ///< they go where they belong, then `finished()`
    };
    Phase phase() const { return now; }
    /// The lobby that is shown, or was last.
    const std::string& lobbyId() const { return current.empty() ? before : current; }

    /// The screen opens, or closes. A lobby whose result has been told isn't shown again.
    void begin();

    // --- What arrives

    /// The state of the lobby that is followed; none where the server doesn't know it any more.
    void lobby(const std::string& id, const std::optional<HotWheelBid>& record, int64_t time);
    /// The player's own newest bet, of whatever lobby and from whatever device; none without one.
    void bid(const std::optional<HotWheelBid>& record, int64_t time);
    void pass(int64_t time);

    // --- What the screen has shown to its end

    void landed();
    void told();
    void finished();

    // --- What is to be seen

    /// "Bet_Time", "Draw_Time" or "Next_Bet".
    const char* label() const;
    /// Whole seconds until that ends; -1 where nobody knows, which is shown as "--".
    int secondsLeft(int64_t time) const;
    /// From `Land` on.
    ColorCodeEnum winner() const { return colour; }
    /// The player's bet in this lobby; null without one.
    const HotWheelBid* ownBid() const { return own ? &*own : nullptr; }
    bool isWinner() const { return own && own->ColorCode == colour; }
    /// The server pays while the wheel still turns. Until `Coins` the player's balance stands as it was
    /// (`Balance::wait`).
    bool holdsCoins() const { return now == Phase::Draw || now == Phase::Land || now == Phase::Callout; }
    /// The next lobby may take this one's place. Else that one is shown to its end, unless the player leaves.
    bool takesNext() const { return now == Phase::Wait || now == Phase::Bets; }

    /// Why who owns so much can't bet that stake on that colour now: the term of a toast. Null where he can.
    const char* refusal(ColorCodeEnum on, int64_t stake, int64_t owned, int64_t time) const;
    /// It has yet to tell the player of his bet in that lobby.
    bool tells(const std::string& lobby) const;

private:
    void decide(ColorCodeEnum winner, int64_t time);
    void callOut();

    Phase now = Phase::Wait;
    std::string current, before; ///< the lobby that is shown, and the last one that has been
    std::optional<HotWheelBid> newest, own;
    ColorCodeEnum colour = ColorCodeEnum::NONE;
    int64_t ends = 0, nextStart = 0;
    int64_t landAt = 0; ///< where the colour was known before the wheel turned
    bool hasLanded = false;
};
