#include "match/aim/PowerUp.h"

#include "match/GameAudioHolder.h"
#include "match/GameManager.h"
#include "match/aim/AimPrefs.h"
#include "match/aim/PendingPowerUps.h"
#include "match/aim/PowerAimStock.h"
#include "match/aim/PowerAimVideo.h"
#include "match/striker/StrikerDragger.h"
#include "shared/Formatter.h"
#include "shared/services/Analytics.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/StoredMatch.h"

#include <algorithm>

namespace {

/// True if this match has power aims. Matches between several people at one device have none.
bool hasPowerAim() {
    auto& chosen = chosenMatch();
    return Prefs::IsPowerUp_Active && Prefs::PowerUPOn &&
           (chosen.IsOnlineMode() || chosen.IsAgainstComputer() ||
            chosen.GameType == GameTypeEnum::CHALLENGE);
}

/// Returns the name of the kind of match in the developers' analytics.
const char* modeName() {
    auto& chosen = chosenMatch();
    switch (chosen.GameType) {
    case GameTypeEnum::GOLD:
        return "LiveMatch_G";
    case GameTypeEnum::MULTIPLAYER:
        return "LiveMatch";
    case GameTypeEnum::PRIVATE:
        return "LiveMatch_F";
    case GameTypeEnum::CHALLENGE:
        return "level";
    case GameTypeEnum::COMPUTER:
        return "computer";
    case GameTypeEnum::TEAM_UP:
        return chosen.IsCarrom() ? "team_BW" : "team_Freestyle";
    default:
        return "";
    }
}

/// Returns a name for the current turn of the online match, which is the same after a restart of the app.
std::string onlineTurn() {
    return StoredMatch::LastGameId.get() + "/" + std::to_string(StoredMatch::C_from_NODE_T);
}

int64_t MyGems() { return std::max(0ll, onlineStats().totalGems); }

/// Free power aims that will be left after the server has confirmed all pending uses.
int freePowerAims() { return onlineStats().PowerAim - PendingPowerUps::freeCount(); }

} // namespace

PowerUp::PowerUp(Node& hud, const char* name, GameManager& match) : Button(hud, name), match(match) {
    show(hasPowerAim());
    onClick.connect(this, [this] {
        if (chosenMatch().IsOnlineMode())
            OnClick_PowerUp();
        else
            OnClick_L_PowerUP();
    });
    // A power aim is only active (`IsPowerUp`) for one shot. Online, the player pays when they activate it.
    // Offline, `spendActive` takes it from the stock, even if the time runs out before the shot.
    match.onTurnStart.connect(this, [this](int) {
        // After a restart or pause of the app, the same turn can start again. It keeps its paid power aim.
        IsPowerUp = chosenMatch().IsOnlineMode() && ownStriker() && Prefs::PowerAimTurn == onlineTurn();
        sentEventThisHit = false;
    });
    match.onShot.connect(this, [this] { spendActive(); });
    match.timer.onTimeUp.connect(this, [this] { spendActive(); });
    match.board.onPocketed.connect(this, [this](auto&, auto&) { FireAnalytics(); });
}

void PowerUp::started() {
    if (wonPowerAims().Total_PowerAim > 0) later("PowerAimAdd_Anim", 1, [this] { animateWonPowerAim(); });
    // Load a video in advance, so that it is ready when the player presses the button.
    auto* video = find<PowerAimVideo>();
    if (video && shown() && !chosenMatch().IsOnlineMode() && MyTotal_PowerUp() == 0) video->preload();
}

// --- Whose turn it is

StrikerDragger* PowerUp::ownStriker() const {
    int seat = chosenMatch().IsOnlineMode() ? localStorage().online_me_playerIndex : 0;
    return match.currentPlayerTurn() == seat ? match.dragger(seat) : nullptr;
}

/// Returns whether the button reacts to a press. `shooter` is the player's own striker, or null during
/// another player's turn.
bool PowerUp::isUsable(const StrikerDragger* shooter) const {
    if (match.isGameOver || badge == Badge::Loading) return false;
    auto* link = find<MatchLink>();
    if (shooter)
        return shooter->isStrikerRested() && !match.isTurnSkipped && !IsPowerUp &&
               (!link || link->isConnected());
    // During another player's turn, the button can only show a video (`Advert`) or load one (`Warning`).
    return badge == Badge::Advert || badge == Badge::Warning;
}

void PowerUp::lateFrame() {
    auto* shooter = ownStriker();
    if (chosenMatch().IsOnlineMode())
        showPrice();
    else
        showStock();
    interactable = isUsable(shooter);
    for (auto* dragger : match.draggers)
        if (dragger) dragger->striker.powerAim = IsPowerUp && dragger == shooter;
    drawPrediction(shooter);
}

// --- At the device

/// Offline: shows how many power aims the player has. If there are none, offers a video that adds one.
void PowerUp::showStock() {
    // A newly won power aim is counted only when its animation starts.
    int stock = MyTotal_PowerUp(), uncelebrated = wonPowerAims().Total_PowerAim;
    if (isUnpaid) --stock; // the stock still contains the active power aim
    if (uncelebrated > 0 && !isPending("PowerAimAdd_Anim"))
        later("PowerAimAdd_Anim", 0.5, [this] { animateWonPowerAim(); });
    value = std::to_string(std::max(0, stock - uncelebrated));

    auto* video = find<PowerAimVideo>();
    auto newBadge = Badge::Warning;
    if (stock > 0 || IsPowerUp)
        newBadge = Badge::Count;
    else if (video && video->isReady())
        newBadge = Badge::Advert;
    else if (video && video->IsLoad()) // a video is being loaded
        newBadge = Badge::Loading;
    if (badge == newBadge) return;
    badge = newBadge;
    if (badge == Badge::Advert) video->logOffer();
}

void PowerUp::animateWonPowerAim() {
    wonPowerAims().Total_PowerAim = 0;
    collected += 1;
    if (auto* sounds = find<GameAudioHolder>()) sounds->PlayPowerAimCollect();
}

/// Called when the player presses the button in an offline match.
void PowerUp::OnClick_L_PowerUP() {
    int limit = Prefs::PowerUp_Striker_use; // uses in one match
    if (PowerUp_Used_Limit >= limit) {      // despite its name, `PowerUp_Used_Limit` counts the uses
        showToast("You_get_only_X_Power_Aims_in_a_game_Use_it_wisely_PowerUp_S",
                  {{"Striker_use", std::to_string(limit)}});
        return;
    }
    if (badge == Badge::Count) {
        isUnpaid = true; // taken from the stock when the player shoots
        activate();
    } else if (auto* video = find<PowerAimVideo>()) { // the stock is empty; a video adds a power aim
        if (badge == Badge::Advert)
            video->ShowVideoAds();
        else
            video->loadAds();
    }
}

/// Removes the active power aim from the player's stock. Called when the player shoots or the time is up.
void PowerUp::spendActive() {
    if (!isUnpaid) return;
    isUnpaid = false;
    spendPowerAim();
}

// --- Online

void PowerUp::showPrice() {
    int freeUses = freePowerAims();
    badge = freeUses > 0 ? Badge::Free : Badge::Price;
    value =
        std::to_string(freeUses > 0 ? freeUses : PendingPowerUps::NextGemsCharge(Prefs::Last_Used_Gem_Index));
    TotalGems = Formatter::AbbreviateNumber(MyGems());
}

/// Called when the player presses the button in an online match.
void PowerUp::OnClick_PowerUp() {
    // Each further use costs more gems. `position` is the position of the next price in the price list.
    int position = Prefs::Last_Used_Gem_Index, price = PendingPowerUps::NextGemsCharge(position);
    bool isFree = freePowerAims() > 0;
    // If the player has too few gems, `requireBalance` returns false and offers to buy some. `PendingGems`
    // are the price of earlier uses that the server hasn't charged yet.
    if (!isFree && !requireBalance(ShopRedirection::Currency::Gems, price + PendingPowerUps::PendingGems()))
        return showToast("Oops!_You_do_not_have_sufficient_gems_PowerUp_S");
    activate();
    Prefs::PowerAimTurn = onlineTurn();
    // "no" is the number of uses in this match.
    logEvent("PA_USED", {{"mode", "LiveMatch"}, {"no", std::to_string(PowerUp_Used_Limit)}});
    // After a free use, prices start again at the beginning of the list.
    Prefs::Last_Used_Gem_Index = isFree ? 0 : position + 1;
    PendingPowerUps::ApplyPowerUp(isFree ? PendingPowerUps::Free : position); // asks the server to charge it
}

// --- In use

void PowerUp::activate() {
    ++PowerUp_Used_Limit;
    IsPowerUp = true;
    interactable = false; // at once; otherwise a second tap in the same frame would be charged, too
}

/// Logs the first token that is pocketed with an active power aim.
void PowerUp::FireAnalytics() {
    if (!IsPowerUp || sentEventThisHit) return;
    sentEventThisHit = true;
    logEvent("PA_SUCCESS", {{"mode", modeName()}, {"no", std::to_string(PowerUp_Used_Limit)}});
}

/// While the player aims with a power aim, shows the predicted paths of the striker and of the token that it
/// hits.
void PowerUp::drawPrediction(const StrikerDragger* shooter) {
    // Length of the shown token path in group B of an A/B test, in board units. Other players see the whole
    // path.
    constexpr float ShortPath = 0.7f;
    auto& paths = match.board.aimPaths;
    paths.show(shooter && shooter->isMouseDown() && IsPowerUp);
    if (!paths.shown()) return drawnAim.reset();

    auto& striker = shooter->striker.body();
    Aim aim{striker.position(), striker.yaw(), shooter->thrust};
    if (drawnAim == aim) return;
    drawnAim = aim;
    auto prediction = predictionManager.SimulateImpulse(
        match.board, striker, float(shooter->thrust),
        Prefs::PowerUp_AB_Test == "B" ? ShortPath : PhysicsWorld::Unbounded);
    paths.striker = std::move(prediction.striker);
    paths.token = std::move(prediction.token);
    paths.look = shooter->striker.look.get();
    paths.loaded = shooter->thrust >= BoardSheet::MinThrust; // otherwise, the paths are drawn paler
}
