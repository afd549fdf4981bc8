#pragma once

/// Whether a player can talk in a match, in the numbers by which games tell each other.
namespace VoiceController {

enum Status {
    NoVoice = 0,
    NotReady = 3, ///< he has it switched off, or hasn't let the game use a microphone yet
    Ready = 4,
};
/// Of the player at this device. Where no call can be carried it is `NoVoice`, so that nobody rings in vain.
Status getVoiceStatus();

} // namespace VoiceController
