#pragma once

#include "platform/Screen.h"

class ChooseModePopUp;

/// Covers a scene that needs the network while the device is offline, and offers what can be played offline.
/// Create this screen last, so that it covers the scene's other screens.
class NoInternetUI : public Screen {
public:
    /// `loginPanel` has the login scene's sign-in options, which are hidden while the device is offline. Null
    /// in other scenes.
    explicit NoInternetUI(Node* loginPanel = nullptr);

    /// Shows or hides the panel, depending on the current connection.
    void RefreshPanel();
    /// Raised in the login scene when the device is offline.
    Event<> onShowOfflineView;
    /// Shows the offline panel until the connection is back.
    void ShowOfflineCanvas();

    Text title{*this, "title", "offline_title"}, message{*this, "message", "offline_message"};
    Button practiceMode{*this, "practiceMode"}, levelMode{*this, "levelMode"}, backBtn{*this, "backBtn"};
    Text practiceText{*this, "practiceText", "offline_practice"}, levelText{*this, "levelText"};

private:
    bool back() override;
    void ToogleOfflineCanvas(bool connected);
    void updatePanels(bool connected);

    void OnClick_PracticeMOde();
    void Onclick_LevelMode();

    const bool isLoginScene;
    const Ref<Node> loginPanel;
    Ref<ChooseModePopUp> chooserPopup;
};
