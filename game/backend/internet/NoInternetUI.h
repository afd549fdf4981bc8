#pragma once

#include "platform/Screen.h"

class ChooseModePopUp;

/// Covers a scene that needs the network for as long as there is none, and offers what can be played without.
/// The scene makes it after its own screens: `scene.make<NoInternetUI>()`.
class NoInternetUI : public Screen {
public:
    /// The login scene hands in its choices, which are then shown only while the device is online.
    explicit NoInternetUI(Node* loginPanel = nullptr);

    /// Follows the connection as it is now.
    void RefreshPanel();
    /// In the login scene, when the device goes offline or is found so in the scene's first frame. During the
    /// first install nothing else is shown then.
    Event<> onShowOfflineView;
    /// Until the connection is back.
    void ShowOfflineCanvas();

    Text title{*this, "title", "offline_title"}, message{*this, "message", "offline_message"};
    Button practiceMode{*this, "practiceMode"}, levelMode{*this, "levelMode"}, backBtn{*this, "backBtn"};
    Text practiceText{*this, "practiceText", "offline_practice"}, levelText{*this, "levelText"};

private:
    bool back() override;
    void ToogleOfflineCanvas(bool connected);
    void showFor(bool connected);

    void OnClick_PracticeMOde();
    void Onclick_LevelMode();

    const bool isLoginScene;
    const Ref<Node> loginPanel;
    Ref<ChooseModePopUp> chooserPopup;
};
