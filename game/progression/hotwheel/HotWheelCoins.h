#pragma once

#include "platform/Controls.h"

/// Animated coins that a simulated crowd bets on the hot wheel. The crowd isn't real, so no text on the
/// screen may call it "players".
class HotWheelCoins : public Group {
public:
    HotWheelCoins(Node& parent, const char* name);

    /// Shows how busy the wheel is: a "LIVE" label and the size of the simulated crowd.
    Text liveTag{*this, "liveTag", "LIVE"}, TotalJoiner{*this, "TotalJoiner"};
    /// How often the simulated crowd has bet. Each time, some coins are added to every colour.
    Prop<int> joins{*this, "joins"};

    enum class Place {
        Cards,
        Center, ///< coins on losing colours move to the middle of the wheel
        Winner, ///< all coins move to the winning colour
        Out,    ///< coins leave: to the player if they won, otherwise to the crowd
    };
    Prop<Place> place{*this, "place", Place::Cards};
    /// For developers: plays the coins' animations one after another, independent of the wheel.
    Button replayBtn{*this, "replayBtn"};

    /// Adds the coins of the simulated crowd. They arrive little by little while bets are possible, otherwise
    /// all at once.
    void SchedulePlayerJoinAnim(const std::string& lobby, bool canBet);
    void stopJoining() { cancel("OnPlayerJoin"); }

private:
    void OnPlayerJoin();
    void UpdateCurrentJoinedPlayer(int count, int groups);
    void showCount();
};
