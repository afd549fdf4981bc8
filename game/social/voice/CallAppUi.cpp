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
/// Length of a ringing tone and the pause after it, in seconds. `RingInterval` is for the called player,
/// `DialInterval` for the caller.
constexpr double RingInterval = 1.44 + 0.2, DialInterval = 0.8 + 0.6;
/// Seconds for which a message about the call is visible.
constexpr double MessageTime = 3;

} // namespace

CallAppUi::CallAppUi(VoiceCallManager& gameManager)
    : Screen("CallAppUi", Layer::Scene), gameManager(gameManager) {
    hide();
    callingText.hide();
    setPhase(Phase::Idle);
    // QML shows the call's buttons at this panel of the board.
    partner = chosenMatch().IsGame2VS2() ? "partnerUI" : "player2UI";
    callIcon.onClick = [this] { JoinButtonPressed(); };
    muteIcon.onClick = [this] {
        mApp.SetMute(!mApp.IsMute());
        IsMute = mApp.IsMute();
        callingText.hide();
    };
    OpponentMic.onClick = [this] {
        isCallActive = !isCallActive; // false while the partner's voice is muted
        mApp.SetRemoteVolume(isCallActive ? 1 : 0);
    };
    endBtn.onClick = [this] {
        hasHungUp = true;
        ShutdownButtonPressed();
    };
    mApp.onStatus = [this](auto status) { receive(status); };
}

// --- The partner's actions

void CallAppUi::showState(CallState state) {
    show();
    using enum CallState;
    switch (state) {
    case OPPONET_SILENT_CALLING:
        if (phase == Phase::Calling) return gameManager.AcceptCall(); // both players have called each other
        // A call is accepted without ringing if the player has allowed voice calls (`Ready`), and hasn't
        // ended one before.
        if (!hasHungUp && VoiceController::getVoiceStatus() == VoiceController::Ready)
            return gameManager.AcceptCall();
        return Ringing();
    case OPPONET_RING_RECIVED:
        // If both players ring at the same time, the call begins.
        return phase == Phase::Calling ? callPartner() : Ringing();
    case OPPONET_ACCEPTED_CALL:
        if (!hasHungUp) JoinCall();
        return;
    case OPPONET_REJECTED_CALL:
        // The partner has called at the same time, and given up. The server has refused the player's call,
        // because its number was already used. So the player's call is made again with the next number.
        if (phase == Phase::Calling && !gameManager.signals().isInLatestCall())
            return gameManager.startSilentCalling();
        return endCall();
    default:
        // The other states only tell whether the partner can be called.
        canPartnerTalk = state != OPPONET_NOT_READY;
        // `restPhase` is `Idle` if the partner can be called, and otherwise `Unavailable`.
        if (phase == Phase::Idle || phase == Phase::Unavailable) setPhase(restPhase());
    }
}

void CallAppUi::Ringing() {
    if (phase == Phase::Joining || phase == Phase::Talking) return;
    setPhase(Phase::Ringing);
    showMessage(chosenMatch().IsGame2VS2() ? "team_mate_calling" : "opponent_calling", RingTime);
    playLoop(Clip::VoiceCallRing, RingInterval);
    setTimeout(RingTime, [this] { SetGuiStateDefault(); });
}

// --- The player's actions

void CallAppUi::JoinButtonPressed() {
    if (phase == Phase::Unavailable) return showToast("VERSION_MISMATCH");
    VoicePrefs::IsVoiceChatActiveFromBetOrSetting = true;
    if (VoiceController::getVoiceStatus() == VoiceController::Ready)
        callPartner();
    else
        RequestAudioPermissions();
}

void CallAppUi::RequestAudioPermissions() {
    auto onReply = [this](bool granted) {
        if (!granted) return showToast("voice_needs_microphone");
        if (callIcon.shown()) callPartner(); // the call may no longer be possible when the player answers
    };
    if (auto* audio = find<AudioCalls>()) audio->askForMicrophone({this, onReply});
}

/// Calls the partner. If the partner has allowed voice calls (`Ready`), their device normally accepts the
/// call without ringing. This is a "silent" call. Otherwise, their device only rings, so that they can allow
/// voice calls and call back.
void CallAppUi::callPartner() {
    auto& signals = gameManager.signals();
    // Reports to the match that the player can be called from now on.
    if (signals.ownStatus < VoiceController::Ready) gameManager.updateStatusForVoiceChat();
    SetGuiStateDefault();
    bool isCalled = signals.isCalled(), isPartnerReady = signals.opponentStatus >= VoiceController::Ready;
    if (!isCalled && isPartnerReady && signals.calls.attemptCount > VoicePrefs::silentCallingCount)
        return showToast("call_limit_exceeded");
    bool mustRing = !isCalled && !isPartnerReady;
    if (mustRing && !gameManager.startRinging()) return;

    setPhase(Phase::Calling);
    wantsToTalk = true; // the microphone is on when the call begins
    hasHungUp = false;  // the partner's next call is accepted automatically again
    if (!mustRing) {
        showMessage("calling", VoicePrefs::silentCallingTimer);
        setTimeout(VoicePrefs::silentCallingTimer, [this] { failCall(); });
        return gameManager.startSilentCalling();
    }
    showMessage("calling", RingTime);
    playLoop(Clip::DialTone, DialInterval);
    setTimeout(RingTime, [this] { SetGuiStateDefault(); });
}

// --- The call

void CallAppUi::JoinCall() {
    if (mApp.isActive()) return;
    stop("LoopAudio"); // the ring or dial tone
    setPhase(Phase::Joining);
    isCallActive = true;   // the partner's voice isn't muted
    IsMute = !wantsToTalk; // the microphone stays off if the call was accepted automatically
    callingText.hide();
    setTimeout(VoicePrefs::MainCallTimer, [this] { failCall(); }); // unless both are connected by then
    mApp.Join(/*match=*/localStorage().getLastGameId(), gameManager.signals().team, IsMute);
}

void CallAppUi::receive(AudioCalls::CallStatus status) {
    using enum AudioCalls::CallStatus;
    switch (status) {
    case Waiting:
        if (phase != Phase::Talking) return; // the call is still being connected
        setPhase(Phase::Joining);            // the partner has lost the connection, and may return
        return setTimeout(VoicePrefs::MainCallTimer, [this] { failCall(); });
    case Accepted:
        return SetGuiStateWhenCallConnected();
    case Ended:
        return endCall();
    case Failed:
        return failCall();
    }
}

void CallAppUi::SetGuiStateWhenCallConnected() {
    cancel("wait");
    setPhase(Phase::Talking);
    if (IsMute) showMessage("voice_tap_to_talk", RingTime);
}

void CallAppUi::failCall() {
    mApp.ResetCall();
    SetGuiStateDefault();
    showToast("vc_failed_connect");
}

void CallAppUi::ShutdownButtonPressed() {
    // The partner's device notices only the end of a connected call by itself.
    if (phase == Phase::Calling || phase == Phase::Joining) gameManager.declineCall();
    endCall();
}

void CallAppUi::endCall() {
    if (phase == Phase::Idle || phase == Phase::Unavailable) return; // keeps the last message visible
    bool wasInCall = endBtn.shown();
    mApp.ResetCall();
    SetGuiStateDefault();
    if (wasInCall) showMessage("voice_call_ended", MessageTime);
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
    setPhase(restPhase());
}

void CallAppUi::setTimeout(double seconds, std::function<void()> onTimeout) {
    cancel("wait");
    later("wait", seconds, std::move(onTimeout));
}

void CallAppUi::setPhase(Phase newPhase) {
    bool talks = newPhase == Phase::Talking, talked = phase == Phase::Talking;
    // Tells the other team whether this team is in a call.
    if (talks != talked) gameManager.SetCallStatus(talks);
    phase = newPhase;
    bool isInCall = newPhase == Phase::Calling || newPhase == Phase::Joining || talks;
    callIcon.show(!isInCall);
    endBtn.show(isInCall);
    muteIcon.show(talks || newPhase == Phase::Joining); // the microphone may be open from now on
    OpponentMic.show(talks);
}

void CallAppUi::showMessage(const std::string& term, double seconds, Text::Parameters parameters) {
    callingText.term(term, std::move(parameters));
    callingText.show();
    cancel("hush");
    later("hush", seconds, [this] { callingText.hide(); });
}

void CallAppUi::playLoop(const SoundEffect& tone, double interval) {
    stop("LoopAudio");
    run("LoopAudio", LoopAudio(tone, interval));
}

Routine CallAppUi::LoopAudio(SoundEffect tone, double interval) {
    for (double end = app().time() + RingTime; app().time() < end;) {
        playClip(tone);
        co_await seconds(interval);
    }
}
