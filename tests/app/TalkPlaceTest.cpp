#include "Game.h"
#include "app/GameWindow.h"
#include "drive/PairedCalls.h"
#include "online/hud/OnlineTable.h"
#include "online/talk/ChatManager.h"
#include "shared/prefs/VoicePrefs.h"
#include "social/voice/CallAppUi.h"

#include <QCoreApplication>
#include <QInputMethodEvent>
#include <QQuickItem>
#include <QtTest/QTest>

#include <gtest/gtest.h>

namespace {

/// An online match with its chat open.
struct TalkPlaceTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    std::unique_ptr<GameWindow> window;
    ChatManager* chat = nullptr;

    TalkPlaceTest() {
        installGame(game);
        game.make<PairedCalls>(std::make_shared<PairedCalls::CallMap>());
        VoicePrefs::IsVoiceActive = true;
        openOnlineTable(0, false);
        game.tick(0.02, 0);
        chat = &game.make<ChatManager>();
        window = std::make_unique<GameWindow>(game);
        window->resize(540, 960);
        window->show();
        frames(5);
    }
    void frames(int count) {
        for (int i = 0; i < count; ++i) {
            game.tick(0.02, 0);
            window->refresh();
            QCoreApplication::processEvents();
        }
    }
    void call(CallAppUi::Phase phase) {
        for (auto* screen : game.screens())
            if (auto* panel = dynamic_cast<CallAppUi*>(screen)) {
                panel->show();
                panel->setPhase(phase);
            }
        frames(5);
    }
    /// Returns the first item that has this property.
    QQuickItem& with(const char* property) {
        auto find = [&](auto& self, QQuickItem* in) -> QQuickItem* {
            if (in->property(property).isValid()) return in;
            for (auto* child : in->childItems())
                if (auto* found = self(self, child)) return found;
            return nullptr;
        };
        auto* found = find(find, window->contentItem());
        if (!found) throw std::runtime_error(std::string("nothing has a ") + property);
        return *found;
    }
};

TEST_F(TalkPlaceTest, BoardStaysVisibleAboveChatAndKeyboard) {
    auto &talk = with("keyboard"), &board = with("sliderHeight"), &frame = with("topEdge");
    for (QSize size : {QSize(540, 960), QSize(768, 1024)}) {
        SCOPED_TRACE(size.height());
        chat->hide();
        window->resize(size);
        frames(15);
        double whole = board.width();
        chat->show();
        for (int keyboard : {0, 760}) {
            talk.setProperty("keyboard", keyboard);
            frames(15);
            EXPECT_LE(board.y() + board.height(), frame.property("topEdge").toDouble());
            EXPECT_GE(board.width(), 0.4 * whole);
        }
    }
}

TEST_F(TalkPlaceTest, TheCallStaysBelowThePlayers) {
    call(CallAppUi::Phase::Ringing);
    auto &talk = with("keyboard"), &panel = with("offset"), &players = with("panelWidth");
    for (QSize size : {QSize(360, 780), QSize(320, 568), QSize(768, 1024)}) {
        window->resize(size);
        for (int keyboard : {0, 900}) {
            SCOPED_TRACE(std::to_string(size.width()) + ", keyboard " + std::to_string(keyboard));
            talk.setProperty("keyboard", keyboard);
            frames(15);
            ASSERT_TRUE(panel.isVisible());
            EXPECT_GE(panel.mapToItem(&players, QPointF()).y(), players.height());
        }
    }
}

TEST_F(TalkPlaceTest, AMessageIsDrawnOverTheCall) {
    chat->hide();
    call(CallAppUi::Phase::Talking);
    dynamic_cast<GameUI&>(*find<MatchHud>()).player1UI.bubble.showChat("Not_enough_coins_FirebaseHelper");
    frames(30);
    auto inScene = [&](auto* name) {
        auto& item = with(name);
        return item.mapRectToScene(item.boundingRect());
    };
    auto message = inScene("tipX"), panel = inScene("offset");
    ASSERT_GT(message.right(), panel.left() + 10);
    auto picture = window->grabWindow();
    auto place = QPointF(message.right() - 4, panel.center().y()).toPoint();
    EXPECT_GT(picture.pixelColor(place).lightness(), 200);
}

TEST_F(TalkPlaceTest, OldChatScrollsWhileAnArrowIsHeld) {
    chat->destroy();
    chat = &game.make<ChatManager>(true);
    frames(15);
    auto& row = *with("quickMessages").property("quickMessages").value<QQuickItem*>();
    double way = row.property("scrollRange").toDouble(), before = 0;
    auto &back = *row.parentItem()->childItems().front(), &forward = *row.parentItem()->childItems().back();
    for (auto [arrow, end] : {std::pair{&forward, way}, {&back, 0.}}) {
        auto place = arrow->mapToScene(arrow->boundingRect().center()).toPoint();
        QTest::mousePress(window.get(), Qt::LeftButton, {}, place);
        frames(20);
        double now = row.property("scrollPosition").toDouble();
        EXPECT_GT(std::abs(now - before), 0.1 * way);
        frames(200);
        QTest::mouseRelease(window.get(), Qt::LeftButton, {}, place);
        before = row.property("scrollPosition").toDouble();
        EXPECT_NEAR(before, end, 1);
    }
}

TEST_F(TalkPlaceTest, ASpeechBubbleIsDrawnWhileItGrows) {
    auto& bubble = with("tipX");
    dynamic_cast<GameUI&>(*find<MatchHud>()).player1UI.bubble.showChat("HOME");
    for (int i = 0; i < 25; ++i) {
        frames(1);
        ASSERT_GE(bubble.scale(), 0) << "Qt's renderer crashes if the scale is negative";
        window->grabWindow();
    }
    EXPECT_EQ(bubble.scale(), 1);
}

// Typed text must not be lost if the phone's keyboard hasn't committed it yet.
TEST_F(TalkPlaceTest, UnfinishedWordIsKeptWhenTheChatCloses) {
    auto& line = with("preeditText");
    line.forceActiveFocus();
    QInputMethodEvent sure, unsure("played", {});
    sure.setCommitString("well ");
    for (auto* event : {&sure, &unsure}) QCoreApplication::sendEvent(&line, event);
    frames(2);
    chat->hide();
    frames(5);
    EXPECT_FALSE(line.hasActiveFocus()) << "the keyboard closes";
    chat->show();
    frames(5);
    EXPECT_EQ(chat->userMsg.text.get(), "well played");
}

} // namespace
