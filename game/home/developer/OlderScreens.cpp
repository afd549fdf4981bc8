#include "home/developer/DebugModes.h"
#include "match/GameManager.h"
#include "matchui/chooser/ChooserPopup.h"
#include "matchui/result/GameOver_TeamUp.h"
#include "online/talk/ChatManager.h"
#include "platform/Scenes.h"
#include "rooms/friends/OlderRooms.h"
#include "shared/Portrait.h"
#include "shell/SceneManager.h"
#include "shell/popups/OneBtnPopup.h"
#include "store/shop/ShopManager.h"

namespace {

template <class Popup> void open(Object& scene) { scene.make<Popup>(); }

/// Lets developers see a result screen without playing. Waits for the match that `openResult` has started,
/// stops it, and opens the screen.
template <class Result> struct ResultOpener : Object {
    void frame() override {
        auto* match = find<GameManager>();
        if (!match) return;
        match->setActive(false);
        app().scenes().root()->template make<Result>(*match);
        destroy();
    }
};

template <class Result, GameTypeEnum type> void openResult(Object&) {
    if (sceneManager().startMatch({.GameType = type, .TeamUpType = TeamUpEnum::VSDUO}))
        app().make<ResultOpener<Result>>();
}

/// Opens the old chat. Its messages aren't sent to anybody.
void openChat(Object& scene) {
    constexpr bool IsOldDesign = true, IsOwn = true;
    auto& chat = scene.make<ChatManager>(IsOldDesign);
    chat.onSubmit = [&chat](const std::string& line) {
        chat.add(ownPortrait().avatar, IsOwn).childText = line;
        return true;
    };
    auto& messages = chat.ShotMsgPanel;
    messages.onSend = [&chat, &messages](int number) { // from 1
        return chat.onSubmit(messages[size_t(number - 1)].text.text());
    };
    chat.add("avatars/leo.png", !IsOwn).childText = "Well, that was a lucky one! Wasn't it, dear?";
}

void openTimeout(Object& scene) {
    constexpr int PlayerCount = 4;
    constexpr bool IsTeamUp = true;
    auto& popup = scene.make<OneBtnPopup>();
    popup.SetMessages(PlayerCount, IsTeamUp);
    popup.ShowPopup();
}

/// Screens that newer ones have replaced: the name of the button, and the function that opens the screen.
constexpr std::pair<const char*, void (*)(Object& scene)> screens[] = {
    {"ChooserPopup", [](Object& scene) { scene.make<ChooserPopup>(ChooserPopup::Computer); }},
    {"GameOverUI", openResult<GameOverUI, GameTypeEnum::LOCAL>},
    {"GameOver_TeamUp", openResult<GameOver_TeamUp, GameTypeEnum::TEAM_UP>},
    {"BetUI", [](Object&) { sceneManager().LoadSceneMain("Bet_Scene1"); }},
    {"BetUI_Plain", [](Object&) { sceneManager().LoadSceneMain("Bet_Scene"); }},
    {"OneBtnPopup", openTimeout},
    {"OlderChat", openChat},
    {"CreateJoinRoom", open<CreateJoinRoom>},
    {"PlayWithFriendMultiplayer", open<PlayWithFriendMultiplayer>},
    {"ShopManager", open<ShopManager>},
    {"MultiplayerShopUI", open<MultiplayerShopUI>},
};

} // namespace

void DebugModes::addOlderScreens() {
    for (auto& [screen, open] : screens)
        older.make<Button>(older, screen).onClick = [this, open = open] { open(*parent()); };
}
