/*
 * Works out the voice status anew on each call; without a call service or active voice, switch and
 * microphone don't matter.
 */
#include "shared/services/VoiceController.h"

#include "platform/App.h"
#include "shared/prefs/VoicePrefs.h"
#include "shared/services/AudioCalls.h"

VoiceController::Status VoiceController::getVoiceStatus() {
    auto* audio = find<AudioCalls>();
    if (!audio || !VoicePrefs::IsVoiceActive) return NoVoice;
    return VoicePrefs::IsVoiceChatActiveFromBetOrSetting && audio->hasMicrophone() ? Ready : NotReady;
}
