#pragma once

#include "shared/LongList.h"
#include "shell/home/HomePage.h"
#include "store/page/AssetCard.h"
#include "store/page/AssetShelves.h"

#include <optional>

/// A row of the list with up to three cards. The cards are filled one by one, in successive frames.
class AssetCardGroup : public LongListRow {
public:
    AssetCardGroup();

    /// Fills one more card with an item of `newRow`. If the row has changed, clears all cards first.
    void Init(const AssetShelves::ItemRow& newRow);

    AssetShelves::ItemRow itemRow;
    List<AssetCard> assetCards{*this, "assetCards"};

private:
    size_t shownCards = 0;
};

/// The page of the home screen that lists all items. Each type has its own shelf, which starts with the
/// equipped item.
///
/// The tabs show which shelf is visible, and scroll to the others.
class AssetStoreUI : public HomePage {
public:
    explicit AssetStoreUI(Node& pages);

    /// Shown instead of the items while collectable items are switched off.
    Text comingSoon{*this, "comingSoon", "Coming_Soon!"};
    /// A type of items, such as strikers, with its tab and its heading in the list.
    struct Shelf : Row {
        Shelf(const char* term) : title(*this, "title", term) {}
        Prop<AssetType> assetType{*this, "assetType"};
        Text title, owned{*this, "owned"};
        Prop<double> top{*this, "top"};
        Button tab{*this, "tab"};
        /// True if the player has a new item of this type.
        Prop<bool> isNew{*this, "isNew"};
    };
    List<Shelf> shelves{*this, "shelves"};
    Prop<AssetType> activeType{*this, "activeType"};
    /// The info button, which is shown on each heading.
    Button infoBtn{*this, "infoBtn"};

    LongList<AssetCardGroup> list{*this, "list"};
    Loading loading{*this, "loading"};

    /// Scrolls to the shelf of `type`, within a second.
    void MoveToIndex(AssetType type);
    /// Scrolls to the item `id`. Used by other screens that lead the player here.
    void MoveToRewardCard(int id);

    /// Updates the page, for example after collectable items have been switched on.
    void refresh();

    void OnPageChanged(int page) override;

private:
    void enabled() override;
    void frame() override;

    void updateLayout();
    void scrollTo(double top);
    bool isNew(int id) const;
    void markNew();
    void updateActiveType();
    void SeenCards();

    AssetShelves layout;
    std::vector<int> newIds;
    bool isCurrentPage = false;
    /// An animated jump to another position in the list. It ends if the player touches the list.
    struct Jump {
        double from, to, startTime;
        double position; ///< the position that the jump has reached
    };
    std::optional<Jump> jump;
};
