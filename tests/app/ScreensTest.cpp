#include "Game.h"
#include "app/GameWindow.h"
#include "drive/Driver.h"
#include "match/aim/AimPrefs.h"
#include "match/board/Board.h"
#include "match/roles.h"
#include "match/teamup/TeamUpHandler.h"
#include "matchui/chooser/ChooserHome.h"
#include "matchui/chooser/ChooserInfo.h"
#include "matchui/chooser/ChooserPopup.h"
#include "matchui/hud/GameUI_Local.h"
#include "matchui/hud/GameUI_TeamUpOffline.h"
#include "matchui/livecall/OfflineToOnlineNotification.h"
#include "matchui/offer/TimerPopup.h"
#include "matchui/result/GameOver_TeamUp.h"
#include "matchui/result/WelcomePopup.h"
#include "matchui/tutorial/TutorialPopup.h"
#include "platform/App.h"
#include "platform/Scenes.h"
#include "shared/session/UserPrefs.h"
#include "shell/popups/CommonPopup.h"
#include "shell/popups/ExitPopup.h"
#include "shell/popups/OneBtnPopup.h"
#include "shell/popups/PopupManager.h"
#include "shell/toasts/ToastManager.h"
#include "shell/waiting/ProgressBar.h"

#include <QCoreApplication>
#include <QDirIterator>
#include <QQuickItem>

#include <gmock/gmock.h>

#include <map>

namespace {

void openLesson() {
    app().scenes().load("Tutorial");
    for (int i = 0; i < 25; ++i) app().tick(0.2, 0);
    Driver(app()).run("press ContinueBtn");
    for (int i = 0; i < 10; ++i) app().tick(0.2, 0);
}

void openTeamUp() {
    userPrefs().GameType = GameTypeEnum::TEAM_UP;
    app().scenes().load("Game_TeamUp");
    app().tick(0.1, 0);
}

/// How to open what each file of ui/ draws, with texts as long as they come and a row in each list. A file
/// that looks different from time to time has more rows, with a word after its name.
///
/// A new screen gets a row here. Opened like that it is laid out in all languages and shapes of window, and
/// everything that it lacks or cuts off is a failure. To look at it yourself, name a folder for pictures:
///
///     PICTURES=/tmp/pictures build/carrom-ui-tests --gtest_filter='*Screens*/ExitPopup'
const std::map<std::string, std::function<void()>> screens = {
    {"Board",
     [] { // the match that the others lie over
         for (auto* screen : app().screens())
             if (auto* board = dynamic_cast<Board*>(screen)) {
                 board->obstacles.add(board->world, 1, Vec2{1, 1});
                 board->fly(Tokens::Red, 0, 1, 100);
                 board->pockets[1].falling.add(board->coins[0], Vec2{1, 1});
                 board->callouts.show(Callout::OpponentSlayer, 0);
             }
     }},
    {"ChooseModePopUp",
     [] {
         auto& popup = app().make<ChooseModePopUp>();
         popup.ShowPopup(ChooseModePopUp::Usual);
         popup.panel1.togglesBtn.Tab_2.isOn = true;
         popup.later("choose", 0.5, [&] { popup.panel1.FreeStyleBtn.press(); });
     }},
    {"ChooserHome",
     [] {
         app().scenes().load("MainMenu_NewUI");
         for (int i = 0; i < 3; ++i) app().tick(0.3, 0);
         for (auto* screen : app().screens())
             if (auto* chooser = dynamic_cast<ChooseModePopUp*>(screen)) {
                 chooser->panel1.opponents.FriendBtn.press();
                 chooser->panel1.togglesBtn.Tab_2.press();
             }
     }},
    {"ChooserInfo", [] { app().make<ChooserInfo>(true).rightButton.onClick(); }},
    {"ChooserPopup", [] { app().make<ChooserPopup>(ChooserPopup::Computer); }},
    {"ChooserPopup/Teams", [] { app().make<ChooserPopup>(ChooserPopup::Teams); }},
    {"CommonPopup",
     [] {
         auto& popup = app().make<CommonPopup>();
         popup.setText("Maximiliana W.", 2500000);
         popup.ShowPopup();
     }},
    {"ExitApp", [] { app().scenes().load("ExitScene"); }},
    {"ExitPopup",
     [] {
         auto& popup = app().make<ExitPopup>();
         popup.setText(12500);
         popup.ShowPopup();
     }},
    {"GameOverUIManager",
     [] {
         find<MatchHud>()->gameOver();
         for (int i = 0; i < 8; ++i) app().tick(0.3, 0); // the board is seen for a while
     }},
    {"GameOverUIManager/OfTeams",
     [] {
         userPrefs().TeamUpType = TeamUpEnum::VSDUO;
         openTeamUp();
         find<TeamUpHandler>()->rules.winnningTeam = 0;
         find<MatchHud>()->gameOver();
         for (int i = 0; i < 20; ++i) app().tick(0.3, 0);
     }},
    {"GameOverUI",
     [] {
         auto& hud = dynamic_cast<GameUI_Local&>(*find<MatchHud>());
         hud.parent()->make<GameOverUI>(hud.gameManager);
     }},
    {"GameOver_TeamUp",
     [] {
         openTeamUp();
         auto& hud = dynamic_cast<GameUI_TeamUpOffline&>(*find<MatchHud>());
         userPrefs().PlayerStats().multiplayerStats = {
             .level = 28, .xp = 950, .totalCoins = 12345678, .totalGems = 99999};
         hud.parent()->make<GameOver_TeamUp>(hud.gameManager);
     }},
    {"GameUI",
     [] {
         Prefs::IsPowerUp_Active = true;
         Prefs::PowerUPOn = true;
         userPrefs().GameType = GameTypeEnum::COMPUTER;
         userPrefs().GameMode = GameModeEnum::FREESTYLE;
         app().scenes().load("Game_Local");
     }},
    {"GameUI_TeamUpOffline",
     [] {
         userPrefs().TeamUpType = TeamUpEnum::DUO;
         openTeamUp();
     }},
    {"GameUI_Tutorial", openLesson},
    {"GameUI_Tutorial/Shooting",
     [] {
         openLesson();
         Driver(app()).run("slide slider1 0.8");
     }},
    {"GreenToast", [] { find<Toasts>()->ShowGreenToast("check_your_internet_and_try_again", {}, 1000); }},
    {"OfflineToOnlineNotification",
     [] {
         OfflineToOnlinePojo data{.Time = 1000};
         app().scenes().root()->make<OfflineToOnlineNotification>(data);
     }},
    {"OneBtnPopup",
     [] {
         auto& popup = app().make<OneBtnPopup>();
         popup.SetMessages(4, true);
         popup.ShowPopup();
     }},
    {"PlainToast",
     [] {
         find<Toasts>()->ShowToast("You_get_only_X_Power_Aims_in_a_game_Use_it_wisely_PowerUp_S",
                                   {{"Striker_use", "3"}}, 1000);
     }},
    {"PopupUi",
     [] {
         auto& popup = app().make<PopupUi>();
         popup.SetMessages3("logout_title", "logout_confirmMessage_popUp", "upDateAvailableMessage",
                            "update");
         popup.slots.add(LocalTime{}, LocalTime{});
         popup.closeBtn.show();
         popup.ShowPopup();
     }},
    {"ProgressBar", [] { find<ProgressBar>()->Show(); }},
    {"TutorialPopup",
     [] {
         app().make<TutorialPopup>().setText("You_are_ready_to_play_a_live_match_with_a_real_player_now!",
                                             "Continue", "Congratulations");
     }},
    {"TimerPopup",
     [] {
         auto& popup = app().make<TimerPopup>();
         popup.later("look at it", 0.5, [&popup] { popup.stop("StartTimer"); });
     }},
    {"WelcomePopup",
     [] {
         app().make<WelcomePopup>().text.term("HI_X_Name", {{"X_Name", "Maximiliana W."}});
     }},
};

/// Every file directly in ui/ but the two that hold the others together.
std::vector<std::string> drawn() {
    std::vector<std::string> names;
    for (QDirIterator files("ui", {"*.qml"}, QDir::Files, QDirIterator::Subdirectories); files.hasNext();)
        if (auto file = files.nextFileInfo();
            !QStringList{"ui", "controls", "parts"}.contains(file.dir().dirName()))
            names.push_back(file.baseName().toStdString());
    return names;
}

/// Everything that the game and Qt had to say.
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

struct ScreensTest : testing::TestWithParam<std::string> {
    App game{{.assets = "assets", .log = [](auto line) { said.emplace_back(line); }}};
    App::Enter in{game};
    GameWindow window{game};

    ScreensTest() {
        said.clear();
        qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& line) {
            // The device's fonts write what the game's own can't.
            if (!line.contains("OpenType support missing")) said.push_back(line.toStdString());
        });
        installGame(game);
    }
    ~ScreensTest() override { qInstallMessageHandler(nullptr); }

    /// Some frames, until everything has moved to its place.
    void settle() {
        for (int i = 0; i < 5; ++i) {
            game.tick(0.3, 0);
            window.refresh();
            QCoreApplication::processEvents();
        }
    }
    static std::string file() { return GetParam().substr(0, GetParam().find('/')); }
    static bool isAbout(const QQuickItem& item, const Node& control) {
        auto* about = item.property("control").value<QObject*>();
        return about && about == static_cast<NodeObject*>(control.view);
    }
    /// What draws a control, or nothing.
    static QQuickItem* drawnBy(const Node& control, QQuickItem& in) {
        if (isAbout(in, control)) return &in;
        for (auto* inner : in.childItems())
            if (auto* found = drawnBy(control, *inner)) return found;
        return nullptr;
    }
    /// The topmost item that takes a finger there.
    static QQuickItem* touchedAt(QPointF place, QQuickItem& in) {
        if (!in.isVisible() || !in.isEnabled()) return nullptr;
        auto inner = in.childItems();
        std::stable_sort(inner.begin(), inner.end(), [](auto* a, auto* b) { return a->z() < b->z(); });
        for (auto item = inner.rbegin(); item != inner.rend(); ++item)
            if (auto* found = touchedAt(place, **item)) return found;
        return in.acceptedMouseButtons() && in.contains(in.mapFromScene(place)) ? &in : nullptr;
    }
    /// The lists of all screens by name, and whether there was anything in them to look at.
    inline static std::map<std::string, bool> hasRows;
    inline static size_t opened;
    static void TearDownTestSuite() {
        if (opened < screens.size()) return; // only some were asked for
        for (auto& [list, has] : hasRows) EXPECT_TRUE(has) << "put a row into " << list;
    }
    void lookForControls(const Node& in) {
        static const std::set<std::string> touchable{"Button", "Toggle", "Slider", "Input"};
        for (auto* node : in.nodes()) {
            if (node->kind() == std::string("List")) hasRows[node->name()] |= !node->nodes().empty();
            if (auto* text = dynamic_cast<const Text*>(node); text && !text->term().empty()) {
                EXPECT_TRUE(game.the<Texts>().translate(text->term()))
                    << text->path() << ": " << text->term();
            }
            if (touchable.contains(node->kind())) {
                auto* item = drawnBy(*node, *window.contentItem());
                EXPECT_TRUE(item) << "nothing draws " << node->path();
                if (item && static_cast<const Control*>(node)->canTouch()) {
                    auto* touched =
                        touchedAt(item->mapToScene(item->boundingRect().center()), *window.contentItem());
                    while (touched && !isAbout(*touched, *node)) touched = touched->parentItem();
                    EXPECT_TRUE(touched) << "something covers " << node->path();
                }
            }
            lookForControls(*node);
        }
    }
    /// The screen as a player sees it, for whoever asked for pictures.
    void draw(const std::string& language, bool inAllShapes) {
        auto* folder = std::getenv("PICTURES");
        if (!folder || !QDir().mkpath(folder)) return;
        std::vector<QSize> shapes{{1080, 1920}};
        if (inAllShapes) shapes.insert(shapes.end(), {{1080, 2400}, {768, 1024}, {720, 1280}});
        for (QSize size : shapes) {
            window.resize(size);
            settle();
            window.save(QString("%1/%2-%3-%4x%5.png")
                            .arg(folder, testName(GetParam()).c_str(), language.c_str())
                            .arg(size.width())
                            .arg(size.height()));
        }
    }
    void lookForCuts(const QQuickItem& item) {
        if (!item.isVisible()) return;
        if (item.inherits("QQuickText") && item.property("text").toString() != "") {
            auto text = item.property("text").toString().toStdString();
            EXPECT_FALSE(item.property("truncated").toBool()) << "cut: " << text;
            EXPECT_LE(item.property("contentWidth").toDouble(), item.width() + 1) << "too wide: " << text;
            EXPECT_LE(item.property("contentHeight").toDouble(), item.height() + 1) << "too high: " << text;
            EXPECT_EQ(item.property("textFormat").toInt(), Qt::PlainText) << "may be markup: " << text;
            int size = item.property("fontInfo").value<QJSValue>().property("pixelSize").toInt();
            EXPECT_GE(size, 24) << "too small to read: " << text;
            auto place = item.mapRectToScene({0, 0, item.width(), item.height()});
            QRectF sight(-1, -1, window.width() + 2, window.height() + 2);
            EXPECT_TRUE(sight.contains(place)) << "out of sight: " << text;
        }
        for (auto* inner : item.childItems()) lookForCuts(*inner);
    }
};

TEST(Screens, EachHasARowInTheTable) {
    for (auto& name : drawn()) EXPECT_TRUE(screens.contains(name)) << "ui/" << name << ".qml";
}

TEST_P(ScreensTest, IsWholeInEveryLanguageAndWindow) {
    userPrefs().GameType = GameTypeEnum::LOCAL;
    app().scenes().load("Game_Local"); // what most others lie over
    settle();
    screens.at(GetParam())();
    settle();
    auto open = game.screens();
    auto screen = std::find_if(open.begin(), open.end(), [](auto* s) { return s->name() == file(); });
    ASSERT_NE(screen, open.end());
    for (auto* language : game.the<Texts>().languages()) {
        game.the<Texts>().use(language->code);
        // Small windows of the shapes of phones and tablets: the layout is the same and drawn sooner. The
        // first has the least room; the others matter once for each direction of reading.
        std::vector<QSize> shapes{{270, 480}};
        bool inAll = language->code == "en" || language->code == "ar";
        if (inAll) shapes.insert(shapes.end(), {{270, 600}, {360, 480}});
        for (QSize size : shapes) {
            SCOPED_TRACE(language->code + " " + std::to_string(size.width()) + " x " +
                         std::to_string(size.height()));
            window.resize(size);
            window.show();
            settle();
            lookForCuts(*window.contentItem());
            lookForControls(**screen);
        }
        draw(language->code, inAll);
    }
    app().scenes().load("ExitScene"); // it also has to go quietly
    settle();
    ++opened;
    EXPECT_THAT(said, testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(All, ScreensTest, testing::ValuesIn(rows()),
                         [](auto& info) { return testName(info.param); });

} // namespace
