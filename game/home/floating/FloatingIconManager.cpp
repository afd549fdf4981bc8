#include "home/floating/FloatingIconManager.h"

#include "backend/social/FacebookHandler.h"
#include "home/floating/FloatingGoals.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/session/Tutorials.h"
#include "store/pictures/ImageDownloader.h"

FloatingIconManager::FloatingIconManager(HomeScreen& home)
    : Screen("FloatingIconManager", Layer::Scene), home(home) {
    FloatingIcon.hide();
    FloatingIcon.onClick = [this] { FloatingButton_OnClick(); };
    // Home may open before the game knows whether the social network is available for a sign-in.
    facebook().onStatusChanged.connect(this, [this] { CheckFloatingButton(); });
}

std::optional<FloatingIconManager::FloatingIconData> FloatingIconManager::GetFloatingData() {
    return readRecordText<FloatingIconData>(Prefs::FloatingIconPrefs.get());
}

// Waits until home has started, because the icon may open any part of home.
void FloatingIconManager::enabled() {
    later("check", 0, [this] { CheckFloatingButton(); });
}

void FloatingIconManager::disabled() {
    if (download) download->destroy();
}

void FloatingIconManager::CheckFloatingButton() {
    if (isImageLoaded || download || !isAwake()) return;
    if (auto data = GetFloatingData(); data && data->s == 1 && goalOf(*data, home).isThere) setImage(*data);
}

void FloatingIconManager::setImage(const FloatingIconData& data) {
    download = &make<Object>();
    auto take = [this, data](const std::string& picture) {
        download->destroy();
        if (!picture.empty()) SetFloatingActivity(data, picture);
    };
    imageDownloader().getAnew(data.i, {download.get(), take});
}

void FloatingIconManager::SetFloatingActivity(const FloatingIconData& data, std::string picture) {
    isImageLoaded = true;
    current = data;
    FloatingIcon.image.source = std::move(picture);
    FloatingIcon.FloatingTitleText = data.t;
    FloatingIcon.FloatingTitleText.show(!data.t.empty());
    FloatingIcon.interactable = !tutorials().Tutorial() && !tutorials().Tutorial2();
    FloatingIcon.show();
}

void FloatingIconManager::FloatingButton_OnClick() {
    if (auto goal = goalOf(current, home); goal.isThere && goal.go)
        goal.go();
    else
        FloatingIcon.hide();
}
