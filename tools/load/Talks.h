#pragma once

#include "load/Waits.h"

#include <QThread>
#include <QUrl>

#include <string>

/// Calls in which both talk all the time. They have a thread of their own, so that nobody else is kept up.
class Talks : public QThread {
public:
    /// Two tickets for each call, one after the other.
    Talks(QUrl server, std::vector<std::string> tickets);
    ~Talks() override;

    /// Ends them, and tells how long each frame took to the other's. Frames that never came are among them.
    Waits end();

private:
    void run() override;

    const QUrl server;
    const std::vector<std::string> tickets;
    Waits ways;
};
