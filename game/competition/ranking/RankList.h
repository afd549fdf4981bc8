#pragma once

#include "platform/TextMap.h"
#include "shared/LongList.h"

/// Whether players with this rank stay in their league tier, are promoted, or are relegated at the end of the
/// week.
enum class RankZone { Stays, Up, Down };

/// An entry of a ranking, such as a leaderboard.
struct RankEntry {
    std::string uid, name, avatarId, country; ///< an empty name is shown as "You" in the player's own entry
    TextMap<int> equippedAssets = {};         ///< equipped items, by `equippedKey`
    int level = 0;
    int64_t coins = 0;
    int rank = 0; ///< from 1; 0 if the player has won nothing yet
    int gems = 0; ///< gems for this rank; 0 if there are none
    RankZone zone = RankZone::Stays;
    /// Texts to show instead of `coins` and `gems`, for rankings that count something else.
    std::string score = {}, prize = {};
    bool hasCard = false; ///< a press on the row opens the player's card
};

/// A row of a ranking. While the list scrolls, the row is reused for other entries. All its fields change
/// together, so a portrait never appears beside another player's name.
class RankRow : public LongListRow {
public:
    RankRow();
    void setEntry(const RankEntry& newEntry);
    /// Updates the portrait. Called when an image has been downloaded.
    void refreshPicture();
    const std::string& uid() const { return entry.uid; }

    Prop<int> rank{*this, "rank"};
    Prop<RankZone> zone{*this, "zone"}; ///< set only in the player's own row
    Prop<bool> isOwn{*this, "isOwn"};
    Prop<int> level{*this, "level", -1}; ///< below 0 if unknown
    Text name{*this, "name"}, flag{*this, "flag"}, coins{*this, "coins"}, gems{*this, "gems"};
    Picture portrait{*this, "portrait"}, frame{*this, "frame"};
    /// Covers the whole row. In the leaderboards, a press opens a popup about the player.
    Button card{*this, "card"};

private:
    RankEntry entry;
};

/// A scrollable ranking. If the player's own row is scrolled out of sight, it is shown at the nearer edge of
/// the list.
class RankList : public LongList<RankRow> {
public:
    RankList(Node& parent, const char* name);

    /// Replaces all entries. Scrolls to the top, unless the new list has the same players in the same order.
    /// If `hasPodium` is true, the first three are shown on the podium.
    void set(std::vector<RankEntry> newEntries, bool hasPodium = false);
    /// Updates the entry of one player, for example when their name has been loaded.
    void updateEntry(const RankEntry& updated);
    bool empty() const { return length == 0; }

    static constexpr size_t PodiumSize = 3;
    /// The podium with the best three. It is above the rows and scrolls with them.
    List<RankRow> topWinnerDatas{*this, "topWinnerDatas"};

    enum class Edge { None, Top, Bottom };
    Prop<Edge> edge{*this, "edge"};
    /// The only element of this list is a copy of the player's own row. It is visible while the original is
    /// scrolled out of sight.
    List<RankRow> own{*this, "own"};

private:
    void updateOwnRow();

    std::vector<RankEntry> entries; ///< all players who aren't on the podium
    double ownTop = -1;             ///< vertical position of the player's own row; below 0 if there is none
};
