#include "rooms/hours/HandleGameModeCard.h"

#include "backend/cloud/AskServer.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/ServerTimeSyncer.h"
#include "backend/hub/StatsSync.h"
#include "records/PlayerStatus.h"
#include "rooms/hours/GoldModePopup.h"
#include "shared/Formatter.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shell/SceneManager.h"
#include "shell/home/WaysToPlay.h"
#include "shell/queue/HomePopupQueue.h"

HandleGameModeCard::HandleGameModeCard(HomeScreen& home, GoldRoom goldRoom)
    : home(home), room(std::move(goldRoom)),
      GoldCard(home.addMode(HomeMode::Gold, "GoldModeBtn", "home/gold-room.jpg", "goldRoom")) {
    provide<HandleGameModeCard>(*this); // so that `find<HandleGameModeCard>()` returns this card
    GoldCard.sign = "trophy";
    GoldCard.bet = Formatter::AbbreviateNumber(room.bet.fee);
    GoldCard.bet.show();
    GoldCard.prize = Formatter::AbbreviateNumber(room.bet.prize());
    GoldCard.prize.show();
    GoldCard.note.show();
    GoldCard.onClick = [this] { GoldModeBtn_OnClick(); };
    frame(); // shows the opening hours at once
}

void HandleGameModeCard::frame() {
    if (!secondHand.updateSecond()) return; // updates the card once a second
    auto hours = room.hours();
    // Until the account's statistics are loaded, the card shows the recommended level instead of the hours.
    if (statsSync().areStatsLoaded())
        GoldCard.note.term(hours.isOpen ? "gold_ending_in" : "gold_starting_in", {{"X", hours.timeLeft}});
    else
        GoldCard.note.term("reach_level_x", {{"param1", std::to_string(room.level)}});
    GoldCard.live.show(hours.isOpen);
    GoldCard.glint = hours.isOpen;
    GoldCard.locked = !room.HaveSufficientCoins();
}

void HandleGameModeCard::GoldModeBtn_OnClick(bool acceptsFee) {
    if (!home.checkAppVersion()) return;
    if (!Prefs::IsMultiplayerActive) return showToast("Coming_Soon!");
    FireAnalytics("LiveMatch_G");
    // `ShowGoldModePopup` shows the opening hours, or a recommended level if no statistics are loaded.
    bool canEnter = statsSync().areStatsLoaded() && room.hours().isOpen;
    if (!canEnter) return ShowGoldModePopup();
    if (!home.checkLogin()) return;
    if (auto runningMatch = localStorage().runningMatch()) return ReConnectToOldGame(*runningMatch);
    // Repeats the click when the server's time is known, because the opening hours depend on that time.
    if (!find<ServerTimeSyncerOnHome>()->isTimeOffsetAvailable()) return GoldModeBtn_OnReClick(acceptsFee);
    if (acceptsFee && room.HaveSufficientCoins()) {
        sceneManager().startMatch(
            {.GameType = GameTypeEnum::GOLD, .Selected_BetID = room.bet.id, .Fee = room.bet.fee});
        return;
    }
    // `GoldModePopup` asks whether to pay the fee, or shows how many coins are missing.
    if (!room.HaveSufficientCoins()) showToast("Not_enough_coins_FirebaseHelper");
    homePopupQueue().ShowOverlayPopup(
        {HomePopupType::GoldModePopup, [this](Object& scene) { return ShowGoldPopup(scene); }});
}

/// Waits until the server's time is known, and then repeats the click on the gold room. The opening hours
/// depend on that time.
void HandleGameModeCard::GoldModeBtn_OnReClick(bool acceptsFee) {
    // The answer is false after 15 seconds, or at once if the game is offline.
    auto onTimeKnown =
        askServer<bool>(this, {.seconds = 15, .overlay = true}, [this, acceptsFee](bool isTimeKnown) {
            if (!isTimeKnown) return showToast("check_your_internet_and_try_again");
            GoldModeBtn_OnClick(acceptsFee);
        });
    find<ServerTimeSyncerOnHome>()->CallBackOnTimeSyne.connect(this, [onTimeKnown] { onTimeKnown(true); });
}

/// Opens a popup with the gold room's opening hours. If the player's statistics aren't loaded, it shows the
/// recommended level instead.
void HandleGameModeCard::ShowGoldModePopup() {
    if (OneBtnPopup) return;
    auto& popup = make<PopupUi>();
    OneBtnPopup = &popup;
    if (statsSync().areStatsLoaded())
        popup.SetGoldModeText(OpeningHours::schedule(room.startTimes, room.endTimes));
    else
        popup.SetGoldLevelPopup(room.level);
    popup.ShowPopup();
}

void HandleGameModeCard::queueInvitation() {
    if (!room.hours().isOpen) return;
    constexpr bool OpenIfQueueEmpty = false; // the home screen opens the queued popups itself
    auto openOnceADay = [](Object& scene) -> PopupAnimation* {
        auto* card = find<HandleGameModeCard>();
        bool isShownToday = Prefs::GoldModePopupShownLastDate == Dates::getCurrentDate();
        return card && !isShownToday ? card->ShowGoldPopup(scene) : nullptr;
    };
    homePopupQueue().AddPopupinQueue({HomePopupType::GoldModeLivePopup, openOnceADay}, OpenIfQueueEmpty);
}

PopupAnimation* HandleGameModeCard::ShowGoldPopup(Object& scene) {
    if (!room.hours().isOpen) return nullptr;
    Prefs::GoldModePopupShownLastDate = Dates::getCurrentDate();
    return &scene.make<GoldModePopup>(room);
}
