#include "ReplaceService.h"
#include "app/ScreenRows.h"
#include "progression/trickshots/SuperShotManager.h"
#include "server/StraightTrick.h"
#include "shared/services/Backend.h"
#include "shell/SceneManager.h"

namespace {

/// Opens a trick shot with fixed data, because the screens' tests have no server.
SuperShotManager& openTrick(ShotTypeEnum type) {
    auto& shots = trickShots();
    shots.shot = StraightTrick::board({0.6f, 1});
    shots.shot.rewards = {
        {.type = "c", .value = 3500}, {.type = "p", .value = 12}, {.type = "g", .value = 12500}};
    shots.shottype = shots.shot.type = type;
    removeService<InternetCheck>(); // otherwise, the scene would find no connection and open home
    sceneManager().startMatch({.GameType = GameTypeEnum::SUPERSHOT});
    for (int i = 0; i < 40; ++i) app().tick(0.1, 0);
    for (auto* screen : app().screens())
        if (auto* found = dynamic_cast<SuperShotManager*>(screen)) return *found;
    throw std::runtime_error("no trick shot is open");
}

const ScreenRows trickShotScreens{
    {"SuperShotManager",
     [] {
         auto& shot = openTrick(ShotTypeEnum::SuperShot);
         shot.offer.playBtn.press();
     }},
    {"SuperShotManager/bought",
     [] {
         auto& shot = openTrick(ShotTypeEnum::BumperShot);
         shot.offer.shotText.term("buy_shot", {{"XN", "2"}, {"X", "Rp 16.000,00"}});
         shot.offer.playBtn.hide();
         shot.offer.shotBtn.show();
     }},
    {"SuperShotManager/won",
     [] {
         auto& shot = openTrick(ShotTypeEnum::SuperShot);
         shot.hitCircle = 2;
         shot.prize.picture.source = "icons/power-aim.png";
         shot.prize.called.term("account_coins");
         shot.prize.amount = "+3";
         shot.offer.hide();
         shot.backBtn.hide();
         shot.prize.show();
     }},
    {"SuperShotManager/taken",
     [] {
         auto& shot = openTrick(ShotTypeEnum::SuperShot);
         shot.hitCircle = 2;
         shot.offer.hide();
         shot.taken.show();
     }},
};

} // namespace
