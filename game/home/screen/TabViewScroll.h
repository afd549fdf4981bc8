#pragma once

#include "backend/push/roles.h"
#include "platform/Surface.h"
#include "shell/home/HomePage.h"

/// The pages of the home screen, side by side, and the bar with their tabs. The slot of a page is its
/// position among the pages that are available to the player.
class TabViewScroll : public Group, public HomePager {
public:
    /// The width of a page, in the unit of touch positions.
    static constexpr double PageWidth = 1080;
    static constexpr double fastSwipeThresholdTime = 0.3, fastSwipeThresholdDistance = 100;
    static constexpr double decelerationRate = 10;

    explicit TabViewScroll(Node& home);

    void add(HomePage& page);
    /// Returns null if the page isn't available to the player, or if its tab is disabled.
    HomePage* page(int number) const;
    int CurrentPageNumber() const { return currentPage; }

    /// Scrolls to a page. Does nothing if the page isn't available to the player.
    void LerpToPage(int number) override;
    /// Shows a page without an animation. If that page isn't available to the player, shows the home page.
    void SetPage(int number);
    /// Shows the home page, and then ignores all drags and requests for other pages.
    void lockAtHome();

    Group contentHolder{*this, "contentHolder"}, buttonHolder{*this, "buttonHolder"};
    Surface swipe{*this, "swipe"};
    /// True if no popup covers the pages, or if a finger is already dragging them.
    Prop<bool> takesSwipes{*this, "takesSwipes", true};
    /// `position` is the slot in the middle of the screen, with a fraction while the pages move.
    /// `currentSlot` is the slot of the chosen page.
    Prop<double> position{*this, "position"};
    Prop<int> currentSlot{*this, "currentSlot"}, pageCount{*this, "pageCount"};
    /// Triggered when a page becomes available or unavailable to the player.
    Event<> onPagesChanged;

private:
    void frame() override;
    void lateFrame() override { takesSwipes = dragging || swipe.canTouch(); }
    void updateSlots();
    void setPosition(double slot);
    void ActivOnlySelectedButton(HomePage& page);
    void OnDrag(Surface::Touch touch);

    std::vector<HomePage*> allPages, availablePages; ///< sorted by page number
    int currentPage = TabNumber::Home;
    bool isScrolling = false, dragging = false, isTabPressed = false, isLocked = false;
    double timeStamp = 0, startPosition = 0, startX = 0;
};
