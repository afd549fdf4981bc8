#include "Game.h"
#include "app/GameWindow.h"
#include "home/floating/FloatingWeb.h"
#include "home/screen/MainMenuUI.h"
#include "shared/prefs/ShopPrefs.h"

#include <QCoreApplication>
#include <QQuickItem>
#include <QtTest/QTest>

#include <gtest/gtest.h>

namespace {

/// Runs each test with a mouse and with a finger, because Qt delivers their events differently.
struct FloatingIconWindow : testing::TestWithParam<bool> {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    GameWindow window{game, {540, 960}};
    QPointingDevice* touchScreen = GetParam() ? QTest::createTouchDevice() : nullptr;
    MainMenuUI* home;
    int taps = 0;

    struct Neighbour : HomePage {
        explicit Neighbour(Node& pages) : HomePage(pages, "Neighbour", TabNumber::Friends, "star", "HOME") {}
    };

    FloatingIconWindow() {
        installGame(game);
        Prefs::AdsStatus = "{}"; // no adverts, which would use a part of the window
        window.show();
        game.make<FloatingWeb>();
        openHomeWith({1, FloatingWeb::Address, "Play with friends", 1, "gc"});
        step(10);
        home = dynamic_cast<MainMenuUI*>(find<HomeScreen>());
        dynamic_cast<FloatingIconManager&>(*game.screens().back()).FloatingIcon.onClick = [this] { ++taps; };
    }
    void step(int frames = 1) {
        while (frames--) {
            game.tick(0.05, 0);
            window.refresh();
            QCoreApplication::processEvents();
        }
    }
    /// Returns the positions of all items with this object name or QML type.
    std::vector<QRect> placesOf(const char* name, QQuickItem* within = nullptr) {
        std::vector<QRect> found;
        for (auto* item : (within ? within : window.contentItem())->childItems()) {
            if (item->objectName() == name || QByteArray(item->metaObject()->className()).startsWith(name))
                found.push_back(item->mapRectToScene(item->boundingRect()).toRect());
            std::ranges::copy(placesOf(name, item), std::back_inserter(found));
        }
        return found;
    }
    QRect icon() { return placesOf("floatingIcon").at(0); }

    void drag(QPoint finger, QPoint stride, int strides) {
        touchScreen ? void(QTest::touchEvent(&window, touchScreen).press(0, finger))
                    : QTest::mousePress(&window, Qt::LeftButton, {}, finger);
        while (strides--) {
            finger += stride;
            touchScreen ? void(QTest::touchEvent(&window, touchScreen).move(0, finger))
                        : QTest::mouseMove(&window, finger);
            QEvent picture(QEvent::UpdateRequest); // Qt delivers a finger's moves only with the next frame
            QCoreApplication::sendEvent(&window, &picture);
            step();
        }
        touchScreen ? void(QTest::touchEvent(&window, touchScreen).release(0, finger))
                    : QTest::mouseRelease(&window, Qt::LeftButton, {}, finger);
        step(5);
    }
};

TEST_P(FloatingIconWindow, ADragIsNoTapAndNoSwipe) {
    int swipes = 0;
    home->tabViewScroll.swipe.onTouch.connect(home, [&](auto) { ++swipes; });
    QRect start = icon();
    drag(start.center(), {2, 1}, 2);
    EXPECT_EQ(taps, 1) << "a tap whose finger moves a little";
    EXPECT_EQ(icon(), start);

    drag(start.center(), {30, 5}, 8);
    EXPECT_EQ(icon(), start.translated(240, 40));
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(swipes, 0);
    drag(start.center(), {30, 5}, 8);
    EXPECT_GT(swipes, 0) << "the icon has left this position";
}

TEST_P(FloatingIconWindow, ItStaysBetweenTheBars) {
    drag(icon().center(), {0, -40}, 12);
    EXPECT_GE(icon().top(), 216 / 2);
    EXPECT_LT(icon().top(), 216 / 2 + 40);
    drag(icon().center(), {0, 60}, 13);
    EXPECT_LE(icon().bottom(), 960 - 176 / 2);
    EXPECT_GT(icon().bottom(), 960 - 176 / 2 - 60);
    drag(icon().center(), {35, 0}, 14);
    EXPECT_LE(icon().right(), 546);
    EXPECT_GT(icon().right(), 500);
    EXPECT_EQ(taps, 0);
}

/// Adds a card for each game mode to the home screen, and tabs below the cards. The floating icon then has
/// the least space.
void addEveryWay() {
    auto& home = *find<HomeScreen>();
    home.addPage<FloatingIconWindow::Neighbour>();
    for (int way = 0; way <= int(HomeMode::DiscPool); ++way)
        if (!home.modeEntry(HomeMode(way)))
            home.addMode(HomeMode(way), "way", "home/two.jpg", "HOME").sign = "star";
}

TEST_P(FloatingIconWindow, IconDoesNotCoverAMatchButtonAtFirst) {
    for (bool isFull : {false, true}) {
        if (isFull) {
            game.scenes().onLoaded = addEveryWay;
            game.scenes().load("MainMenu_NewUI");
            step(10);
        }
        for (QSize size : {QSize{540, 960}, {540, 1200}, {720, 960}}) {
            window.resize(size);
            step(3);
            for (auto* type : {"HomePlay_QML", "HomeCard_QML"}) {
                EXPECT_FALSE(placesOf(type).empty()) << type;
                for (auto& place : placesOf(type))
                    EXPECT_FALSE(place.intersects(icon())) << type << size.height();
            }
        }
    }
}

INSTANTIATE_TEST_SUITE_P(By, FloatingIconWindow, testing::Bool(),
                         [](auto& info) { return info.param ? "Finger" : "Mouse"; });

} // namespace
