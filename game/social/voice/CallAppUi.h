#pragma once

#include "platform/Screen.h"
#include "shared/services/Sound.h"
#include "social/voice/CallApp.h"
#include "social/voice/CallSignals.h"

class VoiceCallManager;

/// The small panel over an online match by which the player talks with his opponent, or with his partner of a
/// team.
///
/// Nobody is overheard: a microphone is only open where the player himself has called, or has tapped it
/// since.
class CallAppUi : public Screen {
public:
    explicit CallAppUi(VoiceCallManager& gameManager);

    enum class Phase {
        Idle,
        Unable,  ///< the partner's game has no voice
        Calling, ///< he has yet to answer
        Ringing, ///< he wants to talk
        Joining, ///< both want to, and wait for the line
        Talking,
    };
    Prop<Phase> phase{*this, "phase", Phase::Idle};
    /// Shows it, with what can be done then.
    void turn(Phase to);

    /// Calls him, or answers.
    Button callIcon{*this, "callIcon"};
    /// The own microphone, and the partner's voice.
    Button muteIcon{*this, "muteIcon"}, OpponentMic{*this, "OpponentMic"};
    Prop<bool> IsMute{*this, "IsMute", true}, isCallActive{*this, "isCallActive", true};
    Button endBtn{*this, "endBtn"};
    /// What happens or has happened, for some seconds.
    Text callingText{*this, "callingText"};

    /// The panel of the partner around the board.
    Prop<std::string> partner{*this, "partner"};
    /// The players of the other team talk with each other.
    Prop<bool> othersTalk{*this, "othersTalk", false};

    // --- For the signalling

    void init(CallState state);
    void SetOtherTeamChatStatus(bool talks) { othersTalk = talks; }
    /// The call is over, if there is one.
    void ShutdownButtonPressed();
    /// There will be none for a while.
    void BlockUser();
    /// Nor ever again.
    void close();

private:
    void JoinButtonPressed();
    void RequestAudioPermissions();
    void call();
    void Ringing();
    void JoinCall();
    void hear(AudioCalls::News news);
    void SetGuiStateWhenCallConnected();
    void SetGuiStateDefault();
    void fail();
    void waitAtMost(double seconds, std::function<void()> then);
    void say(const std::string& term, double seconds, Text::Parameters parameters = {});
    void play(const SoundEffect& tone, double round);
    Routine LoopAudio(SoundEffect clip, double round);

    VoiceCallManager& gameManager;
    CallApp mApp{*this};
    bool isPartnerAble = true;
    Phase atRest() const { return isPartnerAble ? Phase::Idle : Phase::Unable; }
    /// The player has called or answered, and the call is yet to end.
    bool wantsToTalk = false;
    /// He has hung up: the next call has to ask.
    bool hasHungUp = false;
};
