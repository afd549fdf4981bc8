#pragma once

#include <QElapsedTimer>
#include <QObject>

#include <vector>

class App;
class QQuickWindow;

/// Measures how long the game takes to start and to draw a frame. After the given number of frames, it prints
/// the results as a line of JSON and ends the program. The time of a frame is counted from Qt's request for
/// it until it is on the screen, so it includes the game's logic.
class Measure : public QObject {
public:
    /// With `swipes`, a simulated finger swipes left and right across the window during the measurement. With
    /// `upwards`, the finger moves up again and again instead, and so scrolls down a page.
    Measure(App& app, QQuickWindow& window, int pictures, bool swipes, bool upwards);

private:
    bool eventFilter(QObject*, QEvent* event) override;
    void drawn();
    void moveFinger();
    void report();

    App& app;
    QQuickWindow& window;
    const size_t pictures;
    const bool swipes, upwards;
    double firstPicture = 0, usable = 0; ///< seconds since the start of the process
    double calmFrom = 0; ///< the game's real time at which the scene's opening animation is over
    int fingerSteps = 0;
    QElapsedTimer sinceAsked;
    std::vector<double> costs; ///< time for each measured frame, in milliseconds
};
