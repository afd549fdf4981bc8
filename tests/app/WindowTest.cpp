#include "WaitFor.h"
#include "app/GameWindow.h"
#include "app/Machine.h"
#include "platform/App.h"

#include <QClipboard>
#include <QDesktopServices>
#include <QGuiApplication>
#include <QQmlComponent>
#include <QQuickItem>
#include <QRawFont>
#include <QTemporaryDir>
#include <QTextLayout>
#include <QtTest/QTest>

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct Name : Row {
    explicit Name(std::string text) { name = text; }
    Text name{*this, "name"};
};

/// A screen for these tests. ui/Sampler.qml draws it.
struct Sampler : Screen {
    Sampler() : Screen("Sampler", Layer::Scene) {}
    Text title{*this, "title"};
    Button go{*this, "go"};
    List<Name> names{*this, "names"};
    enum class Lamp { Off, Low, High };
    Prop<Lamp> lamp{*this, "lamp"};
};

struct WindowTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    Sampler& sampler = game.make<Sampler>();
    GameWindow window{game};

    /// Runs the game for `count` frames of 0.1 seconds, and updates the window after each.
    void runFrames(int count) {
        for (int i = 0; i < count; ++i) {
            game.tick(0.1, 0);
            window.refresh();
            QCoreApplication::processEvents();
        }
    }
    /// Returns all QML items with this `objectName`.
    std::vector<QQuickItem*> findItems(const QString& name, QQuickItem* in = nullptr) {
        if (!in) in = window.rootObject();
        std::vector<QQuickItem*> found;
        if (in->objectName() == name) found.push_back(in);
        for (auto* child : in->childItems())
            for (auto* item : findItems(name, child)) found.push_back(item);
        return found;
    }
    /// Returns the first QML item with this `objectName`, or null.
    QQuickItem* findItem(const QString& name) {
        auto all = findItems(name);
        return all.empty() ? nullptr : all[0];
    }
};

// `sampler` is a C++ screen with a title and a list of names. QML items draw them, and follow all changes.
TEST_F(WindowTest, FollowsTheGame) {
    sampler.title = "Hello";
    sampler.names.add("Ann");
    sampler.names.add("Bob");
    runFrames(1);
    EXPECT_EQ(findItem("title")->property("text").toString(), "Hello");
    auto drawnNames = [&] {
        std::vector<std::string> all;
        for (auto* row : findItems("row")) all.push_back(row->property("text").toString().toStdString());
        return all;
    };
    EXPECT_THAT(drawnNames(), ElementsAre("Ann", "Bob"));

    sampler.names.remove(sampler.names[0]);
    sampler.names[0].name = "Bobby";
    sampler.title.hide();
    runFrames(2); // the QML item of a removed name is deleted a frame later
    EXPECT_THAT(drawnNames(), ElementsAre("Bobby"));
    EXPECT_FALSE(findItem("title")->isVisible());

    sampler.destroy();
    runFrames(3);
    EXPECT_EQ(findItem("title"), nullptr);
}

// QML gets the name of an enum value, and can compare the order of the values: `Off`, `Low`, `High`. The QML
// item "lamp" shows the name, and is visible from `Low` on.
TEST_F(WindowTest, StateIsANameWithAnOrder) {
    using enum Sampler::Lamp;
    for (auto [lamp, name, isLit] :
         {std::tuple(Off, "Off", false), {High, "High", true}, {Off, "Off", false}, {Low, "Low", true}}) {
        sampler.lamp = lamp;
        runFrames(1);
        EXPECT_EQ(findItem("lamp")->property("text").toString(), name);
        EXPECT_EQ(findItem("lamp")->isVisible(), isLit) << name;
    }
}

// Chinese, Japanese and Korean share this character, but each language draws it differently.
TEST_F(WindowTest, FontMatchesTheLanguage) {
    QQmlComponent component(window.engine());
    component.setData("import QtQuick; import 'qrc:/ui'; Text { font.family: Theme.font }", {});
    std::unique_ptr<QObject> text(component.create());
    ASSERT_TRUE(text) << component.errorString().toStdString();
    for (auto [language, font] : {std::pair{"ja", "Noto Sans CJK JP"},
                                  {"zh", "Noto Sans CJK SC"},
                                  {"ko", "Noto Sans CJK KR"},
                                  {"ja", "Noto Sans CJK JP"}}) {
        game.singleton<Texts>().setLanguage(language);
        runFrames(1);
        QTextLayout layout("直", text->property("font").value<QFont>());
        layout.beginLayout();
        layout.createLine();
        layout.endLayout();
        EXPECT_EQ(layout.glyphRuns().at(0).rawFont().familyName(), font);
    }
}

// The game handles all input during its next frame.
TEST_F(WindowTest, ClickPressesAButtonInTheNextFrame) {
    int clicks = 0;
    sampler.go.onClick = [&] { ++clicks; };
    window.resize(200, 400);
    window.show();
    runFrames(1);
    const QPoint onTheButton(50, 120);
    QTest::mouseClick(&window, Qt::LeftButton, {}, onTheButton);
    EXPECT_EQ(clicks, 0);
    runFrames(1);
    EXPECT_EQ(clicks, 1);
}

// QML animations follow the game's clock. Otherwise, screenshots would depend on the speed of the computer.
// The red item "runner" moves by 100 pixels a second.
TEST_F(WindowTest, AnimationsRunByGameTime) {
    QTemporaryDir folder;
    window.resize(200, 400);
    runFrames(1);
    double before = findItem("runner")->x();
    QTest::qWait(50); // real time passes, but not the game's time
    EXPECT_EQ(findItem("runner")->x(), before);
    runFrames(5); // half a second
    EXPECT_NEAR(findItem("runner")->x() - before, 50, 1);

    ASSERT_TRUE(window.save(folder.filePath("a.png")));
    QImage screenshot(folder.filePath("a.png"));
    EXPECT_EQ(screenshot.size(), QSize(200, 400));
    EXPECT_EQ(screenshot.pixelColor(int(findItem("runner")->x()) + 20, 20), QColor("red"));
}

// A pause in a QML animation must follow the game's time, even if no other animation runs. The item "sleeper"
// rests for 60 seconds, and then moves by 100 pixels in a second.
TEST_F(WindowTest, PausesRunByGameTimeToo) {
    struct Pausing : Screen {
        Pausing() : Screen("Pausing", Layer::Scene) {}
    };
    runFrames(15); // until all other animations are over
    game.make<Pausing>();
    runFrames(1);   // the animation begins
    runFrames(605); // 60.5 seconds
    EXPECT_NEAR(findItem("sleeper")->x(), 50, 1);
}

// QML finds controls and enum values by their names, which the compiler can't check.
TEST_F(WindowTest, ReportsMissingControlsAndStates) {
    runFrames(1);
    auto* screen = NodeObject::objectFor(sampler, window.stage()); // gives QML access to the screen
    EXPECT_EQ(screen->control("nothing"), nullptr);
    EXPECT_FALSE(screen->isPast("lamp", "High", "Highest")) << "`Lamp` has no value `Highest`";
    EXPECT_THAT(window.stage().missingNames,
                ElementsAre(QString("Sampler.nothing"), QString("Sampler.lamp as Highest")));
}

// Escape is the back key of a desktop. While a key is held down, the system sends more key presses, which are
// marked as repeated.
TEST_F(WindowTest, HeldBackKeyClosesOnlyOnePopup) {
    struct Popup : Screen {
        Popup() : Screen("Sampler", Layer::Popup) {}
        bool back() override { return destroy(), true; }
    };
    Ref<Popup> lower = &game.make<Popup>(), upper = &game.make<Popup>();
    for (bool isRepeated : {false, true, true}) {
        QKeyEvent press(QEvent::KeyPress, Qt::Key_Escape, {}, {}, isRepeated);
        QCoreApplication::sendEvent(&window, &press);
        runFrames(1);
    }
    EXPECT_FALSE(upper);
    EXPECT_TRUE(lower) << "repeated key presses don't count";
}

// Taking a screenshot draws the window, which runs a frame of the game. So a request made during a frame must
// wait until that frame is over.
TEST_F(WindowTest, ScreenshotIsTakenBetweenTheGamesFrames) {
    QTemporaryDir folder;
    auto file = folder.filePath("screen.png").toStdString();
    auto& machine = game.make<Machine>(window);
    int nestedFrames = 0;
    bool isInFrame = false;
    auto runFrame = [&] {
        if (isInFrame) return void(++nestedFrames);
        isInFrame = true;
        game.tick(0.1, 0);
        isInFrame = false;
    };
    QObject::connect(&window, &QQuickWindow::afterAnimating, runFrame); // emitted before the window is drawn

    std::optional<bool> isSaved;
    // The game runs this function during its next frame.
    game.post([&] { machine.capture(file, {&machine, [&](bool done) { isSaved = done; }}); });
    runFrame();
    waitFor([&] {
        runFrame();
        return isSaved.has_value();
    });
    EXPECT_EQ(isSaved, true);
    EXPECT_EQ(nestedFrames, 0);
    EXPECT_FALSE(QImage(QString::fromStdString(file)).isNull());
}

// The game opens a mail draft with the text and the picture. The subject contains a line break, which must
// not add a header line to the mail.
TEST_F(WindowTest, SharedTextIncludesItsPicture) {
    QTemporaryDir folder;
    auto picture = folder.filePath("screen.png");
    ASSERT_TRUE(window.save(picture));
    // Acts as the desktop's mail program: Qt passes the URL of the mail's draft to `loadUrl`.
    QQmlComponent mailProgram(window.engine());
    QDesktopServices::setUrlHandler("file", &mailProgram, "loadUrl");
    game.make<Machine>(window).share(
        {.subject = "Won\r\nBcc: x", .text = "Come and play", .file = picture.toStdString()});
    QDesktopServices::unsetUrlHandler("file");

    QFile draft(mailProgram.url().toLocalFile()), pictureFile(picture);
    ASSERT_TRUE(draft.open(QFile::ReadOnly) && pictureFile.open(QFile::ReadOnly));
    auto mail = draft.readAll();
    EXPECT_FALSE(mail.contains("Bcc"));
    mail.replace("\r\n", ""); // the encoded contents are split into lines
    EXPECT_TRUE(mail.contains(QByteArray("Come and play").toBase64()));
    EXPECT_TRUE(mail.contains(pictureFile.readAll().toBase64()));
}

// The test's computer has no mail program, so the text must be copied to the clipboard.
TEST_F(WindowTest, SharedTextIsCopiedIfNoProgramTakesIt) {
    game.make<Machine>(window).share({.subject = "Invite", .text = "Come and play"});
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "Come and play");
}

} // namespace
