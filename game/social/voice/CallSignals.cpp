#include "social/voice/CallSignals.h"

#include "shared/services/VoiceController.h"

#include <array>

using enum CallState;

namespace {

std::string keyOf(int player) { return std::string(1, char('i' + player)); }

int markOf(const VoiceChatCalling& marks, int player) {
    return std::array{marks.player1, marks.player2, marks.player3, marks.player4}[size_t(player)];
}

} // namespace

CallSignals::CallSignals(int player, bool fourSeats, int mostCalls)
    : player(player), other(fourSeats ? (player + 2) % 4 : 1 - player), own(keyOf(player)),
      partner(keyOf(other)), team(!fourSeats   ? ""
                                  : player % 2 ? "B"
                                               : "A"),
      calls("v" + team), mostCalls(mostCalls) {}

CallState CallSignals::stateOf(const VoiceChatInnerPojo& calls) const {
    if (calls.attemptCount >= mostCalls) return NONE;
    auto* marks = calls.reactions.find("r" + std::to_string(calls.attemptCount));
    if (!marks || markOf(*marks, other) != 1) return NONE;
    return markOf(*marks, player) == 1 ? OPPONET_ACCEPTED_CALL : OPPONET_SILENT_CALLING;
}

CallState CallSignals::receive(const VoiceNode& node) {
    std::array status{node.v1, node.v2, node.v3, node.v4};
    ownStatus = status[size_t(player)];
    opponentStatus = status[size_t(other)];
    attempts = team == "A" ? node.vA : team == "B" ? node.vB : node.v;
    othersTalk = team == "A" ? node.tB == 1 : team == "B" && node.tA == 1;
    auto ringsFor = [&](auto& key) {
        auto* rings = node.nr.find(key);
        return rings ? *rings : 0;
    };
    ringsSent = ringsFor(partner);
    int rings = ringsFor(own);
    bool hasRung = rings > std::exchange(ringsHeard, rings);
    bool hasCalled = rank(attempts) > told && stateOf(attempts) != NONE;
    bool isFirst = offer == NONE;
    if (isFirst || hasCalled) told = rank(attempts);
    if (!isFirst && hasCalled) return stateOf(attempts);
    if (!isFirst && hasRung) return OPPONET_RING_RECIVED;
    using namespace VoiceController;
    auto now = opponentStatus < NotReady                      ? OPPONET_NOT_READY
               : opponentStatus < Ready && ownStatus >= Ready ? OPPONET_PERMISSION_NOT_GIVEN
                                                              : SHOW_DEFAULT_UI;
    return std::exchange(offer, now) == now ? NONE : now;
}
