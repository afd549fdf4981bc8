#include "app/ScreenRows.h"
#include "progression/levelup/LevelUpOverlay.h"

namespace {

const ScreenRows levelUpScreens{{"LevelUpOverlay", [] { app().make<LevelUpOverlay>(12); }}};

} // namespace
