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
double overscroll(double beyond) { return beyond / (2 + 4 * std::abs(beyond)); }

} // namespace

TabViewScroll::TabViewScroll(Node& home) : Group(home, "tabViewScroll") {
    provide<HomePager>(*this);
    swipe.onTouch = [this](auto touch) { OnDrag(touch); };
}

// --- Adding pages

void TabViewScroll::add(HomePage& newPage) {
    allPages.insert(std::ranges::upper_bound(allPages, newPage.number, {}, &HomePage::number), &newPage);
    auto& tab = buttonHolder.make<HomeTab>(buttonHolder, TabNames[newPage.number]);
    tab.sign = newPage.sign;
    tab.label.term(newPage.term);
    tab.onClick = [this, number = newPage.number] {
        if (number == currentPage) return;
        LerpToPage(number);
        isTabPressed = true; // after `LerpToPage`, which resets it
    };
    newPage.tab = &tab;
    // `open` tells whether the page is available to the player. If not, its tab is hidden.
    newPage.open.onChange.connect(this, [this](bool) { updateSlots(); });
    updateSlots();
}

/// Numbers the pages that are available to the player from left to right. These numbers are their slots.
void TabViewScroll::updateSlots() {
    availablePages.clear();
    for (auto* homePage : allPages) {
        homePage->tab->show(homePage->open);
        homePage->slot = int(availablePages.size());
        homePage->tab->slot = homePage->slot.get();
        if (homePage->open) availablePages.push_back(homePage);
    }
    pageCount = int(availablePages.size());
    buttonHolder.show(availablePages.size() > 1);
    if (auto* current = page(currentPage)) {
        // When a tab before the current page appears or disappears, the current page moves to another slot.
        // Scroll by the same distance, so that the player sees no jump.
        int shift = current->slot - currentSlot;
        currentSlot = current->slot.get();
        startPosition += shift;
        setPosition(position + shift);
    } else {
        SetPage(TabNumber::Home);
    }
    onPagesChanged();
}

HomePage* TabViewScroll::page(int number) const {
    auto found = std::ranges::find(availablePages, number, &HomePage::number);
    bool isAvailable = found != availablePages.end() && (*found)->tab->interactable;
    return isAvailable ? *found : nullptr;
}

// --- Changing the page

/// Selects a page, without scrolling to it.
void TabViewScroll::ActivOnlySelectedButton(HomePage& newPage) {
    currentPage = userPrefs().TabNumber = newPage.number;
    currentSlot = newPage.slot.get();
    for (auto* homePage : allPages) homePage->OnPageChanged(currentPage);
}

void TabViewScroll::SetPage(int number) {
    auto* target = page(number);
    if (!target) target = page(TabNumber::Home);
    if (!target) return;
    isScrolling = dragging = false;
    setPosition(target->slot);
    ActivOnlySelectedButton(*target);
}

void TabViewScroll::lockAtHome() {
    SetPage(TabNumber::Home);
    isLocked = true;
    swipe.interactable = false;
    buttonHolder.interactable = false;
}

void TabViewScroll::LerpToPage(int number) {
    auto* target = page(number);
    if (!target || isLocked) return;
    isScrolling = true;
    dragging = isTabPressed = false;
    if (number != currentPage) ActivOnlySelectedButton(*target);
}

void TabViewScroll::setPosition(double slot) {
    position = slot;
    for (auto* homePage : allPages) homePage->show(homePage->open && std::abs(homePage->slot - slot) < 1);
}

/// Scrolls on to the selected page.
void TabViewScroll::frame() {
    if (!isScrolling) return;
    // Each frame covers a part of the remaining distance, so the pages slow down. The last half pixel is
    // skipped.
    double remaining = (currentSlot - position) * (1 - std::min(1.0, decelerationRate * app().frameTime()));
    isScrolling = std::abs(remaining) * PageWidth >= 0.5;
    setPosition(currentSlot - (isScrolling ? remaining : 0));
    if (isScrolling) return;
    if (auto* current = page(currentPage)) {
        bool wasTabPressed = std::exchange(isTabPressed, false);
        current->onPageShown(wasTabPressed);
    }
}

/// Moves the pages with the finger. When the finger is lifted, selects a page.
void TabViewScroll::OnDrag(Surface::Touch touch) {
    if (touch.phase == Surface::Press) {
        isScrolling = false;
        dragging = true;
        timeStamp = app().realTime();
        startPosition = position;
        startX = touch.x;
        return;
    }
    if (!dragging) return;
    dragging = touch.phase == Surface::Move;
    double dragDistance = startX - touch.x, draggedPosition = startPosition + dragDistance / PageWidth;
    double validPosition = std::clamp(draggedPosition, 0.0, pageCount - 1.0);
    // Beyond the first or the last page, the pages move less than the finger.
    setPosition(validPosition + overscroll(draggedPosition - validPosition));
    if (dragging) return;

    // A short, quick swipe moves by one page.
    bool isFast = app().realTime() - timeStamp < fastSwipeThresholdTime &&
                  std::abs(dragDistance) > fastSwipeThresholdDistance && std::abs(dragDistance) < PageWidth;
    int targetSlot = int(std::ceil(validPosition - 0.5)); // the nearest slot
    if (isFast) targetSlot = currentSlot + (dragDistance > 0 ? 1 : -1);
    if (touch.phase == Surface::Cancel) targetSlot = currentSlot;
    int number = availablePages[size_t(std::clamp(targetSlot, 0, pageCount - 1))]->number;
    LerpToPage(page(number) ? number : currentPage); // `page` returns null if the page's tab is disabled
}
