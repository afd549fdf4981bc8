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
void stopCoinSound() {
    if (auto* sound = find<Sound>()) sound->StopEffects();
}

} // namespace

SetWheelValues::SetWheelValues(Layer layer) : PopupAnimation("SetWheelValues", Show_Time, layer) {
    isOverHome = layer == Layer::Popup;
    for (int i = 0; i < WheelLayout::Segments; ++i) wheel.add();
    auto updateParts = [this](Stage newStage) {
        offer.show(newStage == Stage::Offer);
        rewardPanal.show(newStage > Stage::Spin && isPaid);
        rewardPanal.claimBtn.show(newStage == Stage::Claim);
        skip.show(newStage >= Stage::Claim);
        // A popup over the home screen can always be closed. A separate scene can't be closed while the wheel
        // turns or the coins are counted.
        backBtn.interactable = isOverHome || (newStage != Stage::Spin && newStage != Stage::Shower);
    };
    stage.onChange.connect(this, updateParts);
    updateParts(stage);

    backBtn.onClick = [this] { ClosePopup(); };
    offer.DailySpinBtn.onClick = [this] { spin(); };
    offer.LuckySpinBtn.onClick = [this] { ShowLuckyBonusWatchAd(); };
    offer.BumperBtn.onClick = [this] { Purchase_BumperSpin(); };
    pinkoutlinetop.FbloginBtn.hide();
    pinkoutlinebottom.FbloginBtn.onClick = [this] { OpenFbLogin(); };
    rewardPanal.claimBtn.onClick = skip.onClick = [this] { advance(); };
    rotatewheel.onStopped = [this] { startShower(); };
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
    if (stage == Stage::Shower) stopCoinSound();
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
    if (!DailySpinManager::Check_SpinConfigFault(wheel)) return openWheel(wheel);
    showToast("TRY_AGAIN");
    ClosePopup();
}

void SetWheelValues::openWheel(int wheel) {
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
    updateLayout();
    bool isNew = stage != Stage::Offer;
    stage = Stage::Offer;
    showOffer();
    if (!isNew) return;
    playClip(Clip::Swoosh);
    if (offer.LuckySpinBtn.shown() && offer.noOfads > 0) Video.log(Constants::REWARDED_AVAILABLE);
}

void SetWheelValues::updateLayout() {
    auto& stats = *dailySpins().dailySpinStats;
    int index = wheelType == Config::Bumper  ? stats.bumperIndex
                : wheelType == Config::Lucky ? stats.luckySpinIndex
                                             : stats.dailySpinIndex;
    layout = WheelLayout::of(DailySpinManager::getDailySpinWheelConfig().value_or(Config{}), wheelType, index,
                             isWheelFlip);
    showAmounts();
    Text* prizes[] = {&Prize1, &Prize2, &Prize3};
    for (int i = 0; i < 3; ++i) *prizes[i] = Formatter::AbbreviateNumber(layout.prizes[i]);
    highlighter = -1;
}

void SetWheelValues::showAmounts() {
    for (int i = 0; i < WheelLayout::Segments; ++i)
        wheel[i].amount = Formatter::AbbreviateNumber(layout.amounts[i]);
}

void SetWheelValues::fillBonusRows() {
    auto config = DailySpinManager::getDailySpinWheelConfig().value_or(Config{});
    auto& stats = *dailySpins().dailySpinStats;
    auto fillRow = [](BonusRow& row, const std::vector<std::pair<int, int>>& bonuses, int lastReached) {
        // At most five bonuses are shown, so that they are readable. The current bonus is one of them.
        constexpr int MaxCells = 5;
        int first = std::clamp(lastReached - MaxCells / 2, 0, std::max(0, int(bonuses.size()) - MaxCells));
        row.cells.clear();
        for (int i = first; i < std::min(first + MaxCells, int(bonuses.size())); ++i) {
            auto& cell = row.cells.add();
            cell.count = bonuses[i].first;
            cell.amount = Formatter::AbbreviateNumber(bonuses[i].second);
            cell.isReached = i <= lastReached;
            cell.isCurrent = i == lastReached;
        }
        return lastReached < 0 || bonuses.empty() ? 0 : bonuses[lastReached].second;
    };

    std::vector<std::pair<int, int>> days, friends;
    for (int amount : config.streakBonuses) days.emplace_back(int(days.size()) + 1, amount);
    // After the last day's bonus, the bonuses start again with the first day.
    int day = days.empty() ? -1 : std::max(0, stats.dayStreak) % int(days.size());
    dailyStreakCoins = fillRow(pinkoutlinetop, days, day);

    auto* network = find<SocialNetwork>();
    bool isSignedIn = network && network->isUserFbLoggedIn();
    int friendCount = isSignedIn ? std::max(Prefs::FriendsCounForFb.get(), stats.fbFriends) : 0,
        lastReached = -1;
    for (auto& [needed, amount] : config.friendBonuses) {
        if (std::atoi(needed.c_str()) <= friendCount) lastReached = int(friends.size());
        friends.emplace_back(std::atoi(needed.c_str()), amount);
    }
    friendBonusCoin = fillRow(pinkoutlinebottom, friends, lastReached);
    pinkoutlinebottom.FbloginBtn.show(LoginPopup::canOfferLogin());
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
    if (stage == Stage::Offer && secondHand.isNewSecond()) showOffer();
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
                    {this, [this, shop](PurchaseResult result) {
                         offer.BumperBtn.interactable = true;
                         auto* analytics = find<Analytics>();
                         if (analytics && isCredited(result))
                             analytics->logEarnedVirtualCurrencyEvent(
                                 "bumperspin", std::atoi(shop.count.c_str()), "BUMPER_SPIN", "iap");
                     }});
}

void SetWheelValues::OpenFbLogin() {
    parent()->make<LoginPopup>(Reply<LoginPopup::Answer>(this, [](auto answer) {
        if (answer == LoginPopup::Answer::SignedIn) LoginPopup::goHomeForGems();
    }));
}

// --- A spin

void SetWheelValues::spin(bool forVideo) {
    if (stage != Stage::Offer) return;
    stage = Stage::Spin;
    isPaid = false;
    isAdwatch = forVideo;
    cointext.setFrozen(true);
    playClip(Clip::SpinStart);
    rotatewheel.OnSpinDown(layout.target);

    Reply<int, int> onReply(this, [this](int code, int coins) { onClaimReply(code, coins); });
    auto& spins = dailySpins();
    if (wheelType == Config::Daily) return spins.claimDailyWheelBonus(onReply);
    if (wheelType == Config::Bumper) return spins.claimBumperBoxBonus(onReply);
    spins.claimLuckyBoxBonus(isAdwatch, onReply);
}

void SetWheelValues::onClaimReply(int code, int coins) {
    if (code == DailySpinManager::Credited) {
        isPaid = true;
        applyPayment(coins);
        return rotatewheel.allowStop();
    }
    // The server hasn't paid anything, so no segment may show an amount when the wheel stops.
    for (auto& segment : wheel) segment.amount = "";
    rotatewheel.allowStop();
    cointext.setFrozen(false);
    stage = Stage::Next;
    bool wasClaimed = code == DailySpinManager::AlreadyClaimed;
    if (wasClaimed || (code == DailySpinManager::Failed && !isAdwatch))
        showToast(wasClaimed ? "alreadyClaimed" : "claim_failed");
    bool hasNextOffer = wasClaimed && (wheelType == Config::Daily ||
                                       (wheelType == Config::Lucky && dailySpins().luckyVideosLeft() > 0));
    constexpr double ReadingTime = 2.25;
    later("Next", ReadingTime, [=, this] { hasNextOffer ? openNextOffer() : ClosePopup(); });
}

/// Splits the paid coins into the wheel's prize, the bonus for days in a row, and the bonus for friends. Only
/// the server knows the bonus for friends, so it is what remains after the other two.
void SetWheelValues::applyPayment(int coins) {
    paidCoins = coins;
    wheelCoins = layout.reward();
    friendBonusCoin = coins - wheelCoins - dailyStreakCoins;
    if (wheelType != Config::Daily || friendBonusCoin < 0) {
        wheelCoins = coins;
        dailyStreakCoins = friendBonusCoin = 0;
        layout.setReward(coins);
        showAmounts();
    }

    static constexpr const char* Placements[] = {"DAILY_SPIN", "LUCKY_SPIN", "BUMPER_SPIN"};
    if (auto* analytics = find<Analytics>()) {
        analytics->logEarnedVirtualCurrencyEvent("coins", coins, Placements[wheelType],
                                                 isAdwatch ? "ads" : "free");
        if (wheelType == Config::Bumper) analytics->logSpendVirtualCurrencyEvent("bumperspin", 1, "coins");
    }
    if (wheelType != Config::Bumper)
        logEvent(wheelType == Config::Lucky ? "Lucky_Spin_claim" : "Daily_Spin_claim");
}

std::array<std::pair<Text&, int>, 3> SetWheelValues::paidParts() {
    return {{{rewardPanal.SB, wheelCoins},
             {rewardPanal.DB, dailyStreakCoins},
             {rewardPanal.FB, friendBonusCoin}}};
}

void SetWheelValues::startShower() {
    if (stage != Stage::Spin) return;
    highlighter = layout.target;
    for (auto [text, coins] : paidParts()) {
        text = Formatter::AbbreviateNumber(coins);
        text.show(coins > 0 && wheelCoins != paidCoins);
    }
    stage = Stage::Shower;
    playClip(Clip::SpinReward);
    playClip(Clip::CoinFalling);
    run("Count", countCoins());
    constexpr double ShowerTime = 4;
    later("Shower", ShowerTime, [this] { endShower(); });
}

Routine SetWheelValues::countCoins() {
    constexpr double CountTime = 0.7, Pause = 0.25, TickInterval = 0.08;
    auto& sum = rewardPanal.TB;
    int countedCoins = 0;
    rewardPanal.counted = 0;
    for (auto [text, coins] : paidParts()) {
        rewardPanal.counted += 1;
        if (coins <= 0) continue;
        for (double startedAt = app().time(), lastTickAt = 0, progress = 0; progress < 1;) {
            progress = std::min(1.0, (app().time() - startedAt) / CountTime);
            sum = Formatter::AbbreviateNumber(countedCoins + int(coins * progress));
            if (app().time() - lastTickAt >= TickInterval)
                lastTickAt = app().time(), playClip(Clip::ScoreCounter);
            co_await nextFrame();
        }
        countedCoins += coins;
        co_await seconds(Pause);
    }
}

void SetWheelValues::endShower() {
    stop("Count");
    rewardPanal.TB = Formatter::AbbreviateNumber(paidCoins);
    rewardPanal.counted = 3;
    if (wheelType != Config::Lucky) {
        stage = Stage::Claim;
        return playClip(Clip::Swoosh);
    }
    queueToast("coinsReceieved", {{"X", Formatter::AbbreviateNumber(paidCoins)}});
    collect();
}

void SetWheelValues::collect() {
    stage = Stage::Next;
    cointext.setFrozen(false);
    playClip(Clip::ScoreReceived);
    playCoinFlight(*this);
    constexpr double CoinFlightTime = 1.5;
    later("Next", CoinFlightTime, [this] { openNextOffer(); });
}

void SetWheelValues::advance() {
    if (stage == Stage::Claim) return collect();
    if (stage == Stage::Next && isPaid && isPending("Next")) {
        cancel("Next");
        openNextOffer();
    }
}

int SetWheelValues::nextOffer() {
    auto& spins = dailySpins();
    int wheel = Prefs::SpinType;
    bool hasSpin = wheel != Config::Lucky || spins.IsLuckySpinAvailable() ||
                   (hasRewardedVideos() && spins.luckyVideosLeft() > 0);
    return hasSpin && !DailySpinManager::Check_SpinConfigFault(wheel) ? wheel : NoOffer;
}

void SetWheelValues::openNextOffer() {
    if (wheelType != Config::Daily) return openWheel(wheelType);
    int wheel = nextOffer();
    if (wheel == NoOffer) return ClosePopup();
    isFlipping = true;
    playClip(Clip::WheelFlip);
    constexpr double HalfFlip = 0.65;
    later("Flip", HalfFlip, [=, this] {
        isFlipping = false;
        isWheelFlip = true;
        openWheel(wheel);
    });
}
