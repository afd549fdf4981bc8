#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "progression/hotwheel/HotWheelCycle.h"
#include "shell/queue/HomePopupData.h"

/// Receives the rounds of the hot wheel from the server, and sends the player's bets. All players share one
/// wheel. A round is also called a lobby.
///
/// The game always listens to the player's own bet, so it can show the result on any screen. It listens to
/// lobbies only while the wheel's screen is open. Only the server changes the player's coins.
class HotWheelManager : public Object {
public:
    HotWheelManager() { provide(*this); }

    // --- Data from the server

    std::optional<HotWheelConfig> _HotWheelConfig;
    /// The winning colours of the last lobbies, the oldest first.
    std::vector<int> TrendRecords;
    /// The player's newest bet. A finished bet stays here until the player has seen its result.
    std::optional<HotWheelBid> _EventBidData;

    /// Triggered when the configuration, the phase, the countdown or the player's bet has changed.
    Event<> HotWheelBid_Callback;
    Event<> TrendListner_Callback;

    // --- For the wheel's screen

    /// Starts listening to the wheel's lobbies, and resets `cycle()`.
    void AddCurrentLobbyListner();
    /// Stops listening to the wheel's data. Called when the wheel's screen closes.
    void ClearHotWheelData();

    const HotWheelCycle& cycle() const { return wheelCycle; }
    // The screen calls each of these functions at the end of an animation.
    void wheelStopped(); ///< the wheel has stopped
    void resultShown();  ///< the player has seen the result
    void coinsMoved();   ///< the coins have moved

    /// Bets the stake `BetCards[betId]` on a colour. `done` receives whether the server has accepted the bet.
    /// If not, a message tells the player why.
    void JoinHotWheel_Cloud(ColorCodeEnum color, int betId, Reply<bool> done);

    // --- For other code

    /// Starts listening to the player's bet. Called after a sign-in, and when the app starts and the player
    /// is still signed in.
    void AddEventListner();
    /// Shows the result of a finished bet in a popup, unless the wheel or another device shows it.
    void ShowHotWheel_Resutl();

private:
    void started() override;
    void frame() override;
    void EventListner(const Snapshot& value);
    void followLobby();
    /// True if a popup must show a bet's result, because neither the wheel nor another device shows it.
    bool needsResultPopup() const;
    HomePopupData resultPopup();
    void ClearEventListnerData(const std::string& lobby);

    HotWheelCycle wheelCycle;
    std::string latestLobby,
        shownLobby;            ///< the server's current lobby, and the lobby whose state is received
    std::string lastSeenLobby; ///< the lobby whose result the player has seen last
    Subscription betListener, configListener, trendListener, currentLobbyListener, lobbyListener;
};

inline HotWheelManager& hotWheel() { return *find<HotWheelManager>(); }
