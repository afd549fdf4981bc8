#pragma once

#include <QCoreApplication>
#include <QThread>

/// Processes Qt events until `done` returns true, however slow the computer is. If that never happens, the
/// time limit of the whole test program ends the test.
template <class Done> void waitFor(Done done) {
    while (!done()) {
        QCoreApplication::processEvents();
        QThread::msleep(1);
    }
}
