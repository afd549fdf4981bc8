#include "Game.h"
#include "OpenScreen.h"
#include "app/GameWindow.h"
#include "home/floating/FloatingWeb.h"
#include "home/screen/MainMenuUI.h"
#include "shared/prefs/ShopPrefs.h"

#include <QCoreApplication>
#include <QQuickItem>
#include <QtTest/QTest>

#include <gtest/gtest.h>

#include <cmath>

namespace {

/// Tests an icon that floats above the home screen. The player can tap it, and drag it to another position.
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
        openHomeWith({.isShown = 1,
                      .imageUrl = FloatingWeb::Address,
                      .caption = "Play with friends",
                      .actionType = FloatingIconManager::FloatingIconData::Code,
                      .action = "gc"});
        wait(0.5);
        home = dynamic_cast<MainMenuUI*>(find<HomeScreen>());
        openScreen<FloatingIconManager>().FloatingIcon.onClick = [this] { ++taps; };
    }
    void nextFrame() {
        game.tick(0.05, 0);
        window.refresh();
        QCoreApplication::processEvents();
    }
    void wait(double seconds) {
        for (auto frames = std::lround(seconds / 0.05); frames > 0; --frames) nextFrame();
    }
    /// Returns the areas of all items with this object name or QML type.
    std::vector<QRect> areasOf(const char* name, QQuickItem* within = nullptr) {
        std::vector<QRect> found;
        for (auto* item : (within ? within : window.contentItem())->childItems()) {
            if (item->objectName() == name || QByteArray(item->metaObject()->className()).startsWith(name))
                found.push_back(item->mapRectToScene(item->boundingRect()).toRect());
            std::ranges::copy(areasOf(name, item), std::back_inserter(found));
        }
        return found;
    }
    /// Returns the icon's area in the window.
    QRect icon() { return areasOf("floatingIcon").at(0); }

    /// Drags from `finger` in a number of equal steps, with a frame after each.
    void drag(QPoint finger, QPoint step, int steps) {
        touchScreen ? void(QTest::touchEvent(&window, touchScreen).press(0, finger))
                    : QTest::mousePress(&window, Qt::LeftButton, {}, finger);
        while (steps--) {
            finger += step;
            touchScreen ? void(QTest::touchEvent(&window, touchScreen).move(0, finger))
                        : QTest::mouseMove(&window, finger);
            QEvent picture(QEvent::UpdateRequest); // Qt delivers a finger's moves only with the next frame
            QCoreApplication::sendEvent(&window, &picture);
            nextFrame();
        }
        touchScreen ? void(QTest::touchEvent(&window, touchScreen).release(0, finger))
                    : QTest::mouseRelease(&window, Qt::LeftButton, {}, finger);
        wait(0.25);
    }
};

// An icon floats above the home screen. The player can tap it, or drag it to another position. Elsewhere, a
// drag is a swipe, which turns the page.
TEST_P(FloatingIconWindow, ADragIsNoTapAndNoSwipe) {
    int swipes = 0;
    home->tabViewScroll.swipe.onTouch.connect(home, [&](auto) { ++swipes; });
    const QRect start = icon();
    drag(start.center(), {2, 1}, 2);
    EXPECT_EQ(taps, 1) << "a tap whose finger moves a little";
    EXPECT_EQ(icon(), start);

    const QPoint step(30, 5);
    const int steps = 8;
    drag(start.center(), step, steps);
    EXPECT_EQ(icon(), start.translated(steps * step));
    EXPECT_EQ(taps, 1) << "the drag isn't another tap";
    EXPECT_EQ(swipes, 0);

    drag(start.center(), step, steps);
    EXPECT_GT(swipes, 0) << "the icon has left this position, so the home screen gets the swipe";
}

// The icon can be dragged everywhere between the top bar and the tabs of the home screen. Each drag below
// goes too far, in equal steps: the first one has 12 steps of 40 pixels. The icon ignores the steps that
// would take it out of this area.
TEST_P(FloatingIconWindow, ItStaysBetweenTheBars) {
    const int topBarEnd = 216 / 2, tabsStart = 960 - 176 / 2; // the window has half the design size
    drag(icon().center(), {0, -40}, 12);
    EXPECT_GE(icon().top(), topBarEnd);
    EXPECT_LT(icon().top(), topBarEnd + 40);
    drag(icon().center(), {0, 60}, 13);
    EXPECT_LE(icon().bottom(), tabsStart);
    EXPECT_GT(icon().bottom(), tabsStart - 60);

    const int rightLimit = 540 + 6; // the icon may leave the window by a few pixels
    drag(icon().center(), {35, 0}, 14);
    EXPECT_LE(icon().right(), rightLimit);
    EXPECT_GT(icon().right(), rightLimit - 35);
    EXPECT_EQ(taps, 0);
}

/// Adds a card for each game mode to the home screen, and tabs below the cards. The floating icon then has
/// the least space.
void addAllModesAndTabs() {
    auto& home = *find<HomeScreen>();
    home.addPage<FloatingIconWindow::Neighbour>();
    for (int mode = 0; mode <= int(HomeMode::DiscPool); ++mode)
        if (!home.modeEntry(HomeMode(mode)))
            home.addMode(HomeMode(mode), "mode", "home/two.jpg", "HOME").sign = "star";
}

// The home screen has a Play button and cards that start matches. The icon floats above it.
TEST_P(FloatingIconWindow, IconDoesNotCoverAMatchButtonAtFirst) {
    for (bool isHomeFull : {false, true}) {
        if (isHomeFull) {
            game.scenes().onLoaded = addAllModesAndTabs;
            game.scenes().load("MainMenu_NewUI");
            wait(0.5);
        }
        for (QSize size : {QSize{540, 960}, {540, 1200}, {720, 960}}) {
            window.resize(size);
            wait(0.15);
            for (auto* matchButton : {"HomePlay_QML", "HomeCard_QML"}) {
                EXPECT_FALSE(areasOf(matchButton).empty()) << matchButton;
                for (auto& area : areasOf(matchButton))
                    EXPECT_FALSE(area.intersects(icon())) << matchButton << size.height();
            }
        }
    }
}

INSTANTIATE_TEST_SUITE_P(By, FloatingIconWindow, testing::Bool(),
                         [](auto& info) { return info.param ? "Finger" : "Mouse"; });

} // namespace
