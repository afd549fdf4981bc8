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
    explicit Name(std::string who) { name = who; }
    Text name{*this, "name"};
};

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

    void frames(int count) {
        for (int i = 0; i < count; ++i) {
            game.tick(0.1, 0);
            window.refresh();
            QCoreApplication::processEvents();
        }
    }
    std::vector<QQuickItem*> items(const QString& name, QQuickItem* in = nullptr) {
        if (!in) in = window.rootObject();
        std::vector<QQuickItem*> found;
        if (in->objectName() == name) found.push_back(in);
        for (auto* child : in->childItems())
            for (auto* item : items(name, child)) found.push_back(item);
        return found;
    }
    QQuickItem* item(const QString& name) {
        auto all = items(name);
        return all.empty() ? nullptr : all[0];
    }
};

TEST_F(WindowTest, FollowsTheGame) {
    sampler.title = "Hello";
    sampler.names.add("Ann");
    sampler.names.add("Bob");
    frames(1);
    EXPECT_EQ(item("title")->property("text").toString(), "Hello");

    auto rows = [&] {
        std::vector<std::string> all;
        for (auto* row : items("row")) all.push_back(row->property("text").toString().toStdString());
        return all;
    };
    EXPECT_THAT(rows(), ElementsAre("Ann", "Bob"));
    sampler.names.remove(sampler.names[0]);
    sampler.names[0].name = "Bobby";
    sampler.title.hide();
    frames(2);
    EXPECT_THAT(rows(), ElementsAre("Bobby"));
    EXPECT_FALSE(item("title")->isVisible());

    sampler.destroy();
    frames(3);
    EXPECT_EQ(item("title"), nullptr);
}

TEST_F(WindowTest, StateIsANameWithAnOrder) {
    for (auto [lamp, name, isLit] :
         {std::tuple(Sampler::Lamp::Off, "Off", false), std::tuple(Sampler::Lamp::High, "High", true),
          std::tuple(Sampler::Lamp::Off, "Off", false), std::tuple(Sampler::Lamp::Low, "Low", true)}) {
        sampler.lamp = lamp;
        frames(1);
        EXPECT_EQ(item("lamp")->property("text").toString(), name);
        EXPECT_EQ(item("lamp")->isVisible(), isLit) << name;
    }
}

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
        frames(1);
        QTextLayout layout("直", text->property("font").value<QFont>());
        layout.beginLayout();
        layout.createLine();
        layout.endLayout();
        EXPECT_EQ(layout.glyphRuns().at(0).rawFont().familyName(), font);
    }
}

TEST_F(WindowTest, AFingerPressesAButton) {
    int clicks = 0;
    sampler.go.onClick = [&] { ++clicks; };
    window.resize(200, 400);
    window.show();
    frames(1);
    QTest::mouseClick(&window, Qt::LeftButton, {}, {50, 120});
    EXPECT_EQ(clicks, 0) << "input waits for the frame";
    frames(1);
    EXPECT_EQ(clicks, 1);
}

TEST_F(WindowTest, AnimationsRunByGameTime) {
    QTemporaryDir folder;
    window.resize(200, 400);
    frames(1);
    double before = item("runner")->x();
    QTest::qWait(50);
    EXPECT_EQ(item("runner")->x(), before);
    frames(5);
    EXPECT_NEAR(item("runner")->x() - before, 50, 1);
    ASSERT_TRUE(window.save(folder.filePath("a.png")));
    QImage picture(folder.filePath("a.png"));
    EXPECT_EQ(picture.size(), QSize(200, 400));
    EXPECT_EQ(picture.pixelColor(int(item("runner")->x()) + 20, 20), QColor("red"));
}

// A pause in a QML animation must follow the game's time, even if no other animation runs.
TEST_F(WindowTest, PausesRunByGameTimeToo) {
    struct Pausing : Screen {
        Pausing() : Screen("Pausing", Layer::Scene) {}
    };
    frames(15); // until all other animations are over
    game.make<Pausing>();
    frames(1);
    frames(605);
    EXPECT_NEAR(item("sleeper")->x(), 50, 1);
}

TEST_F(WindowTest, ReportsMissingControlsAndStates) {
    frames(1);
    EXPECT_EQ(NodeObject::objectFor(sampler, window.stage())->control("nothing"), nullptr);
    EXPECT_FALSE(NodeObject::objectFor(sampler, window.stage())->isPast("lamp", "High", "Highest"));
    EXPECT_THAT(window.stage().missingNames,
                ElementsAre(QString("Sampler.nothing"), QString("Sampler.lamp as Highest")));
}

TEST_F(WindowTest, HeldBackKeyClosesOnlyOnePopup) {
    struct Popup : Screen {
        Popup() : Screen("Sampler", Layer::Popup) {}
        bool back() override { return destroy(), true; }
    };
    Ref<Popup> lower = &game.make<Popup>(), upper = &game.make<Popup>();
    for (bool repeated : {false, true, true}) {
        QKeyEvent press(QEvent::KeyPress, Qt::Key_Escape, {}, {}, repeated);
        QCoreApplication::sendEvent(&window, &press);
        frames(1);
    }
    EXPECT_FALSE(upper);
    EXPECT_TRUE(lower);
}

/// Taking a screenshot starts a game frame. So a request made during a frame must wait until that frame is
/// over.
TEST_F(WindowTest, ScreenshotIsTakenBetweenTheGamesFrames) {
    QTemporaryDir folder;
    auto file = folder.filePath("screen.png").toStdString();
    auto& machine = game.make<Machine>(window);
    int steps = 0, nested = 0;
    std::optional<bool> taken;
    bool stepping = false;
    auto step = [&] {
        if (stepping) return void(++nested);
        stepping = true;
        game.tick(0.1, 0);
        stepping = false;
        ++steps;
    };
    QObject::connect(&window, &QQuickWindow::afterAnimating, step);
    game.post([&] { machine.capture(file, {&machine, [&](bool done) { taken = done; }}); });
    step();
    waitFor([&] {
        step();
        return taken.has_value();
    });
    EXPECT_EQ(taken, true);
    EXPECT_EQ(nested, 0);
    EXPECT_FALSE(QImage(QString::fromStdString(file)).isNull());
}

TEST_F(WindowTest, SharedTextIncludesItsPicture) {
    QTemporaryDir folder;
    auto picture = folder.filePath("screen.png");
    ASSERT_TRUE(window.save(picture));
    // Acts as the desktop's mail program: Qt passes the URL of the mail's draft to `loadUrl`.
    QQmlComponent desktop(window.engine());
    QDesktopServices::setUrlHandler("file", &desktop, "loadUrl");
    game.make<Machine>(window).share(
        {.subject = "Won\r\nBcc: x", .text = "Come and play", .file = picture.toStdString()});
    QDesktopServices::unsetUrlHandler("file");

    QFile draft(desktop.url().toLocalFile()), shown(picture);
    ASSERT_TRUE(draft.open(QFile::ReadOnly) && shown.open(QFile::ReadOnly));
    auto mail = draft.readAll();
    EXPECT_FALSE(mail.contains("Bcc"));
    mail.replace("\r\n", "");
    EXPECT_TRUE(mail.contains(QByteArray("Come and play").toBase64()));
    EXPECT_TRUE(mail.contains(shown.readAll().toBase64()));
}

// The test's computer has no mail program, so the text must be copied to the clipboard.
TEST_F(WindowTest, SharedTextIsCopiedIfNoProgramTakesIt) {
    game.make<Machine>(window).share({.subject = "Invite", .text = "Come and play"});
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "Come and play");
}

} // namespace
