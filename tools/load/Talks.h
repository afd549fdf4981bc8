#pragma once

#include "load/Waits.h"

#include <QThread>
#include <QUrl>

#include <string>

/// Calls in which both talk all the time. They have a thread of their own, so that nobody else is kept up.
class Talks : public QThread {
public:
    struct Seat {
        QUrl way; ///< to the server where the match lives
        std::string ticket;
    };
    /// Two for each call, one after the other.
    explicit Talks(std::vector<Seat> seats);
    ~Talks() override;

    /// Ends them, and tells how long each frame took to the other's. Frames that never came are among them.
    Waits end();

private:
    void run() override;

    const std::vector<Seat> seats;
    Waits ways;
};
