#pragma once

#include "backend/push/roles.h"
#include "platform/Surface.h"
#include "shell/home/HomePage.h"

/// The pages of the home screen, side by side, and the bar with their tabs. The slot of a page is its
/// position among the open pages.
class TabViewScroll : public Group, public HomePager {
public:
    /// The position of a touch changes by this value when a finger moves across a whole page.
    static constexpr double PageWidth = 1080;
    static constexpr double fastSwipeThresholdTime = 0.3, fastSwipeThresholdDistance = 100;
    static constexpr double decelerationRate = 10;

    explicit TabViewScroll(Node& home);

    void add(HomePage& page);
    /// Returns null if the page doesn't exist, isn't open, or has a disabled tab. A player can't reach such a
    /// page, even by dragging.
    HomePage* page(int number) const;
    int CurrentPageNumber() const { return currentPage; }

    /// Scrolls to a page. Does nothing if the page isn't open.
    void LerpToPage(int number) override;
    /// Shows a page without an animation. If that page isn't open, shows the home page.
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
    /// Triggered when a page has opened or closed.
    Event<> onPagesChanged;

private:
    void frame() override;
    void lateFrame() override { takesSwipes = dragging || swipe.canTouch(); }
    void arrange();
    void moveTo(double slot);
    void ActivOnlySelectedButton(HomePage& page);
    void OnDrag(Surface::Touch touch);

    std::vector<HomePage*> all, open; ///< sorted by page number
    int currentPage = TabNumber::Home;
    bool lerp = false, dragging = false, isByTab = false, isLocked = false;
    double timeStamp = 0, startPosition = 0, startX = 0;
};
