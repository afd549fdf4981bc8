#pragma once

#include "records/HotWheel.h"

/// The state machine behind the hot wheel's screen. A lobby is one round of the wheel. The inputs are the
/// lobby's state, the player's bet and the time, in any order and possibly repeated. Each lobby's result is
/// shown only once.
///
/// The screen shows the current `phase()`, and reports when each animation has finished. All times are the
/// server's, in Unix milliseconds.
class HotWheelCycle {
public:
    enum class Phase {
        Wait,    ///< waits for the next lobby
        Bets,    ///< the player may bet
        Draw,    ///< the wheel turns
        Land,    ///< the wheel stops on `winner()`; ends with `wheelStopped()` and the known payment
        Callout, ///< shows the player's result, if they have bet; ends with `resultShown()`
        Coins,   ///< the coins move to the winners; ends with `coinsMoved()`
    };
    Phase phase() const { return currentPhase; }
    /// Returns the ID of the lobby on the screen. Between two lobbies, returns the last one.
    const std::string& lobbyId() const { return currentLobby.empty() ? lastLobby : currentLobby; }

    /// Resets the state. Called when the screen opens or closes.
    void reset();

    // --- Received data

    /// Receives the state of the lobby `id`. `record` is empty if the server no longer knows the lobby.
    void receiveLobby(const std::string& id, const std::optional<HotWheelBid>& record, int64_t time);
    /// Receives the player's newest bet, from any lobby and any device. `record` is empty if there is no bet.
    void receiveBet(const std::optional<HotWheelBid>& record, int64_t time);
    void advanceTo(int64_t time);

    // --- Reports from the screen: an animation has finished

    void wheelStopped();
    void resultShown();
    void coinsMoved();

    // --- Values for the screen

    /// Returns the text key for the countdown: "Bet_Time", "Draw_Time" or "Next_Bet".
    const char* label() const;
    /// Returns the whole seconds left in the countdown. -1 if they are unknown; the screen shows "--" then.
    int secondsLeft(int64_t time) const;
    /// Returns the winning colour. Valid from the phase `Land` on.
    ColorCodeEnum winner() const { return winningColour; }
    /// Returns the player's bet in this lobby, or null if there is none.
    const HotWheelBid* ownBid() const { return ownBet ? &*ownBet : nullptr; }
    bool isWinner() const { return ownBet && ownBet->ColorCode == winningColour; }
    /// True while the player's displayed balance must not change (`Balance::setFrozen`). The server pays
    /// while the wheel still turns, so a new balance would reveal the result.
    bool freezesBalance() const {
        return currentPhase == Phase::Draw || currentPhase == Phase::Land || currentPhase == Phase::Callout;
    }
    /// True if the screen can switch to the next lobby: not while the wheel turns or the result is shown.
    bool canSwitchLobby() const { return currentPhase == Phase::Wait || currentPhase == Phase::Bets; }

    /// Returns the text key of the reason why this bet isn't possible now, or null if it is possible. `coins`
    /// is the number of coins that the player has.
    const char* refusalReason(ColorCodeEnum color, int64_t stake, int64_t coins, int64_t time) const;
    /// Returns whether the wheel's screen is showing the result of `lobby`, or will show it.
    bool showsResultOf(const std::string& lobby) const;

private:
    void setWinner(ColorCodeEnum winner, int64_t time);
    void callOut();

    Phase currentPhase = Phase::Wait;
    std::string currentLobby, lastLobby; ///< the lobby on the screen, and the previous one
    std::optional<HotWheelBid> newestBet, ownBet;
    ColorCodeEnum winningColour = ColorCodeEnum::NONE;
    int64_t countdownEnd = 0, nextStart = 0;
    int64_t earliestLanding = 0; ///< when the wheel may stop, if the colour was known early
    bool hasLanded = false;
};
