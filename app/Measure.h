#pragma once

#include <QElapsedTimer>
#include <QObject>

#include <vector>

class App;
class QQuickWindow;

/// Measures how long the game takes to start, and to process and draw a frame. Then prints the results as a
/// line of JSON, and ends the program.
class Measure : public QObject {
public:
    /// `frameCount` is the number of frames to measure. If `swipes` is true, a simulated finger swipes
    /// meanwhile: up if `upwards` is true, otherwise left and right.
    Measure(App& app, QQuickWindow& window, int frameCount, bool swipes, bool upwards);

private:
    bool eventFilter(QObject*, QEvent* event) override;
    void onFrameDrawn();
    void moveFinger();
    void report();

    App& app;
    QQuickWindow& window;
    const size_t frameCount;
    const bool swipes, upwards;
    double firstFrameAt = 0, usableAt = 0; ///< seconds since the start of the process
    double measureFrom = 0; ///< the game's real time at which the scene's opening animation is over
    int fingerSteps = 0;
    QElapsedTimer frameTimer;
    std::vector<double> frameTimes; ///< time for each measured frame, in milliseconds
};
