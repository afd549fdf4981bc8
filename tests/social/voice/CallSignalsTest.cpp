#include "social/voice/CallSignals.h"
#include "platform/Json.h"
#include "social/voice/VoiceStatus.h"

#include <gtest/gtest.h>

namespace {

/// The states of voice calls that a change of the match's record can lead to.
constexpr auto NothingNew = CallState::NONE, CanCallPartner = CallState::SHOW_DEFAULT_UI,
               CanOnlyRing = CallState::OPPONET_PERMISSION_NOT_GIVEN,
               PartnerHasNoVoice = CallState::OPPONET_NOT_READY,
               PartnerCalls = CallState::OPPONET_SILENT_CALLING,
               BothAreInCall = CallState::OPPONET_ACCEPTED_CALL,
               PartnerDeclines = CallState::OPPONET_REJECTED_CALL,
               PartnerRings = CallState::OPPONET_RING_RECIVED;

constexpr int MostCalls = 8; ///< as soon as a match has had this many calls, they are ignored

/// Sends these versions of the record one after the other. Returns what the last one means.
CallState receiveAll(CallSignals& signals, const std::vector<VoiceNode>& records) {
    auto state = NothingNew;
    for (auto& record : records) state = signals.receive(record);
    return state;
}

// In the record, `v1` to `v4` are the players' statuses. `v` has the calls in a match of two: the number of
// the latest one, and the players' reactions to each. `vA` and `vB` have the same for each team of a match of
// four. `rings` has how often each player was rung, by the letter of their seat.
TEST(CallSignalsTest, MatchRecordReportsThePartnersCall) {
    enum Reaction { None, InCall, Declined }; // to a call, in the order of the seats
    struct Seat {
        int number;
        bool isOfFour = false;
    };
    const Seat first{0}, second{1}, secondOfFour{1, true}, thirdOfFour{2, true}; // the partner sits opposite
    const VoiceNode empty; // calls are only reported if they come after the first record
    const struct {
        const char* what;
        Seat seat; ///< of the player
        std::vector<VoiceNode> records;
        CallState result;
    } cases[] = {
        {"both are ready", first, {{.v1 = Ready, .v2 = Ready}}, CanCallPartner},
        {"the player isn't ready", second, {{.v1 = Ready, .v2 = NotReady}}, CanCallPartner},
        {"the partner isn't ready", first, {{.v1 = Ready, .v2 = NotReady}}, CanOnlyRing},
        {"the partner becomes ready",
         first,
         {{.v1 = Ready, .v2 = NotReady}, {.v1 = Ready, .v2 = Ready}},
         CanCallPartner},
        {"the partner's game has no voice support", first, {{.v1 = Ready, .v2 = NoVoice}}, PartnerHasNoVoice},
        {"of four players, only the partner has no voice support",
         secondOfFour,
         {{.v1 = Ready, .v2 = Ready, .v3 = Ready}},
         PartnerHasNoVoice},
        {"the partner calls",
         second,
         {empty, {.v1 = Ready, .v2 = Ready, .v = {1, {{"r1", {InCall}}}}}},
         PartnerCalls},
        {"the player calls",
         first,
         {{.v1 = Ready, .v2 = Ready}, {.v1 = Ready, .v2 = Ready, .v = {1, {{"r1", {InCall}}}}}},
         NothingNew},
        {"both have joined the second call",
         first,
         {empty, {.v = {2, {{"r1", {InCall}}, {"r2", {InCall, InCall}}}}}},
         BothAreInCall},
        {"the partner declines", first, {empty, {.v = {1, {{"r1", {InCall, Declined}}}}}}, PartnerDeclines},
        {"the player has declined", second, {empty, {.v = {1, {{"r1", {InCall, Declined}}}}}}, NothingNew},
        {"the second call has no reactions yet",
         first,
         {empty, {.v = {2, {{"r1", {None, InCall}}}}}},
         NothingNew},
        {"the partner in the team calls",
         thirdOfFour,
         {empty, {.vA = {1, {{"r1", {InCall}}}}}},
         PartnerCalls},
        {"the other team calls", thirdOfFour, {empty, {.vB = {1, {{"r1", {None, InCall}}}}}}, NothingNew},
        {"the last allowed call", second, {empty, {.v = {MostCalls - 1, {{"r7", {InCall}}}}}}, PartnerCalls},
        {"more calls than allowed", second, {empty, {.v = {MostCalls, {{"r8", {InCall}}}}}}, NothingNew},
        {"the partner rings", first, {empty, {.rings = {{"i", 1}}}}, PartnerRings},
        {"the same ring again",
         first,
         {empty, {.rings = {{"i", 1}}}, {.rings = {{"i", 1}}, .tA = 1}},
         NothingNew},
        {"the player rings the partner", first, {empty, {.rings = {{"j", 1}}}}, NothingNew},
    };
    for (auto& c : cases) {
        CallSignals signals(c.seat.number, c.seat.isOfFour, MostCalls);
        EXPECT_EQ(receiveAll(signals, c.records), c.result) << c.what;
    }
}

// Even if the app receives a match record twice, it must report the call only once.
TEST(CallSignalsTest, EachCallIsReportedOnce) {
    // The records as the server sends them. The player has seat "i", and the partner "j". Their reactions to
    // the first call ("r1") are 1 for joining it, and 2 for hanging up.
    auto record = [](const char* text) { return readRecordText<VoiceNode>(text).value(); };
    const VoiceNode partnerCalls = record(R"({"v":{"a":1,"r":{"r1":{"j":1}}}})"),
                    bothTalk = record(R"({"v":{"a":1,"r":{"r1":{"i":1,"j":1}}}})"),
                    partnerHangsUp = record(R"({"v":{"a":1,"r":{"r1":{"i":1,"j":2}}}})"),
                    partnerCallsAgain = record(R"({"v":{"a":2,"r":{"r1":{"i":1,"j":1},"r2":{"j":1}}}})"),
                    partnerHasRungTwice = record(R"({"nr":{"i":2}})");
    CallSignals signals(/*player=*/0, /*fourSeats=*/false, MostCalls);
    receiveAll(signals, {VoiceNode()});
    EXPECT_EQ(signals.receive(partnerCalls), PartnerCalls);
    EXPECT_EQ(signals.receive(partnerCalls), NothingNew);
    EXPECT_EQ(signals.receive(bothTalk), BothAreInCall);
    EXPECT_EQ(receiveAll(signals, {partnerHangsUp, bothTalk}), NothingNew);

    // Calls that were made before the app's restart are over, so they must not be reported.
    for (auto& beforeRestart : {partnerCalls, bothTalk, partnerHasRungTwice}) {
        CallSignals restarted(/*player=*/0, /*fourSeats=*/false, MostCalls);
        EXPECT_EQ(restarted.receive(beforeRestart), PartnerHasNoVoice) << "this record has no status";
        EXPECT_EQ(restarted.receive(partnerCallsAgain), PartnerCalls);
    }
}

} // namespace
