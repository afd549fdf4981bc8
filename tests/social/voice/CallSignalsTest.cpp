#include "social/voice/CallSignals.h"
#include "platform/Json.h"

#include <gtest/gtest.h>

namespace {

using enum CallState;

CallState after(CallSignals& signals, const std::vector<const char*>& nodes) {
    auto state = NONE;
    for (auto* node : nodes) state = signals.receive(readRecordText<VoiceNode>(node).value());
    return state;
}

TEST(CallSignalsTest, MatchRecordReportsThePartnersCall) {
    const struct {
        const char* what;
        int player;
        bool fourSeats;
        std::vector<const char*> nodes; ///< records of the match, of which the last decides
        CallState state;
    } cases[] = {
        {"both are ready", 0, false, {R"({"v1":4,"v2":4})"}, SHOW_DEFAULT_UI},
        {"the player isn't ready", 1, false, {R"({"v1":4,"v2":3})"}, SHOW_DEFAULT_UI},
        {"the partner isn't ready", 0, false, {R"({"v1":4,"v2":3})"}, OPPONET_PERMISSION_NOT_GIVEN},
        {"the partner becomes ready",
         0,
         false,
         {R"({"v1":4,"v2":3})", R"({"v1":4,"v2":4})"},
         SHOW_DEFAULT_UI},
        {"the partner's game has no voice support", 0, false, {R"({"v1":4,"v2":0})"}, OPPONET_NOT_READY},
        {"with four players, the partner sits opposite",
         1,
         true,
         {R"({"v1":4,"v2":4,"v3":4})"},
         OPPONET_NOT_READY},
        {"the partner calls",
         1,
         false,
         {"{}", R"({"v1":4,"v2":4,"v":{"a":1,"r":{"r1":{"i":1}}}})"},
         OPPONET_SILENT_CALLING},
        {"the player calls",
         0,
         false,
         {R"({"v1":4,"v2":4})", R"({"v1":4,"v2":4,"v":{"a":1,"r":{"r1":{"i":1}}}})"},
         NONE},
        {"both have joined the call",
         0,
         false,
         {"{}", R"({"v":{"a":2,"r":{"r1":{"i":1},"r2":{"i":1,"j":1}}}})"},
         OPPONET_ACCEPTED_CALL},
        {"the partner declines", 0, false, {"{}", R"({"v":{"a":1,"r":{"r1":{"i":1,"j":2}}}})"}, NONE},
        {"a call without its marks", 0, false, {"{}", R"({"v":{"a":2,"r":{"r1":{"j":1}}}})"}, NONE},
        {"the partner of a team",
         2,
         true,
         {"{}", R"({"vA":{"a":1,"r":{"r1":{"i":1}}}})"},
         OPPONET_SILENT_CALLING},
        {"the other team", 2, true, {"{}", R"({"vB":{"a":1,"r":{"r1":{"j":1}}}})"}, NONE},
        {"the last allowed call",
         1,
         false,
         {"{}", R"({"v":{"a":7,"r":{"r7":{"i":1}}}})"},
         OPPONET_SILENT_CALLING},
        {"more calls than allowed", 1, false, {"{}", R"({"v":{"a":8,"r":{"r8":{"i":1}}}})"}, NONE},
        {"the partner rings", 0, false, {"{}", R"({"nr":{"i":1}})"}, OPPONET_RING_RECIVED},
        {"the same ring again", 0, false, {"{}", R"({"nr":{"i":1}})", R"({"nr":{"i":1},"tA":1})"}, NONE},
        {"a ring for the partner", 0, false, {"{}", R"({"nr":{"j":1}})"}, NONE},
    };
    for (auto& one : cases) {
        CallSignals signals(one.player, one.fourSeats, 8);
        EXPECT_EQ(after(signals, one.nodes), one.state) << one.what;
    }
}

/// Even if the app receives a match record twice, it must report the call only once.
TEST(CallSignalsTest, EachCallIsReportedOnce) {
    auto *called = R"({"v":{"a":1,"r":{"r1":{"j":1}}}})", *both = R"({"v":{"a":1,"r":{"r1":{"i":1,"j":1}}}})",
         *left = R"({"v":{"a":1,"r":{"r1":{"i":1,"j":2}}}})",
         *next = R"({"v":{"a":2,"r":{"r1":{"i":1,"j":1},"r2":{"j":1}}}})";
    CallSignals signals(0, false, 8);
    after(signals, {"{}"});
    EXPECT_EQ(after(signals, {called}), OPPONET_SILENT_CALLING);
    EXPECT_EQ(after(signals, {called}), NONE);
    EXPECT_EQ(after(signals, {both}), OPPONET_ACCEPTED_CALL);
    EXPECT_EQ(after(signals, {left, both}), NONE);

    // Calls that were made before the app's restart are over, so they must not be reported.
    for (auto* before : {called, both, R"({"nr":{"i":2}})"}) {
        CallSignals restarted(0, false, 8);
        EXPECT_EQ(after(restarted, {before}), OPPONET_NOT_READY) << before;
        EXPECT_EQ(after(restarted, {next}), OPPONET_SILENT_CALLING);
    }
}

} // namespace
