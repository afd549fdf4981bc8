#pragma once

#include "platform/TextMap.h"
#include "social/card/PlayerRecords.h"

struct CardSubject;
struct UserStats_Node;

/// Shows a player's name, portrait and statistics, and the board, tokens and striker that they use. It is
/// used for all players' cards and for the player's own page.
class PlayerCard : public Group {
public:
    explicit PlayerCard(Node& screen);

    /// True on the player's own page, which shows the full name.
    bool isOwnPage = false;

    void showPlayer(const CardSubject& player);
    void showStats(const UserStats_Node& stats);
    /// Shows the player of this device, from the data that is stored on it.
    void showOwn();

    Text Name{*this, "Name"}, flag{*this, "flag"};
    Picture Opponent_Profile{*this, "Opponent_Profile"}, FrameImage{*this, "FrameImage", "brass"};
    /// The names of the player's items in the paths of their images, such as "strikers/<name>.png".
    Prop<std::string> board{*this, "board"}, tokens{*this, "tokens"}, striker{*this, "striker"};

    /// The player's current level, the next level, and the progress between them.
    Text OppStatsLevel{*this, "OppStatsLevel"}, Level{*this, "Level"}, xp{*this, "xp"};
    Prop<double> xpProgress{*this, "xpProgress"};

    Text OppStatsCoins{*this, "OppStatsCoins"}, OppStatsGems{*this, "OppStatsGems"};
    /// The number of friends at the social network, and of friends in the game.
    Text friendsStats{*this, "friendsStats"}, buddiesStats{*this, "buddiesStats"};
    /// The player's league. Hidden if the app has no leagues.
    Text league{*this, "league"};
    Prop<int> tier{*this, "tier"};

    PlayerRecords records{*this};

    /// The player's id. Others can find the player by it, so it can be copied.
    Text playerIdStats{*this, "playerIdStats"};
    Button CopyToClipboard_Btn{*this, "CopyToClipboard_Btn"};

private:
    void showLooks(const std::string& avatarId, const TextMap<int>& equippedItems);

    std::string avatarId;
};
