#include "store/ads/AdsManager.h"

#include "Game.h"
#include "OpenScreen.h"
#include "backend/config/RemoteConfigManager.h"
#include "platform/Json.h"
#include "platform/Scenes.h"
#include "server/World.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/AdBreaks.h"
#include "shell/SceneManager.h"
#include "shell/queue/HomePopupQueue.h"
#include "store/ads/RemoveAdsScript.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

namespace {

/// A fake network for adverts. The test decides when adverts load and end.
struct FakeNetwork : Object, AdNetwork {
    enum class Supply { HasAdverts, HasNone, DoesNotAnswer };

    struct FakeAdvert : Advert {
        explicit FakeAdvert(FakeNetwork& network) : network(network) {}
        void show(Reply<bool> done) override { network.shown.push_back(std::move(done)); }
        FakeNetwork& network;
    };
    FakeNetwork() { provide<AdNetwork>(*this); }
    void load(AdKind, const std::string& unit, Reply<std::shared_ptr<Advert>> done) override {
        requestedUnits.push_back(unit);
        if (supply == Supply::DoesNotAnswer)
            unanswered.push_back(done);
        else
            done(supply == Supply::HasAdverts ? makeAdvert() : nullptr);
    }
    std::shared_ptr<Advert> makeAdvert() { return std::make_shared<FakeAdvert>(*this); }
    /// Closes the advert that was shown last.
    void closeAdvert(bool isWatchedToTheEnd = false) {
        auto done = shown.back(); // a copy, because `done` may show the next advert
        done(isWatchedToTheEnd);
    }

    Supply supply = Supply::HasAdverts;
    std::vector<std::string> requestedUnits; ///< a unit is the network's id for an advert
    std::vector<Reply<std::shared_ptr<Advert>>> unanswered;
    std::vector<Reply<bool>> shown; ///< one for each advert that was shown, even if it is closed now
};

using Supply = FakeNetwork::Supply;

/// Fixture with a complete app. The minimum time between two full-screen adverts is 60 seconds, and the first
/// one may appear 45 seconds after the start.
struct AdsManagerTest : testing::Test {
    static constexpr int64_t Start = 1767225600000;
    App game{{.assets = "assets", .utc = Start}};
    App::Enter in{game};
    FakeNetwork* network = nullptr;
    AdsManager* ads = nullptr;
    int64_t utc = Start;

    AdsManagerTest() {
        installGame(game);
        network = &game.make<FakeNetwork>();
        ads = find<AdsManager>();
        adBreaks().SessionStartTime = Start;
    }
    void TearDown() override { EXPECT_EQ(game.failures(), 0); }

    void wait(double seconds) {
        for (; seconds > 0; seconds -= 0.1) game.tick(0.1, utc += 100);
    }
    /// Moves the clock forward in one step.
    void skipMinutes(int minutes) { game.tick(0.1, utc += minutes * 60'000); }
    void openHome() {
        game.scenes().add(SceneManager::maineMenuSceneName2, [](Object&) {});
        game.scenes().load(SceneManager::maineMenuSceneName2);
        wait(0.2);
        homePopupQueue().RefreshQueueForNextTime(*game.scenes().root());
    }
    static constexpr auto UnitOfComputerMatches = "unit of computer matches";
    /// Enables all kinds of adverts.
    static void enableAdverts() {
        const Json settings{{"interstitial", "1"},
                            {"banner", true}, // also accepted
                            {"rectangle", "1"},
                            {"InterstitialIdComputer", UnitOfComputerMatches},
                            {"InterstitialIdExit", "unit of the exit page"},
                            {"highecpm_reward", "shared unit of rewarded videos"},
                            {"RewardId", "unit of levels"}};
        Prefs::AdsStatus = settings.dump();
    }
    /// Loads a video, and returns whether it is available.
    bool load(RewardedAd video) {
        Replies<bool> isAvailable;
        ads->load(video, isAvailable);
        wait(0.1);
        return isAvailable.last();
    }
};

TEST_F(AdsManagerTest, UnitsOfTheServerReplaceTheBuiltInUnits) {
    wait(0.1);
    load(RewardedAd::RemoveAds);
    Prefs::AdsStatus = R"({"removeAdsReward":"unit of the server"})";
    find<RemoteConfigManager>()->onCopied();
    wait(0.1);
    EXPECT_THAT(network->requestedUnits, ElementsAre("test/removeAdsReward", "unit of the server"));
    EXPECT_TRUE(ads->isLoaded(RewardedAd::RemoveAds));
}

TEST_F(AdsManagerTest, DisabledAdvertsNeverAppearButVideosWork) {
    wait(0.1);
    EXPECT_TRUE(ads->hasInterruptingAds()) << "the built-in settings are used until the server's arrive";
    auto settings = Json::parse(Prefs::AdsStatus.get());
    for (auto* kind : {"interstitial", "showingAppOpenAd", "banner", "rectangle"}) {
        ASSERT_EQ(settings[kind], "1");
        settings[kind] = "0";
    }
    Prefs::AdsStatus = settings.dump();
    find<RemoteConfigManager>()->onCopied();

    // Tries to show each advert that isn't a video.
    ads->LoadAds({});
    ads->homeOpened();
    for (int ad = 0; ad <= int(InterstitialAd::Exit); ++ad) {
        ads->request(InterstitialAd(ad));
        EXPECT_FALSE(ads->canShow(InterstitialAd(ad)));
    }
    for (auto panel : {AdPanel::Banner, AdPanel::ExitPopup, AdPanel::ExitScene}) ads->showPanel(panel, true);
    wait(120);
    game.pause(true);
    game.pause(false);
    wait(1);
    EXPECT_THAT(network->requestedUnits, ElementsAre("test/InterstitialRewardIdPower"))
        << "only a rewarded video is loaded in advance";
    EXPECT_THAT(network->shown, IsEmpty());
    EXPECT_FALSE(ads->hasInterruptingAds());

    EXPECT_TRUE(hasRewardedVideos());
    for (int video = 0; video <= int(RewardedAd::LockedDeals); ++video) {
        EXPECT_TRUE(load(RewardedAd(video))) << video;
        EXPECT_TRUE(ads->isLoaded(RewardedAd(video))) << video;
    }
}

TEST_F(AdsManagerTest, EachCallerOfLoadGetsAnAnswer) {
    network->supply = Supply::DoesNotAnswer;
    Replies<bool> isAvailable;
    for (int caller = 0; caller < 3; ++caller) ads->load(RewardedAd::LevelGameOver, isAvailable);
    wait(1);
    EXPECT_THAT(network->requestedUnits, SizeIs(1)) << "one request for three callers";
    network->unanswered[0](network->makeAdvert());
    wait(0.1);
    EXPECT_THAT(*isAvailable.all, ElementsAre(true, true, true));
    EXPECT_TRUE(load(RewardedAd::LevelGameOver)) << "it is already loaded";

    Replies<bool> withoutAnswer, isPlayed;
    ads->load(RewardedAd::GameLaunch, withoutAnswer);
    wait(61);
    EXPECT_THAT(*withoutAnswer.all, ElementsAre(false)) << "after a minute without an answer";
    network->supply = Supply::HasNone;
    EXPECT_FALSE(load(RewardedAd::GameLaunch));
    ads->show(RewardedAd::GameLaunch, isPlayed);
    wait(0.1);
    EXPECT_THAT(*isPlayed.all, ElementsAre(false));

    // A loaded advert expires after 45 minutes, and is replaced.
    network->supply = Supply::HasAdverts;
    skipMinutes(46);
    EXPECT_FALSE(ads->isLoaded(RewardedAd::LevelGameOver));
    load(RewardedAd::LevelGameOver);
    EXPECT_TRUE(ads->isLoaded(RewardedAd::LevelGameOver));
}

TEST_F(AdsManagerTest, InterruptingAdvertsHaveAMinimumInterval) {
    enableAdverts();
    adBreaks().CanShowInterstitial = true;
    int begunMatches = 0;
    // Shows the advert before a match against the computer. Then the match begins.
    auto beginMatch = [&] {
        ads->show(InterstitialAd::Computer, {ads, [&] { ++begunMatches; }});
        wait(0.1);
    };
    ads->request(InterstitialAd::Computer);
    wait(44); // the first advert may appear after 45 seconds
    beginMatch();
    EXPECT_EQ(begunMatches, 1) << "too early, so the match begins without an advert";
    EXPECT_THAT(network->shown, IsEmpty());
    wait(1);
    beginMatch();
    wait(1);
    ASSERT_THAT(network->shown, SizeIs(1));
    EXPECT_EQ(begunMatches, 1) << "the match waits for the advert";
    network->closeAdvert();
    wait(0.1);
    EXPECT_EQ(begunMatches, 2);
    EXPECT_FALSE(ads->canShow(InterstitialAd::Computer)) << "the next advert is loaded, but it is too early";

    // A video that the player has chosen to watch delays the next full-screen advert.
    wait(50);
    load(RewardedAd::LevelGameOver);
    ads->show(RewardedAd::LevelGameOver, {});
    wait(20);
    EXPECT_FALSE(ads->canShow(InterstitialAd::Computer)) << "only 20 seconds after the video";
    wait(41);
    EXPECT_TRUE(ads->canShow(InterstitialAd::Computer));

    // A player who has watched a video for a power aim sees no advert before the next match.
    adBreaks().CanShowInterstitial = false;
    beginMatch();
    EXPECT_EQ(begunMatches, 3);
    EXPECT_THAT(network->shown, SizeIs(2)) << "the first advert, and the video";
    // Adverts before a rematch ignore `CanShowInterstitial`.
    ads->show(InterstitialAd::ComputerReplay, {});
    wait(0.1);
    EXPECT_THAT(network->shown, SizeIs(3));
}

// The settings switch each kind of advert on ("1") or off ("0"): "reward" stands for videos, which the player
// chooses to watch, and "showingAppOpenAd" for the advert that appears when the player returns to the app.
// Both are on by default.
TEST_F(AdsManagerTest, ReadsTheAdvertSettings) {
    const struct {
        const char* settings;
        bool hasVideos = true, hasInterruptingAds = true;
    } cases[] = {
        {.settings = "not a record"}, // uses the built-in settings
        {.settings = ""},
        {.settings = "{}"}, // the defaults
        {.settings = R"({"showingAppOpenAd":"0"})", .hasInterruptingAds = false},
        {.settings = R"({"reward":"0","showingAppOpenAd":"0","interstitial":"1"})", .hasVideos = false},
        {.settings = R"({"reward":1,"showingAppOpenAd":0,"banner":1})", // no banner without its unit
         .hasInterruptingAds = false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.settings);
        App other{{.assets = "assets", .log = [](auto) {}}};
        App::Enter in(other);
        auto& manager = other.make<AdsManager>();
        Prefs::AdsStatus = c.settings;
        EXPECT_EQ(hasRewardedVideos(), c.hasVideos);
        EXPECT_EQ(manager.hasInterruptingAds(), c.hasInterruptingAds);
    }
}

TEST_F(AdsManagerTest, AdvertOnReturnAppearsOnlyAfterARealPause) {
    Prefs::AdsStatus = R"({"appOpenAd":"unit of the advert on return"})";
    ads->LoadAds({});
    wait(60);
    auto advertsAfterReturn = [this] {
        game.pause(true);
        game.pause(false);
        wait(0.1);
        return network->shown.size();
    };
    game.pauseTime(ads); // as while the device's store is open
    wait(0.1);
    EXPECT_EQ(advertsAfterReturn(), 0u);
    game.resumeTime(ads);
    wait(0.1);
    EXPECT_EQ(advertsAfterReturn(), 1u);
    EXPECT_EQ(advertsAfterReturn(), 1u) << "too soon after the last advert";
    network->closeAdvert();
    wait(61);
    EXPECT_EQ(advertsAfterReturn(), 2u);
}

// --- Some hours without adverts

/// Fixture with a player who has come home from a match. After the first full-screen advert, a dialog offers
/// them a video that removes such adverts for some hours.
struct RemoveAdsTest : AdsManagerTest {
    RemoveAdsTest() {
        enableAdverts();
        openHome();
        adBreaks().UserCameBackFromGAmeScreen = true;
        ads->request(InterstitialAd::Home);
        RemoveAdsScript::Video.preload(ads);
        wait(46);
    }
    /// Returns the open dialog; null if there is none.
    RemoveAdsScript* dialog() { return findScreen<RemoveAdsScript>(game); }
    /// Shows a full-screen advert, and closes it.
    void showInterruptingAdvert() {
        auto before = network->shown.size();
        ads->show(InterstitialAd::Home, {});
        wait(0.1);
        ASSERT_EQ(network->shown.size(), before + 1);
        network->closeAdvert();
        wait(0.5);
    }
};

TEST_F(RemoveAdsTest, VideoRemovesAdvertsForSomeHours) {
    showInterruptingAdvert();
    auto* offer = dialog();
    ASSERT_TRUE(offer);
    EXPECT_THAT(offer->betMsg.text(), testing::HasSubstr("4 hours"));
    network->shown.clear();
    ASSERT_TRUE(offer->button.press());
    offer->button.press();
    wait(0.1);
    ASSERT_THAT(network->shown, SizeIs(1)) << "one video for two taps";
    network->closeAdvert(/*isWatchedToTheEnd=*/false);
    wait(0.5);
    EXPECT_FALSE(CommonUtill::isAdsRemoved());

    // The player tries again. The second video counts although its dialog and scene are closed meanwhile.
    ASSERT_TRUE(offer->button.press());
    wait(0.1);
    offer->ClosePopup();
    game.scenes().load(SceneManager::levelSceneName);
    wait(1);
    ASSERT_THAT(network->shown, SizeIs(2));
    network->closeAdvert(/*isWatchedToTheEnd=*/true);
    wait(0.5);
    EXPECT_TRUE(CommonUtill::isAdsRemoved());
    EXPECT_FALSE(ads->hasInterruptingAds());
    EXPECT_TRUE(hasRewardedVideos());

    // During the four hours, no such advert is loaded.
    network->requestedUnits.clear();
    ads->request(InterstitialAd::Computer);
    ads->homeOpened();
    skipMinutes(4 * 60 - 1);
    EXPECT_FALSE(ads->canShow(InterstitialAd::Computer));
    EXPECT_THAT(network->requestedUnits, Not(Contains(UnitOfComputerMatches)));
    skipMinutes(1);
    EXPECT_FALSE(CommonUtill::isAdsRemoved());
    ads->request(InterstitialAd::Computer);
    wait(0.1);
    EXPECT_TRUE(ads->canShow(InterstitialAd::Computer));
}

TEST_F(RemoveAdsTest, DialogStaysOpenIfNoVideoLoads) {
    showInterruptingAdvert();
    auto* offer = dialog();
    ASSERT_TRUE(offer);
    network->shown.clear();
    skipMinutes(46); // meanwhile, the loaded video has expired
    network->supply = Supply::HasNone;
    ASSERT_TRUE(offer->button.press());
    wait(0.1);
    EXPECT_TRUE(offer->loadingatButton.IsActive());
    wait(1);
    EXPECT_FALSE(offer->loadingatButton.IsActive());

    network->supply = Supply::HasAdverts;
    ASSERT_TRUE(offer->button.press());
    wait(1);
    EXPECT_THAT(network->shown, SizeIs(1));
}

TEST_F(RemoveAdsTest, IsOfferedOnceAndOnlyAtHome) {
    game.scenes().add("Elsewhere", [](Object&) {});
    game.scenes().load("Elsewhere");
    wait(0.2);
    showInterruptingAdvert();
    EXPECT_FALSE(dialog()) << "not at home";

    openHome();
    wait(61); // the minimum time between two adverts
    showInterruptingAdvert();
    ASSERT_TRUE(dialog());
    dialog()->ClosePopup();
    wait(61);
    showInterruptingAdvert();
    EXPECT_FALSE(dialog()) << "the offer was already shown";
}

} // namespace
