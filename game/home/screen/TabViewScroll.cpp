#include "home/screen/TabViewScroll.h"

#include "platform/App.h"
#include "shared/session/UserPrefs.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* TabNames[] = {"ShopTab",    "RewardTab", "HomeTab",
                                    "FriendsTab", "ChestsTab", "StrikersTab"};

/// Returns how far the pages move if a finger drags them beyond the last page: always less than a quarter of
/// a page.
double stretched(double beyond) { return beyond / (2 + 4 * std::abs(beyond)); }

} // namespace

TabViewScroll::TabViewScroll(Node& home) : Group(home, "tabViewScroll") {
    provide<HomePager>(*this);
    swipe.onTouch = [this](auto touch) { OnDrag(touch); };
}

// --- Adding pages

void TabViewScroll::add(HomePage& added) {
    all.insert(std::ranges::upper_bound(all, added.number, {}, &HomePage::number), &added);
    auto& tab = buttonHolder.make<HomeTab>(buttonHolder, TabNames[added.number]);
    tab.sign = added.sign;
    tab.label.term(added.term);
    tab.onClick = [this, number = added.number] {
        if (number == currentPage) return;
        LerpToPage(number);
        isByTab = true;
    };
    added.tab = &tab;
    added.open.onChange.connect(this, [this](bool) { arrange(); });
    arrange();
}

void TabViewScroll::arrange() {
    open.clear();
    for (auto* one : all) {
        one->tab->show(one->open);
        one->slot = int(open.size());
        one->tab->slot = one->slot.get();
        if (one->open) open.push_back(one);
    }
    pageCount = int(open.size());
    buttonHolder.show(open.size() > 1);
    if (auto* current = page(currentPage)) {
        // When a tab before the current page appears or disappears, the current page moves to another slot.
        // Scroll by the same distance, so that the player sees no jump.
        int shift = current->slot - currentSlot;
        currentSlot = current->slot.get();
        startPosition += shift;
        moveTo(position + shift);
    } else {
        SetPage(TabNumber::Home);
    }
    onPagesChanged();
}

HomePage* TabViewScroll::page(int number) const {
    auto found = std::ranges::find(open, number, &HomePage::number);
    return found == open.end() || !(*found)->tab->interactable ? nullptr : *found;
}

// --- Changing the page

void TabViewScroll::ActivOnlySelectedButton(HomePage& chosen) {
    currentPage = userPrefs().TabNumber = chosen.number;
    currentSlot = chosen.slot.get();
    for (auto* one : all) one->OnPageChanged(currentPage);
}

void TabViewScroll::SetPage(int number) {
    auto* goal = page(page(number) ? number : TabNumber::Home);
    if (!goal) return;
    lerp = dragging = false;
    moveTo(goal->slot);
    ActivOnlySelectedButton(*goal);
}

void TabViewScroll::lockAtHome() {
    SetPage(TabNumber::Home);
    isLocked = true;
    swipe.interactable = false;
    buttonHolder.interactable = false;
}

void TabViewScroll::LerpToPage(int number) {
    auto* goal = page(number);
    if (!goal || isLocked) return;
    lerp = true;
    dragging = isByTab = false;
    if (number != currentPage) ActivOnlySelectedButton(*goal);
}

void TabViewScroll::moveTo(double slot) {
    position = slot;
    for (auto* one : all) one->show(one->open && std::abs(one->slot - slot) < 1);
}

void TabViewScroll::frame() {
    if (!lerp) return;
    double left = (currentSlot - position) * (1 - std::min(1.0, decelerationRate * app().frameTime()));
    lerp = std::abs(left) * PageWidth >= 0.5;
    moveTo(currentSlot - (lerp ? left : 0));
    if (lerp) return;
    if (auto* current = page(currentPage)) current->arrived(std::exchange(isByTab, false));
}

void TabViewScroll::OnDrag(Surface::Touch touch) {
    if (touch.phase == Surface::Press) {
        lerp = false;
        dragging = true;
        timeStamp = app().realTime();
        startPosition = position;
        startX = touch.x;
        return;
    }
    if (!dragging) return;
    dragging = touch.phase == Surface::Move;
    double way = startX - touch.x, pulled = startPosition + way / PageWidth;
    double within = std::clamp(pulled, 0.0, pageCount - 1.0);
    moveTo(within + stretched(pulled - within));
    if (dragging) return;

    bool isFast = app().realTime() - timeStamp < fastSwipeThresholdTime &&
                  std::abs(way) > fastSwipeThresholdDistance && std::abs(way) < PageWidth;
    int goal = touch.phase == Surface::Cancel ? currentSlot.get()
               : isFast                       ? currentSlot + (way > 0 ? 1 : -1)
                                              : int(std::ceil(within - 0.5));
    int number = open[size_t(std::clamp(goal, 0, pageCount - 1))]->number;
    LerpToPage(page(number) ? number : currentPage);
}
