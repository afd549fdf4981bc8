#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"
#include "store/page/AssetStoreUI.h"

void installPage(App&) {
    homeBuild().add(HomeBuild::Strikers, [](HomeScreen& home) { home.addPage<AssetStoreUI>().refresh(); });
}
