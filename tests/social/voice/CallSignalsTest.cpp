#include "social/voice/CallSignals.h"
#include "platform/Json.h"
#include "shared/services/VoiceController.h"

#include <gtest/gtest.h>

namespace {

using enum CallState;
using enum VoiceController::Status;

enum Reaction { NoReaction, InCall, Declined }; ///< of a player to one call

constexpr int MostCalls = 8; ///< as soon as a match has had this many calls, they are ignored

/// One version of the record that the players of a match share. All lists are in the order of the seats. In a
/// match of two, the partner is the opponent. In a match of four, it is the teammate on the opposite seat.
struct SharedRecord {
    std::vector<VoiceController::Status> statuses = {};
    std::map<int, std::vector<Reaction>> calls = {}; ///< the reactions to each call; calls count from 1
    int lastCall = 0;                                ///< if 0, the last one of `calls`
    std::string team = "";                           ///< whose calls these are: "A", "B", or "" for two seats
    std::vector<int> rings = {};                     ///< how often each player was rung
    bool isTeamATalking = false;

    VoiceNode read() const {
        static const std::string seatLetters = "ijkl";
        auto bySeat = [](auto& values) {
            Json all = Json::object();
            for (size_t seat = 0; seat < values.size(); ++seat)
                if (values[seat]) all[std::string(1, seatLetters[seat])] = int(values[seat]);
            return all;
        };
        Json record = Json::object();
        for (size_t seat = 0; seat < statuses.size(); ++seat)
            record["v" + std::to_string(seat + 1)] = int(statuses[seat]);
        if (!calls.empty()) record["v" + team]["a"] = lastCall ? lastCall : calls.rbegin()->first;
        for (auto& [number, reactions] : calls)
            record["v" + team]["r"]["r" + std::to_string(number)] = bySeat(reactions);
        if (!rings.empty()) record["nr"] = bySeat(rings);
        if (isTeamATalking) record["tA"] = 1;
        return readRecord<VoiceNode>(record).value();
    }
};

/// Sends these versions of the record one after the other. Returns what the last one reports.
CallState receiveAll(CallSignals& signals, const std::vector<SharedRecord>& versions) {
    auto state = NONE;
    for (auto& version : versions) state = signals.receive(version.read());
    return state;
}

// The reports tell the app what to show: SHOW_DEFAULT_UI means that the partner can be called,
// OPPONET_PERMISSION_NOT_GIVEN that they can only be rung, and OPPONET_NOT_READY that they have no voice
// calls. NONE means that there is nothing new, for example after an action of the player.
TEST(CallSignalsTest, MatchRecordReportsThePartnersCall) {
    const SharedRecord Empty; // calls are only reported if they come after the first record
    const struct {
        const char* what;
        int seat = 0; ///< of the player
        bool fourSeats = false;
        std::vector<SharedRecord> records;
        CallState report; ///< for the last record
    } cases[] = {
        {.what = "both are ready", .records = {{.statuses = {Ready, Ready}}}, .report = SHOW_DEFAULT_UI},
        {.what = "the player isn't ready",
         .seat = 1,
         .records = {{.statuses = {Ready, NotReady}}},
         .report = SHOW_DEFAULT_UI},
        {.what = "the partner isn't ready",
         .records = {{.statuses = {Ready, NotReady}}},
         .report = OPPONET_PERMISSION_NOT_GIVEN},
        {.what = "the partner becomes ready",
         .records = {{.statuses = {Ready, NotReady}}, {.statuses = {Ready, Ready}}},
         .report = SHOW_DEFAULT_UI},
        {.what = "the partner's game has no voice support",
         .records = {{.statuses = {Ready, NoVoice}}},
         .report = OPPONET_NOT_READY},
        {.what = "of four players, only the partner has no voice support",
         .seat = 1,
         .fourSeats = true,
         .records = {{.statuses = {Ready, Ready, Ready}}},
         .report = OPPONET_NOT_READY},
        {.what = "the partner calls",
         .seat = 1,
         .records = {Empty, {.statuses = {Ready, Ready}, .calls = {{1, {InCall}}}}},
         .report = OPPONET_SILENT_CALLING},
        {.what = "the player calls",
         .records = {{.statuses = {Ready, Ready}}, {.statuses = {Ready, Ready}, .calls = {{1, {InCall}}}}},
         .report = NONE},
        {.what = "both have joined the second call",
         .records = {Empty, {.calls = {{1, {InCall}}, {2, {InCall, InCall}}}}},
         .report = OPPONET_ACCEPTED_CALL},
        {.what = "the partner declines",
         .records = {Empty, {.calls = {{1, {InCall, Declined}}}}},
         .report = NONE},
        {.what = "the second call has no reactions yet",
         .records = {Empty, {.calls = {{1, {NoReaction, InCall}}}, .lastCall = 2}},
         .report = NONE},
        {.what = "the partner in the team calls",
         .seat = 2,
         .fourSeats = true,
         .records = {Empty, {.calls = {{1, {InCall}}}, .team = "A"}},
         .report = OPPONET_SILENT_CALLING},
        {.what = "a player of the other team calls",
         .seat = 2,
         .fourSeats = true,
         .records = {Empty, {.calls = {{1, {NoReaction, InCall}}}, .team = "B"}},
         .report = NONE},
        {.what = "the last call that isn't ignored",
         .seat = 1,
         .records = {Empty, {.calls = {{MostCalls - 1, {InCall}}}}},
         .report = OPPONET_SILENT_CALLING},
        {.what = "the first call that is ignored",
         .seat = 1,
         .records = {Empty, {.calls = {{MostCalls, {InCall}}}}},
         .report = NONE},
        {.what = "the partner rings", .records = {Empty, {.rings = {1}}}, .report = OPPONET_RING_RECIVED},
        {.what = "something else changes after a ring",
         .records = {Empty, {.rings = {1}}, {.rings = {1}, .isTeamATalking = true}},
         .report = NONE},
        {.what = "the player rings the partner", .records = {Empty, {.rings = {0, 1}}}, .report = NONE},
    };
    for (auto& c : cases) {
        CallSignals signals(c.seat, c.fourSeats, MostCalls);
        EXPECT_EQ(receiveAll(signals, c.records), c.report) << c.what;
    }
}

/// Even if the app receives a match record twice, it must report the call only once.
TEST(CallSignalsTest, EachCallIsReportedOnce) {
    // The player has the first seat, and the partner the second.
    const SharedRecord partnerCalls{.calls = {{1, {NoReaction, InCall}}}},
        bothTalk{.calls = {{1, {InCall, InCall}}}}, partnerHangsUp{.calls = {{1, {InCall, Declined}}}},
        partnerCallsAgain{.calls = {{1, {InCall, InCall}}, {2, {NoReaction, InCall}}}};
    CallSignals signals(0, /*fourSeats=*/false, MostCalls);
    receiveAll(signals, {SharedRecord()});
    EXPECT_EQ(receiveAll(signals, {partnerCalls}), OPPONET_SILENT_CALLING);
    EXPECT_EQ(receiveAll(signals, {partnerCalls}), NONE);
    EXPECT_EQ(receiveAll(signals, {bothTalk}), OPPONET_ACCEPTED_CALL);
    EXPECT_EQ(receiveAll(signals, {partnerHangsUp, bothTalk}), NONE);

    // Calls that were made before the app's restart are over, so they must not be reported.
    const SharedRecord partnerHasRungTwice{.rings = {2}};
    for (auto& [what, beforeRestart] : {std::pair("the partner called", partnerCalls),
                                        {"both talked", bothTalk},
                                        {"the partner rang", partnerHasRungTwice}}) {
        CallSignals restarted(0, /*fourSeats=*/false, MostCalls);
        EXPECT_EQ(receiveAll(restarted, {beforeRestart}), OPPONET_NOT_READY)
            << what << ", but this record doesn't say that the partner is ready";
        EXPECT_EQ(receiveAll(restarted, {partnerCallsAgain}), OPPONET_SILENT_CALLING) << what;
    }
}

} // namespace
