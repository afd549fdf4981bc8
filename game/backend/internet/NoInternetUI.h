#pragma once

#include "platform/Screen.h"

class ChooseModePopUp;

/// Covers a scene that needs the network while the device is offline, and offers what can be played without
/// it. The scene must create it after its own screens: `scene.make<NoInternetUI>()`.
class NoInternetUI : public Screen {
public:
    /// `loginPanel` is the login scene's panel with the sign-in options, which is then shown only while the
    /// device is online. Null in all other scenes.
    explicit NoInternetUI(Node* loginPanel = nullptr);

    /// Shows or hides the panel, depending on the current connection.
    void RefreshPanel();
    /// Raised in the login scene when the device goes offline, or is offline in the scene's first frame.
    /// Until the player has chosen a language, the offline panel isn't shown there.
    Event<> onShowOfflineView;
    /// Shows the offline panel until the connection is back.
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
