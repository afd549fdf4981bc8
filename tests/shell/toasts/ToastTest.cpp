#include "shell/toasts/ToastManager.h"

#include "platform/Scenes.h"
#include "shell/SmallGame.h"
#include "store/ads/TestAdvert.h"

using testing::ElementsAre;
using testing::IsEmpty;
using ToastTest = SmallGame;

TEST_F(ToastTest, OnePlainToastAtATimeAndGreenToastsAtOnce) {
    toasts.ShowToast("X_To_Y", {{"from", "A"}, {"to", "B"}});
    wait(2.7);
    toasts.ShowToast("TRY_AGAIN");
    EXPECT_THAT(notes(), ElementsAre("A To B")) << "the first toast is still fading";
    game.pauseTime(&toasts);
    wait(0.3);
    EXPECT_THAT(notes(), IsEmpty()) << "also over a paused match";
    game.resumeTime(&toasts);
    toasts.ShowToast("not a term");
    toasts.ShowGreenToast("TRY_AGAIN");
    toasts.ShowGreenToast("Coming_Soon!");
    wait(0.05);
    EXPECT_THAT(notes(), ElementsAre("not a term", "Coming soon!"));
}

TEST_F(ToastTest, CountdownContinuesWhileItIsShown) {
    toasts.ShowCountdown("Next_in", 61'000);
    wait(0.05);
    EXPECT_THAT(notes(), ElementsAre("Next in \n00h 01m 01s"));
    toasts.ShowCountdown("Next_in", 9'000);
    game.tick(0.05, 2'000);
    EXPECT_THAT(notes(), ElementsAre("Next in \n00h 00m 59s"));
}

TEST_F(ToastTest, AnswersAreShownOneAfterTheOtherAndOnlyOnce) {
    toasts.ShowToast("TRY_AGAIN");
    for (auto* who : {"Ben", "Ben", "Cleo"}) queueToast("X_To_Y", {{"from", who}, {"to", "A"}});
    wait(0.1);
    EXPECT_EQ(notes().size(), 1u);
    for (auto* note : {"Ben To A", "Cleo To A"}) {
        wait(3);
        EXPECT_THAT(notes(), ElementsAre(note));
    }
    wait(3);
    EXPECT_THAT(notes(), IsEmpty());
}

TEST_F(ToastTest, ToastsWaitUntilAnAdvertIsOver) {
    queueToast("TRY_AGAIN");
    queueToast("Coming_Soon!");
    wait(0.5);
    auto& advert = game.make<TestAdvert>(AdKind::Video, Reply<bool>());
    wait(30);
    advert.destroy();
    for (auto* note : {"Please try again", "Coming soon!"}) {
        wait(1);
        EXPECT_THAT(notes(), ElementsAre(note));
        wait(2);
    }
}

TEST_F(ToastTest, ToastClosesWithItsSceneUnlessItMustStay) {
    game.scenes().add("A", [](Object&) {});
    game.scenes().load("A");
    wait(0.05);
    toasts.ShowToast("TRY_AGAIN");
    toasts.ShowGreenToast("Coming_Soon!");
    game.scenes().load("A");
    wait(0.1);
    EXPECT_THAT(notes(), IsEmpty()) << "the lead in a result would cover the next match's players";
    toasts.ShowGreenToast("Coming_Soon!", {}, 2, true);
    game.scenes().load("A");
    wait(0.1);
    EXPECT_THAT(notes(), ElementsAre("Coming soon!"));
    toasts.ShowToast("TRY_AGAIN");
    EXPECT_EQ(notes().size(), 2u);
}
