#pragma once

#include "platform/Screen.h"
#include "shared/services/Sound.h"
#include "social/voice/CallApp.h"
#include "social/voice/CallSignals.h"

class VoiceCallManager;

/// The panel for voice calls in an online match. The "partner" is the other player of the call: the opponent,
/// or in a match of two teams the teammate.
///
/// The partner's calls are usually accepted automatically. The player's microphone is then muted until they
/// tap its button.
class CallAppUi : public Screen {
public:
    explicit CallAppUi(VoiceCallManager& gameManager);

    enum class Phase {
        Idle,
        Unavailable, ///< the partner's game has no voice calls
        Calling,     ///< the player is calling, and the partner hasn't answered yet
        Ringing,     ///< the partner is calling
        Joining,     ///< both have agreed, and the call is being connected
        Talking,
    };
    Prop<Phase> phase{*this, "phase", Phase::Idle};
    /// Switches to another phase of the call, and updates the buttons.
    void setPhase(Phase newPhase);

    /// Calls the other player, or answers their call.
    Button callIcon{*this, "callIcon"};
    /// `muteIcon` mutes the player's own microphone, `OpponentMic` mutes the voice of the other player.
    Button muteIcon{*this, "muteIcon"}, OpponentMic{*this, "OpponentMic"};
    Prop<bool> IsMute{*this, "IsMute", true}, isCallActive{*this, "isCallActive", true};
    Button endBtn{*this, "endBtn"};
    /// A message about the call, visible for some seconds.
    Text callingText{*this, "callingText"};

    /// The partner's panel beside the board: "player2UI", or "partnerUI" in a match of two teams.
    Prop<std::string> partner{*this, "partner"};
    /// True while the players of the other team are in a call.
    Prop<bool> othersTalk{*this, "othersTalk", false};

    // --- Called by `VoiceCallManager`

    void showState(CallState state);
    void SetOtherTeamChatStatus(bool talks) { othersTalk = talks; }
    /// Ends the call, if there is one, and notifies the partner.
    void ShutdownButtonPressed();
    /// Called when the player has blocked somebody in this match. Ends the call and hides the whole panel.
    void BlockUser();
    /// Ends the call and hides the button to call.
    void close();

private:
    void JoinButtonPressed();
    void RequestAudioPermissions();
    void callPartner();
    void Ringing();  ///< rings on this device, until the player answers
    void JoinCall(); ///< connects the sound of a call that both have accepted
    void receive(AudioCalls::CallStatus news);
    void SetGuiStateWhenCallConnected();
    void SetGuiStateDefault();
    void endCall();
    void failCall();
    void setTimeout(double seconds, std::function<void()> onTimeout);
    void showMessage(const std::string& term, double seconds, Text::Parameters parameters = {});
    void playLoop(const SoundEffect& tone, double interval);
    Routine LoopAudio(SoundEffect clip, double interval);

    VoiceCallManager& gameManager;
    CallApp mApp{*this};
    bool canPartnerTalk = true;
    Phase restPhase() const { return canPartnerTalk ? Phase::Idle : Phase::Unavailable; }
    /// True from when the player calls or answers until the call ends.
    bool wantsToTalk = false;
    /// True if the player has ended a call. The next call from the other player then rings instead of being
    /// accepted automatically.
    bool hasHungUp = false;
};
