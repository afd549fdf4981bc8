#pragma once

#include <QCoreApplication>
#include <QThread>

/// Lets Qt work until something is done, however slow the machine is. What is never done is ended by the time
/// limit of the whole test program.
template <class Done> void waitFor(Done done) {
    while (!done()) {
        QCoreApplication::processEvents();
        QThread::msleep(1);
    }
}
