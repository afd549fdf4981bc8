#pragma once

#include "Game.h"
#include "ReplaceService.h"
#include "backend/hub/AccountSession.h"
#include "backend/social/FacebookHandler.h"
#include "drive/Driver.h"
#include "drive/WayHome.h"
#include "match/GameManager.h"
#include "match/aim/AimPrefs.h"
#include "match/striker/StrikerDragger.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "matchui/offer/TimerPopup.h"
#include "platform/Connection.h"
#include "platform/Scenes.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Backend.h"
#include "shell/SceneManager.h"
#include "store/shop/ShopCard.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cstdlib>
#include <deque>

/// A random environment. The internet connection fails now and then. Adverts may be missing, may cover the
/// game for a while, and may end without a reward.
struct FickleWorld : Object, InternetCheck, Ads {
    explicit FickleWorld(Random& random) : random(random) {
        replaceService<InternetCheck>(*this);
        replaceService<Ads>(*this);
    }
    bool IsConnected() const override { return random.uniform() < 0.9; }
    void load(RewardedAd, Reply<bool> done) override {
        later("load", random.between(0, 12), [this, done] { done(random.uniform() < 0.7); });
    }
    bool isLoaded(RewardedAd) const override { return random.uniform() < 0.7; }
    void show(RewardedAd, Reply<bool> done) override {
        cover([this, done] { done(random.uniform() < 0.7); });
    }
    void request(InterstitialAd) override {}
    bool canShow(InterstitialAd) const override { return true; }
    void show(InterstitialAd, Reply<> done) override { cover(done); }

private:
    struct Advert : Screen {
        Advert(double seconds, std::function<void()> then)
            : Screen("Advert", Layer::Advert), end(app().screenTime() + seconds), then(std::move(then)) {
            modal = true;
            app().pauseTime(this);
        }
        bool back() override { return true; }
        void frame() override {
            if (isDestroyed() || app().screenTime() < end) return;
            then();
            destroy();
        }
        const double end;
        const std::function<void()> then;
    };
    void cover(std::function<void()> then) {
        if (random.uniform() < 0.5) return then();
        make<Advert>(random.between(0, 30), std::move(then));
    }
    Random& random;
};

/// Tests the whole game with random input. `Monkey` presses any control, often twice, presses the back key,
/// and pauses the game at any moment. The game must survive this, and it must always be possible to return to
/// the home screen.
class Monkey {
public:
    explicit Monkey(uint64_t seed)
        : random(seed),
          game({.assets = "assets", .seed = seed, .log = [this](auto line) { note(std::string(line)); }}) {
        App::Enter in(game);
        installGame(game);
        Prefs::AdsStatus = R"({"showingAppOpenAd":"0"})"; // no advert when the game returns
        if (seed % 4) installServer(game, "server/data");
        if (seed % 2) {
            game.make<FickleWorld>(random);
            Prefs::IsPowerUp_Active = true;
            Prefs::PowerUPOn = true;
        }
        Prefs::TutorialAB = seed % 4 < 2 ? "A" : "B";
        startGame(game);
    }

    /// Plays for this number of seconds, or until a check fails.
    void play(double seconds) {
        App::Enter in(game);
        double end = game.realTime() + seconds, enough = random.between(0, 100);
        while (game.realTime() < end && !testing::Test::HasFailure()) {
            act();
            if (game.realTime() < enough) continue;
            goHome();
            enough = game.realTime() + random.between(10, 1000);
        }
        if (testing::Test::HasFailure()) ADD_FAILURE() << testing::PrintToString(story);
    }

    /// Returns the number of random runs: `usual`, or the value of the environment variable `MONKEYS`. For a
    /// long test, run `MONKEYS=500 build/carrom-tests --gtest_filter='*Monkey*'`.
    static uint64_t count(uint64_t usual) {
        auto* wanted = std::getenv("MONKEYS");
        return wanted ? std::strtoull(wanted, nullptr, 10) : usual;
    }

private:
    Random random;
    std::deque<std::string> story; ///< the last actions and log lines, printed if a check fails

public:
    App game;
    Driver driver{game};

private:
    void note(const std::string& what) {
        story.push_back(std::to_string(game.realTime()) + " " + what);
        if (story.size() > 30) story.pop_front();
    }

    void wait(double seconds) {
        driver.step(seconds);
        EXPECT_EQ(game.failures(), 0);
        EXPECT_LE(all<GameManager>().size(), 1u) << "matches at once";
        std::vector<std::string> open;
        for (auto* screen : game.screens())
            if (!screen->isDestroyed()) open.push_back(screen->name());
        std::ranges::sort(open);
        EXPECT_EQ(std::ranges::adjacent_find(open), open.end()) << testing::PrintToString(open);
    }

    /// Returns all objects of type `T` for which `fits` returns true.
    template <class T> std::vector<T*> all(bool (*fits)(T&) = [](T&) { return true; }) {
        return findObjects<T>(*game.scenes().root()->parent(), fits);
    }

    // --- Random actions

    void act() {
        if (!game.scenes().root()) return driver.step(0.1);
        int what = random.range(0, 16);
        if (what == 0) return goBack();
        if (what == 1) return lookOn();
        if (what == 2) return putAway();
        if (what == 3) {
            driver.run("auto HARD");
            return wait(random.between(0, 500));
        }
        if (what == 4 && random.uniform() < 0.3) return upsetAccount();
        what < 7 ? shoot() : press();
        if (random.uniform() < 0.7) wait(random.uniform() * random.uniform() * 4);
    }

    void press() {
        auto controls = all<Control>([](Control& c) {
            return c.canTouch() && !dynamic_cast<Group*>(&c) && !dynamic_cast<Surface*>(&c);
        });
        if (controls.empty()) return;
        Ref<Control> control = controls[size_t(random.range(0, int(controls.size())))];
        note("press " + control->path());
        for (int taps = random.range(1, 4); taps > 0 && control; --taps) {
            if (auto* button = dynamic_cast<Button*>(control.get()))
                button->press();
            else if (auto* toggle = dynamic_cast<Toggle*>(control.get()))
                toggle->press();
            else if (auto* slider = dynamic_cast<Slider*>(control.get()))
                slide(slider);
            if (random.uniform() < 0.5) wait(random.between(0, 0.2));
        }
    }

    void slide(Ref<Slider> slider) {
        slider->grab();
        for (int moves = random.range(0, 5); moves > 0 && slider; --moves) {
            slider->slide(random.between(slider->min, slider->max));
            wait(random.between(0, 0.3));
            if (random.uniform() < 0.1) putAway();
        }
        if (slider) slider->letGo();
    }

    void shoot() {
        auto matches = all<GameManager>();
        auto* shooter = matches.empty() ? nullptr : matches[0]->dragger(matches[0]->currentPlayerTurn());
        if (!shooter) return;
        Ref<Surface> field = &matches[0]->board.field;
        Vec2 at = shooter->striker.position();
        if (!field || !field->touch(Surface::Press, at.x, at.z)) return;
        note("aim");
        for (int moves = random.range(0, 6); moves > 0 && field; --moves) {
            field->touch(Surface::Move, at.x + random.between(-1, 1), at.z + random.between(-2, 2));
            wait(random.between(0, 0.5));
            if (random.uniform() < 0.1) putAway();
            if (random.uniform() < 0.1) goBack();
        }
        if (field) field->touch(random.uniform() < 0.9 ? Surface::Release : Surface::Cancel, at.x, at.z);
    }

    /// Presses the back key, which must close the topmost popup.
    void goBack() {
        note("back");
        Ref<Screen> top = game.screens().back();
        bool closes = top && top->layer == Layer::Popup && top->modal && top->takesTouches() &&
                      !dynamic_cast<TimerPopup*>(top.get()); // a `TimerPopup` may wait for its video
        if (auto* chooser = dynamic_cast<ChooseModePopUp*>(top.get()); chooser && !chooser->panel1.shown())
            closes = false; // the back key only returns to its first page
        game.back();
        wait(0.3);
        EXPECT_FALSE(closes && top);
    }

    /// Does nothing for 15 seconds. The player may lose the turn, but the match must continue.
    void lookOn() {
        note("look on");
        driver.run("auto off");
        auto matches = all<GameManager>();
        Ref<GameManager> match = matches.empty() ? nullptr : matches[0];
        bool runs = match && !match->timer.isTimerPaused && match->board.field.canTouch();
        double left = runs ? match->timer.timeLeftToPlay : 0;
        // The countdown must change. Check it every second, because the next turn's countdown could have the
        // same value after 15 seconds.
        bool moved = false;
        for (int look = 0; look < 15; ++look) {
            wait(1);
            moved = moved || !match || match->timer.timeLeftToPlay != left;
        }
        EXPECT_FALSE(runs && !moved) << "the match has stopped";
    }

    /// Switches to another program and back. All screens must stay as they were.
    void putAway() {
        note("away and back");
        bool isInHand = !all<StrikerDragger>([](auto& d) { return d.isMouseDown(); }).empty() ||
                        !all<Slider>([](auto& s) { return s.held.get(); }).empty();
        auto before = driver.run("screens");
        game.focus(false);
        game.pause(true);
        game.pause(false);
        game.focus(true);
        // A dragged control or an open `ShopCard` may change during the switch, so don't compare the screens.
        if (isInHand || !all<ShopCard>().empty()) return;
        EXPECT_EQ(Json::diff(before, driver.run("screens")).dump(), "[]");
    }

    /// Restores the connection to the server if it is cut. Otherwise, cuts the connection or signs the player
    /// out.
    void upsetAccount() {
        auto* connector = find<ServerConnector>();
        if (!connector) return;
        note(connector->isOffline ? "line up" : "line down or sign out");
        if (std::exchange(connector->isOffline, false)) return;
        if (!isHome() || random.uniform() < 0.3) return void(connector->isOffline = true);
        accountSession().signOutUser();
        facebook().logout();
        sceneManager().GoToLoginScene();
    }

    void goHome() {
        note("go home");
        if (auto* connector = find<ServerConnector>()) connector->isOffline = false;
        driver.run("auto off");
        for (double end = game.realTime() + 120; game.realTime() < end;) {
            if (isHome()) {
                double before = game.time();
                wait(1);
                EXPECT_GT(game.time(), before) << "game time has stopped";
                return;
            }
            goTowardsHome(driver);
            wait(0.5);
        }
        ADD_FAILURE() << "no way out of " << driver.run("screens").dump(1);
    }
};
