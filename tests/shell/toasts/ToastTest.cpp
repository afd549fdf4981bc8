#include "shell/toasts/ToastManager.h"

#include "platform/Scenes.h"
#include "shell/SmallGame.h"
#include "store/ads/TestAdvert.h"

using testing::ElementsAre;
using testing::IsEmpty;
using ToastTest = SmallGame;

// Texts such as "TRY_AGAIN" are translation keys. "X_To_Y" inserts two names: "A To B".

TEST_F(ToastTest, OnePlainToastAtATimeAndGreenToastsAtOnce) {
    toasts.ShowToast("X_To_Y", {{"from", "A"}, {"to", "B"}});
    wait(2.7);
    toasts.ShowToast("TRY_AGAIN");
    EXPECT_THAT(toastTexts(), ElementsAre("A To B")) << "the first toast is still fading";

    game.pauseTime(&toasts);
    wait(0.3);
    EXPECT_THAT(toastTexts(), IsEmpty()) << "toasts also close while a match is paused";
    game.resumeTime(&toasts);

    toasts.ShowToast("not a translation key"); // is shown unchanged
    toasts.ShowGreenToast("TRY_AGAIN");
    toasts.ShowGreenToast("Coming_Soon!");
    wait(0.05);
    EXPECT_THAT(toastTexts(), ElementsAre("not a translation key", "Coming soon!"))
        << "the second green toast replaces the first";
}

TEST_F(ToastTest, CountdownContinuesWhileItIsShown) {
    toasts.ShowCountdown("Next_in", 61'000); // the end, in milliseconds of the clock, which starts at 0
    wait(0.05);
    EXPECT_THAT(toastTexts(), ElementsAre("Next in \n00h 01m 01s"));

    toasts.ShowCountdown("Next_in", 9'000); // has no effect while the first countdown is shown
    constexpr int64_t TwoSecondsLater = 2'000;
    game.tick(0.05, TwoSecondsLater);
    EXPECT_THAT(toastTexts(), ElementsAre("Next in \n00h 00m 59s"));
}

// Messages about friends' answers (`queueToast`) wait for other toasts. Two equal ones are shown once.
TEST_F(ToastTest, AnswersAreShownOneAfterTheOtherAndOnlyOnce) {
    toasts.ShowToast("TRY_AGAIN");
    for (auto* friendName : {"Ben", "Ben", "Cleo"}) queueToast("X_To_Y", {{"from", friendName}, {"to", "A"}});
    wait(0.1);
    EXPECT_THAT(toastTexts(), ElementsAre("Please try again"));
    for (auto* text : {"Ben To A", "Cleo To A"}) {
        wait(3);
        EXPECT_THAT(toastTexts(), ElementsAre(text));
    }
    wait(3);
    EXPECT_THAT(toastTexts(), IsEmpty());
}

TEST_F(ToastTest, ToastsWaitUntilAnAdvertIsOver) {
    queueToast("TRY_AGAIN");
    queueToast("Coming_Soon!");
    wait(0.5);
    auto& advert = game.make<TestAdvert>(AdKind::Video, Reply<bool>());
    wait(30);
    advert.destroy();
    for (auto* text : {"Please try again", "Coming soon!"}) {
        wait(1);
        EXPECT_THAT(toastTexts(), ElementsAre(text));
        wait(2);
    }
}

// Many results are shown right before another scene opens.
TEST_F(ToastTest, ToastsStayWhenTheSceneChanges) {
    game.scenes().add("Home", [](Object&) {});
    for (int visits = 0; visits < 2; ++visits) {
        toasts.ShowToast("TRY_AGAIN");
        toasts.ShowGreenToast("Coming_Soon!");
        game.scenes().load("Home");
        wait(1);
        toasts.ShowToast("not a translation key"); // the new scene has a message, too
        EXPECT_THAT(toastTexts(), ElementsAre("Please try again", "Coming soon!"));
        wait(3);
        EXPECT_THAT(toastTexts(), ElementsAre("not a translation key"));
        wait(3);
        EXPECT_THAT(toastTexts(), IsEmpty());
    }
}

TEST_F(ToastTest, ToastKeepsItsDurationWhileItWaits) {
    game.scenes().add("Home", [](Object&) {});
    toasts.ShowToast("TRY_AGAIN");
    game.scenes().load("Home");
    wait(1);
    toasts.ShowToast("Coming_Soon!", {}, /*seconds=*/6); // waits until the first toast has closed
    wait(7);
    EXPECT_THAT(toastTexts(), ElementsAre("Coming soon!")) << "the usual 2.5 seconds are over";
}
