#include "rooms/hours/LiveMatchTimer.h"
#include "platform/App.h"
#include "platform/Screen.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Backend.h"
#include "time/Spans.h"

#include <gtest/gtest.h>

using enum GameModeEnum;
using enum GameVSTypeEnum;

namespace {

using Span::Second, Span::Hour;
constexpr int64_t Midnight = 1797552000000;

struct LiveMatchTimerTest : testing::Test {
    struct Server : Object, ServerTime {
        Server() { provide<ServerTime>(*this); }
        int64_t now() const override { return time; }
        int64_t time = Midnight;
    };
    struct Chooser : Screen {
        Chooser() : Screen("Chooser", Layer::Scene) {}
        VariantHours hours{*this, "hours"};
    };

    App game{{.assets = "assets"}};
    App::Enter in{game};
    int64_t& now = game.make<Server>().time;
    LiveMatchTimer& timers = game.make<LiveMatchTimer>();
    VariantHours& shown = game.make<Chooser>().hours;

    /// Returns the opening times that the app shows for a game mode at this hour of the day. The text is in
    /// brackets if the mode is open.
    std::string at(double hour) {
        now = Midnight + int64_t(hour * Hour);
        game.tick(0.02, 0); // with a wrong clock of the device
        if (!shown.shown()) return "";
        return shown.LiveTag.shown() ? "[" + shown.text() + "]" : shown.text();
    }
};

TEST_F(LiveMatchTimerTest, CountdownIsRightAfterAPause) {
    Prefs::FreestyleConfig =
        R"({"Active":true,"StartNew":"10:00:00,14:00:00","EndNew":"11:00:00,15:00:00","Live":false})";
    timers.ResetUI(FREESTYLE, VS1, shown);
    const struct {
        double hour;
        const char* text;
    } cases[] = {{9.5, "Starts in 00:30:00"}, {10.25, "[Ends in 00:45:00]"},
                 {11, "[Ends in 00:00:00]"},  {11 + 1. / 3600, "Starts in 02:59:59"}, // a second later
                 {12, "Starts in 02:00:00"},                                          // after a long pause
                 {18, "Starts in 16:00:00"}};                                         // opens the next day
    for (auto& [hour, text] : cases) {
        EXPECT_EQ(at(hour), text);
        EXPECT_EQ(timers.GameModeStarted(FREESTYLE, VS1), *text == '[') << text;
    }
}

TEST_F(LiveMatchTimerTest, EachModeHasItsOwnHours) {
    const char *never = R"({"Active":false,"StartNew":"10:00:00","EndNew":"12:00:00","Live":false})",
               *always = R"({"Active":true,"StartNew":"10:00:00","EndNew":"12:00:00","Live":true})",
               *neverThoughLive = R"({"Active":false,"Live":true})",
               *uneven = R"({"Active":true,"StartNew":"10:00:00,13:00:00","EndNew":"12:00:00"})",
               *morning = R"({"Active":true,"StartNew":"10:00:00","EndNew":"12:00:00"})";
    const struct {
        const char* config;
        bool isOffered, isOpen;
        const char* text;
    } cases[] = {
        {never, false, false, "Coming soon!"},           {always, true, true, ""},
        {neverThoughLive, false, false, "Coming soon!"}, {uneven, false, false, "Coming soon!"},
        {"damaged", false, false, "Coming soon!"},       {morning, true, true, "[Ends in 01:00:00]"}};
    for (auto& c : cases)
        for (auto [variant, seats, pref] : {std::tuple{BW, VS2, &Prefs::CarromConfig2},
                                            {FREESTYLE, VS1, &Prefs::FreestyleConfig},
                                            {FREESTYLE, VS2, &Prefs::FreestyleConfig2},
                                            {DISCPOOL, VS1, &Prefs::DiscpoolConfig},
                                            {DISCPOOL, VS2, &Prefs::DiscpoolConfig2}}) {
            SCOPED_TRACE(std::string(c.config) + " " + std::to_string(int(variant)) +
                         std::to_string(int(seats)));
            for (auto* all : {&Prefs::CarromConfig2, &Prefs::FreestyleConfig, &Prefs::FreestyleConfig2,
                              &Prefs::DiscpoolConfig, &Prefs::DiscpoolConfig2})
                *all = "";
            *pref = c.config;
            now = Midnight + 11 * Hour;
            shown.show();
            timers.ResetUI(variant, seats, shown);
            EXPECT_EQ(timers.Active(variant, seats), c.isOffered);
            EXPECT_EQ(timers.GameModeStarted(variant, seats), c.isOpen);
            EXPECT_EQ(at(11), c.text);
            EXPECT_TRUE(timers.GameModeStarted(BW, VS1)) << "classic carrom for two players is always open";
        }
}

TEST_F(LiveMatchTimerTest, PopupWithTheHoursOpensOnce) {
    Prefs::CarromConfig2 = R"({"Active":true,"StartNew":"10:00:00,14:00:00","EndNew":"11:00:00,15:30:00"})";
    now = Midnight + 12 * Hour;
    timers.ShowGameModeWarningPopup(BW, VS2);
    timers.ShowGameModeWarningPopup(BW, VS2);
    std::vector<PopupUi*> popups;
    for (auto* screen : game.screens())
        if (auto* popup = dynamic_cast<PopupUi*>(screen)) popups.push_back(popup);
    ASSERT_EQ(popups.size(), 1u);
    EXPECT_EQ(popups[0]->TitleText.text(), "Carrom");
    ASSERT_EQ(popups[0]->slots.size(), 2u);
    EXPECT_EQ(popups[0]->slots[1].time.text(), "02:00 PM To 03:30 PM");
}

} // namespace
