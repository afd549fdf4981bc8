#include "store/ads/AdsManager.h"

#include "Game.h"
#include "backend/config/RemoteConfigManager.h"
#include "platform/Scenes.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/AdBreaks.h"
#include "shell/SceneManager.h"
#include "shell/queue/HomePopupQueue.h"
#include "store/ads/RemoveAdsScript.h"

#include <gmock/gmock.h>

#include <deque>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// A fake network for adverts. The test decides when adverts load and end.
struct FakeNetwork : Object, AdNetwork {
    struct One : Advert {
        explicit One(FakeNetwork& network) : network(network) {}
        void show(Reply<bool> done) override { network.running.push_back(std::move(done)); }
        FakeNetwork& network;
    };
    FakeNetwork() { provide<AdNetwork>(*this); }
    void load(AdKind, const std::string& unit, Reply<std::shared_ptr<Advert>> done) override {
        asked.push_back(unit);
        isWorking ? done(std::make_shared<One>(*this)) : isSilent ? pending.push_back(done) : done(nullptr);
    }
    bool isWorking = true, isSilent = false;
    std::vector<std::string> asked;
    std::vector<Reply<std::shared_ptr<Advert>>> pending;
    std::deque<Reply<bool>> running;
};

struct AdsManagerTest : testing::Test {
    static constexpr int64_t Begin = 1767225600000;
    App game{{.assets = "assets", .utc = Begin}};
    App::Enter in{game};
    FakeNetwork* network = nullptr;
    AdsManager* ads = nullptr;
    int64_t utc = Begin;

    AdsManagerTest() {
        installGame(game);
        network = &game.make<FakeNetwork>();
        ads = find<AdsManager>();
        adBreaks().SessionStartTime = Begin;
    }
    void TearDown() override { EXPECT_EQ(game.failures(), 0); }

    void wait(double seconds) {
        for (; seconds > 0; seconds -= 0.1) game.tick(0.1, utc += 100);
    }
    void pass(int minutes) { game.tick(0.1, utc += minutes * 60'000); }
    void home() {
        game.scenes().add(SceneManager::maineMenuSceneName2, [](Object&) {});
        game.scenes().load(SceneManager::maineMenuSceneName2);
        wait(0.2);
        homePopupQueue().RefreshQueueForNextTime(*game.scenes().root());
    }
    static void everythingOn() {
        Prefs::AdsStatus =
            R"({"interstitial":"1","banner":"1","rectangle":"1","InterstitialIdComputer":"computer",)"
            R"("InterstitialIdExit":"exit","highecpm_reward":"best","RewardId":"level"})";
    }
    /// Returns a handler that records each answer as a letter in `heard`: "y" for yes, "n" for no.
    Reply<bool> hear() {
        return {ads, [this](bool yes) { heard += yes ? 'y' : 'n'; }};
    }
    std::string heard;
};

TEST_F(AdsManagerTest, UnitsOfTheServerReplaceTheBuiltInUnits) {
    wait(0.1);
    ads->load(RewardedAd::RemoveAds, hear());
    wait(0.1);
    Prefs::AdsStatus = R"({"removeAdsReward":"ours"})";
    find<RemoteConfigManager>()->onCopied();
    wait(0.1);
    EXPECT_THAT(network->asked, ElementsAre("test/removeAdsReward", "ours"));
    EXPECT_TRUE(ads->isLoaded(RewardedAd::RemoveAds));
}

TEST_F(AdsManagerTest, DisabledAdvertsNeverAppearButVideosWork) {
    wait(0.1);
    EXPECT_TRUE(ads->hasInterruptingAds()) << "the built-in settings are used until the server's arrive";
    auto record = Prefs::AdsStatus.get();
    for (std::string key : {"interstitial", "showingAppOpenAd", "banner", "rectangle"})
        record.replace(record.find('"' + key + "\":\"1") + key.size() + 4, 1, "0");
    Prefs::AdsStatus = record;
    find<RemoteConfigManager>()->onCopied();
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
    EXPECT_THAT(network->asked, ElementsAre("test/InterstitialRewardIdPower"));
    EXPECT_THAT(network->running, IsEmpty());
    EXPECT_FALSE(ads->hasInterruptingAds());

    EXPECT_TRUE(hasRewardedVideos());
    for (int ad = 0; ad <= int(RewardedAd::LockedDeals); ++ad) {
        ads->load(RewardedAd(ad), hear());
        wait(0.1);
        EXPECT_TRUE(ads->isLoaded(RewardedAd(ad))) << ad;
    }
    EXPECT_EQ(heard, std::string(16, 'y'));
}

TEST_F(AdsManagerTest, EachCallerOfLoadGetsAnAnswer) {
    network->isWorking = false;
    network->isSilent = true;
    for (int caller = 0; caller < 3; ++caller) ads->load(RewardedAd::LevelGameOver, hear());
    wait(1);
    EXPECT_EQ(network->asked.size(), 1u);
    network->pending[0](std::make_shared<FakeNetwork::One>(*network));
    wait(0.1);
    EXPECT_EQ(heard, "yyy");
    ads->load(RewardedAd::LevelGameOver, hear()); // already loaded
    wait(0.1);
    EXPECT_EQ(heard, "yyyy");

    // First, the network doesn't answer the request for an advert. Then it answers that it has none.
    ads->load(RewardedAd::GameLaunch, hear());
    wait(61);
    EXPECT_EQ(heard, "yyyyn");
    network->isSilent = false;
    ads->load(RewardedAd::GameLaunch, hear());
    ads->show(RewardedAd::GameLaunch, hear());
    wait(0.1);
    EXPECT_EQ(heard, "yyyynnn");

    // A loaded advert expires after 45 minutes, and is replaced.
    network->isWorking = true;
    pass(46);
    EXPECT_FALSE(ads->isLoaded(RewardedAd::LevelGameOver));
    ads->load(RewardedAd::LevelGameOver, hear());
    wait(0.1);
    EXPECT_TRUE(ads->isLoaded(RewardedAd::LevelGameOver));
}

TEST_F(AdsManagerTest, InterruptingAdvertsHaveAMinimumInterval) {
    everythingOn();
    adBreaks().CanShowInterstitial = true;
    ads->request(InterstitialAd::Computer);
    wait(44);
    ads->show(InterstitialAd::Computer, {ads, [this] { heard += '.'; }});
    wait(0.1);
    EXPECT_EQ(heard, ".") << "too early, so the match continues without an advert";
    wait(1);
    ads->show(InterstitialAd::Computer, {ads, [this] { heard += '!'; }});
    wait(1);
    ASSERT_EQ(network->running.size(), 1u);
    EXPECT_EQ(heard, ".");
    network->running[0](false); // also if the advert can't open
    wait(0.1);
    EXPECT_EQ(heard, ".!");
    EXPECT_FALSE(ads->canShow(InterstitialAd::Computer)) << "the next advert is loaded, but it is too early";

    // A video that the player has chosen to watch delays the next full-screen advert.
    wait(50);
    ads->load(RewardedAd::LevelGameOver, {});
    wait(0.1);
    ads->show(RewardedAd::LevelGameOver, {});
    wait(20);
    EXPECT_FALSE(ads->canShow(InterstitialAd::Computer));
    wait(41);
    EXPECT_TRUE(ads->canShow(InterstitialAd::Computer));

    // A player who has watched a video for a power aim sees no advert before the next match.
    adBreaks().CanShowInterstitial = false;
    ads->show(InterstitialAd::Computer, {ads, [this] { heard += 'b'; }});
    wait(0.1);
    EXPECT_EQ(heard, ".!b");
    // Adverts before a rematch ignore `CanShowInterstitial`.
    ads->show(InterstitialAd::ComputerReplay, {});
    wait(0.1);
    EXPECT_EQ(network->running.size(), 3u);
}

TEST_F(AdsManagerTest, ReadsTheAdvertSettings) {
    const struct {
        const char* record;
        bool videos, interruptions;
    } cases[] = {
        {"no record", true, true}, // uses the built-in settings
        {"", true, true},
        {"{}", true, true}, // the advert on return is enabled by default
        {R"({"showingAppOpenAd":"0"})", true, false},
        {R"({"reward":"0","showingAppOpenAd":"0","interstitial":"1"})", false, true},
        {R"({"reward":1,"showingAppOpenAd":0,"banner":1})", true, false}, // no banner without its unit
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.record);
        App other{{.assets = "assets", .log = [](auto) {}}};
        App::Enter in(other);
        auto& manager = other.make<AdsManager>();
        Prefs::AdsStatus = c.record;
        EXPECT_EQ(hasRewardedVideos(), c.videos);
        EXPECT_EQ(manager.hasInterruptingAds(), c.interruptions);
    }
}

TEST_F(AdsManagerTest, AdvertOnReturnAppearsOnlyAfterARealPause) {
    Prefs::AdsStatus = R"({"appOpenAd":"open"})";
    ads->LoadAds({});
    wait(60);
    auto comeBack = [this] {
        game.pause(true);
        game.pause(false);
        wait(0.1);
        return network->running.size();
    };
    game.pauseTime(ads); // as while the device's store is open
    wait(0.1);
    EXPECT_EQ(comeBack(), 0u);
    game.resumeTime(ads);
    wait(0.1);
    EXPECT_EQ(comeBack(), 1u);
    EXPECT_EQ(comeBack(), 1u) << "too soon after the last advert";
    network->running[0](false);
    wait(61);
    EXPECT_EQ(comeBack(), 2u);
}

// --- Some hours without adverts

struct RemoveAdsTest : AdsManagerTest {
    RemoveAdsTest() {
        everythingOn();
        home();
        adBreaks().UserCameBackFromGAmeScreen = true;
        ads->request(InterstitialAd::Home);
        RemoveAdsScript::Video.preload(ads);
        wait(46);
    }
    RemoveAdsScript* dialog() {
        for (auto* screen : game.screens())
            if (auto* found = dynamic_cast<RemoveAdsScript*>(screen); found && !found->isDestroyed())
                return found;
        return nullptr;
    }
    /// Shows a full-screen advert on the home screen, and ends it.
    void interrupt() {
        ads->show(InterstitialAd::Home, {});
        wait(0.1);
        ASSERT_EQ(network->running.size(), 1u);
        network->running[0](false);
        wait(0.5);
    }
};

TEST_F(RemoveAdsTest, VideoRemovesAdvertsForSomeHours) {
    interrupt();
    auto* offer = dialog();
    ASSERT_TRUE(offer);
    EXPECT_THAT(offer->betMsg.text(), testing::HasSubstr("4 hours"));
    ASSERT_TRUE(offer->button.press());
    offer->button.press();
    wait(0.1);
    ASSERT_EQ(network->running.size(), 2u) << "one video for two taps";
    network->running[1](false); // closed early, so the player may try again
    wait(0.5);
    EXPECT_FALSE(CommonUtill::isAdsRemoved());
    ASSERT_TRUE(offer->button.press());
    wait(0.1);
    offer->ClosePopup();
    game.scenes().load(SceneManager::levelSceneName);
    wait(1);
    ASSERT_EQ(network->running.size(), 3u);
    network->running[2](true);
    wait(0.5);
    EXPECT_TRUE(CommonUtill::isAdsRemoved());
    EXPECT_FALSE(ads->hasInterruptingAds());
    EXPECT_TRUE(hasRewardedVideos());

    network->asked.clear();
    ads->request(InterstitialAd::Computer);
    ads->homeOpened();
    pass(4 * 60 - 1);
    EXPECT_FALSE(ads->canShow(InterstitialAd::Computer));
    EXPECT_THAT(network->asked, testing::Not(Contains("computer")));
    pass(1);
    EXPECT_FALSE(CommonUtill::isAdsRemoved());
    ads->request(InterstitialAd::Computer);
    wait(0.1);
    EXPECT_TRUE(ads->canShow(InterstitialAd::Computer));
}

TEST_F(RemoveAdsTest, DialogStaysOpenIfNoVideoLoads) {
    interrupt();
    auto* offer = dialog();
    ASSERT_TRUE(offer);
    pass(46); // meanwhile, the loaded video has expired
    network->isWorking = false;
    ASSERT_TRUE(offer->button.press());
    wait(0.1);
    EXPECT_TRUE(offer->loadingatButton.IsActive());
    wait(1);
    EXPECT_FALSE(offer->loadingatButton.IsActive());
    network->isWorking = true;
    ASSERT_TRUE(offer->button.press());
    wait(1);
    EXPECT_EQ(network->running.size(), 2u);
}

TEST_F(RemoveAdsTest, IsOfferedOnceAndOnlyAtHome) {
    game.scenes().add("Elsewhere", [](Object&) {});
    game.scenes().load("Elsewhere");
    wait(0.2);
    interrupt();
    EXPECT_FALSE(dialog());
    home();
    network->running.clear();
    wait(61);
    interrupt();
    ASSERT_TRUE(dialog());
    dialog()->ClosePopup();
    network->running.clear();
    wait(61);
    interrupt();
    EXPECT_FALSE(dialog());
}

} // namespace
