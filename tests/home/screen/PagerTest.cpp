#include "home/HomeWorld.h"
#include "home/screen/PlainPage.h"
#include "shared/session/UserPrefs.h"

namespace {

struct Pager : HomeWorld {
    static TabViewScroll& pager() { return home().tabViewScroll; }
    static PlainPage& page(int number) { return dynamic_cast<PlainPage&>(*pager().page(number)); }
    /// Moves a finger sideways by `modeEntry` within `seconds`. Returns the number of the page where the
    /// pager stops.
    int swipe(double way, double seconds, Surface::Phase end = Surface::Release) {
        pager().swipe.touch(Surface::Press, 500, 0);
        pager().swipe.touch(Surface::Move, 500 + way, 0);
        wait(seconds);
        pager().swipe.touch(end, 500 + way, 0);
        wait(2);
        EXPECT_EQ(pager().position, pager().currentSlot);
        EXPECT_EQ(userPrefs().TabNumber, pager().CurrentPageNumber());
        return pager().CurrentPageNumber();
    }
};

TEST_F(Pager, FastSwipeTurnsOnePageSlowSwipeSnapsToTheNearest) {
    const struct {
        int from;
        double way, seconds;
        int to;
    } cases[] = {{2, -101, 0.1, 3},  {2, 101, 0.25, 1}, {2, -100, 0.1, 2},
                 {2, -400, 0.35, 2}, {2, -600, 1, 3},   {2, -1700, 0.1, 4},
                 {0, 500, 0.1, 0},   {5, -500, 0.1, 5}, {1, 9000, 1, 0}};
    PlainPage::addAll();
    for (auto& c : cases) {
        userPrefs().TabNumber = c.from;
        visit();
        EXPECT_EQ(swipe(c.way, c.seconds), c.to) << c.from << " by " << c.way << " in " << c.seconds;
    }
    EXPECT_EQ(swipe(-900, 0.1, Surface::Cancel), 0);
}

TEST_F(Pager, TabBarAndShopAreHiddenIfHomeIsTheOnlyPage) {
    PlainPage::addAll({});
    userPrefs().TabNumber = TabNumber::Shop;
    visit();
    EXPECT_FALSE(pager().buttonHolder.shown());
    EXPECT_FALSE(home().topBar.CoinShopBtn.shown());
    EXPECT_EQ(swipe(-700, 0.1), TabNumber::Home);
}

TEST_F(Pager, MissingAndClosedPagesCannotBeOpened) {
    PlainPage::addAll({5, 0, 4});
    visit();
    auto& strikers = page(5);
    strikers.open = false;
    EXPECT_EQ(swipe(-200, 0.1), 4) << "the swipe skips the missing page";
    EXPECT_EQ(swipe(-200, 0.1), 4);
    EXPECT_EQ(swipe(-1000, 1), 4);
    EXPECT_FALSE(strikers.tab->press());
    for (int number : {5, 3, -1, 6}) home().ShowPage(number);
    EXPECT_EQ(pager().CurrentPageNumber(), 4);

    strikers.open = true;
    press(*strikers.tab);
    EXPECT_TRUE(strikers.shown() && !page(4).shown());
    page(0).open = false;
    EXPECT_TRUE(strikers.shown()) << "the current page doesn't change";
    EXPECT_EQ(pager().position, 2);
    strikers.open = false;
    EXPECT_TRUE(home().modeEntry(HomeMode::Practice)->canTouch());
}

TEST_F(Pager, PageIsNotifiedWhetherItsTabWasPressed) {
    PlainPage::addAll();
    visit();
    press(*page(0).tab);
    press(*page(0).tab);
    EXPECT_EQ(page(4).chosen, 0);
    swipe(-200, 0.1);
    swipe(200, 0.1);
    EXPECT_EQ(page(0).arrivals, "tab else ");
    press(*page(3).tab, 0.1);
    press(home().topBar.GemShopBtn);
    EXPECT_EQ(page(3).arrivals, "");
    EXPECT_EQ(page(0).arrivals, "tab else else ");
}

TEST_F(Pager, BackKeyOpensHomeThenTheExitScene) {
    PlainPage::addAll();
    for (int from : {0, 1, 2, 3, 4, 5}) {
        userPrefs().TabNumber = from;
        visit();
        if (from == TabNumber::Chests) {
            page(from).takesBack = true;
            back();
            EXPECT_EQ(pager().CurrentPageNumber(), from);
        }
        back();
        EXPECT_EQ(scene() == "ExitScene", from == TabNumber::Reward || from == TabNumber::Home) << from;
        if (scene() == "ExitScene") back();
        EXPECT_EQ(pager().CurrentPageNumber(), TabNumber::Home);
    }
}

} // namespace
