#include "Game.h"
#include "app/GameWindow.h"
#include "app/ScreenRows.h"
#include "online/hud/OnlineTable.h"
#include "online/talk/ChatManager.h"

#include <QCoreApplication>
#include <QQuickItem>

#include <gtest/gtest.h>

namespace {

/// The first item below `in` that has a property of that name.
QQuickItem* with(QQuickItem* in, const char* property) {
    if (in->property(property).isValid()) return in;
    for (auto* child : in->childItems())
        if (auto* found = with(child, property)) return found;
    return nullptr;
}

TEST(TalkPlaceTest, TheBoardStaysInSightAboveTalkAndKeyboard) {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    installGame(game);
    openOnlineTable(0, false);
    game.tick(0.02, 0);
    auto& chat = game.make<ChatManager>();
    GameWindow window(game);
    window.show();
    auto frames = [&](int count) {
        for (int i = 0; i < count; ++i) {
            game.tick(0.02, 0);
            window.refresh();
            QCoreApplication::processEvents();
        }
    };
    for (QSize size : {QSize(540, 960), QSize(768, 1024)}) {
        SCOPED_TRACE(size.height());
        chat.hide();
        window.resize(size);
        frames(15);
        auto* talk = with(window.contentItem(), "keyboard");
        auto* board = with(window.contentItem(), "sliderHeight");
        auto* frame = with(window.contentItem(), "topEdge");
        ASSERT_TRUE(talk && board && frame);
        double whole = board->width();
        chat.show();
        for (int keyboard : {0, 760}) {
            talk->setProperty("keyboard", keyboard);
            frames(15);
            EXPECT_LE(board->y() + board->height(), frame->property("topEdge").toDouble());
            EXPECT_GE(board->width(), 0.4 * whole);
        }
    }
}

} // namespace
