#pragma once

#include <QCoreApplication>
#include <QTouchEvent>
#include <QtGui/qtestsupport_gui.h>

#include <set>

/// Simulates touches on a window, as on the screen of a phone. Touches find faults that a mouse doesn't find,
/// because there can be several fingers, and they are fast.
class Glass : QTest::QTouchEventSequence {
public:
    explicit Glass(QWindow& window) : QTouchEventSequence(&window, QTest::createTouchDevice(), false) {
        // Deliver each touch movement immediately. By default, Qt waits for the next frame.
        qputenv("QML_NO_TOUCH_COMPRESSION", "1");
    }

    void down(QPoint at, int finger = 0) {
        holdOthers(finger).press(finger, at);
        fingers.insert(finger);
        commit();
    }
    void move(QPoint at, int finger = 0) {
        holdOthers(finger).move(finger, at);
        commit();
    }
    void up(QPoint at, int finger = 0) {
        holdOthers(finger).release(finger, at);
        fingers.erase(finger);
        commit();
    }
    /// Lifts the fingers 0 and 1 in the same event.
    void upBoth(QPoint at, QPoint other) {
        release(0, at).release(1, other);
        fingers.clear();
        commit();
    }
    /// Cancels all touches, as the system does when it recognises a gesture of its own.
    void cancel() {
        QTouchEvent event(QEvent::TouchCancel, device);
        QCoreApplication::sendEvent(targetWindow, &event);
        fingers.clear();
    }

private:
    /// Marks all other fingers as not moving. Each touch event has to list all fingers on the glass.
    QTouchEventSequence& holdOthers(int finger) {
        for (int other : fingers)
            if (other != finger) stationary(other);
        return *this;
    }

    std::set<int> fingers;
};
