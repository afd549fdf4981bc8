#pragma once

/// Whether a player can make voice calls, as the apps exchange it. `NotReady` means that the player has
/// switched them off, or hasn't allowed the microphone yet.
enum VoiceStatus { NoVoice = 0, NotReady = 3, Ready = 4 };
