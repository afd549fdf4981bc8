#include "rewards/wheel/SetWheelValues.h"

#include "backend/login/LoginPopup.h"
#include "rewards/spins/DailySpinManager.h"
#include "rewards/spins/SpinPrefs.h"
#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Answers.h"
#include "shared/services/CoinBurst.h"
#include "shared/services/SocialNetwork.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "shell/waiting/Ask.h"
#include "shell/waiting/RewardedVideo.h"
#include "store/purchases/PurchaseManager.h"

using Config = DailySpinWheelConfig;

namespace {

const RewardedVideo Video{RewardedAd::LuckySpin, "luckySpin"};

/// Means that no other wheel is offered after the daily wheel.
constexpr int NoOffer = 0;

/// Stops the sound of falling coins. Called if the player leaves during the coins' animation.
void silence() {
    if (auto* sound = find<Sound>()) sound->StopEffects();
}

} // namespace

SetWheelValues::SetWheelValues(Layer layer) : PopupAnimation("SetWheelValues", Show_Time, layer) {
    isOverHome = layer == Layer::Popup;
    for (int i = 0; i < WheelLayout::Segments; ++i) wheel.add();
    auto showParts = [this](Stage now) {
        offer.show(now == Stage::Offer);
        rewardPanal.show(now > Stage::Spin && isPaid);
        rewardPanal.claimBtn.show(now == Stage::Claim);
        skip.show(now >= Stage::Claim);
        // A popup over the home screen can always be closed. A separate scene can't be closed while the wheel
        // turns or the coins are counted.
        backBtn.interactable = isOverHome || (now != Stage::Spin && now != Stage::Shower);
    };
    stage.onChange.connect(this, showParts);
    showParts(stage);

    backBtn.onClick = [this] { ClosePopup(); };
    offer.DailySpinBtn.onClick = [this] { spin(); };
    offer.LuckySpinBtn.onClick = [this] { ShowLuckyBonusWatchAd(); };
    offer.BumperBtn.onClick = [this] { Purchase_BumperSpin(); };
    pinkoutlinetop.FbloginBtn.hide();
    pinkoutlinebottom.FbloginBtn.onClick = [this] { OpenFbLogin(); };
    rewardPanal.claimBtn.onClick = skip.onClick = [this] { goOn(); };
    rotatewheel.onRest = [this] { shower(); };
    dailySpins().onChanged.connect(this, [this] { refresh(); });
}

void SetWheelValues::started() {
    // Keeps the home screen from opening a wheel again today. An A/B test decides which wheel it opens.
    (Prefs::DailyAndLuckySpin_AB == "A" ? Prefs::DailyBonusClaimDate : Prefs::LuckyBonusClaimDate) =
        serverDay();
    if (auto* sound = find<Sound>()) sound->PlayDailyBonusMusic();
    if (auto* ads = find<Ads>()) ads->showPanel(AdPanel::Banner, false);
    Video.preload(this);
    refresh();
    if (dailySpins().dailySpinStats) return;
    dailySpins().isDailyBonusAvailable(
        ask<bool>(this, {.seconds = Constants::AD_TIMEOUT_DURATION}, [this](bool isKnown) {
            if (isKnown) return;
            showToast("TRY_AGAIN");
            ClosePopup();
        }));
}

void SetWheelValues::destroyed() {
    PopupAnimation::destroyed();
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    if (auto* ads = find<Ads>()) ads->showPanel(AdPanel::Banner, true);
}

bool SetWheelValues::back() { return !backBtn.interactable || PopupAnimation::back(); }

void SetWheelValues::ClosePopup() {
    if (stage == Stage::Shower) silence();
    if (isOverHome) return HideAnim();
    userPrefs().TabNumber = TabNumber::Reward;
    sceneManager().GoToMainMenu();
}

// --- The offers

void SetWheelValues::refresh() {
    if (leaving) return;
    auto& spins = dailySpins();
    if (!spins.dailySpinStats) {
        // The account has changed. Wait until the server has sent the new player's state.
        if (stage == Stage::Offer) stage = Stage::Wait;
        return;
    }
    if (stage != Stage::Wait && stage != Stage::Offer) return;
    int wheel = stage == Stage::Offer ? wheelType : spins.currentSpinType;
    if (wheel == Config::Daily && spins.dailySpinStats->isDailySpinAlreadyClaimed) {
        wheel = Prefs::SpinType;
        if (wheel == NoOffer) return ClosePopup();
    }
    if (!DailySpinManager::Check_SpinConfigFault(wheel)) return open(wheel);
    showToast("TRY_AGAIN");
    ClosePopup();
}

void SetWheelValues::open(int wheel) {
    if (!dailySpins().dailySpinStats) return void(stage = Stage::Wait);
    static constexpr const char* Titles[] = {"DAILY_SPIN", "lucky_spin", "bumper_spin"};
    wheel = std::clamp(wheel, int(Config::Daily), int(Config::Bumper));
    wheelType = Config::Wheel(wheel);
    DailyHeader.term(Titles[wheel]);
    if (wheel != Config::Lucky) isWheelFlip = false; // only the lucky wheel has a second side
    dailyStreakCoins = friendBonusCoin = 0;
    if (wheel == Config::Daily) fillBonusRows();
    pinkoutlinetop.show(wheel == Config::Daily && !pinkoutlinetop.cells.empty());
    pinkoutlinebottom.show(wheel == Config::Daily && !pinkoutlinebottom.cells.empty());
    layOut();
    bool isNew = stage != Stage::Offer;
    stage = Stage::Offer;
    showOffer();
    if (!isNew) return;
    playClip(Clip::Swoosh);
    if (offer.LuckySpinBtn.shown() && offer.noOfads > 0) Video.log(Constants::REWARDED_AVAILABLE);
}

void SetWheelValues::layOut() {
    auto& stats = *dailySpins().dailySpinStats;
    int index = wheelType == Config::Bumper  ? stats.bumperIndex
                : wheelType == Config::Lucky ? stats.luckySpinIndex
                                             : stats.dailySpinIndex;
    layout = WheelLayout::of(DailySpinManager::getDailySpinWheelConfig().value_or(Config{}), wheelType, index,
                             isWheelFlip);
    writeAmounts();
    Text* prizes[] = {&Prize1, &Prize2, &Prize3};
    for (int i = 0; i < 3; ++i) *prizes[i] = Formatter::AbbreviateNumber(layout.prizes[i]);
    highlighter = -1;
}

void SetWheelValues::writeAmounts() {
    for (int i = 0; i < WheelLayout::Segments; ++i)
        wheel[i].amount = Formatter::AbbreviateNumber(layout.amounts[i]);
}

void SetWheelValues::fillBonusRows() {
    auto config = DailySpinManager::getDailySpinWheelConfig().value_or(Config{});
    auto& stats = *dailySpins().dailySpinStats;
    auto fill = [](BonusRow& row, const std::vector<std::pair<int, int>>& steps, int reached) {
        // At most five bonuses are shown, so that they are readable. The current bonus is one of them.
        constexpr int Cells = 5;
        int first = std::clamp(reached - Cells / 2, 0, std::max(0, int(steps.size()) - Cells));
        row.cells.clear();
        for (int i = first; i < std::min(first + Cells, int(steps.size())); ++i) {
            auto& cell = row.cells.add();
            cell.count = steps[i].first;
            cell.amount = Formatter::AbbreviateNumber(steps[i].second);
            cell.isReached = i <= reached;
            cell.isCurrent = i == reached;
        }
        return reached < 0 || steps.empty() ? 0 : steps[reached].second;
    };

    std::vector<std::pair<int, int>> days, friends;
    for (int amount : config.streakBonuses) days.emplace_back(int(days.size()) + 1, amount);
    // After the last day's bonus, the bonuses start again with the first day.
    int day = days.empty() ? -1 : std::max(0, stats.dayStreak) % int(days.size());
    dailyStreakCoins = fill(pinkoutlinetop, days, day);

    auto* network = find<SocialNetwork>();
    bool isSignedIn = network && network->isUserFbLoggedIn();
    int count = isSignedIn ? std::max(Prefs::FriendsCounForFb.get(), stats.fbFriends) : 0, reached = -1;
    for (auto& [needed, amount] : config.friendBonuses) {
        if (std::atoi(needed.c_str()) <= count) reached = int(friends.size());
        friends.emplace_back(std::atoi(needed.c_str()), amount);
    }
    friendBonusCoin = fill(pinkoutlinebottom, friends, reached);
    pinkoutlinebottom.FbloginBtn.show(LoginPopup::isWorthOffering());
}

void SetWheelValues::showOffer() {
    auto& spins = dailySpins();
    auto& stats = *spins.dailySpinStats;
    bool isLucky = wheelType == Config::Lucky, isBumper = wheelType == Config::Bumper;
    bool isFreeLucky = isLucky && spins.IsLuckySpinAvailable();
    bool canSpin = isBumper  ? stats.bumperAvalibale > 0
                   : isLucky ? isFreeLucky
                             : !stats.isDailySpinAlreadyClaimed;
    offer.DailySpinBtn.show(canSpin);
    offer.FreeSpin.show(!isBumper);
    offer.spins = isBumper ? stats.bumperAvalibale : 0;

    offer.LuckySpinBtn.show(isLucky && !canSpin && hasRewardedVideos());
    offer.noOfads = spins.luckyVideosLeft();
    offer.LuckySpinBtn.interactable = offer.noOfads > 0;
    offer.timertext.show(isLucky && !isFreeLucky);
    if (offer.timertext.shown())
        offer.timertext.term("Free_spin_in_X",
                             {{"X", timeLeftText(spins.RemainingTime_ForLuckySpin(), TimeForms::Whole)}});

    offer.BumperBtn.show(isBumper && !canSpin);
    auto shop = DailySpinManager::getBumperShop();
    auto price = purchases().getPrice(shop.skuid);
    offer.bumperTxt.term("SPIN_RS", {{"XN", shop.count}, {"X", price.empty() ? shop.fallbackPrice : price}});
}

void SetWheelValues::frame() {
    PopupAnimation::frame();
    if (stage == Stage::Offer && secondHand.hasMoved()) showOffer();
}

void SetWheelValues::ShowLuckyBonusWatchAd() {
    watchForReward(Video, offer.adLoading, [me = Ref(this)] {
        me && me->stage == Stage::Offer ? me->spin(true) : dailySpins().earnLuckySpin();
    });
}

void SetWheelValues::Purchase_BumperSpin() {
    offer.BumperBtn.interactable = false;
    auto shop = DailySpinManager::getBumperShop();
    purchases().Buy(shop.skuid, {{"bumperspin", std::atoi(shop.count.c_str())}},
                    {this, [this, shop](Purchase how) {
                         offer.BumperBtn.interactable = true;
                         auto* analytics = find<Analytics>();
                         if (analytics && isCredited(how))
                             analytics->logEarnedVirtualCurrencyEvent(
                                 "bumperspin", std::atoi(shop.count.c_str()), "BUMPER_SPIN", "iap");
                     }});
}

void SetWheelValues::OpenFbLogin() {
    parent()->make<LoginPopup>(Reply<LoginPopup::Answer>(this, [](auto answer) {
        if (answer == LoginPopup::Answer::SignedIn) LoginPopup::goToGems();
    }));
}

// --- A spin

void SetWheelValues::spin(bool forVideo) {
    if (stage != Stage::Offer) return;
    stage = Stage::Spin;
    isPaid = false;
    isAdwatch = forVideo;
    cointext.wait(true);
    playClip(Clip::SpinStart);
    rotatewheel.OnSpinDown(layout.target);

    Reply<int, int> answer(this, [this](int code, int coins) { claimed(code, coins); });
    auto& spins = dailySpins();
    if (wheelType == Config::Daily) return spins.claimDailyWheelBonus(answer);
    if (wheelType == Config::Bumper) return spins.claimBumperBoxBonus(answer);
    spins.claimLuckyBoxBonus(isAdwatch, answer);
}

void SetWheelValues::claimed(int code, int coins) {
    if (code == DailySpinManager::Credited) {
        isPaid = true;
        settle(coins);
        return rotatewheel.mayStop();
    }
    // The server hasn't paid anything, so no segment may show an amount when the wheel stops.
    for (auto& segment : wheel) segment.amount = "";
    rotatewheel.mayStop();
    cointext.wait(false);
    stage = Stage::Next;
    bool isTaken = code == DailySpinManager::AlreadyClaimed;
    if (isTaken || (code == DailySpinManager::Failed && !isAdwatch))
        showToast(isTaken ? "alreadyClaimed" : "claim_failed");
    bool goesOn = isTaken && (wheelType == Config::Daily ||
                              (wheelType == Config::Lucky && dailySpins().luckyVideosLeft() > 0));
    constexpr double ReadingTime = 2.25;
    later("Next", ReadingTime, [=, this] { goesOn ? next() : ClosePopup(); });
}

/// Splits the paid coins into the wheel's prize, the bonus for days in a row, and the bonus for friends. Only
/// the server knows the bonus for friends, so it is what remains after the other two.
void SetWheelValues::settle(int coins) {
    paid = coins;
    wheelCoins = layout.result();
    friendBonusCoin = coins - wheelCoins - dailyStreakCoins;
    if (wheelType != Config::Daily || friendBonusCoin < 0) {
        wheelCoins = coins;
        dailyStreakCoins = friendBonusCoin = 0;
        layout.show(coins);
        writeAmounts();
    }

    static constexpr const char* Places[] = {"DAILY_SPIN", "LUCKY_SPIN", "BUMPER_SPIN"};
    if (auto* analytics = find<Analytics>()) {
        analytics->logEarnedVirtualCurrencyEvent("coins", coins, Places[wheelType],
                                                 isAdwatch ? "ads" : "free");
        if (wheelType == Config::Bumper) analytics->logSpendVirtualCurrencyEvent("bumperspin", 1, "coins");
    }
    if (wheelType != Config::Bumper)
        logEvent(wheelType == Config::Lucky ? "Lucky_Spin_claim" : "Daily_Spin_claim");
}

std::array<std::pair<Text&, int>, 3> SetWheelValues::gains() {
    return {{{rewardPanal.SB, wheelCoins},
             {rewardPanal.DB, dailyStreakCoins},
             {rewardPanal.FB, friendBonusCoin}}};
}

void SetWheelValues::shower() {
    if (stage != Stage::Spin) return;
    highlighter = layout.target;
    for (auto [text, coins] : gains()) {
        text = Formatter::AbbreviateNumber(coins);
        text.show(coins > 0 && wheelCoins != paid);
    }
    stage = Stage::Shower;
    playClip(Clip::SpinReward);
    playClip(Clip::CoinFalling);
    run("Count", count());
    constexpr double Length = 4;
    later("Shower", Length, [this] { showerEnded(); });
}

Routine SetWheelValues::count() {
    constexpr double Length = 0.7, Pause = 0.25, Tick = 0.08;
    auto& sum = rewardPanal.TB;
    int counted = 0;
    rewardPanal.counted = 0;
    for (auto [text, coins] : gains()) {
        rewardPanal.counted += 1;
        if (coins <= 0) continue;
        for (double begun = app().time(), ticked = 0, part = 0; part < 1;) {
            part = std::min(1.0, (app().time() - begun) / Length);
            sum = Formatter::AbbreviateNumber(counted + int(coins * part));
            if (app().time() - ticked >= Tick) ticked = app().time(), playClip(Clip::ScoreCounter);
            co_await nextFrame();
        }
        counted += coins;
        co_await seconds(Pause);
    }
}

void SetWheelValues::showerEnded() {
    stop("Count");
    rewardPanal.TB = Formatter::AbbreviateNumber(paid);
    rewardPanal.counted = 3;
    if (wheelType != Config::Lucky) {
        stage = Stage::Claim;
        return playClip(Clip::Swoosh);
    }
    showAnswer("coinsReceieved", {{"X", Formatter::AbbreviateNumber(paid)}});
    collect();
}

void SetWheelValues::collect() {
    stage = Stage::Next;
    cointext.wait(false);
    playClip(Clip::ScoreReceived);
    hearCoinFlight(*this);
    constexpr double Flight = 1.5;
    later("Next", Flight, [this] { next(); });
}

void SetWheelValues::goOn() {
    if (stage == Stage::Claim) return collect();
    if (stage == Stage::Next && isPaid && isPending("Next")) {
        cancel("Next");
        next();
    }
}

int SetWheelValues::nextOffer() {
    auto& spins = dailySpins();
    int wheel = Prefs::SpinType;
    bool hasSpin = wheel != Config::Lucky || spins.IsLuckySpinAvailable() ||
                   (hasRewardedVideos() && spins.luckyVideosLeft() > 0);
    return hasSpin && !DailySpinManager::Check_SpinConfigFault(wheel) ? wheel : NoOffer;
}

void SetWheelValues::next() {
    if (wheelType != Config::Daily) return open(wheelType);
    int wheel = nextOffer();
    if (wheel == NoOffer) return ClosePopup();
    isFlipping = true;
    playClip(Clip::WheelFlip);
    constexpr double HalfFlip = 0.65;
    later("Flip", HalfFlip, [=, this] {
        isFlipping = false;
        isWheelFlip = true;
        open(wheel);
    });
}
