#pragma once

#include "platform/Controls.h"

/// The coins on the hot wheel's cards, and where they come from: a crowd that nobody knows. It is only there
/// to be seen, by chance, so no text calls its number players, and its coins have no worth. What the player
/// bets and wins is the server's.
class HotWheelCoins : public Group {
public:
    HotWheelCoins(Node& parent, const char* name);

    /// How hot it is round the wheel.
    Text liveTag{*this, "liveTag", "LIVE"}, TotalJoiner{*this, "TotalJoiner"};
    /// Each has brought some coins to every card.
    Prop<int> joins{*this, "joins"};

    enum class Place {
        Cards,
        Center, ///< those on the other colours are gathered in the wheel's middle
        Winner, ///< all on the colour that has won
        Out,    ///< back to whom they belong
    };
    Prop<Place> place{*this, "place", Place::Cards};
    /// For who works on them: shows one flight after the other, whatever the wheel does.
    Button replayBtn{*this, "replayBtn"};

    /// Coins come as long as bets are taken. Who comes later finds some there.
    void SchedulePlayerJoinAnim(const std::string& lobby, bool takesBets);
    void rest() { cancel("OnPlayerJoin"); }

private:
    void OnPlayerJoin();
    void UpdateCurrentJoinedPlayer(int count, int groups);
    void showCount();
};
