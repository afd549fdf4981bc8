#include "social/voice/CallSignals.h"

#include "shared/services/VoiceController.h"

#include <array>

using enum CallState;

namespace {

std::string keyOf(int player) { return std::string(1, char('i' + player)); }

int reactionOf(const VoiceChatCalling& reactions, int player) {
    return std::array{reactions.player1, reactions.player2, reactions.player3,
                      reactions.player4}[size_t(player)];
}

} // namespace

CallSignals::CallSignals(int player, bool fourSeats, int mostCalls)
    : seat(player), partnerSeat(fourSeats ? (player + 2) % 4 : 1 - player), ownKey(keyOf(player)),
      partnerKey(keyOf(partnerSeat)), team(!fourSeats   ? ""
                                           : player % 2 ? "B"
                                                        : "A"),
      callsField("v" + team), mostCalls(mostCalls) {}

CallState CallSignals::stateOf(const VoiceChatInnerPojo& calls) const {
    if (calls.attemptCount >= mostCalls) return NONE;
    auto* reactions = calls.reactions.find("r" + std::to_string(calls.attemptCount));
    if (!reactions || reactionOf(*reactions, partnerSeat) != 1) return NONE;
    return reactionOf(*reactions, seat) == 1 ? OPPONET_ACCEPTED_CALL : OPPONET_SILENT_CALLING;
}

CallState CallSignals::receive(const VoiceNode& node) {
    std::array status{node.v1, node.v2, node.v3, node.v4};
    ownStatus = status[size_t(seat)];
    opponentStatus = status[size_t(partnerSeat)];
    attempts = team == "A" ? node.vA : team == "B" ? node.vB : node.v;
    othersTalk = team == "A" ? node.tB == 1 : team == "B" && node.tA == 1;
    auto ringsFor = [&](auto& key) {
        auto* rings = node.rings.find(key);
        return rings ? *rings : 0;
    };
    ringsSent = ringsFor(partnerKey);
    int rings = ringsFor(ownKey);
    bool hasRung = rings > std::exchange(ringsReceived, rings);
    bool hasCalled = rank(attempts) > reportedRank && stateOf(attempts) != NONE;
    bool isFirst = lastState == NONE;
    if (isFirst || hasCalled) reportedRank = rank(attempts);
    if (!isFirst && hasCalled) return stateOf(attempts);
    if (!isFirst && hasRung) return OPPONET_RING_RECIVED;
    using namespace VoiceController;
    auto newState = opponentStatus < NotReady                      ? OPPONET_NOT_READY
                    : opponentStatus < Ready && ownStatus >= Ready ? OPPONET_PERMISSION_NOT_GIVEN
                                                                   : SHOW_DEFAULT_UI;
    return std::exchange(lastState, newState) == newState ? NONE : newState;
}
