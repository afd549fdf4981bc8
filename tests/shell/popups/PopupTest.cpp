#include "platform/App.h"
#include "platform/Device.h"
#include "platform/Scenes.h"
#include "shared/services/Ads.h"
#include "shared/services/Backend.h"
#include "shell/SceneManager.h"
#include "shell/exit/ExitApp.h"
#include "shell/popups/ExitPopup.h"
#include "shell/popups/PopupManager.h"
#include "shell/waiting/ProgressBar.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

void installExit(App& app);

namespace {

struct Outside : Object, DeviceActions {
    Outside() { provide<DeviceActions>(*this); }
    void openLink(const std::string& address) override { opened.push_back(address); }
    void share(const SharedContent&) override {}
    bool hasApp(const std::string&) const override { return false; }
    void capture(const std::string&, Reply<bool>) override {}
    void quit() override { ended = true; }

    std::vector<std::string> opened;
    bool ended = false;
};

struct PopupTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    Outside& outside = game.make<Outside>();
    Object& asker = game.make<Object>();
    PopupManager& popups = game.make<PopupManager>();
    std::vector<int> answers;
    Reply<int> hear() {
        return {&asker, [this](int answer) { answers.push_back(answer); }};
    }

    void wait(double seconds) {
        for (; seconds > 1e-9; seconds -= 0.05) game.tick(0.05, 0);
    }
};

TEST_F(PopupTest, TooEarlyAndRepeatedPressesAreIgnored) {
    auto& popup = popups.ShowOneBtnPopup("goldRoom", "goldLevelWarning", "ok", hear(), {{"param1", "7"}});
    EXPECT_EQ(popup.message.text(), "The gold room opens at level 7. Play on, you are on your way!");
    EXPECT_FALSE(popup.YesBtn.press());
    EXPECT_TRUE(game.back()) << "the screen below must not get the key either";
    wait(0.3);
    EXPECT_TRUE(popup.YesBtn.press());
    EXPECT_FALSE(popup.YesBtn.press());
    game.back();
    wait(0.3);
    EXPECT_THAT(answers, ElementsAre(1));
    EXPECT_THAT(game.screens(), IsEmpty());
}

TEST_F(PopupTest, ClosingAMessageWithoutAPressAnswersNo) {
    int closed = 0;
    popups.ShowOneBtnPopup("goldRoom", "goldLevelWarning", "ok", hear()).onClosed = {&asker,
                                                                                     [&] { ++closed; }};
    popups.ShowOneBtnPopup("goldRoom", "goldLevelWarning", "ok", hear());
    wait(0.3);
    EXPECT_THAT(answers, ElementsAre(0)) << "another message took its place";
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(game.screens().size(), 1u);
    game.back();
    wait(0.3);
    EXPECT_THAT(answers, ElementsAre(0, 0));
    EXPECT_FALSE(game.back());
}

TEST_F(PopupTest, TheUpdateIsOfferedOnceAndARequiredOneStays) {
    Reply<> done{&asker, [this] { answers.push_back(9); }};
    auto press = [this](const char* button) {
        wait(0.3);
        EXPECT_TRUE(dynamic_cast<Button*>(game.screens().back()->node(button))->press());
        wait(0.3);
    };
    popups.ShowAppBlockDialog(false, done);
    press("YesBtn");
    EXPECT_THAT(answers, ElementsAre(9));
    EXPECT_EQ(outside.opened.size(), 1u);
    popups.ShowAppBlockDialog(false, {&asker, [this] { answers.push_back(8); }});
    EXPECT_THAT(game.screens(), IsEmpty());

    popups.ShowAppBlockDialog(true, {&asker, [this] { answers.push_back(7); }});
    press("YesBtn");
    press("YesBtn");
    EXPECT_EQ(outside.opened.size(), 3u);
    press("closeBtn");
    EXPECT_THAT(game.screens(), IsEmpty());
    EXPECT_THAT(answers, ElementsAre(9));
}

TEST_F(PopupTest, ScheduleUsesTheTwelveHourClock) {
    using namespace std::chrono_literals;
    auto& popup = game.make<PopupUi>();
    LocalTime day{std::chrono::days(20000)};
    popup.SetGoldModeText({{day + 9h, day + 12h + 5min}, {day + 23h + 59min, day + 24h}});
    ASSERT_EQ(popup.slots.size(), 2u);
    EXPECT_EQ(popup.slots[0].time.text(), "09:00 AM To 12:05 PM");
    EXPECT_EQ(popup.slots[1].time.text(), "11:59 PM To 12:00 AM");
}

TEST_F(PopupTest, APlayersNameCannotChangeTheSentence) {
    auto& popup = game.make<PopupUi>();
    popup.SetMessages2("", "X_To_Y", "", "ok", {{"from", "{[to]}<b>"}, {"to", "Ann"}});
    EXPECT_EQ(popup.message.text(), "{[to]}<b> To Ann");
}

TEST_F(PopupTest, LeavingAnOnlineMatchTellsFriendsFirst) {
    struct Friends : Object, Presence {
        Friends() { provide<Presence>(*this); }
        void Current_Presence(int state) override { told = state; }
        int told = -1;
    };
    auto& friends = game.make<Friends>();
    for (std::string scene : {"Game_Local", "Game_Multiplayer"}) {
        game.scenes().add(scene, [](Object&) {});
        game.scenes().load(scene);
        wait(0.05);
        auto& popup = game.make<ExitPopup>();
        popup.setText(2500);
        popup.ShowPopup(hear());
        wait(0.35);
        EXPECT_FALSE(popup.YesBtn.press());
        wait(0.1);
        EXPECT_TRUE(popup.YesBtn.press());
        wait(0.3);
        EXPECT_EQ(friends.told, scene == "Game_Local" ? -1 : 1);
    }
    EXPECT_THAT(answers, ElementsAre(1, 1));
}

TEST_F(PopupTest, TheExitSceneLeadsBackToWhereThePlayerCameFrom) {
    installExit(game);
    for (auto* scene : {"LoginScene", "MainMenu_NewUI"}) {
        game.scenes().add(scene, [](Object&) {});
        sceneManager().Prev_Scene = scene;
        sceneManager().GoToExitScene();
        wait(0.1);
        EXPECT_TRUE(game.back());
        wait(0.2);
        EXPECT_EQ(game.scenes().active(), scene);
    }
    sceneManager().GoToExitScene();
    wait(0.1);
    dynamic_cast<ExitApp*>(game.screens().back())->YesBtn.press();
    EXPECT_TRUE(outside.ended);
}

TEST_F(PopupTest, LoadingOverlayBlocksInputUntilItsTimeLimit) {
    auto& overlay = game.make<ProgressBar>();
    auto& popup = popups.showLogoutConfirmationDialog({});
    overlay.DisableOnTime(3);
    wait(1);
    overlay.Show();
    EXPECT_FALSE(popup.YesBtn.press());
    EXPECT_TRUE(game.back());
    wait(2.1);
    EXPECT_FALSE(overlay.IsActive());
    EXPECT_TRUE(popup.YesBtn.press());

    overlay.DisableOnTime(1);
    overlay.Hide();
    overlay.Show();
    wait(2);
    EXPECT_TRUE(overlay.IsActive()) << "the time limit of an earlier wait must not end a new one";
}

} // namespace
