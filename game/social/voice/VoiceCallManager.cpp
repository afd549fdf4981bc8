#include "social/voice/VoiceCallManager.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "online/link/RealTimeMultiplayer.h"
#include "platform/Json.h"
#include "records/DbSchema.h"
#include "records/Users_Node.h"
#include "rules/Seats.h"
#include "shared/prefs/VoicePrefs.h"
#include "shared/services/PlayerCards.h"
#include "shared/services/Toasts.h"
#include "shared/services/VoiceController.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "social/voice/CallAppUi.h"

namespace {

/// The first version of the app that supports voice calls.
constexpr int VALID_VERSION_CODE = 710;

/// Returns the player's number in the record of voice calls: 0 for the seat "i" to 3 for "l", even in a match
/// of two.
int ownNumber() {
    constexpr bool FourSeats = true;
    return std::max(0, Seats::getPlayerId(localStorage().getPlayerKey(), FourSeats));
}

} // namespace

VoiceCallManager::VoiceCallManager()
    : callAppUi(parent()->make<CallAppUi>(*this)),
      callSignals(ownNumber(), chosenMatch().IsGame2VS2(),
                  /*mostCalls=*/VoicePrefs::VoiceChatReconnectCount) {
    if (auto* link = find<RealTimeMultiplayer>()) {
        link->onUsers.connect(this, [this](auto& users) { receiveUsers(users); });
        link->onPlayers.connect(this, [this] {
            auto& players = *localStorage().node_P;
            if (players.hasLeft(callSignals.ownKey) || players.hasLeft(callSignals.partnerKey))
                ShutDownVoiceCall();
        });
        link->onWinner.connect(this, [this](auto&, int) { ShutDownVoiceCall(); });
    }
    onBlockChange().connect(this, [this](auto& uid, bool on) { UserBlocked(uid, on); });
}

void VoiceCallManager::receiveUsers(const Users_Node& users) {
    using Match = DbSchema::Match;
    auto& online = localStorage();
    // Without the record `voiceCall`, the server offers no voice calls in this match.
    if (!users.voiceCall || isOver) return;
    node = cloud().database(addresses().shard(online.getLastServerId())) / Match::MATCH /
           online.getLastGameId() / Match::OTHERS / Match::USERS / "vc"; // the record `VoiceNode`
    isSupported = users.player(callSignals.seat).vcode >= VALID_VERSION_CODE &&
                  users.player(callSignals.partnerSeat).vcode >= VALID_VERSION_CODE;
    if (isSupported)
        CheckForVoiceChat();
    else
        callAppUi.showState(CallState::OPPONET_NOT_READY); // one of the two apps is too old for voice calls
}

void VoiceCallManager::CheckForVoiceChat() {
    if (!isSupported || !blocked.empty()) return;
    callSignals.ignoreOldCalls();
    callsListener = node.listen(this, [this](auto& value) { receive(value); });
}

void VoiceCallManager::receive(const Snapshot& value) {
    // The player may have blocked the other player before this match.
    if (isBlocked(localStorage().get_Oppenent_UserId(callSignals.partnerKey))) {
        callsListener.stop();
        return callAppUi.BlockUser();
    }
    auto record = value.as<VoiceNode>();
    if (!record) return;
    auto state = callSignals.receive(*record);
    // The partner can call only after this device has reported that it is ready.
    bool isReported = callSignals.ownStatus >= VoiceController::Ready;
    if (!isReported && VoiceController::getVoiceStatus() == VoiceController::Ready)
        updateStatusForVoiceChat();
    callAppUi.SetOtherTeamChatStatus(callSignals.othersTalk);
    if (state != CallState::NONE) callAppUi.showState(state);
}

// --- The player's actions

void VoiceCallManager::updateStatusForVoiceChat() {
    auto statusKey = "v" + std::to_string(callSignals.seat + 1); // "v1" to "v4"
    node.update({{statusKey, int(VoiceController::Ready)}});
}

void VoiceCallManager::startSilentCalling() {
    // If the partner has called in the meantime, accepts their call instead.
    if (callSignals.isCalled()) return AcceptCall();
    // Adds a call to the record `VoiceChatInnerPojo`: "a" is its number, and "r" has the players' reactions.
    // Reaction 1 means that the player takes part in the call.
    // The player's previous call may not be in `calls` yet.
    ownCall = std::max(ownCall, callSignals.calls.attemptCount) + 1;
    (node / callSignals.callsField)
        .update({{"a", ownCall}, {"r/r" + std::to_string(ownCall), {{callSignals.ownKey, 1}}}});
}

void VoiceCallManager::AcceptCall() {
    ownCall = callSignals.calls.attemptCount;
    react(VoiceChatCalling::InCall);
}

void VoiceCallManager::declineCall() {
    if (ownCall) react(VoiceChatCalling::Declined);
}

/// Writes the player's reaction to `ownCall`.
void VoiceCallManager::react(VoiceChatCalling::Reaction reaction) {
    (node / callSignals.callsField / "r" / ("r" + std::to_string(ownCall)))
        .update({{callSignals.ownKey, int(reaction)}});
}

bool VoiceCallManager::startRinging() {
    ownCall = 0; // none: ringing only asks the partner to allow calls, so there is nothing to decline
    int& sent = callSignals.ringsSent;
    if (sent < VoicePrefs::RingingCount) {
        (node / "nr").update({{callSignals.partnerKey, ++sent}}); // `VoiceNode::rings`
        return true;
    }
    showGreenToast("opponent_is_not_answering", {{"param1", std::to_string(sent)}});
    return false;
}

void VoiceCallManager::SetCallStatus(bool talks) {
    bool hasOtherTeam = !callSignals.team.empty();
    if (hasOtherTeam) node.update({{"t" + callSignals.team, int(talks)}}); // `VoiceNode::tA` or `tB`
}

// --- Ending calls

/// If the player blocks anybody in this match, the current call ends, even if it is with another player.
void VoiceCallManager::UserBlocked(const std::string& uid, bool on) {
    bool isInMatch = false;
    // These letters are the keys of the four seats.
    for (auto* key : {"i", "j", "k", "l"}) isInMatch |= localStorage().get_Oppenent_UserId(key) == uid;
    if (!isInMatch) return;
    bool isUnblocked = !on;
    if (isUnblocked) {
        blocked.erase(uid);
        return CheckForVoiceChat();
    }
    blocked.insert(uid);
    callsListener.stop();
    callAppUi.BlockUser();
}

void VoiceCallManager::paused(bool on) {
    // `on` is true when the app goes to the background. Calls aren't possible there.
    if (!on) return CheckForVoiceChat();
    callsListener.stop();
    callAppUi.ShutdownButtonPressed();
}

void VoiceCallManager::ShutDownVoiceCall() {
    isSupported = false;
    isOver = true;
    callsListener.stop();
    callAppUi.close();
}
