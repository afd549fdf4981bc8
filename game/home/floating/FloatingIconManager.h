#pragma once

#include "home/floating/FloatingAction.h"
#include "platform/Screen.h"

class HomeScreen;

/// An icon over the home screen with which the makers point at something, by remote configuration. It is seen
/// once its picture has come, and only if what it leads to is there.
class FloatingIconManager : public Screen {
public:
    using FloatingIconData = FloatingAction::FloatingIconData;

    explicit FloatingIconManager(HomeScreen& home);

    /// None for a preference that is empty or can't be read.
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
    /// That of the icon which is shown: a newer one may be in the preference.
    FloatingIconData current;
    bool isImageLoaded = false;
    /// Waits for the picture.
    Ref<Object> download;
};
