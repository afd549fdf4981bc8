#pragma once

#include "app/Stage.h"

#include <QAnimationDriver>
#include <QQmlEngine>
#include <QQuickView>

#include <memory>

/// Makes QML's animations follow the game's clock. So the window always shows the game's current state, even
/// when a test runs the game frame by frame. Qt accepts only one such clock for the whole program, and only
/// before the first window opens.
class AnimationClock : public QAnimationDriver {
public:
    static AnimationClock& instance() {
        // Never deleted, because Qt uses the clock until the program ends.
        static auto* clock = new AnimationClock;
        return *clock;
    }
    void moveTo(double seconds) {
        now = qint64(seconds * 1000);
        if (isRunning()) advanceAnimation();
    }
    qint64 elapsed() const override { return now - startedAt; }
    void advance() override {}

private:
    AnimationClock() {
        // Disable Qt's render thread. It would use another clock, and take longer for each frame.
        qputenv("QSG_RENDER_LOOP", "basic");
        install();
    }
    /// Qt calls this when an animation begins and no other one is running. `elapsed` then starts at 0 again.
    void start() override {
        startedAt = now;
        QAnimationDriver::start();
    }
    qint64 now = 0, startedAt = 0;
};

/// A window that draws the open screens of a game.
class GameWindow : public QQuickView {
    Q_OBJECT
public:
    /// Pass the final `size` if it is known, so that images needn't be decoded again for another size.
    /// Windows that never exist at the same time can use one `shared` QML engine.
    explicit GameWindow(App& app, QSize size = {}, QQmlEngine* shared = nullptr);
    ~GameWindow() override;

    /// Draws the current state of the game. Call this after each frame of the game.
    void refresh();
    /// Saves a screenshot as a PNG file. Works even if there is no display.
    bool save(const QString& file);

    Stage& stage() { return shownStage; }

private:
    bool event(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

    Stage shownStage;
};
