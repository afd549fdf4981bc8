#pragma once

/// Defines whether a player can use voice chat in a match. The games of a match send each other these
/// numbers.
namespace VoiceController {

enum Status {
    NoVoice = 0,
    NotReady = 3, ///< the player has switched voice chat off, or hasn't allowed the microphone yet
    Ready = 4,
};
/// Returns the voice status of the player on this device. It is `NoVoice` if the game can't connect calls, so
/// that other players don't try to call.
Status getVoiceStatus();

} // namespace VoiceController
