#include "social/voice/CallSignals.h"

#include "shared/services/VoiceController.h"

#include <algorithm>
#include <array>

using enum CallState;

namespace {

std::string keyOf(int player) { return std::string(1, char('i' + player)); }

int reactionOf(const VoiceChatCalling& call, int player) {
    return std::array{call.player1, call.player2, call.player3, call.player4}[size_t(player)];
}

std::string teamOf(int player, bool fourSeats) {
    if (!fourSeats) return "";
    return player % 2 == 0 ? "A" : "B";
}

} // namespace

// The partner is the other person in the voice call. In a match of two, this is the opponent. In a match of
// four, this is the teammate on the opposite seat.
CallSignals::CallSignals(int player, bool fourSeats, int mostCalls)
    : seat(player), partnerSeat(fourSeats ? (player + 2) % 4 : 1 - player), ownKey(keyOf(player)),
      partnerKey(keyOf(partnerSeat)), team(teamOf(player, fourSeats)), callsField("v" + team),
      mostCalls(mostCalls) {}

/// Returns whether the partner has called (`OPPONET_SILENT_CALLING`), both players are in the latest call
/// (`OPPONET_ACCEPTED_CALL`), or the partner has ended it (`OPPONET_REJECTED_CALL`). Otherwise returns
/// `NONE`.
CallState CallSignals::latestCallState() const {
    if (calls.attemptCount >= mostCalls) return NONE; // too many calls in this match
    auto* latestCall = calls.reactions.find("r" + std::to_string(calls.attemptCount));
    if (!latestCall) return NONE;
    using enum VoiceChatCalling::Reaction;
    int own = reactionOf(*latestCall, seat), partners = reactionOf(*latestCall, partnerSeat);
    if (partners == Declined) return OPPONET_REJECTED_CALL;
    if (partners != InCall || own == Declined) return NONE;
    return own == InCall ? OPPONET_ACCEPTED_CALL : OPPONET_SILENT_CALLING;
}

bool CallSignals::isInLatestCall() const {
    auto* latestCall = calls.reactions.find("r" + std::to_string(calls.attemptCount));
    return latestCall && reactionOf(*latestCall, seat) != 0;
}

/// Returns the most important change in the record: a call, or else a ring, or else whether the partner can
/// now be called. Returns `NONE` if nothing has changed.
CallState CallSignals::receive(const VoiceNode& node) {
    std::array status{node.v1, node.v2, node.v3, node.v4}; // by seat
    ownStatus = status[size_t(seat)];
    opponentStatus = status[size_t(partnerSeat)];
    // The calls of the player's team. In a match of two, `team` is empty.
    calls = team == "A" ? node.vA : team == "B" ? node.vB : node.v;
    othersTalk = (team == "A" && node.tB == 1) || (team == "B" && node.tA == 1);
    auto ringsFor = [&](auto& key) {
        auto* rings = node.rings.find(key);
        return rings ? *rings : 0;
    };
    // The number of rings is stored under the key of the called player. The latest ring may still be on its
    // way.
    ringsSent = std::max(ringsSent, ringsFor(partnerKey));
    int rings = ringsFor(ownKey);
    bool hasRung = rings > ringsReceived;
    ringsReceived = rings;
    // `callProgress` rises with each new call, and when a call is accepted or declined. So each change is
    // reported once.
    bool hasCallChanged = callProgress() > reportedProgress && latestCallState() != NONE;
    bool isFirst = lastState == NONE; // the first record has old calls and rings, which aren't reported
    if (isFirst || hasCallChanged) reportedProgress = callProgress();
    if (!isFirst && hasCallChanged) return latestCallState();
    if (!isFirst && hasRung) return OPPONET_RING_RECIVED;
    using namespace VoiceController;
    // A status below `NotReady` means that the partner's game has no voice calls. `Ready` means that the
    // player has allowed them.
    bool isOnlyPartnerUnready = opponentStatus < Ready && ownStatus >= Ready;
    auto newState = opponentStatus < NotReady ? OPPONET_NOT_READY
                    : isOnlyPartnerUnready    ? OPPONET_PERMISSION_NOT_GIVEN
                                              : SHOW_DEFAULT_UI;
    bool isChanged = newState != lastState;
    lastState = newState;
    return isChanged ? newState : NONE;
}
