#include "progression/trickshots/SuperShotManager.h"

#include "match/striker/StrikerDragger.h"
#include "shared/Formatter.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Clips.h"
#include "shared/services/Toasts.h"
#include "shell/SceneManager.h"
#include "shell/waiting/Ask.h"
#include "store/purchases/PurchaseManager.h"
#include "time/Dates.h"

using Currency = ShopRedirection::Currency;

namespace {

struct PrizeLook {
    const char *type, *picture, *name;
    /// True for coins and gems. The list of prizes shows only their images, without names.
    bool isMoney = false;
};
constexpr PrizeLook PrizeLooks[] = {
    {"c", "icons/coin.png", "account_coins", true},  {"g", "icons/gem.png", "account_gems", true},
    {"p", "icons/power-aim.png", "PowerAim"},        {"bs", "rewards/wheel-bumper.png", "bumper_spin"},
    {"ds", "rewards/wheel-daily.png", "DAILY_SPIN"}, {"ls", "rewards/wheel-lucky.png", "lucky_spin"}};
const PrizeLook& lookOf(std::string_view type) {
    auto* found = std::ranges::find(PrizeLooks, type, &PrizeLook::type);
    return found == std::end(PrizeLooks) ? PrizeLooks[0] : *found;
}

/// Callouts for a hit in the large, the middle and the small circle.
constexpr Callout Cheers[] = {Callout::NiceShot, Callout::GoodShot, Callout::FantasticShot};
constexpr const char* HitEvents[] = {"SS_reward3", "SS_reward2", "SS_reward1"};

/// The board's appearance for free and for bought trick shots.
constexpr const char *FreeBoard = "", *BumperBoard = "glitz";

} // namespace

SuperShotManager::SuperShotManager(GameManager& match)
    : Screen("SuperShotManager", Layer::Scene), match(match), striker(*match.dragger(0)) {
    match.useRules(rules); // these rules do nothing, because `flow` decides what follows a shot
    for (int i = 0; i < SuperShotCircles::Count; ++i) circles.add();
    // Hides all tokens, because otherwise the first frame would show a full board.
    for (auto& coin : board.coins) coin.disappearCoin();
    offer.hide();
    prize.hide();
    taken.hide();
    hint.hide();

    match.onShot.connect(this, [this] { submitShot(); });
    striker.onSettled = [this] { // the striker and all tokens are at rest
        striker.isInteractable = false;
        if (flow.tokensStopped()) showStep();
    };
    offer.playBtn.onClick = [this] {
        if (flow.acceptOffer()) showStep();
    };
    offer.shotBtn.onClick = [this] { buy(); };
    prize.collectBtn.onClick = [this] { collect(); };
    taken.nextBtn.onClick = [this] {
        if (flow.continueToNext()) showStep();
    };
    backBtn.onClick = [this] { goHome(); };
    for (auto* event : {&trickShots().IsSuperShotDataAvailable, &purchases().onChanged})
        event->connect(this, [this] {
            if (stage != Step::Offer) return;
            // A player who already knows the offer, and has just bought shots, plays at once.
            bool startsAtOnce = hasSeenPaidOffer && trickShots().owned.bought > 0;
            if (startsAtOnce && flow.acceptOffer())
                showStep();
            else
                showOffer();
        });
}

void SuperShotManager::started() {
    if (auto* sound = find<Sound>()) sound->PauseBgMusic(true);
    striker.strikerBaseMover.hideSliderBaseMover(); // locks the slider until the player may shoot
    auto today = Dates::getCurrentDate();
    // Counts the display of the free trick shot, but only once a day.
    if (trickShots().IsSuperShotAvailable() && Prefs::GetCurrentDateSuperShot.get() != today) {
        Prefs::GetCurrentDateSuperShot = today;
        logEvent("SS_display");
    }
    if (trickShots().shottype == ShotTypeEnum::None) return requestNextShot();
    setUpBoard();
}

// --- Setting up the board

void SuperShotManager::requestNextShot() {
    auto onReply = [this](bool isAvailable) {
        if (isAvailable) return setUpBoard();
        showToast("Try_After_sometime");
        goHome();
    };
    waitForServer();
    // If the server doesn't answer within 10 seconds, `isAvailable` is false.
    trickShots().SetupShotConfigData(ask<bool>(this, {.seconds = 10}, onReply));
}

void SuperShotManager::setUpBoard() {
    shot = trickShots().shot;
    layout = *TrickLayout::read(shot);
    cancel("judging");
    judging.hide();
    run("arrive", showNewBoard());
}

void SuperShotManager::showCircles() {
    isBumper = shot.type == ShotTypeEnum::BumperShot;
    if (!isBumper) hasSeenPaidOffer = false; // shown again after each free shot
    hitCircle = -1;
    // Resets the circles' animation. They first open on top of each other, and then move apart.
    areOpen = false;
    areApart = false;
    tokenX = layout.token.x;
    tokenZ = layout.token.z;
    for (int i = 0; i < SuperShotCircles::Count; ++i) {
        auto& circle = circles[size_t(i)];
        auto& [center, radius] = layout.circles[size_t(i)];
        circle.x = center.x;
        circle.z = center.z;
        circle.radius = radius;
        auto& look = lookOf(shot.rewards[i].type);
        circle.picture.source = look.picture;
        circle.called.term(look.isMoney ? "" : look.name); // the images of coins and gems need no name
        circle.amount = Formatter::AbbreviateNumber(shot.rewards[i].value);
    }
    showNotes();
}

/// Shows that the server hasn't answered yet, after a short delay.
void SuperShotManager::waitForServer() {
    constexpr double LoadingDelay = 1;
    later("judging", LoadingDelay, [this] { judging.show(); });
}

Routine SuperShotManager::showNewBoard() {
    constexpr double ClearSeconds = 0.2, FadeSeconds = 1, LandSeconds = 0.3, BoardSeconds = 0.8;
    // Boards slide in, except the first board for paid shots, which drops onto the table. `isBumper` still
    // belongs to the last shot.
    bool dropsBoard = shot.type == ShotTypeEnum::BumperShot && !isBumper;
    pushesBoard = boardPlace == BoardPlace::Lies; // the board of the last shot
    lastBoard = board.look.get();
    areOpen = false;
    double opacity = pushesBoard ? 1 : 0; // the last shot's tokens fade out, if there are any
    while (opacity > 0) {
        co_await nextFrame();
        opacity = std::max(0.0, opacity - app().frameTime() / ClearSeconds);
        for (auto& coin : board.coins) coin.opacity = opacity;
    }
    for (auto& coin : board.coins) coin.disappearCoin();
    striker.striker.hide();
    showCircles();
    board.setLook(isBumper ? BumperBoard : FreeBoard);
    boardPlace = dropsBoard ? BoardPlace::Drops : BoardPlace::Slides;
    playClip(dropsBoard ? Clip::BumperBoardSlide : Clip::BoardAppear);
    if (dropsBoard) later("Thump", LandSeconds, [] { playClip(Clip::Thump); });
    co_await seconds(BoardSeconds);
    boardPlace = BoardPlace::Lies;
    striker.Show_LiveStriker_Anim(0);
    co_await until([this] { return !striker.strikerAnim_running(); });
    striker.strikerBaseMover.baseMoverSlider.value = layout.striker;

    auto placeToken = [this](int token, Vec2 position, const char* look) {
        auto& coin = board.coins[size_t(token)];
        coin.look = look;
        coin.opacity = 0;
        coin.coinPos = position;
        coin.place(position, 0);
        coin.show();
    };
    for (size_t i = 0; i < layout.obstacles.size(); ++i) placeToken(int(i), layout.obstacles[i], "black");
    placeToken(TrickLayout::Golden, layout.token, "golden");
    opacity = 0;
    while (opacity < 1) {
        co_await nextFrame();
        opacity = std::min(1.0, opacity + app().frameTime() / FadeSeconds);
        for (auto& coin : board.coins) coin.opacity = opacity;
    }
    playClip(Clip::Target);
    areOpen = true;
    co_await seconds(0.4);
    playClip(Clip::BoardShake);
    areApart = true;
    co_await seconds(0.5);
    showPanel(true);
    bool startsAtOnce = isBumper && hasSeenPaidOffer && trickShots().owned.bought > 0;
    flow.boardReady(startsAtOnce); // without an offer, if the player starts at once
    showStep();
}

void SuperShotManager::showPanel(bool on) {
    if (on && !isPanelIn) playClip(Clip::TopSlidePopup);
    isPanelIn = on;
}

// --- Steps of a trick shot

void SuperShotManager::showStep() {
    stage = flow.step();
    offer.show(stage == Step::Offer);
    prize.show(stage == Step::Prize);
    taken.show(stage == Step::Taken);
    hint.show(stage == Step::Aim);
    cancel("judging");
    cancel("PlayBumperDrum");
    judging.hide();
    if (stage == Step::Offer) {
        if (isBumper) {
            playClip(Clip::BumperPopup);
            later("PlayBumperDrum", 0.5, [] { playClip(Clip::BumperDrum); });
        }
        showOffer();
    } else if (stage == Step::Aim) {
        allowShot();
    } else if (stage == Step::Judge) {
        // The tokens have stopped, but the server hasn't sent the result yet.
        waitForServer();
    } else if (stage == Step::Tell) {
        double duration = announceResult();
        later("told", duration, [this] {
            if (flow.resultAnnounced()) showStep();
        });
    } else if (stage == Step::Prize) {
        showPanel(false);
        playClip(Clip::Swoosh);
    } else if (stage == Step::Taken) {
        showPanel(true);
        later("tick", 1.1, [] { playClip(Clip::RewardDone); });
        taken.nextBtn.interactable = false;
        later("mayGoOn", 1, [this] { taken.nextBtn.interactable = true; });
    } else if (stage == Step::Over) {
        showPanel(false);
        coins.setFrozen(false);
        gems.setFrozen(false);
        auto outcome = flow.verdict().outcome;
        bool isOffline = outcome == TrickVerdict::Later;
        // Without a connection, or if another device has used the bought shot, there is no next shot.
        if (isOffline || (outcome == TrickVerdict::Refused && isBumper)) return goHome();
        flow.beginNext();
        stage = flow.step();
        requestNextShot();
    }
}

void SuperShotManager::showOffer() {
    auto& shots = trickShots();
    offer.owned = isBumper ? shots.owned.bought : 0; // "bumper" shots are those that players buy
    bool canPlay = !isBumper || offer.owned > 0;
    bool isFirst = !hasSeenPaidOffer; // always true for a free shot
    auto pack = SuperShotMainManager::getBumperShot();
    auto price = purchases().getPrice(pack.skuid);
    hint.show(isFirst);
    for (auto* line : {&offer.betterPrizeTxt, &offer.betterPrizeTxt2}) line->show(isFirst && isBumper);
    offer.playText.term(isBumper ? "Bumper_shot" : "PLAY");
    offer.playBtn.show(canPlay);
    offer.shotBtn.show(!canPlay && !price.empty());
    offer.shotText.term("buy_shot", {{"XN", pack.count}, {"X", price}});
}

/// Updates the texts that say when the next free shot is available.
void SuperShotManager::showNotes() {
    auto timeLeft = timeLeftText(trickShots().RemainingTime_ForSuperShot(), TimeForms::Largest);
    bool isNextFree = trickShots().IsSuperShotAvailable();
    offer.note.term(isBumper ? "Free_shot_in_X" : "Free_now", {{"X", timeLeft}});
    taken.note.term(isNextFree ? "Free_now"
                    : isBumper ? "Free_shot_in_X"
                               : "Come_Tomorrow_for_more",
                    {{"X", timeLeft}});
}

void SuperShotManager::frame() {
    if (!secondHand.updateSecond()) return; // continues once a second
    showNotes();
    // If a new day begins while the player is offered a paid trick shot, the free shot of the new day
    // replaces the offer.
    bool isOfferOutdated = stage == Step::Offer && isBumper && trickShots().IsSuperShotAvailable();
    if (isOfferOutdated && flow.beginNext()) {
        showPanel(false);
        showStep();
        setUpBoard();
    }
}

void SuperShotManager::allowShot() {
    hasSeenPaidOffer = isBumper; // the next bought shot needs no offer
    striker.IsSuperShotEnable = true;
    striker.strikerBaseMover.showSliderBaseMover();
}

/// Sends the shot to the server as soon as the striker is released. So a player can't avoid a miss by closing
/// the game.
void SuperShotManager::submitShot() {
    if (!flow.shoot()) return; // no shot is allowed in this step
    auto& body = striker.striker.body();
    TrickBoard::Shot release{body.position().x, body.yaw(), float(striker.thrust)};
    // The displayed balances don't change until the player has collected the prize.
    coins.setFrozen(true);
    gems.setFrozen(true);
    if (!isBumper) logEvent("SS_strike");
    auto showResult = [screen = Ref(this)](const TrickVerdict& verdict) {
        if (!screen || !screen->flow.receiveVerdict(verdict)) return false;
        if (screen->stage == Step::Judge) screen->showStep(); // otherwise, the tokens still move
        return true;
    };
    // The physics are deterministic, so this device already knows where the token will stop.
    auto endPoint = TrickBoard(layout).play(release);
    trickShots().SendDataToVerifyDataForShot(shot, release, endPoint, showResult);
    showStep();
}

double SuperShotManager::announceResult() {
    // In seconds. The function returns how long the announcement takes.
    constexpr double CheerDelay = 0.5, CheerSeconds = 2, MissSeconds = 3, LeaveDelay = 2.2;
    auto& verdict = flow.verdict();
    switch (verdict.outcome) {
    case TrickVerdict::Hit:
        playClip(Clip::Potted);
        hitCircle = verdict.circle;
        later("cheer", CheerDelay, [this, circle = verdict.circle] {
            board.callouts.show(Cheers[circle], /*seat=*/0);
            playClip(Clip::CallOutMsg);
            logEvent(HitEvents[circle]);
        });
        prize.congratulationsTxt.show(!isBumper);
        prize.picture.source = lookOf(verdict.type).picture;
        prize.called.term(lookOf(verdict.type).name);
        prize.amount = "+" + Formatter::AbbreviateNumber(verdict.amount);
        return CheerDelay + CheerSeconds;
    case TrickVerdict::Missed:
        showPanel(false);
        playClip(Clip::ShotMissed);
        board.callouts.show(Callout::Oops, /*seat=*/0);
        logEvent("SS_miss");
        return MissSeconds;
    case TrickVerdict::Refused:
        showToast("Trick_shot_was_played");
        return LeaveDelay;
    case TrickVerdict::Later:
        showToast("Trick_shot_counts_later");
        return LeaveDelay;
    }
    return 0;
}

/// Plays the prize's flight to the player's balance. The server has already paid the prize.
void SuperShotManager::collect() {
    constexpr double FlightSeconds = 2;
    if (!flow.collect()) return;
    prize.collectBtn.hide();
    playClip(Clip::CoinsGemsCollect);
    // Prizes other than coins and gems don't fly, so a toast names them. A lucky spin needs no toast, because
    // its wheel opens.
    auto& type = flow.verdict().type;
    bool isLuckySpin = type == "ls";
    if (!lookOf(type).isMoney && !isLuckySpin)
        showGreenToast("You_have_won_X", {{"X", prize.called.text() + " " + prize.amount.text()}});
    later("arriving", 0.7, [this] {
        coins.setFrozen(false);
        gems.setFrozen(false);
    });
    later("next", FlightSeconds, [this] {
        prize.collectBtn.show();
        showStep();
    });
}

void SuperShotManager::buy() {
    offer.shotBtn.interactable = false;
    auto pack = SuperShotMainManager::getBumperShot();
    int count = std::atoi(pack.count.c_str());
    auto onResult = [this, count](PurchaseResult result) {
        offer.shotBtn.interactable = true;
        auto* analytics = find<Analytics>();
        if (analytics && isCredited(result))
            analytics->logEarnedVirtualCurrencyEvent("bumpershot", count, "BUMPER_SHOT", "iap");
    };
    // The server checks that the product still contains this number of shots.
    purchases().Buy(pack.skuid, {{"bumpershot", count}}, {this, onResult});
}

// --- Leaving the screen

/// The back key does the same as a visible Play, Collect or Next button. Otherwise, it hides the advert for
/// paid shots, or leaves the screen.
bool SuperShotManager::back() {
    if (stage == Step::Offer && !hasSeenPaidOffer) {
        hasSeenPaidOffer = isBumper;
        if (offer.playBtn.shown() && flow.acceptOffer())
            showStep();
        else
            showOffer();
    } else if (stage == Step::Prize) {
        collect();
    } else if (stage == Step::Taken) {
        taken.nextBtn.press();
    } else {
        goHome();
    }
    return true;
}

/// The screen can close before it has shown the result, for example if the connection is lost while tokens
/// still move. If the shot has won a prize, a toast then tells the player.
void SuperShotManager::destroyed() {
    if (auto* shots = find<SuperShotMainManager>(); shots && flow.isUnannounced())
        shots->showLateResult(flow.verdict());
}

/// Leaves immediately, even during a shot, because the server already has the shot.
void SuperShotManager::goHome() { sceneManager().GoToMainMenu(); }
