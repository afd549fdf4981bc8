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
        openOnlineTable(/*ownSeat=*/0, /*fourSeats=*/false);
        game.tick(0.02, 0);
        chat = &game.make<ChatManager>();
        window = std::make_unique<GameWindow>(game);
        window->resize(540, 960);
        window->show();
        runFrames(5);
    }
    /// Runs the game for `count` frames of 0.02 seconds, and lets Qt process the input.
    void runFrames(int count) {
        for (int i = 0; i < count; ++i) {
            game.tick(0.02, 0);
            window->refresh();
            QCoreApplication::processEvents();
        }
    }
    /// Shows the panel for voice calls in this phase of a call.
    void showCall(CallAppUi::Phase phase) {
        for (auto* screen : game.screens())
            if (auto* panel = dynamic_cast<CallAppUi*>(screen)) {
                panel->show();
                panel->setPhase(phase);
            }
        runFrames(5);
    }
    /// Shows a message of the player at this device in a speech bubble. `term` is the key of its text.
    static void showMessage(const char* term) {
        dynamic_cast<GameUI&>(*find<MatchHud>()).player1UI.bubble.showChat(term);
    }

    // --- The QML items of the match. Each is found by one of its properties.

    QQuickItem& chatPage() { return itemWith("keyboard"); }
    QQuickItem& boardItem() { return itemWith("sliderHeight"); }
    QQuickItem& callPanel() { return itemWith("offset"); }
    QQuickItem& playerPanels() { return itemWith("panelWidth"); }
    QQuickItem& speechBubble() { return itemWith("tipX"); }
    QQuickItem& chatInput() { return itemWith("preeditText"); }
    QQuickItem& itemWith(const char* property) {
        auto find = [&](auto& self, QQuickItem* in) -> QQuickItem* {
            if (in->property(property).isValid()) return in;
            for (auto* child : in->childItems())
                if (auto* found = self(self, child)) return found;
            return nullptr;
        };
        auto* found = find(find, window->contentItem());
        if (!found) throw std::runtime_error(std::string("no item has the property ") + property);
        return *found;
    }
};

// The chat and the phone's keyboard cover the lower part of the screen. So the board moves up, and becomes
// smaller.
TEST_F(TalkPlaceTest, BoardStaysVisibleAboveChatAndKeyboard) {
    auto &page = chatPage(), &board = boardItem();
    for (QSize size : {QSize(540, 960), QSize(768, 1024)}) {
        SCOPED_TRACE(size.height());
        chat->hide();
        window->resize(size);
        runFrames(15);
        double fullWidth = board.width();
        chat->show();
        for (int keyboardHeight : {0, 760}) {
            page.setProperty("keyboard", keyboardHeight); // simulates the phone's keyboard
            runFrames(15);
            double chatTop = page.property("topEdge").toDouble();
            EXPECT_LE(board.y() + board.height(), chatTop);
            EXPECT_GE(board.width(), 0.4 * fullWidth) << "the player must still recognise the tokens";
        }
    }
}

// The panel for voice calls must not cover the panels with the players' names.
TEST_F(TalkPlaceTest, TheCallStaysBelowThePlayers) {
    showCall(CallAppUi::Phase::Ringing);
    auto &page = chatPage(), &call = callPanel(), &players = playerPanels();
    for (QSize size : {QSize(360, 780), QSize(320, 568), QSize(768, 1024)}) {
        window->resize(size);
        for (int keyboardHeight : {0, 900}) {
            SCOPED_TRACE(std::to_string(size.width()) + ", keyboard " + std::to_string(keyboardHeight));
            page.setProperty("keyboard", keyboardHeight); // simulates the phone's keyboard
            runFrames(15);
            ASSERT_TRUE(call.isVisible());
            double callTop = call.mapToItem(&players, QPointF()).y();
            EXPECT_GE(callTop, players.height());
        }
    }
}

// A long message appears in a speech bubble that overlaps the panel for voice calls.
TEST_F(TalkPlaceTest, AMessageIsDrawnOverTheCall) {
    chat->hide();
    showCall(CallAppUi::Phase::Talking);
    showMessage("Not_enough_coins_FirebaseHelper");
    runFrames(30);
    auto inWindow = [](QQuickItem& item) { return item.mapRectToScene(item.boundingRect()); };
    auto message = inWindow(speechBubble()), call = inWindow(callPanel());
    ASSERT_GT(message.right(), call.left() + 10) << "the two must overlap for this test";

    auto overlap = QPointF(message.right() - 4, call.center().y()).toPoint();
    EXPECT_GT(window->grabWindow().pixelColor(overlap).lightness(), 200)
        << "the message is white, and the panel of the call is dark";
}

// The older chat has a row of quick messages between two arrow buttons.
TEST_F(TalkPlaceTest, OldChatScrollsWhileAnArrowIsHeld) {
    chat->destroy();
    chat = &game.make<ChatManager>(/*isOldDesign=*/true);
    runFrames(15);
    auto& row = *itemWith("quickMessages").property("quickMessages").value<QQuickItem*>();
    auto position = [&] { return row.property("scrollPosition").toDouble(); };
    const double range = row.property("scrollRange").toDouble();
    auto &back = *row.parentItem()->childItems().front(), &forward = *row.parentItem()->childItems().back();
    for (auto [arrow, end] : {std::pair{&forward, range}, {&back, 0.}}) {
        double before = position();
        auto onTheArrow = arrow->mapToScene(arrow->boundingRect().center()).toPoint();
        QTest::mousePress(window.get(), Qt::LeftButton, {}, onTheArrow);
        runFrames(20);
        EXPECT_GT(std::abs(position() - before), 0.1 * range) << "each frame scrolls by a hundredth";
        runFrames(200);
        QTest::mouseRelease(window.get(), Qt::LeftButton, {}, onTheArrow);
        EXPECT_NEAR(position(), end, 1);
    }
}

TEST_F(TalkPlaceTest, ASpeechBubbleIsDrawnWhileItGrows) {
    showMessage("HOME");
    auto& bubble = speechBubble();
    for (int frame = 0; frame < 25; ++frame) { // the bubble grows for 20 frames
        runFrames(1);
        ASSERT_GE(bubble.scale(), 0) << "Qt's renderer crashes if the scale is negative";
        window->grabWindow();
    }
    EXPECT_EQ(bubble.scale(), 1);
}

// A phone's keyboard first shows a word as a suggestion, and commits it when the player types a blank, for
// example. A word that isn't committed yet must not be lost.
TEST_F(TalkPlaceTest, UnfinishedWordIsKeptWhenTheChatCloses) {
    auto& input = chatInput();
    input.forceActiveFocus();
    QInputMethodEvent committed, unfinished("played", {});
    committed.setCommitString("well ");
    for (auto* event : {&committed, &unfinished}) QCoreApplication::sendEvent(&input, event);
    runFrames(2);
    chat->hide();
    runFrames(5);
    EXPECT_FALSE(input.hasActiveFocus()) << "the keyboard closes";
    chat->show();
    runFrames(5);
    EXPECT_EQ(chat->userMsg.text.get(), "well played");
}

} // namespace
