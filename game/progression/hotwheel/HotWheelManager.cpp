#include "progression/hotwheel/HotWheelManager.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "platform/Numbers.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/services/Analytics.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"
#include "shared/time/Countdown.h"
#include "shell/queue/GameOverPopupData.h"
#include "shell/queue/HomePopupQueue.h"
#include "shell/waiting/Ask.h"

#include <ranges>

namespace {

DatabaseReference wheelPath() { return cloud().database(addresses().DB_BASE_HotWheeURL); }

/// Reads the numbers of colours, which are separated by commas. Skips invalid numbers.
std::vector<int> colorsIn(const std::string& text) {
    std::vector<int> colors;
    for (auto part : std::views::split(text, ','))
        if (auto color = numberOf<int>({part.begin(), part.end()});
            color && *color > 0 && *color <= HotWheelSegments::Colors)
            colors.push_back(*color);
    return colors;
}

const char* termFor(HotWheelResponseCode code) {
    switch (code) {
    case HotWheelResponseCode::IN_SUFFICIENT_AMOUNT:
        return "Insufficient_Coins";
    case HotWheelResponseCode::BETS_CLOSED:
        return "Wait_for_next";
    case HotWheelResponseCode::OTHER_COLOR:
        return "you_can_select_only_one_color";
    default:
        return "Try_After_sometime";
    }
}

} // namespace

void HotWheelManager::started() {
    cloud().auth.onStateChanged.connect(this, [this] {
        betListener.stop();
        lastSeenLobby.clear();
        EventListner({}); // an empty value: forgets the bet of the last player
    });
}

void HotWheelManager::frame() {
    if (!currentLobbyListener) return;
    // Some phases end at a fixed time, not with a message from the server.
    auto before = wheelCycle.phase();
    wheelCycle.advanceTo(serverNow());
    if (wheelCycle.phase() != before) HotWheelBid_Callback();
}

// --- The wheel

void HotWheelManager::AddCurrentLobbyListner() {
    wheelCycle.reset();
    configListener = (wheelPath() / "Config").listen(this, [this](const Snapshot& value) {
        if (auto newConfig = value.as<HotWheelConfig>()) _HotWheelConfig = std::move(*newConfig);
        HotWheelBid_Callback();
    });
    // "R" has the results of the last lobbies, "CL" the current lobby.
    trendListener = (wheelPath() / "R").listen(this, [this](const Snapshot& value) {
        TrendRecords = colorsIn(value.text());
        TrendListner_Callback();
    });
    currentLobbyListener = (wheelPath() / "CL").listen(this, [this](const Snapshot& value) {
        latestLobby = value.as<CurrentLobby>().value_or(CurrentLobby{}).LobbyId;
        followLobby();
    });
}

/// Starts listening to the current lobby, which is one round of the hot wheel. While the wheel turns, the
/// screen stays with the old lobby.
void HotWheelManager::followLobby() {
    if (latestLobby.empty() || latestLobby == shownLobby || !wheelCycle.canSwitchLobby()) return;
    shownLobby = latestLobby;
    // "L" has all lobbies, and "W" the lobby's state.
    lobbyListener =
        (wheelPath() / "L" / shownLobby / "W").listen(this, [this, id = shownLobby](const Snapshot& value) {
            wheelCycle.receiveLobby(id, value.as<HotWheelBid>(), serverNow());
            followLobby(); // a newer lobby may have waited until this one ended
            HotWheelBid_Callback();
        });
}

void HotWheelManager::ClearHotWheelData() {
    for (auto* listener : {&configListener, &trendListener, &currentLobbyListener, &lobbyListener})
        listener->stop();
    shownLobby.clear();
    wheelCycle.reset();
}

void HotWheelManager::wheelStopped() {
    wheelCycle.wheelStopped();
    HotWheelBid_Callback();
}

void HotWheelManager::resultShown() {
    // The player has now seen the result, so their bet is deleted.
    if (wheelCycle.phase() == HotWheelCycle::Phase::Callout) ClearEventListnerData(wheelCycle.lobbyId());
    wheelCycle.resultShown();
    HotWheelBid_Callback();
}

void HotWheelManager::coinsMoved() {
    wheelCycle.coinsMoved();
    followLobby();
    HotWheelBid_Callback();
}

// --- The player's bets

void HotWheelManager::JoinHotWheel_Cloud(ColorCodeEnum color, int betId, Reply<bool> done) {
    auto reject = [done](const char* reason) {
        showToast(reason);
        done(false);
    };
    if (!_HotWheelConfig || betId < 0 || size_t(betId) >= _HotWheelConfig->BetCards.size())
        return reject("Try_After_sometime");
    // A new bet would replace the last one. So if the player hasn't seen the last bet's result yet, show that
    // result instead of placing the new bet.
    if (_EventBidData && _EventBidData->BidStatus == BidStatus::BiddingOver) {
        cancel("ShowHotWheel_Resutl");
        ShowHotWheel_Resutl();
        return done(false);
    }
    auto stake = _HotWheelConfig->BetCards[size_t(betId)];
    if (auto* reason = wheelCycle.refusalReason(color, stake, onlineStats().totalCoins, serverNow()))
        return reject(reason);
    // The loading overlay covers the screen until `hideOverlay` is called, or for `OverlaySeconds`.
    constexpr double OverlaySeconds = 10;
    auto* owner = done.owner();
    auto hideOverlay = owner ? ask<>(owner, {.seconds = OverlaySeconds, .overlay = true}, [] {}) : Reply<>();
    auto onReply = [done, reject, hideOverlay](const Snapshot& reply) {
        hideOverlay();
        auto code = HotWheelResponseCode(reply.ok() ? reply.value().value("c", 0) : 0);
        if (code != HotWheelResponseCode::OK) return reject(termFor(code));
        done(true);
    };
    // "cardId" is the colour, and "betId" the index of the stake.
    cloud().call("HotWheelFunc-joinWheel",
                 {{"appVersion", CommonUtill::GetVersionCode()},
                  {"cardId", int(color)},
                  {"betId", std::to_string(betId)},
                  {"multiplier", 1},
                  {"lobbyId", shownLobby}},
                 {this, onReply});
}

void HotWheelManager::AddEventListner() {
    // The player's last bet is in the record of their events ("E"), under the key "W".
    betListener =
        (hub().ownRecord(addresses().EventURL, "E") / "W").listen(this, [this](const Snapshot& value) {
            EventListner(value);
        });
}

/// Receives the player's newest bet, whichever screen is open.
void HotWheelManager::EventListner(const Snapshot& value) {
    // The server may still have a bet whose result the player has already seen. Ignore such a bet.
    auto record = value.as<HotWheelBid>();
    if (record && record->LobbyId == lastSeenLobby) record.reset();
    _EventBidData = record;
    wheelCycle.receiveBet(record, serverNow());
    HotWheelBid_Callback();
    if (!record || record->BidStatus != BidStatus::BiddingOver) return;
    // Seconds from the end of the draw until a popup shows the result. Meanwhile, the player may see it on
    // another device.
    constexpr double OtherDeviceSeconds = 10;
    double secondsSinceEnd = double(serverNow() - record->end()) / 1000;
    double delay = std::clamp(OtherDeviceSeconds - secondsSinceEnd, 0., OtherDeviceSeconds);
    cancel("ShowHotWheel_Resutl");
    later("ShowHotWheel_Resutl", delay, [this] { ShowHotWheel_Resutl(); });
}

bool HotWheelManager::needsResultPopup() const {
    bool hasResult = _EventBidData && _EventBidData->BidStatus == BidStatus::BiddingOver;
    return hasResult && !isPending("ShowHotWheel_Resutl") &&
           !wheelCycle.showsResultOf(_EventBidData->LobbyId);
}

void HotWheelManager::ShowHotWheel_Resutl() {
    if (!needsResultPopup()) return;
    // The popup may wait in a queue. Meanwhile, the player may see the result on another device, so the popup
    // checks `needsResultPopup()` again.
    auto makePopup = [this](Object& scene) -> PopupAnimation* {
        return needsResultPopup() ? resultPopup().show(scene) : nullptr;
    };
    HomePopupData popup{HomePopupType::HotWheelResult, makePopup};
    constexpr bool ShowIfQueueEmpty = true;
    // The queue opens popups only on the home page. So on the wheel's screen, open the popup immediately.
    bool isWheelOpen = bool(currentLobbyListener);
    if (isWheelOpen)
        homePopupQueue().ShowOverlayPopup(popup);
    else
        homePopupQueue().AddPopupinQueue(std::move(popup), ShowIfQueueEmpty);
}

HomePopupData HotWheelManager::resultPopup() {
    auto& ownBet = *_EventBidData;
    bool hasWon = ownBet.Paid > 0;
    return GameOverPopupData("Hot_Wheel", hasWon ? "HotWheel_Won" : "HotWheel_Lose", "ok",
                             {this, [this, id = ownBet.LobbyId](int) { ClearEventListnerData(id); }},
                             Formatter::AbbreviateNumber(hasWon ? ownBet.Paid : ownBet.TotalBidAmount));
}

/// Deletes the player's bet in `lobby`, here and on the server. Called when the player has seen the
/// result.
void HotWheelManager::ClearEventListnerData(const std::string& lobby) {
    if (!_EventBidData || _EventBidData->LobbyId != lobby || lobby == lastSeenLobby) return;
    auto* analytics = find<Analytics>();
    if (analytics && _EventBidData->Paid > 0)
        analytics->logEarnedVirtualCurrencyEvent(Constants::CURRENCY_NAME::COINS, _EventBidData->Paid,
                                                 Constants::PLACEMENT_CURRENCY::HOTWHEEl,
                                                 Constants::SOURCE_CURRENCY::FREE);
    lastSeenLobby = lobby;
    _EventBidData.reset();
    (hub().ownRecord(addresses().EventURL, "E") / "W").set(lobby); // the server then deletes the bet
}
