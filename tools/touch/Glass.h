#pragma once

#include <QCoreApplication>
#include <QTouchEvent>
#include <QtGui/qtestsupport_gui.h>

#include <set>

/// The glass of a phone over a window. Real fingers do what a mouse doesn't show: they are several, and
/// quick.
class Glass : QTest::QTouchEventSequence {
public:
    explicit Glass(QWindow& window) : QTouchEventSequence(&window, QTest::createTouchDevice(), false) {
        // Qt would keep what moves for the next picture by the machine's clock, which isn't the game's.
        qputenv("QML_NO_TOUCH_COMPRESSION", "1");
    }

    void down(QPoint at, int finger = 0) {
        rest(finger).press(finger, at);
        fingers.insert(finger);
        commit();
    }
    void move(QPoint at, int finger = 0) {
        rest(finger).move(finger, at);
        commit();
    }
    void up(QPoint at, int finger = 0) {
        rest(finger).release(finger, at);
        fingers.erase(finger);
        commit();
    }
    /// Lifts the fingers 0 and 1 in the same event.
    void upBoth(QPoint at, QPoint other) {
        release(0, at).release(1, other);
        fingers.clear();
        commit();
    }
    /// The system takes all fingers away from the window, as for a gesture of its own.
    void cancel() {
        QTouchEvent event(QEvent::TouchCancel, device);
        QCoreApplication::sendEvent(targetWindow, &event);
        fingers.clear();
    }

private:
    /// All others.
    QTouchEventSequence& rest(int finger) {
        for (int other : fingers)
            if (other != finger) stationary(other);
        return *this;
    }

    std::set<int> fingers;
};
