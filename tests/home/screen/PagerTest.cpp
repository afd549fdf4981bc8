#include "home/HomeWorld.h"
#include "home/screen/PlainPage.h"
#include "shared/session/UserPrefs.h"

namespace {

using testing::ElementsAre;

struct Pager : HomeWorld, TabNumber {
    static TabViewScroll& pager() { return home().tabViewScroll; }
    static PlainPage& page(int number) { return dynamic_cast<PlainPage&>(*pager().page(number)); }
    /// Opens the home screen at this page.
    void openAt(int number) {
        userPrefs().TabNumber = number;
        openHome();
    }
    /// Moves a finger by `distance`, which is negative to the left and then shows the next page. Returns the
    /// number of the page where the pager stops.
    int swipe(double distance, double seconds, Surface::Phase end = Surface::Release) {
        constexpr double Start = 500;
        pager().swipe.touch(Surface::Press, Start, 0);
        pager().swipe.touch(Surface::Move, Start + distance, 0);
        wait(seconds);
        pager().swipe.touch(end, Start + distance, 0);
        wait(2);
        EXPECT_EQ(pager().position, pager().currentSlot);
        EXPECT_EQ(userPrefs().TabNumber, pager().CurrentPageNumber());
        return pager().CurrentPageNumber();
    }
    int swipeToNextPage() { return swipe(-200, 0.1); }
    int swipeToPreviousPage() { return swipe(200, 0.1); }
};

// The pages from left to right: `Shop`, `Reward`, `Home`, `Friends`, `Chests`, `Strikers`. A page has a width
// of 1080. A swipe is fast if it takes less than 0.3 seconds, and is longer than 100. A swipe to the left
// (negative) shows the page to the right.
TEST_F(Pager, FastSwipeTurnsOnePageSlowSwipeSnapsToTheNearest) {
    const struct {
        int from;
        double distance, seconds;
        int to;
        const char* why;
    } cases[] = {
        {Home, -101, 0.1, Friends, "fast"},
        {Home, 101, 0.25, Reward, "fast, the other way"},
        {Home, -100, 0.1, Home, "too short"},
        {Home, -400, 0.35, Home, "slow, and less than half a page"},
        {Home, -600, 1, Friends, "slow, but more than half a page"},
        {Home, -1700, 0.1, Chests, "more than one and a half pages"},
        {Shop, 500, 0.1, Shop, "there is no page to the left"},
        {Strikers, -500, 0.1, Strikers, "there is no page to the right"},
        {Reward, 9000, 1, Shop, "far beyond the first page"},
    };
    PlainPage::addAll();
    for (auto& [from, distance, seconds, to, why] : cases) {
        openAt(from);
        EXPECT_EQ(swipe(distance, seconds), to) << why;
    }
    EXPECT_EQ(swipe(-900, 0.1, Surface::Cancel), Shop) << "a cancelled swipe changes nothing";
}

TEST_F(Pager, TabBarAndShopAreHiddenIfHomeIsTheOnlyPage) {
    PlainPage::addAll({});
    openAt(Shop);
    EXPECT_FALSE(pager().buttonHolder.shown());
    EXPECT_FALSE(home().topBar.CoinShopBtn.shown());
    EXPECT_EQ(swipe(-700, 0.1), Home);
}

TEST_F(Pager, MissingAndClosedPagesCannotBeOpened) {
    PlainPage::addAll({Strikers, Shop, Chests});
    openHome();
    auto& strikers = page(Strikers);
    strikers.open = false;
    EXPECT_EQ(swipeToNextPage(), Chests) << "the swipe skips the missing page";
    EXPECT_EQ(swipeToNextPage(), Chests) << "the next page is closed";
    EXPECT_EQ(swipe(-1000, 1), Chests);
    EXPECT_FALSE(strikers.tab->press());
    constexpr int BeforeFirst = -1, AfterLast = Strikers + 1;
    for (int number : {Strikers, Friends, BeforeFirst, AfterLast}) home().ShowPage(number);
    EXPECT_EQ(pager().CurrentPageNumber(), Chests);

    strikers.open = true;
    press(*strikers.tab);
    EXPECT_TRUE(strikers.shown() && !page(Chests).shown());
    page(Shop).open = false;
    EXPECT_TRUE(strikers.shown()) << "the current page doesn't change";
    EXPECT_EQ(pager().position, 2) << "after `Home` and `Chests`";
    strikers.open = false;
    EXPECT_TRUE(home().modeEntry(HomeMode::Practice)->canTouch()) << "the home page is shown instead";
}

TEST_F(Pager, PageIsNotifiedWhetherItsTabWasPressed) {
    PlainPage::addAll();
    openHome();
    press(*page(Shop).tab);
    press(*page(Shop).tab); // does nothing, because the page is already open
    EXPECT_EQ(page(Chests).selectedPage, Shop) << "all pages are notified";
    swipeToNextPage();
    swipeToPreviousPage();
    EXPECT_THAT(page(Shop).opened, ElementsAre(PlainPage::ByTab, PlainPage::Otherwise));

    // Before the pages have stopped at `Friends`, the player opens the shop with a button of the top bar.
    press(*page(Friends).tab, 0.1);
    press(home().topBar.GemShopBtn);
    EXPECT_THAT(page(Friends).opened, testing::IsEmpty());
    EXPECT_THAT(page(Shop).opened, ElementsAre(PlainPage::ByTab, PlainPage::Otherwise, PlainPage::Otherwise));
}

// On the home page and the reward page, the back key leads to the exit scene, and on the other pages to the
// home page.
TEST_F(Pager, BackKeyOpensHomeThenTheExitScene) {
    PlainPage::addAll();
    for (int from : {Shop, Reward, Home, Friends, Chests, Strikers}) {
        openAt(from);
        if (from == Chests) {
            page(from).handlesBack = true; // for example, to close a detail view
            back();
            EXPECT_EQ(pager().CurrentPageNumber(), from);
        }
        back();
        EXPECT_EQ(scene() == SceneManager::exitSceneName, from == Reward || from == Home) << from;
        if (scene() == SceneManager::exitSceneName) back(); // stays in the app
        EXPECT_EQ(pager().CurrentPageNumber(), Home);
    }
}

} // namespace
