#pragma once

#include <cstdint>
#include <string>

/// The clock that countdowns use, in Unix milliseconds: the server's, or the device's where none is known.
int64_t serverNow();

/// The day that it is there, by which the counts of a day are kept here: "dd/MM/yyyy".
std::string serverDay();

/// What a countdown shows: "01:29:59", with all its hours however many there are. A second that has begun
/// counts, so that "00:00:01" is the last one.
std::string timeLeftText(int64_t milliseconds);

/// Tells whoever counts down when to look again: once in each second of the server's clock.
class SecondHand {
public:
    bool hasMoved();

private:
    int64_t second = -1;
};
