#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "social/voice/CallSignals.h"

#include <set>

class CallAppUi;
struct Users_Node;

/// Arranges the voice calls of an online match. It reports the other player's actions to the panel
/// `CallAppUi`, and the local player's actions to the other player. If no call is possible, it shows nothing.
class VoiceCallManager : public Object {
public:
    VoiceCallManager();

    // --- Called by the panel

    /// Reports to the match that the player can be called from now on.
    void updateStatusForVoiceChat();
    /// Calls the other player. If they have called in the meantime, accepts their call instead.
    void startSilentCalling();
    /// Accepts the latest call.
    void AcceptCall();
    /// Marks a call that isn't connected yet as declined. The other player's device then stops waiting.
    void declineCall();
    /// Asks the other player to allow voice calls, by ringing on their device. Returns false if the player
    /// has already rung too often.
    bool startRinging();
    /// Tells the other team whether this team is in a call.
    void SetCallStatus(bool talks);
    const CallSignals& signals() const { return callSignals; }

private:
    void paused(bool on) override;
    void receiveUsers(const Users_Node& users);
    void CheckForVoiceChat();
    void receive(const Snapshot& value);
    void react(VoiceChatCalling::Reaction reaction);
    void UserBlocked(const std::string& uid, bool on);
    void ShutDownVoiceCall();

    CallAppUi& callAppUi;
    DatabaseReference node;
    Subscription callsListener;
    CallSignals callSignals;
    int ownCall = 0; ///< number of the call that the player has made or accepted last; 0 if there is none
    /// `isSupported` is true if both players' versions of the app support voice calls. `isOver` is true once
    /// the match has ended for one of them.
    bool isSupported = false, isOver = false;
    /// Players of this match whom the player has blocked since it began.
    std::set<std::string> blocked;
};
