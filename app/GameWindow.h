#pragma once

#include "app/Stage.h"

#include <QAnimationDriver>
#include <QQmlEngine>
#include <QQuickView>

#include <memory>

/// Runs QML's animations by the game's clock, so that a stepped game and its picture agree. Qt takes one for
/// the whole program, and before the first window.
class AnimationClock : public QAnimationDriver {
public:
    static AnimationClock& instance() {
        // Never deleted: Qt looks at it until the program's very end.
        static auto* clock = new AnimationClock;
        return *clock;
    }
    void moveTo(double seconds) {
        now = qint64(seconds * 1000);
        if (isRunning()) advanceAnimation();
    }
    qint64 elapsed() const override { return now - begun; }
    void advance() override {}

private:
    AnimationClock() {
        // Drawing on a thread of its own would bring another clock, and take longer for each picture.
        qputenv("QSG_RENDER_LOOP", "basic");
        install();
    }
    /// Qt stops it while nothing moves, and counts from its last start.
    void start() override {
        begun = now;
        QAnimationDriver::start();
    }
    qint64 now = 0, begun = 0;
};

/// The picture of a game: a window that shows its open screens.
class GameWindow : public QQuickView {
    Q_OBJECT
public:
    /// With its `size` known from the start, no picture is decoded for another one. `shared` is an engine
    /// that serves one window after the other; without it the window has its own.
    explicit GameWindow(App& app, QSize size = {}, QQmlEngine* shared = nullptr);
    ~GameWindow() override;

    /// Draws the game as it is now; call it after each of its frames.
    void refresh();
    /// Writes the present picture to a PNG file, also where there is no display.
    bool save(const QString& file);

    Stage& stage() { return scene; }

private:
    bool event(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

    Stage scene;
};
