#include "store/page/AssetStoreUI.h"

#include "platform/Scenes.h"
#include "shared/services/Clips.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetInfo.h"

namespace {

constexpr double JumpTime = 1, RevealTime = 2;

constexpr const char* Kinds[] = {"asset_strikers", "asset_boards", "asset_tokens", "asset_avatars",
                                 "asset_frames"};

/// Returns the layout of all items in the store. The equipped item of each type comes first.
AssetShelves arranged() {
    std::array<std::vector<int>, std::size(AssetTypes)> kinds;
    for (auto type : AssetTypes) {
        auto& ids = kinds[size_t(type)];
        for (auto* asset : assetsManager().GetAssetsByType(type)) ids.push_back(asset->id);
        std::ranges::stable_partition(
            ids, [type](int id) { return assetsManager().GetAssetStatus(id, type) == AssetStatus::InUse; });
    }
    return AssetShelves(kinds);
}

} // namespace

// --- A row of the list

AssetCardGroup::AssetCardGroup() {
    for (size_t i = 0; i < AssetShelves::maxCount; ++i) assetCards.add().drawn = false;
    hide();
}

void AssetCardGroup::Init(const AssetShelves::Line& next) {
    if (line != next) {
        line = next;
        for (auto& card : assetCards) card.hide();
        shownCards = 0;
    }
    if (shownCards < assetCards.size()) {
        auto& card = assetCards[shownCards];
        if (shownCards < line.ids.size()) {
            card.Init(line.ids[shownCards], line.type);
            card.show();
        }
        card.drawn = true;
        ++shownCards;
    }
    isPartial = shownCards < assetCards.size();
}

// --- The page

AssetStoreUI::AssetStoreUI(Node& pages)
    : HomePage(pages, "AssetStoreUI", TabNumber::Strikers, "board", "asset_store") {
    provide(*this);
    for (auto type : AssetTypes) {
        auto& shelf = shelves.add(Kinds[size_t(type)]);
        shelf.assetType = type;
        shelf.tab.onClick = [this, type] { MoveToIndex(type); };
    }
    infoBtn.onClick = [this] { app().scenes().root()->make<AssetInfo>(); };
    list.fill = [this](AssetCardGroup& group) {
        group.Init(lines.lines[size_t(group.place)]);
        markNew();
    };
    for (auto* moves : {&list.scroll, &list.sight})
        moves->value.onChange.connect(this, [this](double) { followList(); });
    assetsManager().onChanged.connect(this, [this] { refresh(); });
}

void AssetStoreUI::enabled() {
    if (comingSoon.shown()) return;
    if (!assetsManager().isLoaded()) {
        loading.DisableOnTime(10);
        assetsManager().GetAssetStoreData();
    }
    arrange();
}

void AssetStoreUI::OnPageChanged(int page) {
    bool wasChosen = std::exchange(isChosen, page == number);
    if (isChosen == wasChosen) return;
    refresh();
    if (isChosen) playClip(Clip::AssetsStoreScreenOpen);
}

void AssetStoreUI::arrange() {
    lines = arranged();
    for (size_t i = 0; i < shelves.size(); ++i) shelves[i].top = lines.heads[i];
    std::vector<double> tops;
    for (auto& line : lines.lines) tops.push_back(line.top);
    list.layOut(std::move(tops), lines.length, [this](auto& group) {
        auto same = std::ranges::find(lines.lines, group.line);
        return same == lines.lines.end() ? -1 : int(same - lines.lines.begin());
    });
    followList();
    refresh();
}

void AssetStoreUI::refresh() {
    comingSoon.show(!AssetsManager::isActive());
    tab->interactable = isChosen || !comingSoon.shown(); // the tab of the current page can't be disabled
    if (comingSoon.shown()) return;
    auto& assets = assetsManager();
    news = assets.newlyUnlockedAssets();
    size_t shown = 0, known = 0;
    for (auto& line : lines.lines) shown += line.ids.size();
    for (auto& shelf : shelves) {
        auto all = assets.GetAssetsByType(shelf.assetType);
        known += all.size();
        auto owned = std::ranges::count_if(
            all, [&](auto* one) { return assets.GetAssetStatus(one->id, one->type) >= AssetStatus::Owned; });
        shelf.owned = std::to_string(owned) + "/" + std::to_string(all.size());
        shelf.isNew = shelf.assetType.get() != activeType &&
                      std::ranges::any_of(all, [&](auto* one) { return isNew(one->id); });
    }
    tab->glow = !isChosen && !news.empty();
    markNew();
    if (assets.isLoaded()) loading.showLoading(false);
    if (shown != known) arrange(); // using an item doesn't reorder the list until the next visit
}

bool AssetStoreUI::isNew(int id) const { return std::ranges::count(news, id) > 0; }

void AssetStoreUI::markNew() {
    for (auto& group : list.rows)
        for (auto& card : group.assetCards)
            card.isNew = isNew(card.offer.id) || card.isPending("DelayToHide");
}

void AssetStoreUI::followList() {
    if (jump) return;
    double middle = list.scroll.value + std::min(500.0, list.sight.value * 0.3);
    auto current = AssetTypes[0];
    for (auto type : AssetTypes)
        if (lines.heads[size_t(type)] <= middle) current = type;
    activeType = current;
}

void AssetStoreUI::MoveToIndex(AssetType type) {
    activeType = type;
    moveTo(lines.heads[size_t(type)]);
}

void AssetStoreUI::MoveToRewardCard(int id) {
    arrange(); // the list may still be empty, if the player was never here
    for (auto& line : lines.lines) {
        if (!std::ranges::count(line.ids, id)) continue;
        activeType = line.type;
        moveTo(line.top);
    }
}

void AssetStoreUI::moveTo(double top) {
    double goal = std::min(top, list.scroll.max.get());
    jump = {list.scroll.value, goal, app().time(), list.scroll.value};
}

void AssetStoreUI::frame() {
    if (jump && list.scroll.value != jump->last) { // the player has touched the list
        jump.reset();
        followList();
    }
    // While an animation scrolls the list, the buttons on its cards are disabled. Otherwise, a touch that
    // stops the list could buy something.
    for (auto& group : list.rows)
        for (auto& card : group.assetCards) card.offer.interactable = !jump;
    if (!jump) return SeenCards();
    double left = 1 - std::min(1.0, (app().time() - jump->begun) / JumpTime);
    jump->last = jump->to + (jump->from - jump->to) * left * left * left;
    list.scroll.value = jump->last;
    if (left == 0) jump.reset();
}

void AssetStoreUI::SeenCards() {
    if (!isChosen) return;
    for (auto& group : list.rows) {
        bool isInSight = group.shown() && group.top >= list.scroll.value &&
                         group.top + AssetShelves::RowHeight <= list.scroll.value + list.sight.value;
        for (auto& card : group.assetCards) {
            if (!isInSight || !card.isNew || card.isPending("DelayToHide")) continue;
            card.later("DelayToHide", RevealTime, [this] { refresh(); });
            assetsManager().SeenAsset(card.offer.id);
            refresh();
        }
    }
}
