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
constexpr double OneSecond = double(Second) / Hour; ///< in hours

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
    int64_t& serverTime = game.make<Server>().time;
    LiveMatchTimer& timers = game.make<LiveMatchTimer>();
    VariantHours& label = game.make<Chooser>().hours;

    void setTime(double hour) { serverTime = Midnight + int64_t(hour * Hour); }
    void frame() {
        constexpr int64_t WrongDeviceTime = 0; // only the server's time counts
        game.tick(0.02, WrongDeviceTime);
    }
    /// Returns the text beside a variant, such as "Ends in 00:45:00". Empty if there is none.
    std::string labelText() const { return label.shown() ? label.text() : ""; }
    bool isMarkedAsLive() const { return label.shown() && label.LiveTag.shown(); }
};

// The variant is open from 10 to 11 and from 14 to 15 o'clock.
TEST_F(LiveMatchTimerTest, CountdownIsRightAfterAPause) {
    Prefs::FreestyleConfig =
        R"({"Active":true,"StartNew":"10:00:00,14:00:00","EndNew":"11:00:00,15:00:00","Live":false})";
    timers.ResetUI(FREESTYLE, VS1, label);
    const struct {
        double hour;
        const char* text;
        bool isOpen;
    } cases[] = {{9.5, "Starts in 00:30:00", false}, {10.25, "Ends in 00:45:00", true},
                 {11, "Ends in 00:00:00", true},     {11 + OneSecond, "Starts in 02:59:59", false},
                 {12, "Starts in 02:00:00", false},  // after a long pause
                 {18, "Starts in 16:00:00", false}}; // opens the next day
    for (auto& [hour, text, isOpen] : cases) {
        setTime(hour);
        frame();
        EXPECT_EQ(labelText(), text);
        EXPECT_EQ(isMarkedAsLive(), isOpen) << text;
        EXPECT_EQ(timers.GameModeStarted(FREESTYLE, VS1), isOpen) << text;
    }
}

// Each combination of variant and seats has a configuration. "Active" offers the mode to the players. "Live"
// keeps it open all day, so it needs no hours.
TEST_F(LiveMatchTimerTest, EachModeHasItsOwnHours) {
    const char *notOffered = R"({"Active":false,"StartNew":"10:00:00","EndNew":"12:00:00","Live":false})",
               *alwaysOpen = R"({"Active":true,"StartNew":"10:00:00","EndNew":"12:00:00","Live":true})",
               *liveButNotOffered = R"({"Active":false,"Live":true})",
               *withoutSecondEnd = R"({"Active":true,"StartNew":"10:00:00,13:00:00","EndNew":"12:00:00"})",
               *openTillNoon = R"({"Active":true,"StartNew":"10:00:00","EndNew":"12:00:00"})";
    const struct {
        const char* config;
        bool isOpen;
        const char* text;
        bool isMarkedAsLive = false;
    } cases[] = {
        {.config = notOffered, .isOpen = false, .text = "Coming soon!"},
        {.config = alwaysOpen, .isOpen = true, .text = ""},
        {.config = liveButNotOffered, .isOpen = false, .text = "Coming soon!"},
        {.config = withoutSecondEnd, .isOpen = false, .text = "Coming soon!"},
        {.config = "damaged", .isOpen = false, .text = "Coming soon!"},
        {.config = openTillNoon, .isOpen = true, .text = "Ends in 01:00:00", .isMarkedAsLive = true}};
    const struct {
        GameModeEnum variant;
        GameVSTypeEnum seats;
        const Pref<std::string>& config;
    } modes[] = {{BW, VS2, Prefs::CarromConfig2},
                 {FREESTYLE, VS1, Prefs::FreestyleConfig},
                 {FREESTYLE, VS2, Prefs::FreestyleConfig2},
                 {DISCPOOL, VS1, Prefs::DiscpoolConfig},
                 {DISCPOOL, VS2, Prefs::DiscpoolConfig2}};
    for (auto& c : cases)
        for (auto& mode : modes) {
            SCOPED_TRACE(std::string(c.config) + ", variant " + std::to_string(int(mode.variant)) + ", " +
                         (mode.seats == VS2 ? "four seats" : "two seats"));
            for (auto& other : modes) other.config = "";
            mode.config = c.config;
            setTime(11);
            label.show();
            timers.ResetUI(mode.variant, mode.seats, label);
            EXPECT_EQ(timers.Active(mode.variant, mode.seats), c.isOpen)
                << "at 11 o'clock, each offered mode is open";
            EXPECT_EQ(timers.GameModeStarted(mode.variant, mode.seats), c.isOpen);
            frame();
            EXPECT_EQ(labelText(), c.text);
            EXPECT_EQ(isMarkedAsLive(), c.isMarkedAsLive);
            EXPECT_TRUE(timers.GameModeStarted(BW, VS1)) << "classic carrom for two players is always open";
        }
}

// A player has chosen a variant that is closed now.
TEST_F(LiveMatchTimerTest, PopupWithTheHoursOpensOnce) {
    Prefs::CarromConfig2 = R"({"Active":true,"StartNew":"10:00:00,14:00:00","EndNew":"11:00:00,15:30:00"})";
    setTime(12); // between the two opening times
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
