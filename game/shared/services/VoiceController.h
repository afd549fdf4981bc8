#pragma once

/// The status of a player's voice chat, which the app sends to the other players of a match.
namespace VoiceController {

enum Status {
    NoVoice = 0,
    NotReady = 3, ///< the player has switched voice chat off, or hasn't allowed the microphone yet
    Ready = 4,
};
/// Returns the voice status of the player on this device. Returns `NoVoice` if the app can't make voice
/// calls, so that other players don't try to call.
Status getVoiceStatus();

} // namespace VoiceController
