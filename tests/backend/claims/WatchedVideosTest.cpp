#include "backend/claims/ClaimPrefs.h"
#include "backend/claims/ForgetRequests.h"
#include "backend/claims/RewardClaims.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/RewardCalls.h"
#include "backend/login/SignInWorld.h"
#include "drive/Driver.h"
#include "home/screen/MainMenuUI.h"
#include "levels/result/EndedLevel.h"
#include "match/aim/AimPrefs.h"
#include "match/aim/PendingPowerUps.h"
#include "match/aim/PowerAimStock.h"
#include "match/aim/PowerAimVideo.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "matchui/offer/PowerAimOffer.h"
#include "rewards/chests/SlotManager.h"
#include "rewards/deals/LockedDeals.h"
#include "rewards/deals/LockedDealsManager.h"
#include "rewards/offers/AddPopUpHandler.h"
#include "rewards/offers/FreeCoinGemsPopUp.h"
#include "rewards/spins/DailySpinManager.h"
#include "rewards/timeline/RewardsPage.h"
#include "rewards/wheel/SetWheelValues.h"
#include "server/Kill.h"
#include "server/account/OwnedAssets.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/RewardsData.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "store/ads/RemoveAdsScript.h"
#include "store/ads/TestAdvert.h"
#include "store/page/AssetStoreUI.h"
#include "time/Spans.h"

namespace {

struct WatchedVideos : SignInWorld {
    static constexpr const char* Casino = "1"; ///< id of an item that costs videos
    static constexpr int Peacock = 13;         ///< id of an item that two videos unlock for one match
    /// Rewards in coins.
    static constexpr int LuckySpinCoins = 1000, TimelineCoins = 500, FreeCoins = 500, DaysStartCoins = 1000;
    /// Hours without adverts for one video.
    static constexpr int HoursWithoutAdverts = 4;
    /// Prices in gems of the first two power aims in a match.
    static constexpr int FirstAimGems = 2, SecondAimGems = 5;

    Game* game = nullptr;
    std::optional<Game::In> in;

    WatchedVideos() {
        data->assets->catalogue[Casino].assetCost = {.type = "w", .value = 2};
        data->configured->bData.luckyRewards = {LuckySpinCoins};
        game = &guest(StoresData);
        in.emplace(*game);
        setProgress(/*matches=*/3, /*levels=*/2); // a new player would get the tutorial
        markDailyPopupsSeen();
    }
    /// Opens a page of the home screen.
    template <class Page> Page& openPage(int tab) {
        Prefs::ActiveAssetStore = true;
        hub().isfirstSessionDone = false; // prevents the popups of a new day
        userPrefs().TabNumber = tab;
        app().scenes().load(SceneManager::maineMenuSceneName2);
        wait(2);
        return dynamic_cast<Page&>(*openScreen<MainMenuUI>().tabViewScroll.page(tab));
    }
    /// Opens a popup on the home screen.
    template <class Popup> Popup& openPopup() {
        openPage<Node>(TabNumber::Home);
        auto& made = app().scenes().root()->make<Popup>();
        wait(1);
        return made;
    }
    SetWheelValues& openLuckyWheel() {
        dailySpins().currentSpinType = DailySpinWheelConfig::Lucky;
        sceneManager().GoToDailyBonusScene();
        wait(1);
        return openScreen<SetWheelValues>();
    }
    int64_t coins() { return coinsOnServer(game->uid()); }
    int64_t gems() { return gemsOnServer(game->uid()); }
    void press(Button& button, double thenSeconds = 2) {
        pressedButton = &button;
        SignInWorld::press(button, thenSeconds);
    }
    Ref<Button> pressedButton; ///< the last one
    /// Kills the game, so that it can't save anything more. Then starts it again, and signs in.
    void killAndSignIn() {
        in.reset();
        killGame(*this, *game);
        signIn(*game);
        in.emplace(*game);
        wait(3);
    }
};

/// An offer of a reward for watching a video.
struct VideoOffer {
    const char* name;
    /// Opens the screen with the offer, and presses its button. The video begins.
    void (*startVideo)(WatchedVideos&);
    /// Returns how much of the reward the player has, for example the number of coins. It is negative if a
    /// video reduces something, such as the number of videos that a chest still needs.
    int64_t (*owned)(WatchedVideos&);
    int64_t reward; ///< for one video
};

int64_t coins(WatchedVideos& test) { return test.coins(); }
int64_t powerAims(WatchedVideos&) { return MyTotal_PowerUp(); }

std::string pathOfFirstChest(WatchedVideos& test) {
    return "system/chests/" + test.game->uid() + "/chests/0";
}

const CarromAssets& peacock() {
    return *std::ranges::find(CarromAssets::all(), WatchedVideos::Peacock, &CarromAssets::Id);
}

/// The first `PaidByServer` of them are paid by the server, and the others on the device.
constexpr int PaidByServer = 7;
const VideoOffer offers[] = {
    {"Asset",
     [](WatchedVideos& test) {
         auto& store = test.openPage<AssetStoreUI>(TabNumber::Strikers);
         auto& casino = store.list.rows[0].assetCards[1];
         test.press(casino.offer.adsWatchBtn, 0.5);
     },
     [](WatchedVideos& test) -> int64_t {
         auto progress = test.serverValue("system/assets/" + test.game->uid() + "/" + test.Casino);
         return readRecord<OwnedAssets::Progress>(progress).value_or(OwnedAssets::Progress()).videos;
     },
     1},
    {"Chest",
     [](WatchedVideos& test) {
         constexpr auto Kind = "p";
         auto chest = test.data->rewards->chests.find(Kind)->config;
         chest.chestType = Kind;
         chest.betCountryname = "3";
         chest.number = 1;
         chest.status = ChestSlotConfig::Unlocking;
         chest.unlockTime = test.utc + chest.lockTime * Span::Minute;
         test.setServerValue(pathOfFirstChest(test), recordJson(chest));
         test.press(test.openPage<SlotManager>(TabNumber::Chests).Slots_List[0].chestButton, 0.5);
     },
     [](WatchedVideos& test) -> int64_t {
         return -test.serverValue(pathOfFirstChest(test) + "/nv").get<int>(); // videos that it still needs
     },
     1},
    {"Timeline",
     [](WatchedVideos& test) {
         auto& steps = test.openPage<RewardsPage>(TabNumber::Reward).rewardController.steps;
         test.press(steps[0].button, 0.5);
     },
     coins, WatchedVideos::TimelineCoins},
    {"LuckyWheel",
     [](WatchedVideos& test) {
         dailySpins().claimLuckyBoxBonus(false, {});
         test.wait(1);
         test.press(test.openLuckyWheel().offer.LuckySpinBtn, 0.5);
     },
     coins, WatchedVideos::LuckySpinCoins},
    {"Deal",
     [](WatchedVideos& test) {
         lockedDeals().ClaimLockedDeals(1); // opens the second deal, which costs videos
         test.wait(1);
         test.press(test.openPopup<LockedDealsManager>().cards[1].dealBtn, 0.5);
     },
     [](WatchedVideos& test) -> int64_t {
         lockedDeals().GetLockedDealsData();
         test.wait(1);
         return lockedDeals().deal(2)->videosWatched;
     },
     1},
    {"FreeCoins",
     [](WatchedVideos& test) { test.press(test.openPopup<FreeCoinGemsPopUp>().coins.watchBtn, 0.5); }, coins,
     WatchedVideos::FreeCoins},
    {"DaysStart", [](WatchedVideos& test) { test.press(test.openPopup<AddPopUpHandler>().watchBtn, 0.5); },
     coins, WatchedVideos::DaysStartCoins},
    {"TimeWithoutAdverts",
     [](WatchedVideos& test) { test.press(test.openPopup<RemoveAdsScript>().button, 0.5); },
     [](WatchedVideos& test) -> int64_t {
         auto timeLeft = std::max<int64_t>(0, CommonUtill::adsRemovedUntil() - test.utc);
         return (timeLeft + Span::Hour - 1) / Span::Hour; // in hours, rounded up
     },
     WatchedVideos::HoursWithoutAdverts},
    {"ExtraShots",
     [](WatchedVideos& test) {
         auto& result = EndedLevel{.tokensLeft = 1}.open();
         test.wait(0.5);
         test.press(result.gocLose.offer.gocWatchBtn, 0.5);
     },
     [](WatchedVideos&) -> int64_t { return Prefs::AreShotsOwed; }, 1},
    {"LooksOfAMatch",
     [](WatchedVideos& test) {
         auto& chooser = test.openPopup<ChooseModePopUp>();
         chooser.ShowPopup(ChooseModePopUp::Usual);
         test.wait(1);
         Driver driver(app());
         driver.run("press CarromBWBtn");
         test.wait(4);
         auto& panel = chooser.dificultyPopup;
         for (auto& card : panel.assets_Items) {
             if (card.item.Id != test.Peacock) continue;
             while (!panel.AmInView(card)) driver.run("press RightButton"), test.wait(0.5);
             test.press(card.AdsBtn, 0.5);
         }
     },
     [](WatchedVideos&) -> int64_t { return peacock().LoadAssetsState(); }, 1},
    {"PowerAimInAMatch",
     [](WatchedVideos& test) {
         auto& video = *find<PowerAimVideo>();
         video.loadAds();
         test.wait(1);
         video.ShowVideoAds();
         test.wait(0.5);
     },
     powerAims, 1},
    {"PowerAimBeforeAMatch",
     [](WatchedVideos& test) {
         test.openPage<Node>(TabNumber::Home);
         Prefs::IsPowerUp_Active = true;
         Prefs::PowerUp_Striker_Collect = 3;
         Prefs::PowerUPOn = true;
         while (!findScreen<TimerPopup>()) { // the first call may only request a video
             PowerAimOffer::propose({.GameType = GameTypeEnum::COMPUTER}, {});
             test.wait(1);
         }
         test.press(openScreen<TimerPopup>().saveBtn, 0.5);
     },
     powerAims, 1},
};

/// Tests each offer twice. If the second parameter is true, the device is offline when the video ends.
/// Otherwise, the game is killed before it gets the server's answer.
struct WatchedVideo : WatchedVideos, testing::WithParamInterface<std::tuple<VideoOffer, bool>> {};

std::string nameOf(const testing::TestParamInfo<std::tuple<VideoOffer, bool>>& test) {
    return std::string(std::get<0>(test.param).name) + (std::get<1>(test.param) ? "Offline" : "Unanswered");
}

INSTANTIATE_TEST_SUITE_P(Offers, WatchedVideo, testing::Combine(testing::ValuesIn(offers), testing::Bool()),
                         nameOf);

TEST_P(WatchedVideo, PaysOnceIfTheGameEndsRightAfterIt) {
    auto& [offer, isOffline] = GetParam();
    offer.startVideo(*this);
    auto& advert = openScreen<TestAdvert>();
    auto ownedBefore = offer.owned(*this);
    game->connector().isOffline = isOffline;
    wait(TestAdvert::VideoSeconds);
    press(advert.finishBtn, 3 * Frame);

    // The second start must not pay the reward again.
    for (int starts = 0; starts < 2; ++starts) {
        killAndSignIn();
        EXPECT_EQ(offer.owned(*this) - ownedBefore, offer.reward);
    }
}

/// Tests each offer that the server pays.
struct StalledVideo : WatchedVideos, testing::WithParamInterface<VideoOffer> {};

INSTANTIATE_TEST_SUITE_P(Offers, StalledVideo, testing::ValuesIn(offers, offers + PaidByServer),
                         [](auto& test) { return std::string(test.param.name); });

// The server pays only up to its limits, and the game doesn't know whether it would pay for another video.
TEST_P(StalledVideo, NoOtherVideoStartsUntilTheServerHasPaid) {
    GetParam().startVideo(*this);
    auto videoButton = pressedButton;
    wait(TestAdvert::VideoSeconds);
    game->network.isStalled = true;
    press(openScreen<TestAdvert>().finishBtn, 9); // until the game no longer waits for the answer

    if (videoButton) videoButton->press();
    wait(0.5);
    EXPECT_FALSE(findScreen<TestAdvert>());
}

// The server was restored from a backup, for example, so it has forgotten the game's last requests.
TEST_F(WatchedVideos, ClaimIsPaidOnceIfTheServerHasForgottenTheRequest) {
    for (bool isProcessed : {false, true}) {
        auto coinsBefore = coins();
        game->network.latency = 1;
        DailySpinManager::claimWithoutWheel();
        wait(isProcessed ? 1.5 : 0.5);
        ++game->network.cuts; // before the answer arrives
        game->network.latency = 0;
        forgetRequests(*this);
        wait(3);
        EXPECT_EQ(coins() - coinsBefore, LuckySpinCoins) << isProcessed;
    }
}

TEST_F(WatchedVideos, PowerAimIsChargedOnceIfTheGameEndsRightAfterIt) {
    constexpr int SecondAim = 1; // its position in the price list
    for (bool isOffline : {true, false}) {
        auto gemsBefore = gems();
        game->connector().isOffline = isOffline;
        PendingPowerUps::ApplyPowerUp(SecondAim);
        wait(3 * Frame);
        for (int starts = 0; starts < 2; ++starts) {
            killAndSignIn();
            EXPECT_EQ(gemsBefore - gems(), SecondAimGems) << isOffline;
        }
    }
}

TEST_F(WatchedVideos, RewardEarnedBeforeMidnightCountsForThatDay) {
    dailySpins().claimDailyWheelBonus({});
    wait(1);

    // The player earns the rewards of the second day offline, an hour before midnight.
    utc += 47 * Span::Hour;
    wait(3);
    game->connector().isOffline = true;
    wait(1);
    dailySpins().claimDailyWheelBonus({});
    DailyBonus({});

    // The server gets the claims an hour after midnight.
    utc += 2 * Span::Hour;
    killAndSignIn();
    EXPECT_FALSE(dailySpins().dailySpinStats->isDailySpinAlreadyClaimed) << "the third day has its own spin";
    EXPECT_EQ(dailySpins().dailySpinStats->dayStreak, 2) << "spins on the first and the second day";
    EXPECT_NEAR(double(DailySpinManager::RemainingTime_ForDailyBonus()), (20 - 2) * Span::Hour, Span::Minute)
        << "the next bonus is due 20 hours after this one was earned";
}

/// If one stored claim is damaged, the other claims must still be paid. A claim has the name of the server's
/// function, "f", and its arguments, "a".
TEST_F(WatchedVideos, DamagedClaimDoesNotAffectOthers) {
    const std::string luckySpin = R"({"id":"first","f":"claimSpinsCoins","a":"{\"wv\":1}"})",
                      timelineVideo = R"({"id":"last","f":"onRewardFuncTimeLine","a":"{}"})";
    const char* ofAnotherVersion =
        R"({"id":"x","f":"unknown","a":"{\"earned\":\"then\"}","r":true,"more":1})";
    for (auto* damaged :
         {R"({"id":"x","f":"claimSpinsCoins","a":"{\"wv\":"})", R"({"id":"x","f":7,"a":[]})",
          R"({"id":"x","f":"claimSp)", "5", R"({"f":"claimSpinsCoins","a":"{}"})", ofAnotherVersion}) {
        SCOPED_TRACE(damaged);
        game->log.clear();
        auto coinsBefore = coins();
        setServerValue("system/rewards/" + game->uid(), nullptr); // so that today's rewards are paid again
        Prefs::OwedRewards = "[" + luckySpin + "," + damaged + "," + timelineVideo + "]";
        find<RewardClaims>()->sendNext();
        wait(1);
        EXPECT_EQ(coins() - coinsBefore, LuckySpinCoins + TimelineCoins);
        EXPECT_EQ(Prefs::OwedRewards.get(), "[]");
        EXPECT_EQ(game->log.empty(), damaged == ofAnotherVersion)
            << "only damaged claims are logged: " << testing::PrintToString(game->log);
    }
}

TEST_F(WatchedVideos, ClaimsStoredByAnOlderVersionArePaidOnce) {
    auto coinsBefore = coins(), gemsBefore = gems();
    // An older version has stored a lucky spin, a video of the reward timeline, and three power aims. -1 is a
    // free power aim, 0 and 1 are positions in the price list.
    Prefs::IsLuckySpinPaid = true;
    Prefs::LuckySpinClaim = "wheel";
    Prefs::OwedStep = R"({"day":"01/01/2026","count":3,"wasSent":true})";
    Prefs::StepClaim = "step";
    Prefs::Pending_PowerUp = "-1,0,1";
    // The server has already paid the lucky spin, but the game ended before the answer arrived.
    cloud().call("claimSpinsCoins", {{"wv", 1}, {"claim", "wheel"}}, {});
    wait(1);
    for (int starts = 0; starts < 2; ++starts) {
        killAndSignIn();
        EXPECT_EQ(coins() - coinsBefore, LuckySpinCoins + TimelineCoins);
        EXPECT_EQ(gemsBefore - gems(), FirstAimGems + SecondAimGems);
    }
}

} // namespace
