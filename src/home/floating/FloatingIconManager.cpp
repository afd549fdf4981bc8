/*
 * Shows a floating icon on the home screen whose picture, title and goal come from a stored
 * record. CheckFloatingButton() reads the record and starts a download; only a valid picture leads
 * on to SetFloatingActivity(), which reveals the icon. A click works out the goal anew and follows
 * it. The check runs after the screen is enabled and again whenever the Facebook status changes.
 */
#include "home/floating/FloatingIconManager.h"

#include "backend/social/FacebookHandler.h"
#include "home/floating/FloatingGoals.h"
#include "platform/Device.h"
#include "shared/Pictures.h"
#include "shared/Url.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/session/UserPrefs.h"
#include "shell/waiting/Ask.h"

FloatingIconManager::FloatingIconManager(HomeScreen& home)
    : Screen("FloatingIconManager", Layer::Scene), home(home) {
    FloatingIcon.hide();
    FloatingIcon.onClick = [this] { FloatingButton_OnClick(); };
    // Home may be there before it is known whether there is a social network to sign in with.
    facebook().onStatusChanged.connect(this, [this] { CheckFloatingButton(); });
}

std::optional<FloatingIconManager::FloatingIconData> FloatingIconManager::GetFloatingData() {
    return readRecordText<FloatingIconData>(Prefs::FloatingIconPrefs.get());
}

// When the home screen has started, and has all that the icon may lead to.
void FloatingIconManager::enabled() {
    later("check", 0, [this] { CheckFloatingButton(); });
}

void FloatingIconManager::disabled() {
    if (download) download->destroy();
}

void FloatingIconManager::CheckFloatingButton() {
    // Several events lead here, so a picture that is loaded or on its way must not be asked for
    // twice.
    if (isImageLoaded || download || !isAwake()) return;
    if (auto data = GetFloatingData(); data && data->s == 1 && goalOf(*data, home).isThere) setImage(*data);
}

void FloatingIconManager::setImage(const FloatingIconData& data) {
    auto* http = find<Http>();
    if (!http || !(isWebAddress(data.i) || data.i.starts_with("server:"))) return;
    // The record is captured by copy, because the caller's own is gone by the time the response
    // arrives.
    auto take = [this, data](HttpResponse response) {
        download->destroy();
        // The size is checked again on the body itself. A response that fails here leaves the icon
        // hidden and isImageLoaded false.
        if (response.ok() && response.body.size() <= MostPictureBytes && Pictures::isPicture(response.body))
            SetFloatingActivity(data, Pictures::keep("floating", response.body));
    };
    download = &make<Object>();
    http->send({.url = data.i, .mostBytes = MostPictureBytes},
               ask<HttpResponse>(download.get(), {.seconds = PictureSeconds}, take));
}

void FloatingIconManager::SetFloatingActivity(const FloatingIconData& data, std::string picture) {
    isImageLoaded = true;
    current = data;
    FloatingIcon.image.source = std::move(picture);
    FloatingIcon.FloatingTitleText = data.t;
    FloatingIcon.FloatingTitleText.show(!data.t.empty());
    // During either tutorial the icon can be seen but not pressed.
    FloatingIcon.interactable = !userPrefs().Tutorial() && !userPrefs().Tutorial2();
    FloatingIcon.show();
}

void FloatingIconManager::FloatingButton_OnClick() {
    // The goal may have gone since the icon appeared. The icon is hidden then, and as
    // isImageLoaded stays true, later checks don't bring it back.
    if (auto goal = goalOf(current, home); goal.isThere && goal.go)
        goal.go();
    else
        FloatingIcon.hide();
}
