#pragma once

#include <cstddef>

/// The protocol of a voice call between the devices of two players, through the server. Each device has a
/// separate connection for the call. To join, it needs a ticket from the server's function "callTicket". All
/// frames begin with a letter:
///
///     from the server                          from the device
///     T    asks for the ticket                 T ticket
///     W    the other player isn't connected
///     A    both players are connected          V number sound    passed on to the other player
///     E    the call is over                    B                 the player has hung up
///
/// If a connection closes without "B", the device may connect again with a new ticket. The other player waits
/// for this.
namespace CallProtocol {

/// If a connection's address ends with this path, the connection carries a voice call.
inline constexpr const char* Path = "/callapp";

enum Kind : char {
    Ticket = 'T',
    Voice = 'V',
    Bye = 'B',
    Waiting = 'W',
    Accepted = 'A',
    Ended = 'E',
};

/// Each voice frame has this many milliseconds of sound. The frame's number is in front of the sound, lowest
/// byte first.
inline constexpr int VoiceMs = 20;
inline constexpr size_t VoiceHead = 5, LargestVoice = 400;

/// The most bytes of sound that can wait to be sent to a player. Further sound is dropped, because late words
/// are useless.
inline constexpr size_t MostWaiting = 4000;

} // namespace CallProtocol
