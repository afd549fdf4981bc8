#include "store/page/AssetStoreUI.h"

#include "platform/Scenes.h"
#include "shared/services/Clips.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetInfo.h"

namespace {

constexpr double JumpTime = 1, RevealTime = 2;

constexpr const char* TypeTerms[] = {"asset_strikers", "asset_boards", "asset_tokens", "asset_avatars",
                                     "asset_frames"};

/// Returns the layout of all items in the store. The equipped item of each type comes first.
AssetShelves createLayout() {
    std::array<std::vector<int>, std::size(AssetTypes)> idsByType;
    for (auto type : AssetTypes) {
        auto& ids = idsByType[size_t(type)];
        for (auto* asset : assetsManager().GetAssetsByType(type)) ids.push_back(asset->id);
        std::ranges::stable_partition(
            ids, [type](int id) { return assetsManager().GetAssetStatus(id, type) == AssetStatus::InUse; });
    }
    return AssetShelves(idsByType);
}

} // namespace

// --- A row of the list

AssetCardGroup::AssetCardGroup() {
    for (size_t i = 0; i < AssetShelves::maxCount; ++i) assetCards.add().drawn = false;
    hide();
}

void AssetCardGroup::Init(const AssetShelves::ItemRow& newRow) {
    if (itemRow != newRow) {
        itemRow = newRow;
        for (auto& card : assetCards) card.hide();
        shownCards = 0;
    }
    // Adds only one card, because creating several pictures at once would delay the frame.
    if (shownCards < assetCards.size()) {
        auto& card = assetCards[shownCards];
        if (shownCards < itemRow.ids.size()) {
            card.Init(itemRow.ids[shownCards], itemRow.type);
            card.show();
        }
        card.drawn = true;
        ++shownCards;
    }
    isPartial = shownCards < assetCards.size(); // the list then calls this function again
}

// --- The page

AssetStoreUI::AssetStoreUI(Node& pages)
    : HomePage(pages, "AssetStoreUI", TabNumber::Strikers, "board", "asset_store") {
    provide(*this);
    for (auto type : AssetTypes) {
        auto& shelf = shelves.add(TypeTerms[size_t(type)]);
        shelf.assetType = type;
        shelf.tab.onClick = [this, type] { MoveToIndex(type); };
    }
    infoBtn.onClick = [this] { app().scenes().root()->make<AssetInfo>(); };
    list.fill = [this](AssetCardGroup& group) {
        group.Init(layout.rows[size_t(group.entryIndex)]);
        markNew();
    };
    // `list.sight` is the height of the visible part.
    for (auto* slider : {&list.scroll, &list.sight})
        slider->value.onChange.connect(this, [this](double) { updateActiveType(); });
    assetsManager().onChanged.connect(this, [this] { refresh(); });
}

void AssetStoreUI::enabled() {
    if (comingSoon.shown()) return;
    if (!assetsManager().isLoaded()) {
        loading.DisableOnTime(10); // hides the spinner after 10 seconds
        assetsManager().GetAssetStoreData();
    }
    updateLayout();
}

void AssetStoreUI::OnPageChanged(int page) {
    bool wasCurrentPage = std::exchange(isCurrentPage, page == number);
    if (isCurrentPage == wasCurrentPage) return;
    refresh();
    if (isCurrentPage) playClip(Clip::AssetsStoreScreenOpen);
}

void AssetStoreUI::updateLayout() {
    layout = createLayout();
    for (size_t i = 0; i < shelves.size(); ++i) shelves[i].top = layout.headingTops[i];
    std::vector<double> tops;
    for (auto& line : layout.rows) tops.push_back(line.top);
    // Visible cards stay with their items if these have moved, so that their pictures aren't created again.
    auto newIndexOf = [this](auto& group) {
        constexpr int NotFound = -1;
        auto row = std::ranges::find(layout.rows, group.itemRow);
        return row == layout.rows.end() ? NotFound : int(row - layout.rows.begin());
    };
    list.setPositions(std::move(tops), layout.height, newIndexOf);
    updateActiveType();
    refresh();
}

void AssetStoreUI::refresh() {
    comingSoon.show(!AssetsManager::isActive());
    tab->interactable = isCurrentPage || !comingSoon.shown(); // the tab of the current page can't be disabled
    if (comingSoon.shown()) return;
    auto& assets = assetsManager();
    newIds = assets.newlyUnlockedAssets();
    size_t shownCount = 0, knownCount = 0;
    for (auto& line : layout.rows) shownCount += line.ids.size();
    for (auto& shelf : shelves) {
        auto all = assets.GetAssetsByType(shelf.assetType);
        knownCount += all.size();
        auto owned = std::ranges::count_if(all, [&](auto* asset) {
            return assets.GetAssetStatus(asset->id, asset->type) >= AssetStatus::Owned;
        });
        shelf.owned = std::to_string(owned) + "/" + std::to_string(all.size());
        // The tab of a type is marked if the type has new items that the player can't see at the moment.
        shelf.isNew = shelf.assetType.get() != activeType &&
                      std::ranges::any_of(all, [&](auto* asset) { return isNew(asset->id); });
    }
    tab->glow = !isCurrentPage && !newIds.empty();
    markNew();
    if (assets.isLoaded()) loading.showLoading(false);
    // Only new or removed items change the layout. If the player equips an item, the list keeps its order.
    if (shownCount != knownCount) updateLayout();
}

bool AssetStoreUI::isNew(int id) const { return std::ranges::count(newIds, id) > 0; }

void AssetStoreUI::markNew() {
    for (auto& group : list.rows)
        for (auto& card : group.assetCards)
            // While its timer "DelayToHide" is running, a card that the player has just seen is still marked
            // as new.
            card.isNew = isNew(card.offer.id) || card.isPending("DelayToHide");
}

void AssetStoreUI::updateActiveType() {
    if (jump) return; // the jump has already selected its type
    // The active type is the last one whose heading is above this position, in the upper part of the screen.
    double position = list.scroll.value + std::min(500.0, list.sight.value * 0.3);
    auto current = AssetTypes[0];
    for (auto type : AssetTypes)
        if (layout.headingTops[size_t(type)] <= position) current = type;
    activeType = current;
}

void AssetStoreUI::MoveToIndex(AssetType type) {
    activeType = type;
    scrollTo(layout.headingTops[size_t(type)]);
}

void AssetStoreUI::MoveToRewardCard(int id) {
    updateLayout(); // the list may still be empty, if the player was never here
    for (auto& line : layout.rows) {
        if (!std::ranges::count(line.ids, id)) continue;
        activeType = line.type;
        scrollTo(line.top);
    }
}

void AssetStoreUI::scrollTo(double top) {
    double target = std::min(top, list.scroll.max.get());
    double start = list.scroll.value;
    jump = Jump{.from = start, .to = target, .startTime = app().time(), .position = start};
}

void AssetStoreUI::frame() {
    bool hasPlayerScrolled = jump && list.scroll.value != jump->position;
    if (hasPlayerScrolled) {
        jump.reset();
        updateActiveType();
    }
    // While an animation scrolls the list, the buttons on its cards are disabled. Otherwise, a touch that
    // stops the list could buy something.
    for (auto& group : list.rows)
        for (auto& card : group.assetCards) card.offer.interactable = !jump;
    if (!jump) return SeenCards(); // cards that the player can see are no longer new
    // The jump slows down towards its end.
    double remaining = 1 - std::min(1.0, (app().time() - jump->startTime) / JumpTime);
    jump->position = jump->to + (jump->from - jump->to) * remaining * remaining * remaining;
    list.scroll.value = jump->position;
    if (remaining == 0) jump.reset();
}

/// Marks new items as seen once they are visible. Their cards stay marked as new for a moment longer.
void AssetStoreUI::SeenCards() {
    if (!isCurrentPage) return;
    for (auto& group : list.rows) {
        bool isVisible = group.shown() && group.top >= list.scroll.value &&
                         group.top + AssetShelves::RowHeight <= list.scroll.value + list.sight.value;
        for (auto& card : group.assetCards) {
            if (!isVisible || !card.isNew || card.isPending("DelayToHide")) continue;
            card.later("DelayToHide", RevealTime, [this] { refresh(); });
            assetsManager().SeenAsset(card.offer.id);
            refresh();
        }
    }
}
