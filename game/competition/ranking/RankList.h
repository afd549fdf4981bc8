#pragma once

#include "platform/TextMap.h"
#include "shared/LongList.h"

/// Where the present place leads at the end of a week.
enum class RankZone { Stays, Up, Down };

/// Somebody in a list of who has won most.
struct Ranked {
    std::string uid, name, avatarId, country; ///< the player himself is "You" where he has no name
    TextMap<int> worn = {};                   ///< by `equippedKey`
    int level = 0;
    int64_t coins = 0;
    int rank = 0; ///< from 1; 0 for who has won nothing yet
    int gems = 0; ///< that the place brings; 0 for none
    RankZone zone = RankZone::Stays;
    /// What stands in the place of coins and gems, where others are counted.
    std::string score = {}, prize = {};
    bool hasCard = false; ///< pressed, his row shows who he is
};

/// The picture of one of them. It shows one after another as the list moves, and all of him at once: no face
/// stands beside another's name.
class RankRow : public LongListRow {
public:
    RankRow();
    void tell(const Ranked& now);
    /// A picture may have come that had to be waited for.
    void refreshPicture();
    const std::string& uid() const { return who.uid; }

    Prop<int> rank{*this, "rank"};
    Prop<RankZone> zone{*this, "zone"}; ///< of the player alone
    Prop<bool> isOwn{*this, "isOwn"};
    Prop<int> level{*this, "level", -1}; ///< below 0 where none is told
    Text name{*this, "name"}, flag{*this, "flag"}, coins{*this, "coins"}, gems{*this, "gems"};
    Picture portrait{*this, "portrait"}, frame{*this, "frame"};
    /// All of it: shows who he is, on the boards.
    Button card{*this, "card"};

private:
    Ranked who;
};

/// Such a list. The player's own row stays in sight: at the edge behind which his place lies.
class RankList : public LongList<RankRow> {
public:
    RankList(Node& parent, const char* name);

    /// From its top; one of the same players stays where it is. With a podium the first three stand there.
    void set(std::vector<Ranked> all, bool hasPodium = false);
    /// More is known of somebody in it.
    void renew(const Ranked& one);
    bool empty() const { return length == 0; }

    static constexpr size_t OnPodium = 3;
    /// It lies above the rows, and moves with them.
    List<RankRow> topWinnerDatas{*this, "topWinnerDatas"};

    enum class Edge { None, Top, Bottom };
    Prop<Edge> edge{*this, "edge"};
    /// The one row that lies there.
    List<RankRow> own{*this, "own"};

private:
    void follow();

    std::vector<Ranked> entries; ///< that have a row
    double ownTop = -1;          ///< where the own one lies; below 0 without
};
