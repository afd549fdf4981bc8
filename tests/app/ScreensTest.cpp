#include "Game.h"
#include "ReplaceService.h"
#include "app/Frames.h"
#include "app/GameWindow.h"
#include "app/ScreenRows.h"
#include "app/StateNames.h"
#include "app/WarmEngine.h"
#include "drive/MatchByHand.h"
#include "platform/Texts.h"
#include "shared/prefs/ShopPrefs.h"
#include "shell/home/HomePage.h"
#include "touch/Glass.h"

#include <QCoreApplication>
#include <QDirIterator>
#include <QQuickItem>
#include <QRegularExpression>
#include <QTextLayout>

#include <gmock/gmock.h>

#include <map>

namespace {

using testing::IsEmpty;

/// The functions that open each screen for the tests, by its name.
const auto& screenRows = ScreenRows::all();

/// Returns the names of the QML files that need an entry in `ScreenRows`: all that are directly in a
/// feature's folder of ui/.
std::vector<std::string> screenFiles() {
    std::vector<std::string> names;
    for (QDirIterator files("ui", {"*.qml"}, QDir::Files, QDirIterator::Subdirectories); files.hasNext();)
        if (auto file = files.nextFileInfo();
            !QStringList{"ui", "controls", "parts"}.contains(file.dir().dirName()))
            names.push_back(file.baseName().toStdString());
    return names;
}

/// All log messages of the game and of Qt.
std::vector<std::string> logMessages;

std::vector<std::string> rowNames() {
    std::vector<std::string> names;
    for (auto& [name, open] : screenRows) names.push_back(name);
    return names;
}
std::string testName(std::string row) {
    std::replace(row.begin(), row.end(), '/', '_');
    return row;
}

// Small windows in the shapes of phones and tablets. The layout is the same as in large windows, but drawing
// is faster.
constexpr QSize Phone{270, 480}, TallPhone{270, 600}, Tablet{360, 480};

struct ScreensTest : testing::TestWithParam<std::string> {
    App game{{.assets = "assets", .log = [](auto line) { logMessages.emplace_back(line); }}};
    App::Enter in{game};
    inline static WarmEngine* engine;
    /// Saved pictures must look exactly as in the game, so they aren't drawn with the faster `WarmEngine`.
    GameWindow window{game, Phone, std::getenv("PICTURES") ? nullptr : engine};

    static void SetUpTestSuite() { engine = new WarmEngine; }

    ScreensTest() {
        logMessages.clear();
        qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& line) {
            // Ignore this warning of Qt: the game's fonts lack some characters, and the device's fonts draw
            // them instead.
            if (!line.contains("OpenType support missing")) logMessages.push_back(line.toStdString());
        });
        installGame(game);
        Prefs::AdsStatus = "{}"; // no adverts, which would use a part of the window
    }
    ~ScreensTest() override { qInstallMessageHandler(nullptr); }

    /// Runs some frames, until all items have reached their positions.
    void settle() {
        for (int i = 0; i < 5; ++i) {
            game.tick(0.3, 0);
            window.refresh();
            do QCoreApplication::processEvents();
            while (isBeingCreated(*window.contentItem()));
            layOut(*window.contentItem());
        }
    }
    /// True if Qt is still creating a part of `item`. Ignores hidden parts, unless `evenHidden` is true.
    static bool isBeingCreated(const QQuickItem& item, bool evenHidden = false) {
        constexpr int Loading = 2;
        if (!item.isVisible() && !evenHidden) return false;
        if (item.inherits("QQuickLoader") && item.property("status").toInt() == Loading) return true;
        return std::ranges::any_of(item.childItems(),
                                   [=](auto* inner) { return isBeingCreated(*inner, evenHidden); });
    }
    /// Opens the screen that the test's parameter names. Returns null if that fails.
    Node* openTestedScreen() {
        matchByHand().GameType = GameTypeEnum::LOCAL;
        app().scenes().load("Game_Local"); // most other screens open over a match
        settle();
        screenRows.at(GetParam())();
        settle();
        return drawnByFile({game.screens().begin(), game.screens().end()});
    }
    void resizeWindow(QSize size) {
        window.resize(size);
        window.rootObject()->setSize(size);
        settle();
    }
    static std::string file() { return GetParam().substr(0, GetParam().find('/')); }
    /// Returns the screen, or the page in a screen, that the tested QML file draws.
    static Node* drawnByFile(const std::vector<Node*>& among) {
        for (auto* node : among)
            if (node->name() == file()) return node;
        for (auto* node : among)
            if (auto* found = drawnByFile(node->nodes())) return found;
        return nullptr;
    }
    static bool draws(const QQuickItem& item, const Node& control) {
        auto* about = item.property("control").value<QObject*>();
        return about && about == static_cast<NodeObject*>(control.view);
    }
    /// Maps each control to the outermost item that draws it.
    using Drawers = std::map<const QObject*, QQuickItem*>;
    static void findDrawers(QQuickItem& in, Drawers& found) {
        if (auto* about = in.property("control").value<QObject*>()) found.emplace(about, &in);
        for (auto* inner : in.childItems()) findDrawers(*inner, found);
    }
    /// Returns the topmost item that receives a touch at this position.
    static QQuickItem* touchedAt(QPointF place, QQuickItem& in) {
        if (!in.isVisible() || !in.isEnabled()) return nullptr;
        if (in.clip() && !in.contains(in.mapFromScene(place))) return nullptr;
        auto inner = in.childItems();
        std::stable_sort(inner.begin(), inner.end(), [](auto* a, auto* b) { return a->z() < b->z(); });
        for (auto item = inner.rbegin(); item != inner.rend(); ++item)
            if (auto* found = touchedAt(place, **item)) return found;
        return in.acceptedMouseButtons() && in.contains(in.mapFromScene(place)) ? &in : nullptr;
    }
    /// Scrolls to an item that is out of sight. The destructor restores the old position.
    struct ScrolledTo {
        explicit ScrolledTo(const QQuickItem& item) : scroller(item.parentItem()) {
            while (scroller && scroller->metaObject()->indexOfMethod("reveal(QVariant)") < 0)
                scroller = scroller->parentItem();
            if (scroller &&
                scroller->boundingRect().contains(scroller->mapRectFromItem(&item, item.boundingRect())))
                scroller = nullptr;
            if (!scroller) return;
            before = scroller->property("scrollPosition");
            QMetaObject::invokeMethod(scroller, "reveal",
                                      Q_ARG(QVariant, QVariant::fromValue(const_cast<QQuickItem*>(&item))));
        }
        ~ScrolledTo() {
            if (scroller) QMetaObject::invokeMethod(scroller, "scrollTo", Q_ARG(QVariant, before));
        }
        QQuickItem* scroller;
        QVariant before;
    };
    /// All lists of all screens by name, and whether a list had any rows. The layout of an empty list can't
    /// be checked.
    inline static std::map<std::string, bool> hasRows;
    inline static size_t testedScreens;
    static void TearDownTestSuite() {
        delete engine;
        if (testedScreens < screenRows.size()) return; // only some of the tests were run
        for (auto& [list, has] : hasRows) EXPECT_TRUE(has) << "put a row into " << list;
        EXPECT_THAT(StateNames::unknownFields(), IsEmpty())
            << "these fields are compared with names, but are no states";
    }
    /// A small button also accepts touches close to its image. This area must not cover another small
    /// control.
    void checkTouchArea(const QQuickItem& item, const Node& control) {
        constexpr double Small = 150; // the same as `Theme.touchSize`
        if (std::min(item.width(), item.height()) >= Small) return;
        for (double x : {0.15, 0.5, 0.85})
            for (double y : {0.15, 0.5, 0.85}) {
                auto place = item.mapToScene({x * item.width(), y * item.height()});
                auto* touched = touchedAt(place, *window.contentItem());
                auto* seen = touched ? touched->parentItem() : nullptr;
                if (!seen || !touched->inherits("QQuickMultiPointTouchArea") ||
                    seen->contains(seen->mapFromScene(place)))
                    continue;
                auto* about = qobject_cast<NodeObject*>(touched->property("control").value<QObject*>());
                if (about != static_cast<NodeObject*>(control.view))
                    ADD_FAILURE() << "the reach of " << (about ? about->name().toStdString() : "something")
                                  << " covers a part of " << control.path();
            }
    }
    /// Checks that each control in the node is drawn, and that a finger can reach it. Checks also that each
    /// text has a translation.
    void checkControls(const Node& in) {
        Drawers drawers;
        findDrawers(*window.contentItem(), drawers);
        checkControls(in, drawers);
    }
    void checkControls(const Node& in, Drawers& drawers) {
        static const std::set<std::string> touchable{"Button", "Toggle", "Slider", "Input"};
        for (auto* node : in.nodes()) {
            // Skip pages of the home screen that aren't open. They are tested separately, because each page
            // has its own entry in `ScreenRows`.
            if (dynamic_cast<const HomePage*>(node) && !node->shown()) continue;
            if (node->kind() == std::string("List")) hasRows[node->name()] |= !node->nodes().empty();
            if (auto* text = dynamic_cast<const Text*>(node); text && !text->term().empty()) {
                EXPECT_TRUE(game.singleton<Texts>().translate(text->term()))
                    << text->path() << ": " << text->term();
            }
            if (touchable.contains(node->kind())) {
                auto* item = drawers[static_cast<NodeObject*>(node->view)];
                EXPECT_TRUE(item) << "nothing draws " << node->path();
                if (item && static_cast<const Control*>(node)->canTouch()) {
                    ScrolledTo shown(*item);
                    auto* touched =
                        touchedAt(item->mapToScene(item->boundingRect().center()), *window.contentItem());
                    while (touched && !draws(*touched, *node)) touched = touched->parentItem();
                    EXPECT_TRUE(touched) << "something covers " << node->path();
                    checkTouchArea(*item, *node);
                }
            }
            checkControls(*node, drawers);
        }
    }
    /// Saves pictures of the screen, if the environment variable `PICTURES` names a folder.
    void savePictures(const std::string& language, bool inAllShapes) {
        auto* folder = std::getenv("PICTURES");
        if (!folder || !QDir().mkpath(folder)) return;
        std::vector<QSize> shapes{{1080, 1920}};
        if (inAllShapes) shapes.insert(shapes.end(), {{1080, 2400}, {768, 1024}, {720, 1280}});
        for (QSize size : shapes) {
            resizeWindow(size);
            window.save(QString("%1/%2-%3-%4x%5.png")
                            .arg(folder, testName(GetParam()).c_str(), language.c_str())
                            .arg(size.width())
                            .arg(size.height()));
        }
    }
    /// True for Japanese and Chinese text, whose lines may end after any character.
    static bool hasNoSpaces(const std::string& text) {
        static const QRegularExpression theirs(R"([\x{3040}-\x{30ff}\x{4e00}-\x{9fff}])");
        return QString::fromStdString(text).contains(theirs);
    }
    /// Returns the last line of a text as it is drawn, without spaces and punctuation.
    static QString lastLine(const QQuickItem& text) {
        auto font = text.property("font").value<QFont>();
        font.setPixelSize(text.property("fontInfo").value<QJSValue>().property("pixelSize").toInt());
        QTextLayout layout(text.property("text").toString().section('\n', -1), font);
        layout.setTextOption(QTextOption());
        layout.beginLayout();
        QTextLine last;
        for (auto line = layout.createLine(); line.isValid(); line = layout.createLine()) {
            line.setLineWidth(text.width());
            last = line;
        }
        layout.endLayout();
        static const QRegularExpression marks(R"([\s\p{P}\x{2060}])");
        return layout.text().mid(last.textStart(), last.textLength()).remove(marks);
    }
    /// Checks that all texts in the item can be read: they fit into their areas and the window, and aren't
    /// too small.
    void checkTexts(const QQuickItem& item) {
        if (!item.isVisible()) return;
        if (item.inherits("QQuickText") && item.property("text").toString() != "") {
            auto text = item.property("text").toString().toStdString();
            EXPECT_FALSE(item.property("truncated").toBool()) << "cut: " << text;
            EXPECT_LE(item.property("contentWidth").toDouble(), item.width() + 1) << "too wide: " << text;
            EXPECT_LE(item.property("contentHeight").toDouble(), item.height() + 1) << "too high: " << text;
            EXPECT_EQ(item.property("textFormat").toInt(), Qt::PlainText) << "may be markup: " << text;
            if (item.property("lineCount").toInt() > 1 && hasNoSpaces(text)) {
                EXPECT_GT(lastLine(item).size(), 1) << "one character alone: " << text;
            }
            int size = item.property("fontInfo").value<QJSValue>().property("pixelSize").toInt();
            EXPECT_GE(size, 24) << "too small to read: " << text;
            ScrolledTo shown(item);
            auto place = item.mapRectToScene({0, 0, item.width(), item.height()});
            QRectF sight(-1, -1, window.width() + 2, window.height() + 2);
            EXPECT_TRUE(sight.contains(place)) << "out of sight: " << text;
        }
        for (auto* inner : item.childItems()) checkTexts(*inner);
    }
};

/// Taps each control with a finger. The controls don't act: they only report that they were pressed.
struct FingerTest : ScreensTest {
    /// Counts the presses of all controls, instead of playing a click sound for each.
    struct PressCounter : Object, PressFeedback {
        PressCounter() { replaceService<PressFeedback>(*this); }
        void pressed() override { ++count; }
        int count = 0;
    };
    PressCounter& presses = game.make<PressCounter>();
    const Node* pressedControl = nullptr;
    Glass glass{window};

    /// Makes all controls in a node report their presses, instead of acting.
    void recordPresses(const Node& in) {
        for (auto* node : in.nodes()) {
            auto onPress = [=, this](auto...) { pressedControl = node; };
            if (auto* button = dynamic_cast<Button*>(node)) button->onClick = onPress;
            if (auto* toggle = dynamic_cast<Toggle*>(node)) toggle->isOn.onChange.connect(toggle, onPress);
            recordPresses(*node);
        }
    }
    /// Taps a control. Fails if the tap presses another control, or none, or several.
    void tap(const Node& control) {
        runFrames(game, window, 13); // `Taps` ignores a quicker tap at the same place
        Drawers drawers;
        findDrawers(*window.contentItem(), drawers);
        auto* item = drawers[static_cast<NodeObject*>(control.view)];
        ASSERT_TRUE(item) << "nothing draws " << control.path();
        ScrolledTo shown(*item);
        auto visibleArea = item->mapRectToScene(item->boundingRect()) & QRectF({}, window.size());
        QPoint at = visibleArea.center().toPoint(), tremble(2, 1);
        presses.count = 0;
        pressedControl = nullptr;
        glass.down(at);
        for (int i = 0; i < 2; ++i) {
            runFrames(game, window, 1);
            glass.move(at += tremble);
        }
        glass.up(at);
        runFrames(game, window, 1);
        EXPECT_EQ(presses.count, 1) << control.path();
        EXPECT_EQ(pressedControl, &control) << control.path();
    }
    /// Taps all enabled buttons and toggles in a node.
    void tapAll(const Node& in) {
        for (auto* node : in.nodes()) {
            bool canBePressed = dynamic_cast<Button*>(node) || dynamic_cast<Toggle*>(node);
            if (canBePressed && static_cast<Control*>(node)->canTouch()) tap(*node);
            tapAll(*node);
        }
    }
};

// Only screens with a row in this table are tested below.
TEST(Screens, EachHasARowInTheTable) {
    for (auto& name : screenFiles()) EXPECT_TRUE(screenRows.contains(name)) << "ui/" << name << ".qml";
}

// Runs for each screen. In each language, all texts must be readable, and a finger must be able to reach all
// controls.
TEST_P(ScreensTest, LayoutFitsInEveryLanguageAndWindow) {
    auto* screen = openTestedScreen();
    ASSERT_TRUE(screen);
    engine->cacheFontsOf(*window.contentItem()); // only saves time
    auto qmlFile = window.stage().fileOf(screen->name()).toString().remove("qrc:/");
    EXPECT_THAT(StateNames(*screen).faultsIn(qmlFile), IsEmpty()) << "misspelled enum values";

    auto& texts = game.singleton<Texts>();
    for (auto* language : texts.languages()) {
        texts.setLanguage(language->code);
        // A phone has the least space, so all languages are tested there. Other shapes are tested with one
        // language for each reading direction.
        bool needsAllShapes = language->code == "en" || language->code == "ar";
        for (QSize size : {Phone, TallPhone, Tablet}) {
            if (size != Phone && !needsAllShapes) continue;
            SCOPED_TRACE(testing::Message()
                         << language->code << " " << size.width() << " x " << size.height());
            resizeWindow(size);
            checkTexts(*window.contentItem());
            checkControls(*screen);
        }
        savePictures(language->code, needsAllShapes); // only if a developer has requested them
    }
    EXPECT_FALSE(window.grabWindow().isNull()) << "the window can't be drawn";

    // Qt reports an error if an item is destroyed while it is being created. So wait until all items are
    // complete.
    while (isBeingCreated(*window.contentItem(), /*evenHidden=*/true)) QCoreApplication::processEvents();
    app().scenes().add("Nothing", [](Object&) {});
    app().scenes().load("Nothing"); // closes the screen, which must not log anything either
    settle();
    ++testedScreens;
    EXPECT_THAT(logMessages, IsEmpty());
}

// Only this test notices if a finger can't reach a control, because all other tests press controls by name.
TEST_P(FingerTest, PressesEachControlOnce) {
    auto* testedScreen = openTestedScreen();
    ASSERT_TRUE(testedScreen);
    for (auto* screen : game.screens()) recordPresses(*screen);
    for (auto* language : {"en", "ar"}) { // in Arabic, the screen is mirrored
        SCOPED_TRACE(language);
        game.singleton<Texts>().setLanguage(language);
        tapAll(*testedScreen);
    }
}

INSTANTIATE_TEST_SUITE_P(All, ScreensTest, testing::ValuesIn(rowNames()),
                         [](auto& info) { return testName(info.param); });
INSTANTIATE_TEST_SUITE_P(All, FingerTest, testing::ValuesIn(rowNames()),
                         [](auto& info) { return testName(info.param); });

} // namespace
