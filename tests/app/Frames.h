#pragma once

#include "app/GameWindow.h"
#include "platform/App.h"

#include <QCoreApplication>
#include <QQuickItem>

/// Lays out the visible parts of an item. Qt does this only before it draws a window, and these tests don't
/// wait for that.
inline void layOut(QQuickItem& item) {
    if (!item.isVisible()) return;
    for (auto* inner : item.childItems()) layOut(*inner);
    item.ensurePolished();
}

/// Runs a game for `count` frames of 0.05 seconds, and lays out its window after each frame.
inline void runFrames(App& game, GameWindow& window, int count) {
    for (int i = 0; i < count; ++i) {
        game.tick(0.05, 0);
        window.refresh();
        QCoreApplication::processEvents();
        layOut(*window.contentItem());
    }
}
