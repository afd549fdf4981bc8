#include "online/search/PreGameUI.h"

#include "shared/Formatter.h"
#include "shared/GameTerms.h"
#include "shared/services/Clips.h"
#include "shared/services/Toasts.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "store/shop/ShopPopup.h"

#include <algorithm>
#include <cmath>

namespace {

/// Seconds that the player has to wait on the versus screen before the back button appears.
constexpr double BackButtonDelay = 5;

void setRollingFacesSound(bool on) {
    auto* sound = find<Sound>();
    if (!sound) return;
    if (on)
        sound->PlayProffileRollingSound();
    else
        sound->StopProffileRollingSound();
}

} // namespace

PreGameUI::PreGameUI() : Screen("PreGameUI", Layer::Popup) {
    auto& match = chosenMatch();
    fourSeats = match.IsGame2VS2();
    for (Node* part :
         std::initializer_list<Node*>{&timer, &searchingForPlayerTxt, &BackBtn, &ShopBtn, &LoginBtn})
        part->hide();
    for (auto* card : {&partnerUI, &secondOpponentUI}) card->show(fourSeats);

    auto* typeTerm = "LIVE_MATCH_Bet_Scene";
    if (match.GameType == GameTypeEnum::GOLD)
        typeTerm = "gold_mode";
    else if (match.GameType == GameTypeEnum::PRIVATE)
        typeTerm = "FRIENDS_Main_Menu";
    GameTypeText.term(typeTerm);
    vsmode.term("X_vs_X", {{"X", fourSeats ? "2" : "1"}});
    GameModeText.term(variantTerm(match.GameMode));
    betAmountTxt.term("Entry_Fee_X_UseOldRoom",
                      {{"EntryFee_X", match.Fee ? Formatter::AbbreviateNumber(match.Fee) : "-"}});
    ShopBtn.onClick = [] { openShop(ShopPanel::Coins); };
    SetThisPlayer();
}

void PreGameUI::SetThisPlayer() {
    auto& online = onlineStats();
    thisPlayerUI.SetPlayer({.avatarId = PlayerIdentity::PlayerAvatarId(),
                            .countryId = PlayerIdentity::PlayerCountry(),
                            .name = PlayerIdentity::MyName(),
                            .streak = online.streak,
                            .level = online.level,
                            .multiplayerStats = online,
                            .equippedAssets = equippedAssets()});
}

MatchMakerPlayerUI& PreGameUI::cardOf(int seat) {
    int own = localStorage().online_me_playerIndex;
    if (!fourSeats) return opponentUI;
    if (seat == (own + 2) % 4) return partnerUI;
    // `opponentUI` belongs to the opponent who shoots next after the local player.
    return seat == (own + 1) % 4 ? opponentUI : secondOpponentUI;
}

// --- The search

/// Starts the countdown of the search. Until a player is found, random faces roll by in that player's card.
void PreGameUI::startTimer() {
    bool needsPartner = fourSeats && partnerUI.reel != MatchMakerPlayerUI::Known;
    if (needsPartner)
        startRolling(partnerUI);
    else
        rollOpponents();
    searchingForPlayerTxt.term("Looking_for_players");
    searchingForPlayerTxt.show();
    secondsAway = 0;
    runTimer(Prefs::SearchTime);
}

void PreGameUI::enableBackButton() {
    later("enableBackButton", BackButtonDelay, [this] { BackBtn.show(); });
}

void PreGameUI::StopTimer() {
    secondsLeft = 0;
    cancel("enableBackButton");
    for (Node* part :
         std::initializer_list<Node*>{&timer, &searchingForPlayerTxt, &BackBtn, &ShopBtn, &LoginBtn})
        part->hide();
    if (auto* shop = find<ShopRedirection>()) shop->Hide_ShopRedirection();
}

void PreGameUI::WaitingForOpponent() {
    constexpr int JoinSeconds = 20;
    searchingForPlayerTxt.term(fourSeats ? "Waiting_for_the_others"
                                         : "Waiting_for_Opponent_to_Join_Board_RealtimeMultiplayer");
    searchingForPlayerTxt.show();
    runTimer(JoinSeconds);
}

/// Starts a countdown of the search, or of the time in which the found players must join.
void PreGameUI::runTimer(int seconds) {
    for (Node* part : std::initializer_list<Node*>{&timer, &ShopBtn}) part->show();
    secondsLeft = countdownLength = seconds;
    showTimeLeft();
    enableBackButton();
}

void PreGameUI::showTimeLeft() {
    timer.term("SEC", {{"X", std::to_string(int(std::ceil(secondsLeft)))}});
    timeLeft = std::ceil(secondsLeft) / countdownLength;
}

/// Updates the countdown. An advert, a payment page or another app can cover the game and stop its time, but
/// the server's search continues meanwhile. So the countdown uses the device's clock.
void PreGameUI::frame() {
    bool isCovered = app().frameTime() == 0;
    if (isCovered) return;
    auto passedMs = std::max<int64_t>(0, app().utc() - lastSeenAt); // the clock may have been set back
    lastSeenAt = app().utc();
    int away = int(passedMs / 1000); // 0, except in the first frame after the screen was covered
    secondsAway = std::max(secondsAway, away);
    if (!secondsLeft) return;
    double before = std::exchange(secondsLeft, std::max(0., secondsLeft - double(passedMs) / 1000));
    if (std::ceil(secondsLeft) != std::ceil(before)) showTimeLeft();
    if (!secondsLeft) handleTimeout(away);
}

void PreGameUI::handleTimeout(int secondsAway) {
    StopTimer();
    if (beat != Search) return; // players were found, and only have to join
    StopFindAnim();
    onTimeOver(secondsAway);
}

void PreGameUI::StopFindAnim() {
    for (auto* card : {&partnerUI, &opponentUI, &secondOpponentUI}) card->StopFindAnim();
    setRollingFacesSound(false);
}

void PreGameUI::startRolling(MatchMakerPlayerUI& card) {
    card.StartFindAnim();
    stop("slowDown");
    setRollingFacesSound(true);
}

void PreGameUI::rollOpponents() {
    startRolling(opponentUI);
    if (fourSeats) startRolling(secondOpponentUI);
}

void PreGameUI::stopRollingAt(MatchMakerPlayerUI& card, const UserInPs& player, double seconds) {
    card.stopRollingAt(player, seconds);
    // The sound slows down with the last card that still rolls.
    for (auto* other : {&partnerUI, &opponentUI, &secondOpponentUI})
        if (other->reel == MatchMakerPlayerUI::Rolling) return;
    run("slowDown", slowDownSound(seconds));
}

/// Lowers the pitch of the rolling sound while the last card stops, and then ends the sound.
Routine PreGameUI::slowDownSound(double duration) {
    constexpr double NormalPitch = 2, MinPitch = 0.3;
    for (double startTime = app().time(), remaining = 1; remaining > 0;
         remaining = 1 - (app().time() - startTime) / duration) {
        if (auto* sound = find<Sound>())
            sound->SetAudio_Pitch(float(std::max(MinPitch, NormalPitch * remaining * remaining)));
        co_await nextFrame();
    }
    setRollingFacesSound(false);
}

void PreGameUI::disabled() { setRollingFacesSound(false); }

/// Handles the device's back key. Always returns true, so that the screen below doesn't get the key.
bool PreGameUI::back() {
    if (BackBtn.shown())
        BackBtn.press();
    else if (secondsLeft)
        showToast("Hold_on_for_X_second(s)_morer_PreGame",
                  {{"X_Time", std::to_string(int(std::ceil(secondsLeft)))}});
    else if (!haveAllJoined())
        showToast("Hold_Connecting_With_Opponent");
    return true;
}
