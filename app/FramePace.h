#pragma once

#include <QElapsedTimer>
#include <QTimer>
#include <QWindow>

/// Lets a window draw no more pictures a second than the player has chosen: 60, or 30 to spare the battery.
/// It needs its game to be entered.
class FramePace : public QObject {
public:
    explicit FramePace(QWindow& window);

private:
    bool eventFilter(QObject*, QEvent* event) override;

    QElapsedTimer clock;
    QTimer rest;
    double due = 0; ///< milliseconds on `clock`
};
