#pragma once

#include <QElapsedTimer>
#include <QTimer>
#include <QWindow>

/// Limits a window's frame rate to the player's choice: 60 frames a second, or 30 to save battery. Needs a
/// current `App`, whose preferences contain this choice.
class FramePace : public QObject {
public:
    explicit FramePace(QWindow& window);

private:
    bool eventFilter(QObject*, QEvent* event) override;

    QElapsedTimer clock;
    QTimer delayTimer;
    double nextFrameAt = 0; ///< when the next frame may be drawn, in milliseconds on `clock`
};
