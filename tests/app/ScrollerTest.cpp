#include "Game.h"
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

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// Simulates a finger in a window of half the design size, as on a phone. Positions are in design pixels.
struct Finger : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    GameWindow window{game, {540, 960}};

    void TearDown() override { EXPECT_EQ(game.failures(), 0); }
    void frames(int count) { runFrames(game, window, count); }
    void tap(QPoint at) { drag(at, {0, 4}); }
    /// `rest` is how many milliseconds the finger lies still before it lifts.
    void drag(QPoint from, QPoint by, int rest = 500) {
        constexpr int Moves = 40;
        QTest::mousePress(&window, Qt::LeftButton, {}, from / 2, 500);
        for (int move = 1; move <= Moves; ++move) {
            QTest::mouseMove(&window, (from + by * move / Moves) / 2, 4);
            if (move % 10 == 0) frames(1);
        }
        QTest::mouseRelease(&window, Qt::LeftButton, {}, (from + by) / 2, rest);
        frames(1);
    }
    static QQuickItem* find(QQuickItem* in, const char* property, const QVariant& value) {
        if (in->property(property) == value) return in;
        for (auto* child : in->childItems())
            if (auto* found = find(child, property, value)) return found;
        return nullptr;
    }
};

struct ScrollerPage : Screen {
    struct Line : Row {
        Button button{*this, "button"};
    };
    ScrollerPage() : Screen("ScrollerPage", Layer::Scene) {}
    List<Line> rows{*this, "rows"};
};

struct ScrollerTest : Finger {
    ScrollerPage& page = game.make<ScrollerPage>();
    std::vector<int> pressed;

    ScrollerTest() {
        for (int i = 0; i < 20; ++i) page.rows.add().button.onClick = [this, i] { pressed.push_back(i); };
        window.show();
        frames(2);
    }
    double read(const char* item, const char* property) {
        return find(window.rootObject(), "objectName", item)->property(property).toDouble();
    }
    double scrolled() { return read("list", "scrollPosition"); }
};

TEST_F(ScrollerTest, ADragThatBeginsOnAButtonScrollsAndPressesNothing) {
    for (bool isEnabled : {true, false}) {
        for (auto& row : page.rows) row.button.interactable = isEnabled;
        frames(1);
        double before = scrolled();
        drag({500, 1100}, {0, -600});
        frames(10);
        EXPECT_NEAR(scrolled() - before, 570, 40) << isEnabled;
    }
    EXPECT_THAT(pressed, IsEmpty());
}

TEST_F(ScrollerTest, ATapPressesWhatIsInSightAlsoWhenTheFingerTrembles) {
    drag({500, 300}, {0, 14});
    drag({500, 1100}, {0, -640});
    frames(10);
    tap({500, 300});
    tap({500, 100}); // a row that is scrolled out of sight
    tap({500, 1300});
    EXPECT_THAT(pressed, ElementsAre(0, 3));
}

TEST_F(ScrollerTest, FlickContinuesInGameTimeAndStopsAtTheEnd) {
    drag({500, 1100}, {0, -800}, 1);
    double letGo = scrolled();
    for (int i = 0; i < 20; ++i) QCoreApplication::processEvents();
    EXPECT_EQ(scrolled(), letGo);
    frames(4);
    EXPECT_GT(scrolled(), letGo + 300);
    drag({500, 1100}, {0, -800}, 1);
    frames(60);
    EXPECT_EQ(scrolled(), 3000);
    EXPECT_THAT(pressed, IsEmpty());
}

TEST_F(ScrollerTest, ATapThatStopsAFlickPressesNothing) {
    Glass glass{window};
    auto tap = [&] {
        glass.down({250, 300});
        frames(1);
        glass.up({250, 300});
        frames(4);
    };
    glass.down({250, 550});
    for (int y = 540; y >= 250; y -= 10) {
        QTest::qSleep(2);
        glass.move({250, y});
    }
    glass.up({250, 250});
    frames(2);
    double letGo = scrolled();
    frames(1);
    ASSERT_GT(scrolled(), letGo + 20);
    tap();
    EXPECT_THAT(pressed, IsEmpty());
    EXPECT_LT(scrolled(), 2900);
    tap();
    EXPECT_EQ(pressed.size(), 1);
}

TEST_F(ScrollerTest, RestingThumbDoesNotBlockListAndPager) {
    Glass glass{window};
    for (int way : {-200, 200}) {
        QPoint thumb(20, way < 0 ? 500 : 900); // first on the list, then below the list
        glass.down(thumb, 1);
        frames(20);
        for (QPoint by : {QPoint(0, way), QPoint(way, 0)}) {
            SCOPED_TRACE(std::to_string(thumb.y()) + " " + std::to_string(by.x()));
            double before = scrolled(), swipes = read("pager", "swipes");
            QPoint from(300, 500);
            glass.down(from, 2);
            for (int move = 1; move <= 20; ++move) {
                glass.move(from + by * move / 20, 2);
                if (by.x() && move == 15) glass.up(thumb, 1); // the page keeps following the other finger
                frames(1);
            }
            frames(10);
            glass.up(from + by, 2);
            frames(20);
            for (int i = 0; i < 10 && read("list", "moving"); ++i)
                frames(10); // a touch of a moving list only stops the list
            EXPECT_EQ(read("pager", "swipes") - swipes, by.x() != 0);
            EXPECT_EQ(scrolled() == before, by.x() != 0);
        }
    }
    EXPECT_THAT(pressed, IsEmpty());
}

TEST_F(ScrollerTest, CancelledDragLeavesTheListWithinItsLimits) {
    Glass glass{window};
    for (bool isTappedMeanwhile : {false, true}) {
        SCOPED_TRACE(isTappedMeanwhile);
        glass.down({250, 300});
        for (int y = 310; y <= 500; y += 10) {
            glass.move({250, y});
            frames(1);
            if (y == 400 && isTappedMeanwhile) {
                glass.down({100, 500}, 1);
                glass.up({100, 500}, 1);
            }
        }
        ASSERT_LT(scrolled(), 0);
        glass.cancel();
        frames(20);
        EXPECT_EQ(scrolled(), 0);
        EXPECT_FALSE(read("list", "moving"));
    }
}

TEST_F(ScrollerTest, DragDirectionDecidesBetweenListAndPager) {
    const struct {
        QPoint by;
        bool isSwipe;
    } cases[] = {{{-400, 0}, true}, {{-400, -240}, true}, {{-240, -400}, false}, {{0, -400}, false}};
    for (auto [by, isSwipe] : cases) {
        SCOPED_TRACE(std::to_string(by.x()) + " " + std::to_string(by.y()));
        double before = scrolled(), swipes = read("pager", "swipes");
        drag({700, 900}, by);
        frames(10);
        EXPECT_EQ(read("pager", "swipes") - swipes, isSwipe);
        EXPECT_EQ(scrolled() == before, isSwipe);
    }
    EXPECT_THAT(pressed, IsEmpty());
}

TEST_F(ScrollerTest, ListThatFitsDoesNotScroll) {
    drag({500, 1100}, {0, -600});
    while (page.rows.size() > 3) page.rows.remove(page.rows[3]);
    frames(20);
    EXPECT_EQ(scrolled(), 0);
    QTest::mousePress(&window, Qt::LeftButton, {}, {250, 350});
    for (int y : {330, 300, 200}) QTest::mouseMove(&window, {250, y}, 20);
    EXPECT_EQ(scrolled(), 0);
    QTest::mouseRelease(&window, Qt::LeftButton, {}, {250, 200});
}

struct LanguageList : Finger {
    QPoint placeOf(const Node& control) {
        auto* drawn = static_cast<NodeObject*>(control.view);
        auto* item = find(window.rootObject(), "control", QVariant::fromValue(drawn));
        return (item->mapToScene(item->boundingRect().center()) * 2).toPoint();
    }
};

TEST_F(LanguageList, OpensAtTheCurrentLanguageAndMirrorsTheSettings) {
    installGame(game);
    game.singleton<Texts>().setLanguage("zh");
    game.scenes().load("Setting");
    window.show();
    frames(10);
    auto& settings = dynamic_cast<SettingUi&>(*game.screens().front());
    tap(placeOf(settings.LanguageBtn));
    frames(10);
    auto& rows = dynamic_cast<LanguageManager&>(*game.screens().back()).LanguageHolder;
    auto back = placeOf(settings.backBtn), coins = placeOf(settings.InNumberBtn);

    tap(placeOf(rows[19].pickBtn));
    ASSERT_EQ(game.singleton<Texts>().languageCode(), "ur");
    EXPECT_NEAR(placeOf(settings.backBtn).x(), 1080 - back.x(), 1);
    EXPECT_NEAR(placeOf(settings.InNumberBtn).x(), 1080 - coins.x(), 1);
    tap(placeOf(rows[20].pickBtn));
    ASSERT_EQ(game.singleton<Texts>().languageCode(), "zh");
    EXPECT_EQ(placeOf(settings.backBtn), back);
    EXPECT_EQ(placeOf(settings.InNumberBtn), coins);
}

struct LevelMapTest : Finger {
    void open(int levels, int reached) {
        installGame(game);
        giveLevels(levels, reached);
        levelManager().SelectedLevel = reached; // as when the player's record has been loaded
        game.scenes().load("LevelScene");
        window.show();
        frames(4);
    }
    /// Returns the middle of a level's button on the screen.
    QPoint placeOf(int position) {
        auto* control = static_cast<NodeObject*>(levelOnMap(position)->button.view);
        auto* item = find(window.rootObject(), "control", QVariant::fromValue<QObject*>(control));
        return (item->mapToScene(item->boundingRect().center()) * 2).toPoint();
    }
};

TEST_F(LevelMapTest, OpensAtThePlayersLevelAndStaysStableWhileLoading) {
    window.resize(300, 400);
    open(1008, 500);
    window.resize(540, 960);
    frames(2);
    EXPECT_NEAR(placeOf(500).y(), 1070, 10);
    for (int drags = 0; drags < 4; ++drags) {
        int before = placeOf(490).y();
        drag({540, 400}, {0, 1000});
        frames(4);
        EXPECT_NEAR(placeOf(490).y() - before, 960, 50);
    }
    EXPECT_TRUE(levelOnMap(29 * 16));
    EXPECT_FALSE(levelOnMap(32 * 16));

    findScreen<LevelUI>()->scroll.slide(3); // developer tools scroll like this
    frames(4);
    tap(placeOf(56));
    EXPECT_EQ(levelManager().SelectedLevel, 56);
}

TEST_F(LevelMapTest, TheFirstLevelOfANewPlayerStaysUnderItsArrow) {
    open(48, 0);
    QPoint first = placeOf(0);
    drag(first, {0, -400});
    drag({300, 1500}, {0, -900});
    EXPECT_EQ(placeOf(0), first);
    tap(first);
    EXPECT_TRUE(findScreen<LevelPopup>());
}

} // namespace
