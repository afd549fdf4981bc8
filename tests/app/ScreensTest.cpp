#include "Game.h"
#include "StandIn.h"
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

const auto& screens = ScreenRows::all();

/// Returns the names of the QML files that need an entry in `ScreenRows`: all that are directly in a
/// feature's folder of ui/.
std::vector<std::string> drawn() {
    std::vector<std::string> names;
    for (QDirIterator files("ui", {"*.qml"}, QDir::Files, QDirIterator::Subdirectories); files.hasNext();)
        if (auto file = files.nextFileInfo();
            !QStringList{"ui", "controls", "parts"}.contains(file.dir().dirName()))
            names.push_back(file.baseName().toStdString());
    return names;
}

/// All log messages of the game and of Qt.
std::vector<std::string> said;

std::vector<std::string> rows() {
    std::vector<std::string> names;
    for (auto& [name, open] : screens) names.push_back(name);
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
    App game{{.assets = "assets", .log = [](auto line) { said.emplace_back(line); }}};
    App::Enter in{game};
    inline static WarmEngine* engine;
    /// Saved pictures must look exactly as in the game, so they aren't drawn with the faster `WarmEngine`.
    GameWindow window{game, Phone, std::getenv("PICTURES") ? nullptr : engine};

    static void SetUpTestSuite() { engine = new WarmEngine; }

    ScreensTest() {
        said.clear();
        qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& line) {
            // Ignore this warning of Qt: the game's fonts lack some characters, and the device's fonts draw
            // them instead.
            if (!line.contains("OpenType support missing")) said.push_back(line.toStdString());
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
            while (isBeingMade(*window.contentItem()));
            layOut(*window.contentItem());
        }
    }
    /// True if Qt is still creating a part of `item`. Ignores hidden parts, unless `evenHidden` is true.
    static bool isBeingMade(const QQuickItem& item, bool evenHidden = false) {
        constexpr int Loading = 2;
        if (!item.isVisible() && !evenHidden) return false;
        if (item.inherits("QQuickLoader") && item.property("status").toInt() == Loading) return true;
        return std::ranges::any_of(item.childItems(),
                                   [=](auto* inner) { return isBeingMade(*inner, evenHidden); });
    }
    /// Opens the screen that the test's parameter names.
    Node* open() {
        matchByHand().GameType = GameTypeEnum::LOCAL;
        app().scenes().load("Game_Local"); // most other screens open over a match
        settle();
        screens.at(GetParam())();
        settle();
        return drawnByFile({game.screens().begin(), game.screens().end()});
    }
    void reshape(QSize size) {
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
    static bool isAbout(const QQuickItem& item, const Node& control) {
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
    inline static size_t opened;
    static void TearDownTestSuite() {
        delete engine;
        if (opened < screens.size()) return; // only some of the tests were run
        for (auto& [list, has] : hasRows) EXPECT_TRUE(has) << "put a row into " << list;
        EXPECT_THAT(StateNames::strangers(), testing::IsEmpty())
            << "these fields are compared with names, but are no states";
    }
    /// A small button also accepts touches close to its image. This area must not cover another small
    /// control.
    void lookForReaches(const QQuickItem& item, const Node& control) {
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
    void lookForControls(const Node& in, Drawers& drawers) {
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
                    while (touched && !isAbout(*touched, *node)) touched = touched->parentItem();
                    EXPECT_TRUE(touched) << "something covers " << node->path();
                    lookForReaches(*item, *node);
                }
            }
            lookForControls(*node, drawers);
        }
    }
    /// Saves pictures of the screen, if the environment variable `PICTURES` names a folder.
    void draw(const std::string& language, bool inAllShapes) {
        auto* folder = std::getenv("PICTURES");
        if (!folder || !QDir().mkpath(folder)) return;
        std::vector<QSize> shapes{{1080, 1920}};
        if (inAllShapes) shapes.insert(shapes.end(), {{1080, 2400}, {768, 1024}, {720, 1280}});
        for (QSize size : shapes) {
            reshape(size);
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
    void lookForCuts(const QQuickItem& item) {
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
        for (auto* inner : item.childItems()) lookForCuts(*inner);
    }
};

/// Taps each control with a finger. The controls don't act: they only report that they were pressed.
struct FingerTest : ScreensTest {
    struct Presses : Object, PressFeedback {
        Presses() { replaceService<PressFeedback>(*this); }
        void pressed() override { ++count; }
        int count = 0;
    };
    Presses& presses = game.make<Presses>();
    const Node* answered = nullptr;
    Glass glass{window};

    void listen(const Node& in) {
        for (auto* node : in.nodes()) {
            auto answer = [=, this](auto...) { answered = node; };
            if (auto* button = dynamic_cast<Button*>(node)) button->onClick = answer;
            if (auto* toggle = dynamic_cast<Toggle*>(node)) toggle->isOn.onChange.connect(toggle, answer);
            listen(*node);
        }
    }
    void frames(int count) { runFrames(game, window, count); }
    void press(const Node& control) {
        frames(13); // `Taps` ignores a quicker tap at the same place
        Drawers drawers;
        findDrawers(*window.contentItem(), drawers);
        auto* item = drawers[static_cast<NodeObject*>(control.view)];
        ASSERT_TRUE(item) << "nothing draws " << control.path();
        ScrolledTo shown(*item);
        auto seen = item->mapRectToScene(item->boundingRect()) & QRectF({}, window.size());
        QPoint at = seen.center().toPoint(), tremble(2, 1);
        presses.count = 0;
        answered = nullptr;
        glass.down(at);
        for (int i = 0; i < 2; ++i) {
            frames(1);
            glass.move(at += tremble);
        }
        glass.up(at);
        frames(1);
        EXPECT_EQ(presses.count, 1) << control.path();
        EXPECT_EQ(answered, &control) << control.path();
    }
    void pressAll(const Node& in) {
        for (auto* node : in.nodes()) {
            bool isPressed = dynamic_cast<Button*>(node) || dynamic_cast<Toggle*>(node);
            if (isPressed && static_cast<Control*>(node)->canTouch()) press(*node);
            pressAll(*node);
        }
    }
};

TEST(Screens, EachHasARowInTheTable) {
    for (auto& name : drawn()) EXPECT_TRUE(screens.contains(name)) << "ui/" << name << ".qml";
}

TEST_P(ScreensTest, LayoutFitsInEveryLanguageAndWindow) {
    auto* screen = open();
    ASSERT_TRUE(screen);
    engine->keepFontsOf(*window.contentItem());
    auto drawnBy = window.stage().fileOf(screen->name()).toString().remove("qrc:/");
    EXPECT_THAT(StateNames(*screen).faultsIn(drawnBy), testing::IsEmpty());
    for (auto* language : game.singleton<Texts>().languages()) {
        game.singleton<Texts>().setLanguage(language->code);
        // A phone has the least space, so all languages are tested there. Other shapes are tested with one
        // language for each reading direction.
        std::vector<QSize> shapes{Phone};
        bool inAll = language->code == "en" || language->code == "ar";
        if (inAll) shapes.insert(shapes.end(), {TallPhone, Tablet});
        for (QSize size : shapes) {
            SCOPED_TRACE(language->code + " " + std::to_string(size.width()) + " x " +
                         std::to_string(size.height()));
            reshape(size);
            lookForCuts(*window.contentItem());
            Drawers drawers;
            findDrawers(*window.contentItem(), drawers);
            lookForControls(*screen, drawers);
        }
        draw(language->code, inAll);
    }
    EXPECT_FALSE(window.grabWindow().isNull());
    // Qt reports an error if an item is destroyed while it is being created. So wait until all items are
    // complete.
    while (isBeingMade(*window.contentItem(), true)) QCoreApplication::processEvents();
    app().scenes().add("Nothing", [](Object&) {});
    app().scenes().load("Nothing"); // closing the screen must not log anything either
    settle();
    ++opened;
    EXPECT_THAT(said, testing::IsEmpty());
}

// Only this test notices if a finger can't reach a control, because all other tests press controls by name.
TEST_P(FingerTest, PressesEachControlOnce) {
    auto* screen = open();
    ASSERT_TRUE(screen);
    for (auto* open : game.screens()) listen(*open);
    for (auto* language : {"en", "ar"}) {
        SCOPED_TRACE(language);
        game.singleton<Texts>().setLanguage(language);
        pressAll(*screen);
    }
}

INSTANTIATE_TEST_SUITE_P(All, ScreensTest, testing::ValuesIn(rows()),
                         [](auto& info) { return testName(info.param); });
INSTANTIATE_TEST_SUITE_P(All, FingerTest, testing::ValuesIn(rows()),
                         [](auto& info) { return testName(info.param); });

} // namespace
