#include "rooms/hours/HandleGameModeCard.h"

#include "backend/hub/MatchRecord.h"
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
    GoldCard.onClick = [this] { GoldModeBtn_OnClick(); };
    frame();
}

void HandleGameModeCard::frame() {
    if (!secondHand.hasMoved()) return;
    auto hours = room.hours();
    GoldCard.note = hours.left;
    GoldCard.note.show(room.HaveSufficientCoins()); // who can't pay for a seat waits for nothing
    GoldCard.live.show(hours.isOpen);
    GoldCard.glint = isInviting();
}

void HandleGameModeCard::GoldModeBtn_OnClick() {
    if (!home.passesVersionGate()) return;
    if (!Prefs::IsMultiplayerActive) return showToast("Coming_Soon!");
    FireAnalytics("GoldMatch");
    if (!room.hours().isOpen) return ShowGoldModePopup();
    if (!home.passesLogin()) return;
    if (auto pending = readRecordText<PlayerStatus>(localStorage().getPsNodeData()))
        return ReConnectToOldGame(*pending);
    if (room.HaveSufficientCoins())
        sceneManager().begin({.GameType = GameTypeEnum::GOLD, .Selected_BetID = room.bet.i});
    else
        homePopupQueue().ShowOverlayPopup({HomePopupType::GoldModePopup, [this](Object& scene) {
                                               return &scene.make<GoldModePopup>(room);
                                           }});
}

/// Its hours, for who comes when it is closed.
void HandleGameModeCard::ShowGoldModePopup() {
    if (OneBtnPopup) return;
    auto& popup = make<PopupUi>();
    OneBtnPopup = &popup;
    popup.SetGoldModeText(OpeningHours::schedule(room.starts, room.ends));
    popup.ShowPopup();
}

void HandleGameModeCard::greet() {
    if (!isInviting() || Prefs::GoldModePopupShownLastDate == Dates::getCurrentDate()) return;
    homePopupQueue().AddPopupinQueue({HomePopupType::GoldModeLivePopup,
                                      [](Object& scene) -> PopupAnimation* {
                                          auto* card = find<HandleGameModeCard>();
                                          return card ? card->ShowGoldPopup(scene) : nullptr;
                                      }},
                                     false);
}

PopupAnimation* HandleGameModeCard::ShowGoldPopup(Object& scene) {
    if (!isInviting()) return nullptr;
    Prefs::GoldModePopupShownLastDate = Dates::getCurrentDate();
    return &scene.make<GoldModePopup>(room);
}
