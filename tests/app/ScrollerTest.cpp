#include "Game.h"
#include "OpenScreen.h"
#include "app/Frames.h"
#include "app/GameWindow.h"
#include "home/settings/LanguageManager.h"
#include "home/settings/SettingUi.h"
#include "levels/map/Levels.h"
#include "platform/Scenes.h"
#include "touch/Glass.h"

#include <QGuiApplication>
#include <QQuickItem>
#include <QtTest/QTest>

#include <gmock/gmock.h>

#include <cmath>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// Simulates a finger in a window of half the design size, as on a phone. Positions are in design pixels.
struct Finger : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    GameWindow window{game, {540, 960}};

    void TearDown() override { EXPECT_EQ(game.failures(), 0); }
    void wait(double seconds) { runFrames(game, window, int(std::lround(seconds / 0.05))); }
    void nextFrame() { runFrames(game, window, 1); }
    void tap(QPoint at) { drag(at, {0, 4}); }
    /// The finger rests before it lifts, so the list doesn't move on by itself.
    void drag(QPoint from, QPoint by) { moveFinger(from, by, 500); }
    /// The finger lifts while it moves. The list then moves on, and slows down.
    void flick(QPoint from, QPoint by) { moveFinger(from, by, 1); }
    static QQuickItem* find(QQuickItem* in, const char* property, const QVariant& value) {
        if (in->property(property) == value) return in;
        for (auto* child : in->childItems())
            if (auto* found = find(child, property, value)) return found;
        return nullptr;
    }

private:
    void moveFinger(QPoint from, QPoint by, int restMilliseconds) {
        constexpr int Moves = 40;
        QTest::mousePress(&window, Qt::LeftButton, {}, from / 2, 500);
        for (int move = 1; move <= Moves; ++move) {
            QTest::mouseMove(&window, (from + by * move / Moves) / 2, 4);
            if (move % 10 == 0) nextFrame();
        }
        QTest::mouseRelease(&window, Qt::LeftButton, {}, (from + by) / 2, restMilliseconds);
        nextFrame();
    }
};

struct ScrollerPage : Screen {
    struct Line : Row {
        Button button{*this, "button"};
    };
    ScrollerPage() : Screen("ScrollerPage", Layer::Scene) {}
    List<Line> rows{*this, "rows"};
};

/// Tests a vertical list of 20 buttons. Each is 200 pixels high, so the list shows five at a time. A pager
/// around the list counts horizontal swipes, which turn its pages.
struct ScrollerTest : Finger {
    static constexpr int ListTop = 200, ListBottom = 1200;
    static constexpr QPoint FirstVisibleButton{500, ListTop + 100}, LastVisibleButton{500, ListBottom - 100};
    /// The scroll position at which the last button is visible.
    static constexpr double EndOfList = 20 * 200 - (ListBottom - ListTop);

    ScrollerPage& page = game.make<ScrollerPage>();
    std::vector<int> pressedButtons; ///< by their index, from 0

    ScrollerTest() {
        for (int i = 0; i < 20; ++i)
            page.rows.add().button.onClick = [this, i] { pressedButtons.push_back(i); };
        window.show();
        wait(0.1);
    }
    QVariant read(const char* item, const char* property) {
        return find(window.rootObject(), "objectName", item)->property(property);
    }
    double scrollPosition() { return read("list", "scrollPosition").toDouble(); }
    bool isListMoving() { return read("list", "moving").toBool(); }
    int countedSwipes() { return read("pager", "swipes").toInt(); }
};

TEST_F(ScrollerTest, ADragThatBeginsOnAButtonScrollsAndPressesNothing) {
    for (bool isButtonEnabled : {true, false}) {
        for (auto& row : page.rows) row.button.interactable = isButtonEnabled;
        nextFrame();
        double before = scrollPosition();
        drag(LastVisibleButton, {0, -600});
        wait(0.5);
        // The list begins to move after the first pixels, because these could still be a tap.
        EXPECT_NEAR(scrollPosition() - before, 570, 40) << isButtonEnabled;
    }
    EXPECT_THAT(pressedButtons, IsEmpty());
}

TEST_F(ScrollerTest, ATapPressesWhatIsInSightAlsoWhenTheFingerTrembles) {
    const QPoint trembling(0, 14);
    drag(FirstVisibleButton, trembling);
    drag(LastVisibleButton, {0, -640}); // scrolls by three buttons
    wait(0.5);
    tap(FirstVisibleButton);
    // There are buttons above and below the visible part of the list, too. They can't be pressed.
    tap({500, ListTop - 100});
    tap({500, ListBottom + 100});
    EXPECT_THAT(pressedButtons, ElementsAre(0, 3));
}

TEST_F(ScrollerTest, FlickContinuesInGameTimeAndStopsAtTheEnd) {
    flick(LastVisibleButton, {0, -800});
    double before = scrollPosition();
    for (int i = 0; i < 20; ++i) QCoreApplication::processEvents();
    EXPECT_EQ(scrollPosition(), before) << "Qt must wait for the next frame of the game";
    wait(0.2);
    EXPECT_GT(scrollPosition(), before + 300);

    flick(LastVisibleButton, {0, -800});
    wait(3);
    EXPECT_EQ(scrollPosition(), EndOfList);
    EXPECT_THAT(pressedButtons, IsEmpty());
}

TEST_F(ScrollerTest, ATapThatStopsAFlickPressesNothing) {
    Glass glass{window}; // uses pixels of the window, which are twice as large as design pixels
    auto tapList = [&] {
        glass.down({250, 300});
        nextFrame();
        glass.up({250, 300});
        wait(0.2);
    };
    glass.down({250, 550});
    for (int y = 540; y >= 250; y -= 10) {
        QTest::qSleep(2); // Qt measures the finger's speed in real time
        glass.move({250, y});
    }
    glass.up({250, 250});
    wait(0.1);
    double before = scrollPosition();
    nextFrame();
    ASSERT_GT(scrollPosition(), before + 20) << "the list must still move";

    tapList();
    EXPECT_THAT(pressedButtons, IsEmpty());
    EXPECT_LT(scrollPosition(), EndOfList - 100) << "the tap has stopped the list";
    tapList();
    EXPECT_EQ(pressedButtons.size(), 1) << "the list is at rest now";
}

// Players often hold a phone with a thumb on the screen. Another finger must still be able to scroll the list
// and to turn the page.
TEST_F(ScrollerTest, RestingThumbDoesNotBlockListAndPager) {
    constexpr int Thumb = 1, Forefinger = 2;
    Glass glass{window}; // uses pixels of the window, which are twice as large as design pixels
    const QPoint onTheList(20, 500), belowTheList(20, 900);
    for (auto [thumb, distance] : {std::pair{onTheList, -200}, {belowTheList, 200}}) {
        glass.down(thumb, Thumb);
        wait(1);
        for (bool isSwipe : {false, true}) {
            SCOPED_TRACE(testing::Message()
                         << "thumb at " << thumb.y() << (isSwipe ? ", swipe" : ", scroll"));
            const double positionBefore = scrollPosition();
            const int swipesBefore = countedSwipes();
            const QPoint from(300, 500), by = isSwipe ? QPoint(distance, 0) : QPoint(0, distance);
            glass.down(from, Forefinger);
            for (int move = 1; move <= 20; ++move) {
                glass.move(from + by * move / 20, Forefinger);
                if (isSwipe && move == 15) glass.up(thumb, Thumb); // the page keeps following the forefinger
                nextFrame();
            }
            wait(0.5);
            glass.up(from + by, Forefinger);
            wait(1);
            // Wait until the list stops. Otherwise, the next touch would only stop it.
            for (int i = 0; i < 10 && isListMoving(); ++i) wait(0.5);
            EXPECT_EQ(countedSwipes() - swipesBefore, isSwipe ? 1 : 0);
            EXPECT_EQ(scrollPosition() != positionBefore, !isSwipe);
        }
    }
    EXPECT_THAT(pressedButtons, IsEmpty());
}

// The system cancels a touch when it recognises a gesture of its own. A finger can pull the list beyond its
// first button, and the list must then return by itself.
TEST_F(ScrollerTest, CancelledDragLeavesTheListWithinItsLimits) {
    Glass glass{window};
    for (bool isTappedMeanwhile : {false, true}) { // a tap with another finger
        SCOPED_TRACE(isTappedMeanwhile);
        glass.down({250, 300});
        for (int y = 310; y <= 500; y += 10) {
            glass.move({250, y});
            nextFrame();
            if (y == 400 && isTappedMeanwhile) {
                glass.down({100, 500}, 1);
                glass.up({100, 500}, 1);
            }
        }
        ASSERT_LT(scrollPosition(), 0) << "the finger has pulled the list beyond its first button";
        glass.cancel();
        wait(1);
        EXPECT_EQ(scrollPosition(), 0);
        EXPECT_FALSE(isListMoving());
    }
}

// A drag does only one of both: it turns the page, or it scrolls the list. Its main direction decides.
TEST_F(ScrollerTest, DragDirectionDecidesBetweenListAndPager) {
    const struct {
        QPoint by;
        bool turnsPage;
    } cases[] = {{.by = {-400, 0}, .turnsPage = true},
                 {.by = {-400, -240}, .turnsPage = true},
                 {.by = {-240, -400}, .turnsPage = false},
                 {.by = {0, -400}, .turnsPage = false}};
    for (auto [by, turnsPage] : cases) {
        SCOPED_TRACE(testing::Message() << by.x() << " " << by.y());
        const double positionBefore = scrollPosition();
        const int swipesBefore = countedSwipes();
        drag({700, 900}, by);
        wait(0.5);
        EXPECT_EQ(countedSwipes() - swipesBefore, turnsPage ? 1 : 0);
        EXPECT_EQ(scrollPosition() != positionBefore, !turnsPage);
    }
    EXPECT_THAT(pressedButtons, IsEmpty());
}

TEST_F(ScrollerTest, ListThatFitsDoesNotScroll) {
    drag(LastVisibleButton, {0, -600});
    while (page.rows.size() > 3) page.rows.remove(page.rows[3]);
    wait(1);
    EXPECT_EQ(scrollPosition(), 0) << "three buttons fit, so the list returns to its start";

    QTest::mousePress(&window, Qt::LeftButton, {}, {250, 350});
    for (int y : {330, 300, 200}) QTest::mouseMove(&window, {250, y}, 20);
    EXPECT_EQ(scrollPosition(), 0) << "not even while the finger drags";
    QTest::mouseRelease(&window, Qt::LeftButton, {}, {250, 200});
}

struct LanguageList : Finger {
    /// Returns the middle of the item that draws a control.
    QPoint positionOf(const Node& control) {
        auto* drawn = static_cast<NodeObject*>(control.view);
        auto* item = find(window.rootObject(), "control", QVariant::fromValue(drawn));
        return (item->mapToScene(item->boundingRect().center()) * 2).toPoint();
    }
};

// Urdu is written from right to left, so its screens are mirrored.
TEST_F(LanguageList, OpensAtTheCurrentLanguageAndMirrorsTheSettings) {
    installGame(game);
    game.singleton<Texts>().setLanguage("zh");
    game.scenes().load("Setting");
    window.show();
    wait(0.5);
    auto& settings = openScreen<SettingUi>();
    const QPoint backButton = positionOf(settings.backBtn), coinFormat = positionOf(settings.InNumberBtn);
    tap(positionOf(settings.LanguageBtn));
    wait(0.5);

    // These languages are at the end of the list. They can be tapped only if the list has scrolled there.
    auto& languages = openScreen<LanguageManager>().LanguageHolder;
    auto &urdu = languages[19].pickBtn, &chinese = languages[20].pickBtn;
    tap(positionOf(urdu));
    ASSERT_EQ(game.singleton<Texts>().languageCode(), "ur");
    const int width = 1080; // of the screen
    EXPECT_NEAR(positionOf(settings.backBtn).x(), width - backButton.x(), 1);
    EXPECT_NEAR(positionOf(settings.InNumberBtn).x(), width - coinFormat.x(), 1);
    tap(positionOf(chinese));
    ASSERT_EQ(game.singleton<Texts>().languageCode(), "zh");
    EXPECT_EQ(positionOf(settings.backBtn), backButton);
    EXPECT_EQ(positionOf(settings.InNumberBtn), coinFormat);
}

/// Tests the map of all levels. Each level has a button there.
struct LevelMapTest : Finger {
    void openMap(int levels, int wonLevels) {
        installGame(game);
        giveLevels(levels, wonLevels);
        levelManager().SelectedLevel = wonLevels; // as when the player's record has been loaded
        game.scenes().load("LevelScene");
        window.show();
        wait(0.2);
    }
    /// Returns the middle of a level's button on the screen.
    QPoint positionOf(int level) {
        auto* control = static_cast<NodeObject*>(levelOnMap(level)->button.view);
        auto* item = find(window.rootObject(), "control", QVariant::fromValue<QObject*>(control));
        return (item->mapToScene(item->boundingRect().center()) * 2).toPoint();
    }
};

// The map is long, so only the levels near the visible part have a button. Scrolling creates further buttons
// and removes others, 16 at a time.
TEST_F(LevelMapTest, OpensAtThePlayersLevelAndStaysStableWhileLoading) {
    const int nextLevel = 500;
    window.resize(300, 400);
    openMap(1008, nextLevel);
    window.resize(540, 960);
    wait(0.1);
    const int headerHeight = 216, middleOfTheMap = (headerHeight + 1920) / 2;
    EXPECT_NEAR(positionOf(nextLevel).y(), middleOfTheMap, 10);

    const int earlierLevel = 490;
    for (int drags = 0; drags < 4; ++drags) { // each shows earlier levels
        int before = positionOf(earlierLevel).y();
        drag({540, 400}, {0, 1000});
        wait(0.2);
        EXPECT_NEAR(positionOf(earlierLevel).y() - before, 960, 50) << "the map moves with the finger";
    }
    EXPECT_TRUE(levelOnMap(29 * 16)) << "this level has a button now";
    EXPECT_FALSE(levelOnMap(32 * 16)) << "this level is far below the visible part";

    const int block = 3;                       // a block has 16 levels
    openScreen<LevelUI>().scroll.slide(block); // developer tools scroll like this
    wait(0.2);
    const int visibleLevel = block * 16 + 8;
    tap(positionOf(visibleLevel));
    EXPECT_EQ(levelManager().SelectedLevel, visibleLevel);
}

// A new player must start with the first level. An arrow points at it, and the map can't be scrolled.
TEST_F(LevelMapTest, TheFirstLevelOfANewPlayerStaysUnderItsArrow) {
    openMap(48, 0);
    const QPoint firstLevel = positionOf(0);
    drag(firstLevel, {0, -400});
    drag({300, 1500}, {0, -900});
    EXPECT_EQ(positionOf(0), firstLevel);
    tap(firstLevel);
    EXPECT_TRUE(findScreen<LevelPopup>());
}

} // namespace
