#include "rooms/hours/HandleGameModeCard.h"

#include "backend/hub/MatchRecord.h"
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
      GoldCard(home.addWay(HomeWay::Gold, "GoldModeBtn", "home/gold-room.jpg", "goldRoom")) {
    provide<HandleGameModeCard>(*this);
    GoldCard.sign = "trophy";
    (GoldCard.bet = Formatter::AbbreviateNumber(room.bet.a)).show();
    (GoldCard.prize = Formatter::AbbreviateNumber(room.bet.prize())).show();
    GoldCard.note.show();
    GoldCard.onClick = [this] { GoldModeBtn_OnClick(); };
    frame();
}

void HandleGameModeCard::frame() {
    if (!secondHand.hasMoved()) return;
    auto hours = room.hours();
    if (statsSync().areStatsLoaded())
        GoldCard.note = hours.left;
    else
        GoldCard.note.term("reach_level_x", {{"param1", std::to_string(room.level)}});
    GoldCard.live.show(hours.isOpen);
    GoldCard.glint = hours.isOpen;
}

void HandleGameModeCard::GoldModeBtn_OnClick() {
    if (!home.passesVersionGate()) return;
    if (!Prefs::IsMultiplayerActive) return showToast("Coming_Soon!");
    FireAnalytics("GoldMatch");
    if (!statsSync().areStatsLoaded() || !room.hours().isOpen) return ShowGoldModePopup();
    if (!home.passesLogin()) return;
    if (auto pending = readRecordText<PlayerStatus>(localStorage().getPsNodeData()))
        return ReConnectToOldGame(*pending);
    if (room.HaveSufficientCoins())
        sceneManager().begin({.GameType = GameTypeEnum::GOLD, .Selected_BetID = room.bet.i});
    else
        refuse();
}

/// Shows who can't pay for a seat how far he is. It names no level: coins alone open the room.
void HandleGameModeCard::refuse() {
    showToast("Not_enough_coins_FirebaseHelper");
    homePopupQueue().ShowOverlayPopup(
        {HomePopupType::GoldModePopup, [this](Object& scene) { return &scene.make<GoldModePopup>(room); }});
}

/// Its hours, for who comes when it is closed; its level while nobody knows his.
void HandleGameModeCard::ShowGoldModePopup() {
    if (OneBtnPopup) return;
    auto& popup = make<PopupUi>();
    OneBtnPopup = &popup;
    if (statsSync().areStatsLoaded())
        popup.SetGoldModeText(OpeningHours::schedule(room.starts, room.ends));
    else
        popup.SetGoldLevelPopup(room.level);
    popup.ShowPopup();
}

void HandleGameModeCard::greet() {
    if (!room.hours().isOpen || Prefs::GoldModePopupShownLastDate == Dates::getCurrentDate()) return;
    homePopupQueue().AddPopupinQueue({HomePopupType::GoldModeLivePopup,
                                      [](Object& scene) -> PopupAnimation* {
                                          auto* card = find<HandleGameModeCard>();
                                          return card ? card->ShowGoldPopup(scene) : nullptr;
                                      }},
                                     false);
}

PopupAnimation* HandleGameModeCard::ShowGoldPopup(Object& scene) {
    if (!room.hours().isOpen) return nullptr;
    Prefs::GoldModePopupShownLastDate = Dates::getCurrentDate();
    return &scene.make<GoldModePopup>(room);
}
