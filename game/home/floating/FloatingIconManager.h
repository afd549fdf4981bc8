#pragma once

#include "home/floating/FloatingAction.h"
#include "platform/Screen.h"

class HomeScreen;

/// Shows a floating icon over the home screen. The remote configuration defines the icon. It appears once its
/// image is loaded, and only if a tap on it can open something.
class FloatingIconManager : public Screen {
public:
    using FloatingIconData = FloatingAction::FloatingIconData;

    explicit FloatingIconManager(HomeScreen& home);

    /// Returns nothing if the preference is empty or invalid.
    static std::optional<FloatingIconData> GetFloatingData();
    bool IsActive() const { return FloatingIcon.shown(); }

    FloatingAction FloatingIcon{*this, "FloatingIcon"};

private:
    void enabled() override;
    void disabled() override;

    void CheckFloatingButton();
    void setImage(const FloatingIconData& data);
    void SetFloatingActivity(const FloatingIconData& data, std::string picture);
    void FloatingButton_OnClick();

    HomeScreen& home;
    /// Settings of the visible icon. `Prefs::FloatingIconPrefs` may already contain newer settings.
    FloatingIconData current;
    bool isImageLoaded = false;
    /// Receives the icon's image. Null if no download is running.
    Ref<Object> download;
};
