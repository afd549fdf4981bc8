#pragma once

#include "backend/push/roles.h"
#include "platform/Surface.h"
#include "shell/home/HomePage.h"

/// The pages of the home screen side by side, and the bar of their tabs. Only those that are open count: a
/// slot is the place of one among them.
class TabViewScroll : public Group, public HomePager {
public:
    /// A finger's way is told in units of which a page is so wide.
    static constexpr double PageWidth = 1080;
    static constexpr double fastSwipeThresholdTime = 0.3, fastSwipeThresholdDistance = 100;
    static constexpr double decelerationRate = 10;

    explicit TabViewScroll(Node& home);

    void add(HomePage& page);
    /// Null for one that isn't there or not open, or whose tab can't be pressed: a finger only gets a glimpse
    /// of that.
    HomePage* page(int number) const;
    int CurrentPageNumber() const { return currentPage; }

    /// A page that isn't open is no goal: nothing happens.
    void LerpToPage(int number) override;
    /// At once; to the home page where that one isn't open.
    void SetPage(int number);
    /// To the home page, from which no finger and no request leads away any more.
    void lockAtHome();

    Group contentHolder{*this, "contentHolder"}, buttonHolder{*this, "buttonHolder"};
    Surface swipe{*this, "swipe"};
    /// Nothing lies over the pages, or a finger has them already.
    Prop<bool> takesSwipes{*this, "takesSwipes", true};
    /// The slot in the middle of the screen, with fractions; the chosen one; and how many there are.
    Prop<double> position{*this, "position"};
    Prop<int> currentSlot{*this, "currentSlot"}, pageCount{*this, "pageCount"};
    /// A page has opened or closed.
    Event<> onPagesChanged;

private:
    void frame() override;
    void lateFrame() override { takesSwipes = dragging || swipe.canTouch(); }
    void arrange();
    void moveTo(double slot);
    void ActivOnlySelectedButton(HomePage& page);
    void OnDrag(Surface::Touch touch);

    std::vector<HomePage*> all, open; ///< by their numbers
    int currentPage = TabNumber::Home;
    bool lerp = false, dragging = false, isByTab = false, isLocked = false;
    double timeStamp = 0, startPosition = 0, startX = 0;
};
