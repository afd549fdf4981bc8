#pragma once

#include <QElapsedTimer>
#include <QObject>

#include <vector>

class App;
class QQuickWindow;

/// Ends the program after so many pictures, with a line of JSON: how long the start took, and what a picture
/// costs. That is all from the moment it is asked for until it is on the screen, the game's frame included.
class Measure : public QObject {
public:
    /// With `swipes` a finger goes to and fro over the middle of the window, and only those pictures count.
    /// With `upwards` it flings what scrolls on and on instead.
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
    double calmFrom = 0;                 ///< the game's real time, when the scene has come in
    int fingerSteps = 0;
    QElapsedTimer sinceAsked;
    std::vector<double> costs; ///< milliseconds
};
