#pragma once

#include "load/Waits.h"

#include <QThread>
#include <QUrl>

#include <string>

/// Simulates voice calls in which both players talk all the time. The calls run on a thread of their own, so
/// that they don't delay other measurements.
class Talks : public QThread {
public:
    struct Seat {
        QUrl url; ///< address of the server where the match is
        std::string ticket;
    };
    /// Seats 0 and 1 are the players of the first call, seats 2 and 3 those of the second, and so on.
    explicit Talks(std::vector<Seat> seats);
    ~Talks() override;

    /// Ends the calls. Returns how long each sound frame took to the other player. Lost frames count as
    /// infinitely long.
    Waits end();

private:
    void run() override;

    const std::vector<Seat> seats;
    Waits deliveries;
};
