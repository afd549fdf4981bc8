#pragma once

#include "platform/TextMap.h"
#include "social/card/PlayerRecords.h"

struct CardSubject;
struct UserStats_Node;

/// Who a player is and what he has reached, with what he plays with around it. One for everybody's card and
/// for the player's own page.
class PlayerCard : public Group {
public:
    explicit PlayerCard(Node& screen);

    /// It shows his whole name.
    bool isOwnPage = false;

    void showWho(const CardSubject& player);
    void showStats(const UserStats_Node& stats);
    /// The player at this device, as it knows him.
    void showOwn();

    Text Name{*this, "Name"}, flag{*this, "flag"};
    Picture Opponent_Profile{*this, "Opponent_Profile"}, FrameImage{*this, "FrameImage", "brass"};
    /// What he plays with, as pictures name it.
    Prop<std::string> board{*this, "board"}, tokens{*this, "tokens"}, striker{*this, "striker"};

    /// His level, and the one that the bar leads to.
    Text OppStatsLevel{*this, "OppStatsLevel"}, Level{*this, "Level"}, xp{*this, "xp"};
    Prop<double> xpProgress{*this, "xpProgress"};

    Text OppStatsCoins{*this, "OppStatsCoins"}, OppStatsGems{*this, "OppStatsGems"};
    /// His friends of the social network, and his buddies.
    Text friendsStats{*this, "friendsStats"}, buddiesStats{*this, "buddiesStats"};
    /// Where there are leagues.
    Text league{*this, "league"};
    Prop<int> tier{*this, "tier"};

    PlayerRecords records{*this};

    /// What he is found by, to be handed on.
    Text playerIdStats{*this, "playerIdStats"};
    Button CopyToClipboard_Btn{*this, "CopyToClipboard_Btn"};

private:
    void showLooks(const std::string& avatarId, const TextMap<int>& worn);

    std::string avatarId;
};
