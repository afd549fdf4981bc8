#include "ReplaceService.h"
#include "app/ScreenRows.h"
#include "rewards/spins/DailySpinManager.h"
#include "rewards/wheel/SetWheelValues.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/SocialNetwork.h"

namespace {

using Config = DailySpinWheelConfig;

SetWheelValues& openWheel(int wheel, Layer layer = Layer::Scene, int bumpers = 0) {
    auto& spins = dailySpins();
    spins.dailySpinStats = {.dailySpinIndex = 25,
                            .dayStreak = 3,
                            .luckySpinIndex = 14,
                            .luckySpinTimestamp = wheel == Config::Lucky ? serverNow() : 0,
                            .bumperAvalibale = bumpers,
                            .bumperIndex = 9};
    spins.currentSpinType = wheel;
    auto& screen = app().make<SetWheelValues>(layer);
    for (int i = 0; i < 5; ++i) app().tick(0.1, 0);
    return screen;
}

/// Opens a wheel as it looks after the server has paid the prize.
void openResult(int wheel, SetWheelValues::Stage stage) {
    auto& screen = openWheel(wheel);
    auto& gains = screen.rewardPanal;
    gains.SB = "162.5K";
    gains.DB = "2500";
    gains.FB = "2500";
    gains.TB = wheel == Config::Daily ? "167.5K" : "780K";
    for (auto* part : {&gains.SB, &gains.DB, &gains.FB}) part->show(wheel == Config::Daily);
    gains.counted = 3;
    screen.highlighter = 0;
    screen.stage = stage;
    gains.show();
    for (int i = 0; i < 10; ++i) app().tick(0.1, 0);
}

const ScreenRows wheelScreens{
    {"SetWheelValues", [] { openWheel(Config::Daily); }},
    {"SetWheelValues/SignIn", [] { openWheel(Config::Daily).pinkoutlinebottom.FbloginBtn.show(); }},
    {"SetWheelValues/Greeting", [] { openWheel(Config::Daily, Layer::Popup); }},
    {"SetWheelValues/Lucky", [] { openWheel(Config::Lucky); }},
    {"SetWheelValues/Bumper", [] { openWheel(Config::Bumper); }},
    {"SetWheelValues/BumperOwned", [] { openWheel(Config::Bumper, Layer::Scene, 3); }},
    {"SetWheelValues/Shower", [] { openResult(Config::Daily, SetWheelValues::Stage::Shower); }},
    {"SetWheelValues/Claim", [] { openResult(Config::Daily, SetWheelValues::Stage::Claim); }},
    {"SetWheelValues/BumperClaim", [] { openResult(Config::Bumper, SetWheelValues::Stage::Claim); }},
};

} // namespace
