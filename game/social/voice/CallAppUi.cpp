#include "social/voice/CallAppUi.h"

#include "shared/prefs/VoicePrefs.h"
#include "shared/services/Clips.h"
#include "shared/services/Toasts.h"
#include "shared/services/VoiceController.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "social/voice/VoiceCallManager.h"

namespace {

/// Seconds that a call rings, on both devices.
constexpr double RingTime = 6;
/// Length of a ringing tone and the pause after it, in seconds. `RingRound` is for the called player,
/// `DialRound` for the caller.
constexpr double RingRound = 1.44 + 0.2, DialRound = 0.8 + 0.6;
/// Seconds for which a message about the call is visible.
constexpr double NoteTime = 3;

} // namespace

CallAppUi::CallAppUi(VoiceCallManager& gameManager)
    : Screen("CallAppUi", Layer::Scene), gameManager(gameManager) {
    hide();
    callingText.hide();
    turn(Phase::Idle);
    partner = chosenMatch().IsGame2VS2() ? "partnerUI" : "player2UI";
    callIcon.onClick = [this] { JoinButtonPressed(); };
    muteIcon.onClick = [this] {
        mApp.SetMute(!mApp.IsMute());
        IsMute = mApp.IsMute();
        callingText.hide();
    };
    OpponentMic.onClick = [this] {
        isCallActive = !isCallActive;
        mApp.SetRemoteVolume(isCallActive ? 1 : 0);
    };
    endBtn.onClick = [this] {
        hasHungUp = true;
        ShutdownButtonPressed();
    };
    mApp.onNews = [this](auto news) { receive(news); };
}

// --- The partner's actions

void CallAppUi::init(CallState state) {
    show();
    using enum CallState;
    switch (state) {
    case OPPONET_SILENT_CALLING:
        if (phase == Phase::Calling ||
            (!hasHungUp && VoiceController::getVoiceStatus() == VoiceController::Ready))
            return gameManager.AcceptCall();
        return Ringing();
    case OPPONET_RING_RECIVED:
        return phase == Phase::Calling ? call() : Ringing(); // both players have rung at the same time
    case OPPONET_ACCEPTED_CALL:
        if (!hasHungUp) JoinCall();
        return;
    default:
        isPartnerAble = state != OPPONET_NOT_READY;
        if (phase == Phase::Idle || phase == Phase::Unable) turn(atRest());
    }
}

void CallAppUi::Ringing() {
    if (phase == Phase::Joining || phase == Phase::Talking) return;
    turn(Phase::Ringing);
    say(chosenMatch().IsGame2VS2() ? "team_mate_calling" : "opponent_calling", RingTime);
    play(Clip::VoiceCallRing, RingRound);
    waitAtMost(RingTime, [this] { SetGuiStateDefault(); });
}

// --- The player's actions

void CallAppUi::JoinButtonPressed() {
    if (phase == Phase::Unable) return showToast("VERSION_MISMATCH");
    VoicePrefs::IsVoiceChatActiveFromBetOrSetting = true;
    VoiceController::getVoiceStatus() == VoiceController::Ready ? call() : RequestAudioPermissions();
}

void CallAppUi::RequestAudioPermissions() {
    auto take = [this](bool granted) {
        if (!granted) return showToast("voice_needs_microphone");
        if (callIcon.shown()) call(); // the call may no longer be possible when the player answers
    };
    if (auto* audio = find<AudioCalls>()) audio->askForMicrophone({this, take});
}

void CallAppUi::call() {
    auto& signals = gameManager.signals();
    if (signals.ownStatus < VoiceController::Ready) gameManager.updateStatusForVoiceChat();
    SetGuiStateDefault();
    bool isCalled = signals.isCalled(), canHear = signals.opponentStatus >= VoiceController::Ready;
    if (!isCalled && canHear && signals.attempts.attemptCount > VoicePrefs::silentCallingCount)
        return showToast("call_limit_exceeded");
    if (!isCalled && !canHear && !gameManager.startRinging()) return;

    turn(Phase::Calling);
    wantsToTalk = true;
    hasHungUp = false;
    if (isCalled || canHear) {
        say("calling", VoicePrefs::silentCallingTimer);
        waitAtMost(VoicePrefs::silentCallingTimer, [this] { fail(); });
        return gameManager.startSilentCalling();
    }
    say("calling", RingTime);
    play(Clip::DialTone, DialRound);
    waitAtMost(RingTime, [this] { SetGuiStateDefault(); });
}

// --- The call

void CallAppUi::JoinCall() {
    if (mApp.isActive()) return;
    stop("LoopAudio");
    turn(Phase::Joining);
    isCallActive = true;
    IsMute = !wantsToTalk;
    callingText.hide();
    waitAtMost(VoicePrefs::MainCallTimer, [this] { fail(); });
    mApp.Join(localStorage().getLastGameId(), gameManager.signals().team, IsMute);
}

void CallAppUi::receive(AudioCalls::News news) {
    using enum AudioCalls::News;
    switch (news) {
    case Waiting:
        if (phase != Phase::Talking) return;
        turn(Phase::Joining); // the partner has lost the connection, and may return
        return waitAtMost(VoicePrefs::MainCallTimer, [this] { fail(); });
    case Accepted:
        return SetGuiStateWhenCallConnected();
    case Ended:
        return ShutdownButtonPressed();
    case Failed:
        return fail();
    }
}

void CallAppUi::SetGuiStateWhenCallConnected() {
    cancel("wait");
    turn(Phase::Talking);
    if (IsMute) say("voice_tap_to_talk", RingTime);
}

void CallAppUi::fail() {
    mApp.ResetCall();
    SetGuiStateDefault();
    showToast("vc_failed_connect");
}

void CallAppUi::ShutdownButtonPressed() {
    if (phase == Phase::Idle || phase == Phase::Unable) return; // keeps the last message visible
    bool wasThere = endBtn.shown();
    mApp.ResetCall();
    SetGuiStateDefault();
    if (wasThere) say("voice_call_ended", NoteTime);
}

void CallAppUi::BlockUser() {
    close();
    hide();
}

void CallAppUi::close() {
    ShutdownButtonPressed();
    callIcon.hide();
    othersTalk = false;
}

// --- Display and sounds

void CallAppUi::SetGuiStateDefault() {
    cancel("wait");
    stop("LoopAudio");
    callingText.hide();
    wantsToTalk = false;
    IsMute = true;
    turn(atRest());
}

void CallAppUi::waitAtMost(double seconds, std::function<void()> then) {
    cancel("wait");
    later("wait", seconds, std::move(then));
}

void CallAppUi::turn(Phase to) {
    bool talks = to == Phase::Talking, talked = phase == Phase::Talking;
    if (talks != talked) gameManager.SetCallStatus(talks);
    phase = to;
    bool isInCall = to == Phase::Calling || to == Phase::Joining || talks;
    callIcon.show(!isInCall);
    endBtn.show(isInCall);
    muteIcon.show(talks || to == Phase::Joining); // the microphone may be open from now on
    OpponentMic.show(talks);
}

void CallAppUi::say(const std::string& term, double seconds, Text::Parameters parameters) {
    callingText.term(term, std::move(parameters));
    callingText.show();
    cancel("hush");
    later("hush", seconds, [this] { callingText.hide(); });
}

void CallAppUi::play(const SoundEffect& tone, double round) {
    stop("LoopAudio");
    run("LoopAudio", LoopAudio(tone, round));
}

Routine CallAppUi::LoopAudio(SoundEffect tone, double round) {
    for (double end = app().time() + RingTime; app().time() < end;) {
        playClip(tone);
        co_await seconds(round);
    }
}
