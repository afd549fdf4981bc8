#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "progression/hotwheel/HotWheelCycle.h"
#include "shell/queue/HomePopupData.h"

/// The hot wheel, as the server turns it for all at once, and the player's bets on it.
///
/// The player's own bet is always followed, so that he hears how it went wherever he is; lobbies only while
/// the wheel's screen is there. All coins are moved by the server.
class HotWheelManager : public Object {
public:
    HotWheelManager() { provide(*this); }

    // --- What the server has told

    std::optional<HotWheelConfig> _HotWheelConfig;
    /// Colours of the last lobbies, the oldest first.
    std::vector<int> TrendRecords;
    /// The player's own newest bet. One that is over stays until he has been told.
    std::optional<HotWheelBid> _EventBidData;

    /// The configuration has come, or a phase, a countdown or the player's bet is another.
    Event<> HotWheelBid_Callback;
    Event<> TrendListner_Callback;

    // --- For the wheel's screen

    /// Follows the wheel from now on, from a fresh `cycle()`.
    void AddCurrentLobbyListner();
    /// The screen has gone.
    void ClearHotWheelData();

    const HotWheelCycle& cycle() const { return shown; }
    // What the screen has shown to its end.
    void landed();
    void told();
    void finished();

    /// Bets the stake of that card, by its place in `BetCards`, in the present lobby. The player is toasted
    /// why not. Answers whether it was done; the bet itself is in the `cycle()` by then.
    void JoinHotWheel_Cloud(ColorCodeEnum color, int betId, Reply<bool> done);

    // --- For others

    /// Another player sits here, or nobody.
    void AddEventListner();
    /// Tells the player of a bet that is over, where no wheel does: at home, or on the wheel's screen when it
    /// turns for the next lobby already.
    void ShowHotWheel_Resutl();

private:
    void started() override;
    void frame() override;
    void EventListner(const Snapshot& value);
    void followLobby();
    /// A bet is over that he hasn't heard of, and no other device or wheel is telling him.
    bool hasResult() const;
    HomePopupData result();
    void ClearEventListnerData(const std::string& lobby);

    HotWheelCycle shown;
    std::string present, followed; ///< lobbies: the server's, and the one that is listened to
    std::string lastTold;          ///< the lobby whose bet the player has been told of
    Listening bet, config, trend, currentLobby, lobbyState;
};

/// That of the running game.
inline HotWheelManager& hotWheel() { return *find<HotWheelManager>(); }
