#include "Game.h"
#include "OpenScreen.h"
#include "app/GameWindow.h"
#include "app/ScreenRows.h"
#include "board/BoardSheet.h"
#include "drive/Driver.h"
#include "home/screen/PlainPage.h"
#include "platform/App.h"
#include "platform/Scenes.h"
#include "records/ChallengeStats_Node.h"
#include "records/MultiplayerStats_Node.h"
#include "records/Room.h"
#include "rooms/bets/BetRoomUI.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/friends/PrivateRoom.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/UserPrefs.h"
#include "store/sales/DirectAssetSale.h"
#include "touch/Glass.h"

#include <QCoreApplication>
#include <QQuickItem>
#include <QtTest/QTest>

#include <gtest/gtest.h>

#include <algorithm>
#include <ranges>

// Tests the layout of whole pages, and touches on them. Both need a window.

namespace {

/// The complete game in a window. By default, the scene doesn't matter, because the test opens another one.
/// Positions are in pixels of the window.
struct Page {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    Driver driver{game};
    GameWindow window{game};

    explicit Page(QSize size, const std::string& scene = "ExitScene") {
        installGame(game);
        campaignStats().level = 1; // home is locked for new players
        window.resize(size);
        window.show();
        driver.run("open " + scene);
        wait(1.5);
    }
    /// Lets game time pass, and draws each frame. A frame takes `frame` seconds.
    void wait(double seconds, double frame = 0.1) {
        for (; seconds > 0; seconds -= frame) {
            game.tick(frame, 0);
            window.refresh();
            QCoreApplication::processEvents();
            QCoreApplication::sendPostedEvents(nullptr,
                                               QEvent::DeferredDelete); // normally done by the event loop
        }
    }
    /// Returns all visible items of a QML type. `visibleItems("HomePlay")` finds those of HomePlay.qml.
    std::vector<QQuickItem*> visibleItems(const char* type, QQuickItem* within = nullptr) {
        std::vector<QQuickItem*> found;
        for (auto* item : (within ? within : window.contentItem())->childItems()) {
            if (!item->isVisible()) continue;
            if (QByteArray(item->metaObject()->className()).startsWith(QByteArray(type) + "_QML"))
                found.push_back(item);
            std::ranges::copy(visibleItems(type, item), std::back_inserter(found));
        }
        return found;
    }
    static QRectF areaOf(const QQuickItem* item) { return item->mapRectToScene(item->boundingRect()); }
    static QPoint middleOf(const QQuickItem* item) { return areaOf(item).center().toPoint(); }
    /// Returns the middle of a visible item. `index` chooses between several items of this type.
    QPoint middleOf(const char* type, size_t index = 0) { return middleOf(visibleItems(type).at(index)); }

    void mouseDown(QPoint at) { QTest::mousePress(&window, Qt::LeftButton, {}, at); }
    void mouseMove(QPoint at) { QTest::mouseMove(&window, at); }
    void mouseUp(QPoint at) { QTest::mouseRelease(&window, Qt::LeftButton, {}, at); }
    void click(QPoint at) { QTest::mouseClick(&window, Qt::LeftButton, {}, at); }
};

// For the strongest shot, the player pulls the striker far towards themselves. The page needs space for this
// below the board. If two people share the device, it also needs this space above the board.
TEST(MatchPage, FitsAFullPullAndNothingOverlaps) {
    const struct {
        const char *match, *playerPanel;
        bool isShared;
    } cases[] = {{.match = "Game_Local GameType=COMPUTER", .playerPanel = "PlayerPanel", .isShared = false},
                 {.match = "Game_Local GameType=LOCAL", .playerPanel = "PlayerPanel", .isShared = true},
                 {.match = "Game_TeamUp GameType=TEAM_UP TeamUpType=SOLO",
                  .playerPanel = "TeamPanel",
                  .isShared = false},
                 {.match = "Game_TeamUp GameType=TEAM_UP TeamUpType=DUO",
                  .playerPanel = "TeamPanel",
                  .isShared = true}};
    for (auto& [match, playerPanel, isShared] : cases) {
        Page page({270, 480}, match);
        // Small windows in the shapes of phones and tablets.
        for (QSize size : {QSize{270, 480}, {270, 540}, {270, 600}, {300, 480}, {360, 480}}) {
            SCOPED_TRACE(testing::Message() << match << " " << size.width() << "x" << size.height());
            page.window.resize(size);
            page.wait(0.6);
            auto* boardItem = page.visibleItems("BoardFace").at(0);
            QRectF board = Page::areaOf(boardItem), wholeWindow({}, size);
            EXPECT_GT(board.width(), size.width() * (isShared ? 0.82 : 0.88)) << "the board should be large";

            // The finger moves twice as far as the striker, which moves by `MaxPull` at most.
            double pixelsPerUnit =
                boardItem->property("unit").toDouble() * board.width() / boardItem->width();
            double fingerDistance = (BoardSheet::BaseLineDistance + 2 * BoardSheet::MaxPull) * pixelsPerUnit;
            EXPECT_LT(board.center().y() + fingerDistance, size.height());
            if (isShared) {
                EXPECT_GT(board.center().y() - fingerDistance, 0);
            }

            std::vector<QRectF> areas{board};
            for (const char* type : {playerPanel, "BaseSlider", "IconButton"})
                for (auto* item : page.visibleItems(type)) {
                    QRectF area = Page::areaOf(item);
                    EXPECT_TRUE(wholeWindow.contains(area)) << type;
                    for (auto& other : areas) EXPECT_FALSE(other.intersects(area)) << type;
                    areas.push_back(area);
                }
            EXPECT_GE(areas.size(), 6u) << "the board, two panels, a slider, two buttons";
        }
    }
}

// During the search for an opponent, the page has a card for each player. The cards use the panels of an open
// match, and must not ask for those of a closed one.
TEST(SearchPage, OpensWithoutErrorsAfterAMatch) {
    Page page({270, 480}, "Game_Local GameType=LOCAL GameMode=BW");
    for (auto* scene : {"Setting", "Game_Multiplayer GameType=MULTIPLAYER GameMode=BW"}) {
        page.driver.run(std::string("open ") + scene);
        page.wait(1);
    }
    EXPECT_EQ(page.visibleItems("VersusCard").size(), 2u) << "one for the player, one for the opponent";
    EXPECT_EQ(page.game.failures(), 0);
}

// The page shows a row of cities. A tap on the city in the middle pays its fee, and starts an online match.
TEST(CityPage, AFingerMovesTheCardsAndPressesTheOneItTaps) {
    for (auto* language : {"en", "ar"}) {
        SCOPED_TRACE(language);
        Page page({540, 960});
        app().singleton<Texts>().setLanguage(language);
        onlineStats().totalCoins = 900'000;
        // Opens only the page, because the game's own scene would report that there is no connection.
        app().scenes().add("Cities", [](Object& scene) { scene.make<BetRoomUI>(); });
        page.driver.run("open Cities");
        page.wait(1);
        auto& cards = openScreen<BetRoomUI>().cardScrollRect;
        const int firstCity = cards.selectedCardIndex;
        ASSERT_GT(firstCity, 1) << "a rich player begins at an expensive city, after cheaper ones";

        // In Arabic, the row is mirrored, so all horizontal movements are, too.
        const int mirror = language == std::string("ar") ? -1 : 1, middle = page.window.width() / 2;
        const QPoint feeButton(middle, page.middleOf("BetButton").y());
        auto swipe = [&](int pixelsPerFrame) {
            QPoint finger = feeButton;
            page.mouseDown(finger);
            for (int i = 0; i < 10; ++i) {
                page.mouseMove(finger += QPoint(pixelsPerFrame, 0));
                page.wait(0.02, 0.02);
                for (auto* button : page.visibleItems("BetButton"))
                    EXPECT_TRUE(button->isEnabled()) << "a disabled button is grey";
            }
            page.mouseUp(finger);
        };
        swipe(25 * mirror); // to the right, which shows the city on the left
        page.wait(2);
        EXPECT_EQ(cards.selectedCardIndex, firstCity - 1);

        const QPoint edgeOfPreviousCity(middle - 260 * mirror, 500);
        page.click(edgeOfPreviousCity);
        page.wait(1);
        EXPECT_EQ(cards.selectedCardIndex, firstCity - 2);

        // The card in the middle still moves to the left when this tap comes.
        swipe(-20 * mirror);
        page.click(feeButton - QPoint(100 * mirror, 0));
        page.wait(1);
        EXPECT_EQ(app().scenes().active(), "Cities") << "the tap must not pay for a city";

        // A tap on the card in the middle, with a finger that moves a little.
        Glass glass{page.window};
        glass.down({middle, 500});
        for (int x : {4, 8}) {
            page.wait(0.02, 0.02);
            glass.move({middle + x, 500});
        }
        glass.up({middle + 8, 500});
        page.wait(0.2);
        EXPECT_EQ(app().scenes().active(), "Game_Multiplayer");
    }
}

TEST(HomePage, HorizontalSwipeTurnsThePageAndPressesNothing) {
    // In Arabic, the pages are in the opposite order.
    for (auto [language, pageOnTheRight] : {std::pair{"en", TabNumber::Friends}, {"ar", TabNumber::Reward}}) {
        Page page({540, 960});
        PlainPage::addAll(); // all pages are available, but empty
        app().singleton<Texts>().setLanguage(language);
        page.driver.run("open MainMenu_NewUI");
        page.wait(1);

        QPoint finger = page.middleOf("HomePlay");
        page.mouseDown(finger);
        for (int i = 0; i < 5; ++i) {
            page.mouseMove(finger -= QPoint(20, 0));
            page.wait(0.02, 0.02);
        }
        EXPECT_NEAR(page.middleOf("HomePlay").x(), finger.x(), 2) << "the page follows the finger";
        page.mouseUp(finger);
        page.wait(1.5);
        EXPECT_EQ(userPrefs().TabNumber, pageOnTheRight);
        EXPECT_EQ(page.game.screens().size(), 1u) << "the Play button would open a toast or a popup";

        // A tap on a card, for comparison.
        page.driver.run("press HomeTab");
        page.wait(1.5);
        page.click(page.middleOf("HomeCard"));
        page.wait(0.5);
        EXPECT_EQ(page.visibleItems("PopupFrame").size(), 1u);
        EXPECT_EQ(page.game.failures(), 0);
    }
}

// The system cancels a touch when it recognises a gesture of its own.
TEST(HomePage, ASwipeThatTheSystemCancelsDoesNotTurnThePage) {
    Page page({540, 960}, "MainMenu_NewUI");
    Glass glass{page.window};
    glass.down({400, 300});
    for (int x = 380; x >= 200; x -= 20) {
        glass.move({x, 300});
        page.wait(0.02, 0.02);
    }
    glass.cancel();
    page.wait(1.5);
    EXPECT_EQ(userPrefs().TabNumber, TabNumber::Home);
}

// A new player must start with the levels. So the home screen highlights their button, and disables all
// others.
TEST(HomePage, LockedHomeAcceptsOnlyTapsOnTheLevels) {
    constexpr auto Home = "MainMenu_NewUI", Levels = "LevelScene";
    Page page({540, 960});
    campaignStats().level = 0;
    app().scenes().add(Levels, [](Object&) {});
    page.driver.run(std::string("open ") + Home);
    page.wait(1);
    for (auto [type, sceneAfterTap] :
         {std::pair{"IconButton", Home}, {"HomePlay", Home}, {"HomeHighlight", Levels}}) {
        page.click(page.middleOf(type));
        page.wait(0.5);
        EXPECT_EQ(app().scenes().active(), sceneAfterTap) << type;
    }
}

// A finger may move a little during a tap on a popup. The home screen below must not take this for a swipe.
TEST(HomePage, PagesDoNotTakeTouchesFromAPopup) {
    Page page({540, 960}, "MainMenu_NewUI");
    page.driver.run("press PracticeBtn");
    page.wait(1);
    QPoint finger = page.middleOf("ChooserVariant", 1);
    page.mouseDown(finger);
    for (int i = 0; i < 5; ++i) page.mouseMove(finger -= QPoint(12, 0));
    page.mouseUp(finger);
    page.wait(1);
    EXPECT_EQ(page.visibleItems("ChooserStrength").size(), 1u) << "the popup's next page, after the tap";
}

// Qt doesn't lay out the tabs of a hidden page by itself.
TEST(HomePage, FriendsTabsFitTheirBarAfterHiddenLoading) {
    Page page({540, 960}, "MainMenu_NewUI");
    // Home loads its hidden pages one by one, in the background.
    for (int i = 0; i < 200; ++i) page.wait(0.1), QTest::qWait(10);
    page.driver.run("press FriendsTab");
    page.wait(1);
    auto* bar = page.visibleItems("FriendTabs").at(0);
    auto tabs = page.visibleItems("Segment", bar);
    EXPECT_GE(tabs.size(), 2u);
    for (auto* tab : tabs) EXPECT_TRUE(page.areaOf(bar).contains(page.areaOf(tab)));
}

TEST(HomePage, IconThatIsAddedLaterIsDrawn) {
    Page page({540, 960}, "MainMenu_NewUI");
    auto before = page.visibleItems("HomeIcon").size();
    find<HomeScreen>()->addIcon("Late", "icons/cup.png", "Tournament");
    page.wait(0.1);
    EXPECT_EQ(page.visibleItems("HomeIcon").size(), before + 1);
}

/// The popup that sells items for money. Each of its pages shows one item, and a swipe turns the page.
struct SpecialOfferPage : Page {
    explicit SpecialOfferPage(QSize size) : Page(size, "MainMenu_NewUI") {
        ScreenRows::open("DirectAssetSale");
        wait(3);
    }
    /// Returns the button with the price on the visible page.
    QQuickItem* priceButton() { return visibleItems("UiButton", visibleItems("Carousel").at(0)).at(0); }
};

TEST(SpecialOffer, ASwipeThatBeginsOnAPriceBuysNothing) {
    SpecialOfferPage page({360, 780});
    int purchases = 0;
    openScreen<DirectAssetSale>().panels[0].offer.iapBtn.onClick = [&] { ++purchases; };
    const QPoint price = Page::middleOf(page.priceButton());
    Glass glass{page.window};
    // Touches the price, and then moves the finger to these distances from it.
    auto touchPrice = [&](int finger, std::vector<int> distances) {
        glass.down(price, finger);
        for (int x : distances) {
            page.wait(0.05, 0.05);
            glass.move(price + QPoint(x, 0), finger);
        }
        glass.up(price + QPoint(distances.back(), 0), finger);
        page.wait(1);
    };
    for (int finger : {0, 1}) { // some systems give each touch another number
        SCOPED_TRACE(finger);
        purchases = 0;
        touchPrice(finger, {-20, -60, -100, -60, -20});
        EXPECT_EQ(purchases, 0) << "the finger has dragged the page, even if it returns to the price";
        touchPrice(0, {2, 4});
        EXPECT_EQ(purchases, 1) << "a tap may move by a few pixels";
    }
}

TEST(SpecialOffer, ASwipeTurnsThePageWhileAThumbRestsBesideTheOffer) {
    constexpr int Thumb = 0, Forefinger = 1;
    SpecialOfferPage page({360, 640});
    auto* firstPrice = page.priceButton();
    const int priceX = Page::middleOf(firstPrice).x();
    Glass glass{page.window};
    const QPoint belowThePopup(180, 630);
    glass.down(belowThePopup, Thumb);
    page.wait(0.3);

    glass.down({250, 320}, Forefinger);
    for (int x = 240; x >= 140; x -= 10) {
        glass.move({x, 320}, Forefinger);
        page.wait(0.02, 0.02);
    }
    glass.up({140, 320}, Forefinger);
    glass.up(belowThePopup, Thumb);
    page.wait(2);
    EXPECT_NE(page.priceButton(), firstPrice) << "the next page has a button of its own";
    EXPECT_NEAR(Page::middleOf(page.priceButton()).x(), priceX, 1) << "the next page has arrived completely";
}

// The player chooses the bet for a match with friends from a row of cards. The C++ object `cardScrollRect`
// knows the selected bet, and QML must draw this card in the middle.
TEST(FriendsPage, TheBetInTheMiddleIsTheOneThatIsPlayedFor) {
    for (auto* language : {"en", "ar"}) { // in Arabic, the row is mirrored
        Page page({540, 960});
        app().singleton<Texts>().setLanguage(language);
        for (int bet : {0, 1, 4, 7}) {
            SCOPED_TRACE(testing::Message() << language << " " << bet);
            auto& popup =
                app().scenes().root()->make<PrivateRoom>(PrivateModeManager::matchSettings(Room::Duel));
            popup.bets.cardScrollRect.DirectSelectCard(bet);
            page.wait(1);
            auto* row = page.visibleItems("CardRow").at(0);
            auto* card = row->property("currentItem").value<QQuickItem*>();
            EXPECT_EQ(row->property("currentIndex"), bet);
            ASSERT_TRUE(card);
            EXPECT_NEAR(Page::middleOf(card).x(), page.window.width() / 2, 2);
            popup.destroy();
            page.wait(0.2);
        }
    }
}

/// The popup for a match against the computer. It has a start button, and a row of cards with boards, tokens
/// and strikers to choose from. The selected card is in the middle.
struct ChooserPage : testing::Test, Page {
    static constexpr int CardDistance = 150; ///< from one card to the next, in pixels

    ChooserPage() : Page({540, 960}, "MainMenu_NewUI") {
        driver.run("press PracticeBtn");
        wait(0.5);
        driver.run("press CarromBWBtn");
        wait(4.5); // at first, the row moves past all cards to the first one
    }
    /// Returns the index of the selected card.
    int selectedCard() { return driver.run("get cardScrollRect")["selectedCardIndex"]; }
};

// The popup has a row of cards. The selected card is in the middle, at first the card 0.
TEST_F(ChooserPage, ANeighbourCanBeTappedAndStillBeDragged) {
    const QPoint middle = middleOf("CardRow"), rightCard = middle + QPoint(CardDistance, 0),
                 leftCard = middle - QPoint(CardDistance, 0);
    for (auto [neighbour, selected] : {std::pair{rightCard, 1}, {rightCard, 2}, {leftCard, 1}}) {
        click(neighbour);
        wait(1);
        EXPECT_EQ(selectedCard(), selected);
    }

    // A tap at this position would select the card on the right. The drag must select the card on the left.
    QPoint finger = middle + QPoint(90, 0);
    mouseDown(finger);
    for (int i = 0; i < 14; ++i) {
        mouseMove(finger += QPoint(9, 0));
        wait(0.1);
    }
    mouseUp(finger);
    wait(2);
    EXPECT_EQ(selectedCard(), 0);
}

TEST_F(ChooserPage, ATapThatStopsTheRowAtItsEndBringsACardToTheMiddle) {
    auto* row = visibleItems("CardRow").at(0);
    const QPoint middle = middleOf(row), leftNeighbour = middle - QPoint(110, 0);
    for (int i = 0; i < 2; ++i) {
        driver.run("press RightCard");
        wait(1);
    }
    ASSERT_EQ(selectedCard(), 2);

    // A quick swipe, after which the row moves on to its first card. The last arguments are milliseconds.
    QTest::mousePress(&window, Qt::LeftButton, {}, middle);
    for (int i = 1; i <= 10; ++i) QTest::mouseMove(&window, middle + QPoint(12 * i, 0), 8);
    QTest::mouseRelease(&window, Qt::LeftButton, {}, middle + QPoint(120, 0), 4);
    for (int i = 0; i < 100 && row->property("currentIndex") != 0; ++i) wait(0.02, 0.02);
    ASSERT_EQ(row->property("currentIndex"), 0);

    // The first card has no card on its left, but the control for it is still enabled in this frame. Tapping
    // it must do nothing.
    Glass glass{window};
    glass.down(leftNeighbour);
    wait(0.1, 0.02);
    glass.up(leftNeighbour);
    wait(2);
    EXPECT_EQ(selectedCard(), 0);
    auto* card = row->property("currentItem").value<QQuickItem*>();
    EXPECT_NEAR(middleOf(card).x(), middle.x(), 1);
}

// A light moves across the start button again and again. It must not be drawn beside the button's round
// corners.
TEST_F(ChooserPage, TheGlintStaysOnTheStartButton) {
    QRect button = areaOf(visibleItems("Glint").back()->parentItem()).toRect();
    std::vector<QImage> pictures;
    for (int i = 0; i < 110; ++i) { // one full cycle of the animation
        wait(0.04, 0.04);
        pictures.push_back(window.grabWindow().copy(button));
    }
    int litPixels = 0, litPixelsBesideTheButton = 0;
    for (int y = 0; y < button.height(); ++y)
        for (int x = 0; x < button.width(); ++x) {
            auto [darkest, brightest] = std::ranges::minmax(
                pictures | std::views::transform([&](auto& picture) { return qRed(picture.pixel(x, y)); }));
            bool isNearEdge = x < 30 || x > button.width() - 30 || y < 8 || y > button.height() - 12;
            bool isBesideTheButton = isNearEdge && darkest < 60; // the button itself is golden
            if (brightest - darkest > 4) ++(isBesideTheButton ? litPixelsBesideTheButton : litPixels);
        }
    EXPECT_GT(litPixels, 1000);
    EXPECT_EQ(litPixelsBesideTheButton, 0);
}

} // namespace
