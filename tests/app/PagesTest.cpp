#include "Game.h"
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

struct Page {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    Driver driver{game};
    GameWindow window{game};

    Page(QSize size, const std::string& scene) {
        installGame(game);
        campaignStats().level = 1; // home is locked for new players
        window.resize(size);
        window.show();
        driver.run("open " + scene);
        step(1.5);
    }
    void step(double seconds, double frame = 0.1) {
        for (; seconds > 0; seconds -= frame) {
            game.tick(frame, 0);
            window.refresh();
            QCoreApplication::processEvents();
            QCoreApplication::sendPostedEvents(nullptr,
                                               QEvent::DeferredDelete); // normally done by the event loop
        }
    }
    /// Returns all visible items of a QML type.
    std::vector<QQuickItem*> all(const char* type, QQuickItem* within = nullptr) {
        std::vector<QQuickItem*> found;
        for (auto* item : (within ? within : window.contentItem())->childItems()) {
            if (!item->isVisible()) continue;
            if (QByteArray(item->metaObject()->className()).startsWith(QByteArray(type) + "_QML"))
                found.push_back(item);
            std::ranges::copy(all(type, item), std::back_inserter(found));
        }
        return found;
    }
    static QRectF placeOf(const QQuickItem* item) { return item->mapRectToScene(item->boundingRect()); }
};

TEST(MatchPage, FitsAFullPullAndNothingOverlaps) {
    struct {
        const char *scene, *panel;
        bool shared;
    } matches[] = {{"Game_Local GameType=COMPUTER", "PlayerPanel", false},
                   {"Game_Local GameType=LOCAL", "PlayerPanel", true},
                   {"Game_TeamUp GameType=TEAM_UP TeamUpType=SOLO", "TeamPanel", false},
                   {"Game_TeamUp GameType=TEAM_UP TeamUpType=DUO", "TeamPanel", true}};
    for (auto& match : matches) {
        Page page({270, 480}, match.scene);
        for (QSize size : {QSize{270, 480}, {270, 540}, {270, 600}, {300, 480}, {360, 480}}) {
            SCOPED_TRACE(testing::Message() << match.scene << " " << size.width() << "x" << size.height());
            page.window.resize(size);
            page.step(0.6);
            auto* face = page.all("BoardFace").at(0);
            QRectF board = Page::placeOf(face), sight({}, size);
            EXPECT_GT(board.width(), size.width() * (match.shared ? 0.82 : 0.88));

            // For the strongest shot, the finger moves by twice `MaxPull`. This must be possible inside the
            // window.
            double unit = face->property("unit").toDouble() * board.width() / face->width();
            double reach = (BoardSheet::BaseLineDistance + 2 * BoardSheet::MaxPull) * unit;
            EXPECT_LT(board.center().y() + reach, size.height());
            EXPECT_TRUE(!match.shared || board.center().y() > reach);

            std::vector<QRectF> places{board};
            for (const char* type : {match.panel, "BaseSlider", "IconButton"})
                for (auto* item : page.all(type)) {
                    QRectF place = Page::placeOf(item);
                    EXPECT_TRUE(sight.contains(place)) << type;
                    for (auto& other : places) EXPECT_FALSE(other.intersects(place)) << type;
                    places.push_back(place);
                }
            EXPECT_GE(places.size(), 6u) << "the board, two panels, a slider, two buttons";
        }
    }
}

TEST(SearchPage, OpensWithoutErrorsAfterAMatch) {
    Page page({270, 480}, "Game_Local GameType=LOCAL GameMode=BW");
    for (auto* scene : {"Setting", "Game_Multiplayer GameType=MULTIPLAYER GameMode=BW"}) {
        page.driver.run(std::string("open ") + scene);
        page.step(1);
    }
    EXPECT_EQ(page.all("VersusCard").size(), 2u);
    EXPECT_EQ(page.game.failures(), 0);
}

TEST(CityPage, AFingerMovesTheCardsAndPressesTheOneItTaps) {
    for (auto* language : {"en", "ar"}) {
        SCOPED_TRACE(language);
        Page page({540, 960}, "ExitScene");
        app().singleton<Texts>().setLanguage(language);
        onlineStats().totalCoins = 900000;
        // Opens only the page, because the game's own scene would report that there is no connection.
        app().scenes().add("Cities", [](Object& scene) { scene.make<BetRoomUI>(); });
        page.driver.run("open Cities");
        page.step(1);
        auto& cards = dynamic_cast<BetRoomUI&>(*app().scenes().root()->children().front()).cardScrollRect;
        int last = cards.selectedCardIndex, way = language == std::string("ar") ? -1 : 1;
        ASSERT_GT(last, 1);

        QPoint fee = page.placeOf(page.all("BetButton").at(0)).center().toPoint();
        fee.setX(270);
        auto swipe = [&](int step) {
            QPoint finger = fee;
            QTest::mousePress(&page.window, Qt::LeftButton, {}, finger);
            for (int i = 0; i < 10; ++i) {
                QTest::mouseMove(&page.window, finger += QPoint(step, 0));
                page.step(0.02, 0.02);
                for (auto* way : page.all("BetButton"))
                    EXPECT_TRUE(way->isEnabled()) << "a disabled button is grey";
            }
            QTest::mouseRelease(&page.window, Qt::LeftButton, {}, finger);
        };
        swipe(25 * way);
        page.step(2);
        EXPECT_EQ(cards.selectedCardIndex, last - 1);
        QTest::mouseClick(&page.window, Qt::LeftButton, {},
                          {270 - 260 * way, 500}); // the visible edge of the neighbouring card
        page.step(1);
        EXPECT_EQ(cards.selectedCardIndex, last - 2);
        swipe(-20 * way);
        QTest::mouseClick(&page.window, Qt::LeftButton, {}, fee - QPoint(100 * way, 0));
        page.step(1);
        EXPECT_EQ(app().scenes().active(), "Cities") << "a tap on a moving card must not pay for its city";
        Glass glass{page.window};
        glass.down({270, 500});
        for (int x : {274, 278}) { // a finger moves a little during a tap
            page.step(0.02, 0.02);
            glass.move({x, 500});
        }
        glass.up({278, 500});
        page.step(0.2);
        EXPECT_EQ(app().scenes().active(), "Game_Multiplayer");
    }
}

TEST(HomePage, HorizontalSwipeTurnsThePageAndPressesNothing) {
    for (auto [language, next] : {std::pair{"en", TabNumber::Friends}, {"ar", TabNumber::Reward}}) {
        Page page({540, 960}, "ExitScene");
        PlainPage::addAll();
        app().singleton<Texts>().setLanguage(language);
        page.driver.run("open MainMenu_NewUI TabNumber=2");
        page.step(1);
        QPoint finger = page.placeOf(page.all("HomePlay").at(0)).center().toPoint();
        QTest::mousePress(&page.window, Qt::LeftButton, {}, finger);
        for (int i = 0; i < 5; ++i) {
            QTest::mouseMove(&page.window, finger -= QPoint(20, 0));
            page.step(0.02, 0.02);
        }
        EXPECT_NEAR(page.placeOf(page.all("HomePlay").at(0)).center().x(), finger.x(), 2)
            << "the page follows the finger";
        QTest::mouseRelease(&page.window, Qt::LeftButton, {}, finger);
        page.step(1.5);
        EXPECT_EQ(userPrefs().TabNumber, next);
        EXPECT_TRUE(page.all("PopupFrame").empty());

        page.driver.run("press HomeTab");
        page.step(1.5);
        QPoint practice = page.placeOf(page.all("HomeCard").at(0)).center().toPoint();
        QTest::mouseClick(&page.window, Qt::LeftButton, {}, practice);
        page.step(0.5);
        EXPECT_EQ(page.all("PopupFrame").size(), 1u);
        EXPECT_EQ(page.game.failures(), 0);
    }
}

TEST(HomePage, ASwipeThatTheSystemCancelsDoesNotTurnThePage) {
    Page page({540, 960}, "MainMenu_NewUI TabNumber=2");
    Glass glass{page.window};
    glass.down({400, 300});
    for (int x = 380; x >= 200; x -= 20) {
        glass.move({x, 300});
        page.step(0.02, 0.02);
    }
    glass.cancel();
    page.step(1.5);
    EXPECT_EQ(userPrefs().TabNumber, TabNumber::Home);
}

TEST(HomePage, LockedHomeAcceptsOnlyTapsOnTheLevels) {
    Page page({540, 960}, "ExitScene");
    campaignStats().level = 0;
    app().scenes().add("LevelScene", [](Object&) {});
    page.driver.run("open MainMenu_NewUI");
    page.step(1);
    for (auto [type, scene] : {std::pair{"IconButton", "MainMenu_NewUI"},
                               {"HomePlay", "MainMenu_NewUI"},
                               {"HomeHighlight", "LevelScene"}}) {
        QTest::mouseClick(&page.window, Qt::LeftButton, {},
                          page.placeOf(page.all(type).at(0)).center().toPoint());
        page.step(0.5);
        EXPECT_EQ(app().scenes().active(), scene) << type;
    }
}

TEST(HomePage, PagesDoNotTakeTouchesFromAPopup) {
    Page page({540, 960}, "MainMenu_NewUI");
    page.driver.run("press PracticeBtn");
    page.step(1);
    QPoint finger = page.placeOf(page.all("ChooserVariant").at(1)).center().toPoint();
    QTest::mousePress(&page.window, Qt::LeftButton, {}, finger);
    for (int i = 0; i < 5; ++i) QTest::mouseMove(&page.window, finger -= QPoint(12, 0));
    QTest::mouseRelease(&page.window, Qt::LeftButton, {}, finger);
    page.step(1);
    EXPECT_EQ(page.all("ChooserStrength").size(), 1u);
}

TEST(HomePage, FriendsTabsFitTheirBarAfterHiddenLoading) {
    Page page({540, 960}, "MainMenu_NewUI");
    for (int i = 0; i < 200; ++i) page.step(0.1), QTest::qWait(10); // home creates its pages one by one
    page.driver.run("press FriendsTab");
    page.step(1);
    auto* bar = page.all("FriendTabs").at(0);
    auto tabs = page.all("Segment", bar);
    EXPECT_GE(tabs.size(), 2u);
    for (auto* tab : tabs) EXPECT_TRUE(page.placeOf(bar).contains(page.placeOf(tab)));
}

TEST(HomePage, IconThatIsAddedLaterIsDrawn) {
    Page page({540, 960}, "MainMenu_NewUI");
    auto before = page.all("HomeIcon").size();
    find<HomeScreen>()->addIcon("Late", "icons/cup.png", "Tournament");
    page.step(0.1);
    EXPECT_EQ(page.all("HomeIcon").size(), before + 1);
}

TEST(SpecialOffer, ASwipeThatBeginsOnAPriceBuysNothing) {
    Page page({360, 780}, "MainMenu_NewUI");
    ScreenRows::all().at("DirectAssetSale")();
    page.step(1);
    int bought = 0;
    for (auto* screen : page.game.screens())
        if (auto* offer = dynamic_cast<DirectAssetSale*>(screen))
            offer->panels[0].offer.iapBtn.onClick = [&] { ++bought; };
    auto price = Page::placeOf(page.all("UiButton", page.all("Carousel").at(0)).at(0)).center().toPoint();
    Glass glass{page.window};
    auto draw = [&](int finger, std::initializer_list<int> way) {
        glass.down(price, finger);
        for (int x : way) {
            page.step(0.05, 0.05);
            glass.move(price + QPoint(x, 0), finger);
        }
        glass.up(price + QPoint(std::data(way)[way.size() - 1], 0), finger);
        page.step(1);
    };
    for (int finger : {0, 1}) { // some systems give each touch another number
        SCOPED_TRACE(finger);
        bought = 0;
        draw(finger, {-20, -60, -100, -60, -20}); // the finger drags the page away and back
        EXPECT_EQ(bought, 0);
        draw(0, {2, 4});
        EXPECT_EQ(bought, 1);
    }
}

TEST(SpecialOffer, ASwipeTurnsThePageWhileAThumbRestsBesideTheOffer) {
    Page page({360, 640}, "MainMenu_NewUI");
    ScreenRows::all().at("DirectAssetSale")();
    page.step(3);
    auto firstPrice = [&] { return page.all("UiButton", page.all("Carousel").at(0)).at(0); };
    auto* before = firstPrice();
    auto place = Page::placeOf(before).center().x();
    Glass glass{page.window};
    glass.down({180, 630}, 0); // below the popup
    page.step(0.3);
    glass.down({250, 320}, 1);
    for (int x = 240; x >= 140; x -= 10) {
        glass.move({x, 320}, 1);
        page.step(0.02, 0.02);
    }
    glass.up({140, 320}, 1);
    glass.up({180, 630}, 0);
    page.step(2);
    EXPECT_NE(firstPrice(), before);
    EXPECT_NEAR(Page::placeOf(firstPrice()).center().x(), place, 1);
}

TEST(FriendsPage, TheBetInTheMiddleIsTheOneThatIsPlayedFor) {
    for (auto* language : {"en", "ar"}) {
        Page page({540, 960}, "ExitScene");
        app().singleton<Texts>().setLanguage(language);
        for (int bet : {0, 1, 4, 7}) {
            SCOPED_TRACE(testing::Message() << language << " " << bet);
            auto& popup =
                app().scenes().root()->make<PrivateRoom>(PrivateModeManager::matchSettings(Room::Duel));
            popup.bets.cardScrollRect.DirectSelectCard(bet);
            page.step(1);
            auto* row = page.all("CardRow").at(0);
            auto* card = row->property("currentItem").value<QQuickItem*>();
            EXPECT_EQ(row->property("currentIndex"), bet);
            ASSERT_TRUE(card);
            EXPECT_NEAR(Page::placeOf(card).center().x(), 270, 2);
            popup.destroy();
            page.step(0.2);
        }
    }
}

struct ChooserPage : testing::Test, Page {
    ChooserPage() : Page({540, 960}, "MainMenu_NewUI") {
        driver.run("press PracticeBtn");
        step(0.5);
        driver.run("press CarromBWBtn");
        step(4.5);
    }
    int selected() { return driver.run("get cardScrollRect")["selectedCardIndex"]; }
};

TEST_F(ChooserPage, ANeighbourCanBeTappedAndStillBeDragged) {
    QPoint middle = placeOf(all("CardRow").at(0)).center().toPoint(), aside(150, 0);
    for (auto [side, card] : {std::pair{1, 1}, {1, 2}, {-1, 1}}) {
        QTest::mouseClick(&window, Qt::LeftButton, {}, middle + aside * side);
        step(1);
        EXPECT_EQ(selected(), card);
    }
    // A tap at this position would choose the card on the right. The drag must choose the card on the left.
    QPoint finger = middle + QPoint(90, 0);
    QTest::mousePress(&window, Qt::LeftButton, {}, finger);
    for (int i = 0; i < 14; ++i) {
        QTest::mouseMove(&window, finger += QPoint(9, 0));
        step(0.05);
    }
    QTest::mouseRelease(&window, Qt::LeftButton, {}, finger);
    step(2);
    EXPECT_EQ(selected(), 0);
}

TEST_F(ChooserPage, ATapThatStopsTheRowAtItsEndBringsACardToTheMiddle) {
    auto* row = all("CardRow").at(0);
    QPoint middle = placeOf(row).center().toPoint();
    driver.run("press RightCard");
    step(1);
    driver.run("press RightCard");
    step(1);
    ASSERT_EQ(selected(), 2);
    QTest::mousePress(&window, Qt::LeftButton, {}, middle);
    for (int i = 1; i <= 10; ++i) QTest::mouseMove(&window, middle + QPoint(12 * i, 0), 8);
    QTest::mouseRelease(&window, Qt::LeftButton, {}, middle + QPoint(120, 0), 4);
    for (int i = 0; i < 100 && row->property("currentIndex") != 0; ++i) step(0.02, 0.02);
    ASSERT_EQ(row->property("currentIndex"), 0);
    // There is no card on the left now, but the control for it is still enabled in this frame. Tapping it
    // must do nothing.
    Glass glass{window};
    glass.down(middle - QPoint(110, 0));
    step(0.1, 0.02);
    glass.up(middle - QPoint(110, 0));
    step(2);
    EXPECT_EQ(selected(), 0);
    auto* card = row->property("currentItem").value<QQuickItem*>();
    EXPECT_NEAR(placeOf(card).center().x(), middle.x(), 1);
}

TEST_F(ChooserPage, TheGlintStaysOnTheStartButton) {
    QRect button = placeOf(all("Glint").back()->parentItem()).toRect();
    std::vector<QImage> pictures;
    for (int i = 0; i < 110; ++i) { // one full cycle of the animation
        step(0.04, 0.04);
        pictures.push_back(window.grabWindow().copy(button));
    }
    int lit = 0, spilt = 0;
    for (int y = 0; y < button.height(); ++y)
        for (int x = 0; x < button.width(); ++x) {
            auto [least, most] = std::ranges::minmax(
                pictures | std::views::transform([&](auto& picture) { return qRed(picture.pixel(x, y)); }));
            bool isBeside =
                least < 60 && (x < 30 || x > button.width() - 30 || y < 8 || y > button.height() - 12);
            if (most - least > 4) ++(isBeside ? spilt : lit);
        }
    EXPECT_GT(lit, 1000);
    EXPECT_EQ(spilt, 0);
}

} // namespace
