#pragma once

#include "shared/LongList.h"
#include "shell/home/HomePage.h"
#include "store/page/AssetCard.h"
#include "store/page/AssetShelves.h"

#include <optional>

/// A row of the list: up to three cards, of which it shows one a frame.
class AssetCardGroup : public LongListRow {
public:
    AssetCardGroup();

    /// Begins to show such a row, or goes on with it.
    void Init(const AssetShelves::Line& line);

    AssetShelves::Line line;
    List<AssetCard> assetCards{*this, "assetCards"};

private:
    size_t shownCards = 0;
};

/// The page of all that can be owned: a shelf for each kind, with what the player has on at its beginning.
/// Tabs tell which shelf is in sight, and lead to the others.
class AssetStoreUI : public HomePage {
public:
    explicit AssetStoreUI(Node& pages);

    /// In the place of all else while the store is closed: only who drags it into sight reads it.
    Text comingSoon{*this, "comingSoon", "Coming_Soon!"};
    /// A kind: its tab, and its heading in the list.
    struct Shelf : Row {
        Shelf(const char* term) : title(*this, "title", term) {}
        Prop<AssetType> assetType{*this, "assetType"};
        Text title, owned{*this, "owned"};
        Prop<double> top{*this, "top"};
        Button tab{*this, "tab"};
        /// Something on it is new.
        Prop<bool> isNew{*this, "isNew"};
    };
    List<Shelf> shelves{*this, "shelves"};
    Prop<AssetType> activeType{*this, "activeType"};
    /// On each heading.
    Button infoBtn{*this, "infoBtn"};

    LongList<AssetCardGroup> list{*this, "list"};
    Loading loading{*this, "loading"};

    /// Brings a kind's shelf to the top within a second.
    void MoveToIndex(AssetType type);
    /// Brings the row of an asset there, for whoever leads the player to it.
    void MoveToRewardCard(int id);

    /// Shows what the player has. A first start without a line hears only later that the store is open.
    void refresh();

    void OnPageChanged(int page) override;

private:
    void enabled() override;
    void frame() override;

    void arrange();
    void moveTo(double top);
    bool isNew(int id) const;
    void markNew();
    void followList();
    void SeenCards();

    AssetShelves lines;
    std::vector<int> news;
    bool isChosen = false;
    /// A jump, from its press on. A finger on the list ends it.
    struct Jump {
        double from, to, begun;
        double last; ///< where it has brought the list
    };
    std::optional<Jump> jump;
};
