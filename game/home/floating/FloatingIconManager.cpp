#include "home/floating/FloatingIconManager.h"

#include "backend/social/FacebookHandler.h"
#include "home/floating/IconTargets.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/session/Tutorials.h"
#include "store/pictures/ImageDownloader.h"

FloatingIconManager::FloatingIconManager(HomeScreen& home)
    : Screen("FloatingIconManager", Layer::Scene), home(home) {
    FloatingIcon.hide();
    FloatingIcon.onClick = [this] { FloatingButton_OnClick(); };
    // An icon that offers a sign-in with the social network can only appear once that network is available.
    facebook().onStatusChanged.connect(this, [this] { CheckFloatingButton(); });
}

std::optional<FloatingIconManager::FloatingIconData> FloatingIconManager::GetFloatingData() {
    return readRecordText<FloatingIconData>(Prefs::FloatingIconPrefs.get());
}

// Waits until the home screen has started, because a tap on the icon might open any part of it.
void FloatingIconManager::enabled() {
    later("check", 0, [this] { CheckFloatingButton(); });
}

void FloatingIconManager::disabled() {
    if (download) download->destroy();
}

void FloatingIconManager::CheckFloatingButton() {
    if (isImageLoaded || download || !isAwake()) return;
    if (auto data = GetFloatingData(); data && data->isShown && iconTarget(*data, home).isAvailable)
        setImage(*data);
}

/// Downloads the icon's image, and then shows the icon.
void FloatingIconManager::setImage(const FloatingIconData& data) {
    download = &make<Object>();
    auto onImage = [this, data](const std::string& picture) {
        download->destroy();
        if (!picture.empty()) SetFloatingActivity(data, picture);
    };
    imageDownloader().download(data.imageUrl, {download.get(), onImage});
}

/// Shows the icon with its downloaded image.
void FloatingIconManager::SetFloatingActivity(const FloatingIconData& data, std::string picture) {
    isImageLoaded = true;
    current = data;
    FloatingIcon.image.source = std::move(picture);
    FloatingIcon.FloatingTitleText = data.caption;
    FloatingIcon.FloatingTitleText.show(!data.caption.empty());
    // New players must first play the two tutorials.
    bool isTutorialDue = tutorials().Tutorial() || tutorials().Tutorial2();
    FloatingIcon.interactable = !isTutorialDue;
    FloatingIcon.show();
}

void FloatingIconManager::FloatingButton_OnClick() {
    if (auto target = iconTarget(current, home); target.isAvailable && target.open)
        target.open();
    else
        FloatingIcon.hide();
}
