#include "backend/claims/ClaimPrefs.h"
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
    static constexpr const char* Casino = "1";
    static constexpr int Peacock = 13, LuckySpin = 1000;

    Game* game = nullptr;
    std::optional<Game::In> in;

    WatchedVideos() {
        data->assets->catalogue[Casino].assetCost = {.type = "w", .value = 2};
        data->configured->bData.luckyRewards = {LuckySpin};
        game = &guest(true);
        in.emplace(*game);
        play(3, 2);
        markDailyPopupsSeen();
    }
    template <class Page> Page& page(int tab) {
        Prefs::ActiveAssetStore = true;
        hub().isfirstSessionDone = false; // prevents the popups of a new day
        userPrefs().TabNumber = tab;
        app().scenes().load(SceneManager::maineMenuSceneName2);
        wait(2);
        return dynamic_cast<Page&>(*openScreen<MainMenuUI>().tabViewScroll.page(tab));
    }
    template <class Popup> Popup& popup() {
        page<Node>(TabNumber::Home);
        auto& made = app().scenes().root()->make<Popup>();
        wait(1);
        return made;
    }
    SetWheelValues& luckyWheel() {
        dailySpins().currentSpinType = DailySpinWheelConfig::Lucky;
        sceneManager().GoToDailyBonusScene();
        wait(1);
        return openScreen<SetWheelValues>();
    }
    int64_t coins() { return serverValue("default/Y/" + game->uid() + "/m/c"); }
    int64_t gems() { return serverValue("default/Y/" + game->uid() + "/m/u"); }
    void kill() {
        in.reset();
        killGame(*this, *game);
        signIn(*game);
        in.emplace(*game);
        wait(3);
    }
};

/// A place in the game where the player gets a reward for watching a video.
struct Place {
    const char* name;
    /// Opens the place, and presses its button for a video.
    void (*watch)(WatchedVideos&);
    /// Returns how much of the reward the player has.
    int64_t (*owned)(WatchedVideos&);
    int64_t pay; ///< the reward for one video
};

int64_t coins(WatchedVideos& at) { return at.coins(); }
int64_t powerAims(WatchedVideos&) { return MyTotal_PowerUp(); }

const CarromAssets& peacock() {
    return *std::ranges::find(CarromAssets::all(), WatchedVideos::Peacock, &CarromAssets::Id);
}

const Place places[] = {
    {"Asset",
     [](WatchedVideos& at) {
         auto& store = at.page<AssetStoreUI>(TabNumber::Strikers);
         at.press(store.list.rows[0].assetCards[1].offer.adsWatchBtn, 0.5);
     },
     [](WatchedVideos& at) -> int64_t {
         auto part = at.serverValue("system/assets/" + at.game->uid() + "/" + at.Casino);
         return part.is_null() ? 0 : part.value("vw", 0);
     },
     1},
    {"Chest",
     [](WatchedVideos& at) {
         auto chest = at.data->rewards->chests.find("p")->config;
         chest.chestType = "p";
         chest.betCountryname = "3";
         chest.number = 1;
         chest.status = ChestSlotConfig::Unlocking;
         chest.unlockTime = at.utc + chest.lockTime * 60'000;
         at.setServerValue("system/chests/" + at.game->uid() + "/chests/0", recordJson(chest));
         at.press(at.page<SlotManager>(TabNumber::Chests).Slots_List[0].chestButton, 0.5);
     },
     [](WatchedVideos& at) -> int64_t {
         return -at.serverValue("system/chests/" + at.game->uid() + "/chests/0/nv").get<int>();
     },
     1},
    {"Timeline",
     [](WatchedVideos& at) {
         auto& steps = at.page<RewardsPage>(TabNumber::Reward).rewardController.steps;
         at.press(steps[0].button, 0.5);
     },
     coins, 500},
    {"LuckyWheel",
     [](WatchedVideos& at) {
         dailySpins().claimLuckyBoxBonus(false, {});
         at.wait(1);
         at.press(at.luckyWheel().offer.LuckySpinBtn, 0.5);
     },
     coins, WatchedVideos::LuckySpin},
    {"Deal",
     [](WatchedVideos& at) {
         lockedDeals().ClaimLockedDeals(1);
         at.wait(1);
         at.press(at.popup<LockedDealsManager>().cards[1].dealBtn, 0.5);
     },
     [](WatchedVideos& at) -> int64_t {
         lockedDeals().GetLockedDealsData();
         at.wait(1);
         return lockedDeals().deal(2)->videosWatched;
     },
     1},
    {"FreeCoins", [](WatchedVideos& at) { at.press(at.popup<FreeCoinGemsPopUp>().coins.watchBtn, 0.5); },
     coins, 500},
    {"DaysStart", [](WatchedVideos& at) { at.press(at.popup<AddPopUpHandler>().watchBtn, 0.5); }, coins,
     1000},
    {"TimeWithoutAdverts", [](WatchedVideos& at) { at.press(at.popup<RemoveAdsScript>().button, 0.5); },
     [](WatchedVideos& at) -> int64_t {
         constexpr int64_t Hour = 3'600'000;
         return std::max<int64_t>(0, CommonUtill::adsRemovedUntil() - at.utc + Hour - 1) / Hour;
     },
     4},
    {"ExtraShots",
     [](WatchedVideos& at) {
         auto& result = EndedLevel{.tokensLeft = 1}.open();
         at.wait(0.5);
         at.press(result.gocLose.offer.gocWatchBtn, 0.5);
     },
     [](WatchedVideos&) -> int64_t { return Prefs::AreShotsOwed; }, 1},
    {"LooksOfAMatch",
     [](WatchedVideos& at) {
         auto& chooser = at.popup<ChooseModePopUp>();
         chooser.ShowPopup(ChooseModePopUp::Usual);
         at.wait(1);
         Driver driver(app());
         driver.run("press CarromBWBtn");
         at.wait(4);
         auto& panel = chooser.dificultyPopup;
         for (auto& card : panel.assets_Items) {
             if (card.item.Id != at.Peacock) continue;
             while (!panel.AmInView(card)) driver.run("press RightButton"), at.wait(0.5);
             at.press(card.AdsBtn, 0.5);
         }
     },
     [](WatchedVideos&) -> int64_t { return peacock().LoadAssetsState(); }, 1},
    {"PowerAimInAMatch",
     [](WatchedVideos& at) {
         auto& video = *find<PowerAimVideo>();
         video.loadAds();
         at.wait(1);
         video.ShowVideoAds();
         at.wait(0.5);
     },
     powerAims, 1},
    {"PowerAimBeforeAMatch",
     [](WatchedVideos& at) {
         at.page<Node>(TabNumber::Home);
         Prefs::IsPowerUp_Active = true;
         Prefs::PowerUp_Striker_Collect = 3;
         Prefs::PowerUPOn = true;
         while (!at.open<TimerPopup>())
             PowerAimOffer::propose({.GameType = GameTypeEnum::COMPUTER}, {}),
                 at.wait(1); // the first call may only request a video
         at.press(at.openScreen<TimerPopup>().saveBtn, 0.5);
     },
     powerAims, 1},
};

/// Tests each place twice: the connection is cut during the video, or the server's answer comes too late.
struct WatchedVideo : WatchedVideos, testing::WithParamInterface<std::tuple<Place, bool>> {};

std::string nameOf(const testing::TestParamInfo<std::tuple<Place, bool>>& test) {
    return std::string(std::get<0>(test.param).name) + (std::get<1>(test.param) ? "Cut" : "Unheard");
}

INSTANTIATE_TEST_SUITE_P(Places, WatchedVideo, testing::Combine(testing::ValuesIn(places), testing::Bool()),
                         nameOf);

TEST_P(WatchedVideo, PaysOnceIfTheGameEndsRightAfterIt) {
    auto& [place, isCut] = GetParam();
    place.watch(*this);
    auto& advert = openScreen<TestAdvert>();
    auto before = place.owned(*this);
    game->connector().isOffline = isCut;
    wait(TestAdvert::VideoSeconds);
    press(advert.finishBtn, 3 * Frame);
    for (int runs = 0; runs < 2; ++runs) {
        kill();
        EXPECT_EQ(place.owned(*this) - before, place.pay);
    }
}

TEST_F(WatchedVideos, PowerAimIsChargedOnceIfTheGameEndsRightAfterIt) {
    for (bool isCut : {true, false}) {
        auto before = gems();
        game->connector().isOffline = isCut;
        PendingPowerUps::ApplyPowerUp(1);
        wait(3 * Frame);
        for (int runs = 0; runs < 2; ++runs) {
            kill();
            EXPECT_EQ(before - gems(), 5) << isCut;
        }
    }
}

TEST_F(WatchedVideos, RewardEarnedBeforeMidnightCountsForThatDay) {
    dailySpins().claimDailyWheelBonus({});
    wait(1);
    utc += 47 * Span::Hour;
    wait(3);
    game->connector().isOffline = true;
    wait(1);
    dailySpins().claimDailyWheelBonus({});
    DailyBonus({});
    utc += 2 * Span::Hour;
    kill();
    EXPECT_FALSE(dailySpins().dailySpinStats->isDailySpinAlreadyClaimed);
    EXPECT_EQ(dailySpins().dailySpinStats->dayStreak, 2);
    EXPECT_NEAR(double(DailySpinManager::RemainingTime_ForDailyBonus()), 18 * Span::Hour, Span::Minute);
}

/// If one stored claim is damaged, the other claims must still be paid.
TEST_F(WatchedVideos, DamagedClaimDoesNotAffectOthers) {
    const std::string first = R"({"id":"first","f":"claimSpinsCoins","a":"{\"wv\":1}"})",
                      last = R"({"id":"last","f":"onRewardFuncTimeLine","a":"{}"})";
    const char* ofAnotherVersion =
        R"({"id":"x","f":"unknown","a":"{\"earned\":\"then\"}","r":true,"more":1})";
    for (auto* damaged :
         {R"({"id":"x","f":"claimSpinsCoins","a":"{\"wv\":"})", R"({"id":"x","f":7,"a":[]})",
          R"({"id":"x","f":"claimSp)", "5", R"({"f":"claimSpinsCoins","a":"{}"})", ofAnotherVersion}) {
        SCOPED_TRACE(damaged);
        game->log.clear();
        auto before = coins();
        setServerValue("system/rewards/" + game->uid(), nullptr);
        Prefs::OwedRewards = "[" + first + "," + damaged + "," + last + "]";
        find<RewardClaims>()->sendNext();
        wait(1);
        EXPECT_EQ(coins() - before, LuckySpin + 500);
        EXPECT_EQ(Prefs::OwedRewards.get(), "[]");
        EXPECT_EQ(game->log.empty(), damaged == ofAnotherVersion) << testing::PrintToString(game->log);
    }
}

TEST_F(WatchedVideos, ClaimsStoredByAnOlderVersionArePaidOnce) {
    auto coinsBefore = coins(), gemsBefore = gems();
    Prefs::IsLuckySpinPaid = true;
    Prefs::LuckySpinClaim = "wheel";
    Prefs::OwedStep = R"({"day":"01/01/2026","count":3,"wasSent":true})";
    Prefs::StepClaim = "step";
    Prefs::Pending_PowerUp = "-1,0,1";
    // The server has paid this claim, but the game ended before the answer arrived.
    cloud().call("claimSpinsCoins", {{"wv", 1}, {"claim", "wheel"}}, {});
    wait(1);
    for (int runs = 0; runs < 2; ++runs) {
        kill();
        EXPECT_EQ(coins() - coinsBefore, LuckySpin + 500);
        EXPECT_EQ(gemsBefore - gems(), 2 + 5);
    }
}

} // namespace
