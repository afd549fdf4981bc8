/*
 * Plays popups frame by frame and checks what the player's presses and the back key lead to. A
 * test opens a popup, lets time pass with `wait`, presses a button and often waits again, because
 * presses during the opening are refused and the popup needs further frames to close. Results
 * arrive in `answers` through the replies from `collect`, or show in the open screens, the active
 * scene and what `FakePhone` recorded. The last tests add scenes and an overlay, which decide
 * where a popup leads and whether input reaches it.
 */
#include "FakePhone.h"
#include "platform/Scenes.h"
#include "rules/ConstantsMp.h"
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

/// Fixture for popups that ask the player a question. `answers` collects the answers to all questions.
struct PopupTest : testing::Test {
    static constexpr int No = 0, Yes = 1;

    // Members are created in this order and destroyed in reverse, so `game` must stay before those
    // that use it.
    App game{{.assets = "assets"}};
    App::Enter in{game};
    FakePhone& phone = game.make<FakePhone>();
    Object& asker = game.make<Object>();
    PopupManager& popups = game.make<PopupManager>();
    std::vector<int> answers;

    /// Returns a `Reply` that adds the answer to `answers`.
    Reply<int> collect() {
        return {&asker, [this](int answer) { answers.push_back(answer); }};
    }
    void wait(double seconds) {
        // Repeated subtraction of 0.05 can leave a tiny rest, so a comparison with 0 could add a
        // frame; as written, 0.3 gives six.
        for (; seconds > 1e-9; seconds -= 0.05) game.tick(0.05, 0);
    }
};

TEST_F(PopupTest, TooEarlyAndRepeatedPressesAreIgnored) {
    auto& popup = popups.ShowOneBtnPopup("goldRoom", "goldLevelWarning", "ok", collect(), {{"param1", "7"}});
    EXPECT_EQ(popup.message.text(), "The gold room opens at level 7. Play on, you are on your way!");
    EXPECT_FALSE(popup.YesBtn.press()) << "the popup is still opening";
    EXPECT_TRUE(game.back()) << "the screen below must not get the key either";

    wait(0.3);
    EXPECT_TRUE(popup.YesBtn.press());
    EXPECT_FALSE(popup.YesBtn.press());
    // The popup has already answered, so the back key must not add a No.
    game.back();
    wait(0.3);
    EXPECT_THAT(answers, ElementsAre(Yes));
    EXPECT_THAT(game.screens(), IsEmpty());
}

// Only one message is open at a time. A new one closes the last.
TEST_F(PopupTest, ClosingAMessageWithoutAPressAnswersNo) {
    int closed = 0;
    auto& first = popups.ShowOneBtnPopup("goldRoom", "goldLevelWarning", "ok", collect());
    first.onClosed = {&asker, [&] { ++closed; }};
    popups.ShowOneBtnPopup("goldRoom", "goldLevelWarning", "ok", collect());
    wait(0.3);
    EXPECT_THAT(answers, ElementsAre(No)) << "another message took its place";
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(game.screens().size(), 1u);

    game.back();
    wait(0.3);
    EXPECT_THAT(answers, ElementsAre(No, No));
    EXPECT_FALSE(game.back()) << "no popup is open any more";
}

TEST_F(PopupTest, TheUpdateIsOfferedOnceAndARequiredOneStays) {
    int finished = 0; // how many offers the player has answered
    Reply<> onFinished{&asker, [&] { ++finished; }};
    constexpr bool Required = true, Optional = false;
    auto press = [this](const char* button) {
        wait(0.3);
        EXPECT_TRUE(dynamic_cast<Button*>(game.screens().back()->node(button))->press());
        wait(0.3);
    };
    popups.ShowAppBlockDialog(Optional, onFinished);
    press("YesBtn");
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(phone.openedLinks.size(), 1u) << "the button opens the app store";
    popups.ShowAppBlockDialog(Optional, onFinished);
    EXPECT_THAT(game.screens(), IsEmpty()) << "an optional update is offered only once";

    popups.ShowAppBlockDialog(Required, onFinished);
    press("YesBtn");
    press("YesBtn");
    EXPECT_EQ(phone.openedLinks.size(), 3u) << "the popup stays open, and opens the store again";
    press("closeBtn");
    EXPECT_THAT(game.screens(), IsEmpty());
    // Still the 1 from the first offer: neither the suppressed offer nor closing the required one
    // runs `onFinished`.
    EXPECT_EQ(finished, 1) << "the game doesn't continue without a required update";
}

TEST_F(PopupTest, ScheduleUsesTheTwelveHourClock) {
    using namespace std::chrono_literals;
    auto& popup = game.make<PopupUi>();
    // A whole number of days is a midnight, so the offsets read as clock times. 12h + 5min must
    // become PM, and 24h, the next midnight, 12 AM.
    LocalTime midnight{std::chrono::days(20000)};
    popup.SetGoldModeText({{midnight + 9h, midnight + 12h + 5min}, {midnight + 23h + 59min, midnight + 24h}});
    ASSERT_EQ(popup.slots.size(), 2u);
    EXPECT_EQ(popup.slots[0].time.text(), "09:00 AM To 12:05 PM");
    EXPECT_EQ(popup.slots[1].time.text(), "11:59 PM To 12:00 AM");
}

// Texts contain placeholders such as "{[to]}", and formatting such as "<b>".
TEST_F(PopupTest, APlayersNameCannotChangeTheSentence) {
    auto& popup = game.make<PopupUi>();
    // The name looks like the placeholder for `to`; filling in the values one after the other
    // would put Ann in both places.
    popup.SetMessages2("", "X_To_Y", "", "ok", {{"from", "{[to]}<b>"}, {"to", "Ann"}});
    EXPECT_EQ(popup.message.text(), "{[to]}<b> To Ann");
}

TEST_F(PopupTest, LeavingAnOnlineMatchTellsFriendsFirst) {
    // Remembers the last state sent, and stays empty until then, so silence differs from a state
    // of 0.
    struct FakePresence : Object, Presence {
        FakePresence() { provide<Presence>(*this); }
        void Current_Presence(int state) override { sent = state; }
        std::optional<int> sent;
    };
    auto& presence = game.make<FakePresence>();
    // The local match must come first: `sent` is never cleared, so a state from the online match
    // would still be there.
    for (auto* scene : {SceneManager::localMatchSceneName, SceneManager::onlineMatchSceneName1}) {
        game.scenes().add(scene, [](Object&) {});
        game.scenes().load(scene);
        wait(0.05);
        auto& popup = game.make<ExitPopup>();
        popup.setText(2500); // the coins that the player loses
        popup.ShowPopup(collect());
        wait(0.35);
        EXPECT_FALSE(popup.YesBtn.press()) << "the popup is still opening";
        // At 0.35 s this popup still refuses a press and at 0.45 s it accepts, while the messages
        // above accept one after 0.3 s.
        wait(0.1);
        EXPECT_TRUE(popup.YesBtn.press());
        wait(0.3);
        bool isOnline = scene == SceneManager::onlineMatchSceneName1;
        EXPECT_EQ(presence.sent, isOnline ? std::optional(ConstantsMp::PRESENCE_AT_HOME) : std::nullopt)
            << "friends aren't told about matches on this device";
    }
    EXPECT_THAT(answers, ElementsAre(Yes, Yes));
}

TEST_F(PopupTest, TheExitSceneLeadsBackToWhereThePlayerCameFrom) {
    installExit(game);
    for (auto* scene : {SceneManager::loginSceneName, SceneManager::maineMenuSceneName2}) {
        game.scenes().add(scene, [](Object&) {});
        // Set by hand, so that the way back can be tested without opening this scene first.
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
    EXPECT_TRUE(phone.hasQuit);
}

TEST_F(PopupTest, LoadingOverlayBlocksInputUntilItsTimeLimit) {
    auto& overlay = game.make<ProgressBar>();
    auto& popup = popups.showLogoutConfirmationDialog({});
    overlay.DisableOnTime(3);
    wait(1);
    overlay.Show(); // doesn't extend the time
    EXPECT_FALSE(popup.YesBtn.press());
    EXPECT_TRUE(game.back()) << "the overlay handles the back key, so the popup stays open";
    // Afterwards 3.1 s have passed since `DisableOnTime`, but only 2.1 s since `Show`, so a
    // restarted limit would still block.
    wait(2.1);
    EXPECT_FALSE(overlay.IsActive());
    EXPECT_TRUE(popup.YesBtn.press());

    overlay.DisableOnTime(1);
    overlay.Hide();
    overlay.Show();
    // Longer than the limit of 1 s, so the overlay survives only if that limit was cancelled.
    wait(2);
    EXPECT_TRUE(overlay.IsActive()) << "the time limit of an earlier wait must not end a new one";
}

} // namespace
