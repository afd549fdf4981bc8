#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "platform/TextMap.h"

/// Where the present place leads at the end of a week.
enum class RankZone { Stays, Up, Down };

/// Somebody in a list of who has won most.
struct Ranked {
    std::string uid, name, avatarId, country;
    TextMap<int> worn = {}; ///< by `equippedKey`
    int level = 0;
    int64_t coins = 0;
    int rank = 0; ///< from 1; 0 for who has won nothing yet
    int gems = 0; ///< that the place brings; 0 for none
    RankZone zone = RankZone::Stays;
};

/// The picture of one of them. It shows one after another as the list moves, and all of him at once: no face
/// stands beside another's name.
class RankRow : public Row {
public:
    RankRow();
    void tell(const Ranked& now, double at);
    void clear();
    /// A picture may have come that had to be waited for.
    void refreshPicture();
    const std::string& uid() const { return who.uid; }

    /// Its place in the list, in design pixels.
    Prop<double> top{*this, "top"};
    Prop<int> rank{*this, "rank"};
    Prop<RankZone> zone{*this, "zone"};
    Prop<bool> isOwn{*this, "isOwn"};
    Text name{*this, "name"}, flag{*this, "flag"}, coins{*this, "coins"}, gems{*this, "gems"};
    Picture portrait{*this, "portrait"}, frame{*this, "frame"};
    /// All of it: shows who he is.
    Button card{*this, "card"};

private:
    Ranked who;
};

/// Such a list, of any length. The player's own row stays in sight: at the edge behind which his place lies.
class RankList : public Group {
public:
    RankList(Node& parent, const char* name);

    /// From its top; one of the same players stays where it is.
    void set(std::vector<Ranked> all);
    bool empty() const { return entries.empty(); }

    /// How far the list has moved up, and how much of it can be seen, in design pixels. The picture tells
    /// both.
    Slider scroll{*this, "scroll", 0, 0}, sight{*this, "sight", 0, 10000};
    Prop<double> length{*this, "length"};
    /// In no order: each says where it lies.
    List<RankRow> rows{*this, "rows"};

    enum class Edge { None, Top, Bottom };
    Prop<Edge> edge{*this, "edge"};
    /// The one row that lies there.
    List<RankRow> own{*this, "own"};

private:
    void frame() override;
    void follow();

    std::vector<Ranked> entries;
    /// What each row shows, as a place in `entries`; -1 for nothing.
    std::vector<int> places;
    int ownPlace = -1;
};
