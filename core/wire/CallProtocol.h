#pragma once

#include <cstddef>

/// What the two of a call and their server say to each other over a line of its own: frames that begin with a
/// letter.
///
///     server                             game
///     T                                  T ticket
///     W    alone, so far or again
///     A    both are there                V number sound     passed on
///     E    it is over                    B                  for good
///
/// A line that closes without "B" may come back with a new ticket, and the other waits for it.
namespace CallProtocol {

/// At the end of the address of a line that carries a call.
inline constexpr const char* Path = "/callapp";

enum Kind : char {
    Ticket = 'T',
    Voice = 'V',
    Bye = 'B',
    Waiting = 'W',
    Accepted = 'A',
    Ended = 'E',
};

/// Each frame of a voice is so many milliseconds of sound. Its number, the lowest byte first, comes before
/// it.
inline constexpr int VoiceMs = 20;
inline constexpr size_t VoiceHead = 5, LargestVoice = 400;

/// Bytes that may wait for a receiver. What is said beyond that is left out: late words are worth nothing.
inline constexpr size_t MostWaiting = 4000;

} // namespace CallProtocol
