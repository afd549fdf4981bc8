#include "app/ScreenRows.h"
#include "home/developer/Aids.h"
#include "home/developer/BoardAids.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/session/DeveloperSwitches.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"

namespace {

DebugModes& openWithAllControls() {
    app().make<FakeDeveloperServices>();
    app().device().os = 'a';
    return openDebugScene();
}

ScreenRows::Table::value_type older(const char* name) {
    return {name, [name] {
                onlineStats() = {.level = 28, .xp = 950, .totalCoins = 12345678, .totalGems = 99999};
                openOlderScreen(name);
            }};
}

const ScreenRows developerScreens{
    older("ChooserPopup"),
    older("GameOverUI"),
    older("GameOver_TeamUp"),
    older("OneBtnPopup"),
    older("OlderChat"),
    older("CreateJoinRoom"),
    older("PlayWithFriendMultiplayer"),
    older("ShopManager"),
    older("MultiplayerShopUI"),
    {"DebugModes", openWithAllControls},
    {"DebugModes/Tools",
     [] {
         auto& scene = openWithAllControls();
         scene.nextBtn.press();
         scene.next.localPattern.type("two");
         scene.next.localPattern.applyBtn.press();
     }},
    {"BoardAids",
     [] {
         developerSwitches().showBoardAids = true;
         sceneManager().startMatch({.GameType = GameTypeEnum::LOCAL});
         for (int frames = 0; frames < 40; ++frames) app().tick(0.05, 0);
         dynamic_cast<BoardAids&>(*app().scenes().root()->children().back()).callout.applyBtn.press();
     }},
    {"DebugModes/Older", [] { openDebugScene().olderBtn.press(); }},
    {"DebugModes/FewTools", [] { openDebugScene().nextBtn.press(); }},
    {"DebugModes/Ping",
     [] {
         auto& scene = openWithAllControls();
         scene.nextBtn.press();
         scene.next.internetBtn.press();
         scene.next.OpenInternetPanel.IpAddress = "IP Address : 2001:0db8:85a3:1111:2222:8a2e:0370:7334";
     }},
};

} // namespace
