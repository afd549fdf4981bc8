#pragma once

#include "platform/Controls.h"

struct ChallengeStats_Node;
struct MultiplayerStats_Node;
struct SoloStats_Node;
struct UserStats_Node;

/// Shows a player's statistics in three tabs: against the computer, in the campaign, and online.
class PlayerRecords : public Group {
public:
    explicit PlayerRecords(Node& card);

    /// The player's own page shows more of the statistics than other players' cards.
    void fill(const UserStats_Node& stats, bool isOwnPage = false);

    enum class Tab { Computer, Challenge, Multiplayer };
    Prop<Tab> tab{*this, "tab", Tab::Computer};
    Button ComputerBtn{*this, "ComputerBtn"}, ChallengeBtn{*this, "ChallengeBtn"},
        MultiplayerBtn{*this, "MultiplayerBtn"};
    Text ComputerText{*this, "ComputerText", "COMPUTER"},
        ChallengeText{*this, "ChallengeText", "offline_levels"},
        MultiplayerText{*this, "MultiplayerText", "LIVE"};

    /// One value of the statistics with its label. Empty until the value is known.
    struct Statistic : Text {
        Statistic(Node& records, const char* name, const char* term)
            : Text(records, name), label(*this, "label", term) {}
        using Text::operator=;
        Text label;
    };
    // --- Statistics of matches against the computer
    Statistic CgameWon{*this, "CgameWon", "Wins"}, CwinRate{*this, "CwinRate", "Win_rate"},
        totalPotted{*this, "totalPotted", "Tokens_potted"};
    // --- Statistics of the campaign
    Statistic C_level{*this, "C_level", "account_level"}, C_starCollected{*this, "C_starCollected", "Stars"},
        C_strikeRate{*this, "C_strikeRate", "Accuracy"}, awesome{*this, "awesome", "Awesome_shots"};
    // --- Statistics of online matches
    Statistic Total_Game_won{*this, "Total_Game_won", "Wins"}, Win_rate{*this, "Win_rate", "Win_rate"},
        Total_winAmount{*this, "Total_winAmount", "Coins_won"};
    Statistic Current_Streak{*this, "Current_Streak", "Win_streak"},
        Best_Streak{*this, "Best_Streak", "Best_streak"};

private:
    void SetComputerModeStats(const SoloStats_Node& record);
    void SetChallengeModeStats(const ChallengeStats_Node& record);
    void SetMultiplyerModeStats(const MultiplayerStats_Node& record, bool isOwnPage);
};
