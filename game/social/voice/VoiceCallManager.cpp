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

} // namespace

VoiceCallManager::VoiceCallManager()
    : callAppUi(parent()->make<CallAppUi>(*this)),
      heard(std::max(0, Seats::getPlayerId(localStorage().getPlayerKey(), true)), chosenMatch().IsGame2VS2(),
            VoicePrefs::VoiceChatReconnectCount) {
    if (auto* link = find<RealTimeMultiplayer>()) {
        link->onUsers.connect(this, [this](auto& users) { init(users); });
        link->onPlayers.connect(this, [this] {
            auto& players = *localStorage().node_P;
            if (players.hasLeft(heard.own) || players.hasLeft(heard.partner)) ShutDownVoiceCall();
        });
        link->onWinner.connect(this, [this](auto&, int) { ShutDownVoiceCall(); });
    }
    blocking().connect(this, [this](auto& uid, bool on) { UserBlocked(uid, on); });
}

void VoiceCallManager::init(const Users_Node& users) {
    using Match = DbSchema::Match;
    auto& online = localStorage();
    if (!users.voiceCall || isOver) return;
    node = cloud().database(addresses().shard(online.getLastServerId())) / Match::MATCH /
           online.getLastGameId() / Match::OTHERS / Match::USERS / "vc";
    isOffered = users.player(heard.player).vcode >= VALID_VERSION_CODE &&
                users.player(heard.other).vcode >= VALID_VERSION_CODE;
    isOffered ? CheckForVoiceChat() : callAppUi.init(CallState::OPPONET_NOT_READY);
}

void VoiceCallManager::CheckForVoiceChat() {
    if (!isOffered || !blocked.empty()) return;
    heard.ignoreOldCalls();
    listening = node.listen(this, [this](auto& value) { receive(value); });
}

void VoiceCallManager::receive(const Snapshot& value) {
    // The player may have blocked the other player before this match.
    if (isBlocked(localStorage().get_Oppenent_UserId(heard.partner))) {
        listening.stop();
        return callAppUi.BlockUser();
    }
    auto marks = value.as<VoiceNode>();
    if (!marks) return;
    auto state = heard.receive(*marks);
    if (heard.ownStatus < VoiceController::Ready &&
        VoiceController::getVoiceStatus() == VoiceController::Ready)
        updateStatusForVoiceChat();
    callAppUi.SetOtherTeamChatStatus(heard.othersTalk);
    if (state != CallState::NONE) callAppUi.init(state);
}

// --- The player's actions

void VoiceCallManager::updateStatusForVoiceChat() {
    node.update({{"v" + std::to_string(heard.player + 1), int(VoiceController::Ready)}});
}

void VoiceCallManager::startSilentCalling() {
    if (heard.isCalled()) return AcceptCall();
    int number = heard.attempts.attemptCount + 1;
    (node / heard.calls).update({{"a", number}, {"r/r" + std::to_string(number), {{heard.own, 1}}}});
}

void VoiceCallManager::AcceptCall() {
    (node / heard.calls / "r" / ("r" + std::to_string(heard.attempts.attemptCount))).update({{heard.own, 1}});
}

bool VoiceCallManager::startRinging() {
    int sent = heard.ringsSent;
    if (sent < VoicePrefs::RingingCount) {
        (node / "nr").update({{heard.partner, sent + 1}});
        return true;
    }
    showGreenToast("opponent_is_not_answering", {{"param1", std::to_string(sent)}});
    return false;
}

void VoiceCallManager::SetCallStatus(bool talks) {
    if (!heard.team.empty()) node.update({{"t" + heard.team, int(talks)}});
}

// --- Ending calls

/// If the player blocks anybody in this match, the current call ends, even if it is with another player.
void VoiceCallManager::UserBlocked(const std::string& uid, bool on) {
    bool playsHere = false;
    for (auto* key : {"i", "j", "k", "l"}) playsHere |= localStorage().get_Oppenent_UserId(key) == uid;
    if (!playsHere) return;
    if (!on) {
        blocked.erase(uid);
        return CheckForVoiceChat();
    }
    blocked.insert(uid);
    listening.stop();
    callAppUi.BlockUser();
}

void VoiceCallManager::paused(bool on) {
    if (!on) return CheckForVoiceChat();
    listening.stop();
    callAppUi.ShutdownButtonPressed();
}

void VoiceCallManager::ShutDownVoiceCall() {
    isOffered = false;
    isOver = true;
    listening.stop();
    callAppUi.close();
}
