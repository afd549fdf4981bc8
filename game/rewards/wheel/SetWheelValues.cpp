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
        bool hasStopped = newStage == Stage::Shower || newStage == Stage::Claim || newStage == Stage::Next;
        offer.show(newStage == Stage::Offer);
        rewardPanal.show(hasStopped && isPrizePaid); // without a payment, there are no coins to show
        rewardPanal.claimBtn.show(newStage == Stage::Claim);
        skip.show(newStage == Stage::Claim || newStage == Stage::Next);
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
    // The top row has the bonuses for days in a row, the bottom row has those for friends. Only the
    // bonuses for friends require a sign-in to the social network.
    pinkoutlinetop.FbloginBtn.hide();
    pinkoutlinebottom.FbloginBtn.onClick = [this] { OpenFbLogin(); };
    rewardPanal.claimBtn.onClick = skip.onClick = [this] { handleTap(); };
    rotatewheel.onStopped = [this] { startCoinShower(); };
    dailySpins().onChanged.connect(this, [this] { refresh(); });
}

void SetWheelValues::started() {
    // Keeps the home screen from opening a wheel again today. An A/B test decides which wheel it opens.
    bool opensDailyWheel = Prefs::DailyAndLuckySpin_AB == "A";
    auto& shownOn = opensDailyWheel ? Prefs::DailyBonusClaimDate : Prefs::LuckyBonusClaimDate;
    shownOn = serverDay();
    if (auto* sound = find<Sound>()) sound->PlayDailyBonusMusic();
    if (auto* ads = find<Ads>()) ads->showPanel(AdPanel::Banner, false);
    Video.preload(this);
    refresh();
    if (dailySpins().dailySpinStats) return;
    auto onState = [this](bool isKnown) {
        if (isKnown) return; // `refresh` has shown the wheel
        showToast("TRY_AGAIN");
        ClosePopup();
    };
    // Despite its name, this function loads the state of all wheels. `onState` gets false if that takes too
    // long.
    dailySpins().isDailyBonusAvailable(ask<bool>(this, {.seconds = Constants::AD_TIMEOUT_DURATION}, onState));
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
    if (stage != Stage::Wait && stage != Stage::Offer) return; // a spin is running
    // Keeps the wheel that is already shown. `currentSpinType` is the wheel to show first.
    int wheel = stage == Stage::Offer ? wheelType : spins.currentSpinType;
    if (wheel == Config::Daily && spins.isDailySpinUsed()) {
        wheel = Prefs::SpinType; // the wheel that is offered after the daily wheel
        if (wheel == NoOffer) return ClosePopup();
    }
    if (!DailySpinManager::Check_SpinConfigFault(wheel)) return openWheel(wheel);
    showToast("TRY_AGAIN");
    ClosePopup();
}

void SetWheelValues::openWheel(int wheel) {
    if (!dailySpins().dailySpinStats) {
        stage = Stage::Wait;
        return;
    }
    static constexpr const char* Titles[] = {"DAILY_SPIN", "lucky_spin", "bumper_spin"};
    wheel = std::clamp(wheel, int(Config::Daily), int(Config::Bumper));
    wheelType = Config::Wheel(wheel);
    DailyHeader.term(Titles[wheel]);
    if (wheel != Config::Lucky) isWheelFlip = false; // only the lucky wheel has a second side
    dailyStreakCoins = friendBonusCoin = 0;
    if (wheel == Config::Daily) fillBonusRows(); // only the daily wheel has bonuses
    pinkoutlinetop.show(wheel == Config::Daily && !pinkoutlinetop.cells.empty());
    pinkoutlinebottom.show(wheel == Config::Daily && !pinkoutlinebottom.cells.empty());
    updateLayout();
    bool wasOpen = stage == Stage::Offer;
    stage = Stage::Offer;
    showOffer();
    if (wasOpen) return; // the player already sees this screen
    playClip(Clip::Swoosh);
    if (offer.LuckySpinBtn.shown() && offer.noOfads > 0) Video.log(Constants::REWARDED_AVAILABLE);
}

void SetWheelValues::updateLayout() {
    auto& stats = *dailySpins().dailySpinStats;
    // The prize of a spin depends on the number of earlier spins.
    int earlierSpins = wheelType == Config::Bumper  ? stats.bumperIndex
                       : wheelType == Config::Lucky ? stats.luckySpinIndex
                                                    : stats.dailySpinIndex;
    auto config = DailySpinManager::getDailySpinWheelConfig().value_or(Config{});
    layout = WheelLayout::forSpin(config, wheelType, earlierSpins, isWheelFlip);
    showAmounts();
    Text* prizes[] = {&Prize1, &Prize2, &Prize3};
    for (int i = 0; i < 3; ++i) *prizes[i] = Formatter::AbbreviateNumber(layout.prizes[i]);
    constexpr int NoSegment = -1;
    highlighter = NoSegment;
}

void SetWheelValues::showAmounts() {
    for (int i = 0; i < WheelLayout::Segments; ++i)
        wheel[i].amount = Formatter::AbbreviateNumber(layout.amounts[i]);
}

void SetWheelValues::fillBonusRows() {
    struct BonusLevel {
        int needed, amount; // the number of days or friends that the player needs, and the coins
    };
    constexpr int NotReached = -1;
    auto config = DailySpinManager::getDailySpinWheelConfig().value_or(Config{});
    auto& stats = *dailySpins().dailySpinStats;
    // Shows a row of bonuses. `current` is the index of the highest one that the player has reached. Returns
    // the coins of this bonus, which are added to the next spin.
    auto fillRow = [](BonusRow& row, const std::vector<BonusLevel>& bonuses, int current) {
        // At most five bonuses are shown, so that they are readable. The current bonus is one of them, in the
        // middle if possible.
        constexpr int MaxCells = 5;
        int count = int(bonuses.size()), lastStart = std::max(0, count - MaxCells);
        int first = std::clamp(current - MaxCells / 2, 0, lastStart);
        row.cells.clear();
        for (int i = first; i < std::min(first + MaxCells, count); ++i) {
            auto& cell = row.cells.add();
            cell.count = bonuses[i].needed;
            cell.amount = Formatter::AbbreviateNumber(bonuses[i].amount);
            cell.isReached = i <= current;
            cell.isCurrent = i == current;
        }
        return current == NotReached || bonuses.empty() ? 0 : bonuses[current].amount;
    };
    std::vector<BonusLevel> days, friends;
    for (int amount : config.streakBonuses) days.push_back({int(days.size()) + 1, amount});
    // After the last day's bonus, the bonuses start again with the first day.
    int currentDay = days.empty() ? NotReached : std::max(0, stats.dayStreak) % int(days.size());
    dailyStreakCoins = fillRow(pinkoutlinetop, days, currentDay);

    auto* network = find<SocialNetwork>();
    bool isSignedIn = network && network->isUserFbLoggedIn();
    int friendCount = isSignedIn ? std::max(Prefs::FriendsCounForFb.get(), stats.fbFriends) : 0;
    int currentFriends = NotReached;
    for (auto& [needed, amount] : config.friendBonuses) {
        int neededFriends = std::atoi(needed.c_str());
        if (neededFriends <= friendCount) currentFriends = int(friends.size());
        friends.push_back({neededFriends, amount});
    }
    friendBonusCoin = fillRow(pinkoutlinebottom, friends, currentFriends);
    pinkoutlinebottom.FbloginBtn.show(LoginPopup::canOfferLogin());
}

void SetWheelValues::showOffer() {
    auto& spins = dailySpins();
    auto& stats = *spins.dailySpinStats;
    bool isLucky = wheelType == Config::Lucky, isBumper = wheelType == Config::Bumper;
    bool isFreeLucky = isLucky && spins.IsLuckySpinAvailable();
    bool canSpin = isBumper ? stats.bumperAvalibale > 0 : isLucky ? isFreeLucky : !spins.isDailySpinUsed();
    offer.DailySpinBtn.show(canSpin);
    // The button also shows the text "free" or, for the bumper wheel, the number of spins.
    offer.FreeSpin.show(!isBumper);
    offer.spins = isBumper ? stats.bumperAvalibale : 0;

    offer.LuckySpinBtn.show(isLucky && !canSpin && hasRewardedVideos());
    offer.noOfads = spins.luckyVideosLeft(); // videos that the player can still watch for a spin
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
    if (stage == Stage::Offer && secondHand.updateSecond()) showOffer();
}

void SetWheelValues::ShowLuckyBonusWatchAd() {
    watchForReward(Video, offer.adLoading, DailySpinManager::LuckySpin, [screen = Ref(this)] {
        constexpr bool ForVideo = true;
        if (screen && screen->stage == Stage::Offer)
            screen->spin(ForVideo);
        else
            dailySpins().claimWithoutWheel(); // the player has left the wheel during the video
    });
}

void SetWheelValues::Purchase_BumperSpin() {
    offer.BumperBtn.interactable = false;
    auto shop = DailySpinManager::getBumperShop();
    int spinCount = std::atoi(shop.count.c_str());
    auto onResult = [this, spinCount](PurchaseResult result) {
        offer.BumperBtn.interactable = true;
        auto* analytics = find<Analytics>();
        if (analytics && isCredited(result))
            analytics->logEarnedVirtualCurrencyEvent("bumperspin", spinCount, "BUMPER_SPIN", "iap");
    };
    // The server checks that the product still contains this number of spins.
    purchases().Buy(shop.skuid, {{"bumperspin", spinCount}}, {this, onResult});
}

void SetWheelValues::OpenFbLogin() {
    auto onAnswer = [](LoginPopup::Answer answer) {
        if (answer == LoginPopup::Answer::SignedIn) LoginPopup::goHomeForGems();
    };
    parent()->make<LoginPopup>(Reply<LoginPopup::Answer>(this, onAnswer));
}

// --- A spin

void SetWheelValues::spin(bool forVideo) {
    if (stage != Stage::Offer) return;
    stage = Stage::Spin;
    isPrizePaid = false;
    isAdwatch = forVideo;
    cointext.setFrozen(true); // the balance must not reveal the prize while the wheel turns
    playClip(Clip::SpinStart);
    // The wheel begins to turn before the server has answered. `allowStop` lets it stop later.
    rotatewheel.OnSpinDown(layout.target);

    Reply<int, int> onReply(this, [this](int code, int coins) { onClaimReply(code, coins); });
    auto& spins = dailySpins();
    if (wheelType == Config::Daily) return spins.claimDailyWheelBonus(onReply);
    if (wheelType == Config::Bumper) return spins.claimBumperBoxBonus(onReply);
    spins.claimLuckyBoxBonus(isAdwatch, onReply);
}

void SetWheelValues::onClaimReply(int code, int coins) {
    if (code == DailySpinManager::Credited) {
        isPrizePaid = true;
        applyPayment(coins);
        return rotatewheel.allowStop();
    }
    // The server hasn't paid anything, so no segment may show an amount when the wheel stops.
    for (auto& segment : wheel) segment.amount = "";
    rotatewheel.allowStop();
    cointext.setFrozen(false);
    stage = Stage::Next;
    // There is no toast for the code `Follows`, which means that the coins are credited later. `claimReward`
    // has already shown a message.
    bool wasClaimed = code == DailySpinManager::AlreadyClaimed;
    if (wasClaimed || (code == DailySpinManager::Failed && !isAdwatch))
        showToast(wasClaimed ? "alreadyClaimed" : "claim_failed");
    bool hasNextOffer = wasClaimed && (wheelType == Config::Daily ||
                                       (wheelType == Config::Lucky && dailySpins().luckyVideosLeft() > 0));
    constexpr double ReadingTime = 2.25;
    later("Next", ReadingTime, [=, this] {
        if (hasNextOffer)
            openNextOffer();
        else
            ClosePopup();
    });
}

/// Splits the paid coins into the wheel's prize, the bonus for days in a row, and the bonus for friends. Only
/// the server knows the bonus for friends, so it is what remains after the other two.
void SetWheelValues::applyPayment(int coins) {
    paidCoins = coins;
    wheelCoins = layout.reward();
    friendBonusCoin = coins - wheelCoins - dailyStreakCoins;
    bool isLessThanShown = friendBonusCoin < 0; // the server had other numbers than this device
    if (wheelType != Config::Daily || isLessThanShown) {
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

void SetWheelValues::startCoinShower() {
    if (stage != Stage::Spin) return;
    highlighter = layout.target;
    bool hasBonuses = wheelCoins != paidCoins;
    for (auto [text, coins] : paidParts()) {
        text = Formatter::AbbreviateNumber(coins);
        text.show(coins > 0 && hasBonuses); // a single part would only repeat the sum
    }
    stage = Stage::Shower;
    playClip(Clip::SpinReward);
    playClip(Clip::CoinFalling);
    run("Count", countCoins());
    constexpr double ShowerTime = 4;
    later("Shower", ShowerTime, [this] { endCoinShower(); });
}

Routine SetWheelValues::countCoins() {
    constexpr double CountTime = 0.7, Pause = 0.25, TickInterval = 0.08;
    auto& sum = rewardPanal.TB;
    int countedCoins = 0;
    rewardPanal.counted = 0;
    for (auto [text, coins] : paidParts()) {
        rewardPanal.counted += 1; // the number of the part that is now added to the sum
        if (coins <= 0) continue;
        double startedAt = app().time(), lastTickAt = 0, progress = 0;
        while (progress < 1) {
            progress = std::min(1.0, (app().time() - startedAt) / CountTime);
            sum = Formatter::AbbreviateNumber(countedCoins + int(coins * progress));
            if (app().time() - lastTickAt >= TickInterval) {
                lastTickAt = app().time();
                playClip(Clip::ScoreCounter);
            }
            co_await nextFrame();
        }
        countedCoins += coins;
        co_await seconds(Pause);
    }
}

void SetWheelValues::endCoinShower() {
    stop("Count");
    rewardPanal.TB = Formatter::AbbreviateNumber(paidCoins);
    rewardPanal.counted = int(paidParts().size());
    if (wheelType != Config::Lucky) {
        stage = Stage::Claim;
        return playClip(Clip::Swoosh);
    }
    // The coins of the lucky wheel are collected without a tap.
    queueToast("coinsReceieved", {{"X", Formatter::AbbreviateNumber(paidCoins)}});
    collectCoins();
}

void SetWheelValues::collectCoins() {
    stage = Stage::Next;
    cointext.setFrozen(false);
    playClip(Clip::ScoreReceived);
    playCoinFlight(*this);
    constexpr double CoinFlightTime = 1.5;
    later("Next", CoinFlightTime, [this] { openNextOffer(); });
}

void SetWheelValues::handleTap() {
    if (stage == Stage::Claim) return collectCoins();
    if (stage == Stage::Next && isPrizePaid && isPending("Next")) {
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
        isWheelFlip = true; // shows the second side; `openWheel` resets this if the wheel has only one
        openWheel(wheel);
    });
}
