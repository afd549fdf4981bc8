#include "shell/popups/PopupManager.h"

#include "platform/Scenes.h"
#include "shared/CommonUtill.h"

PopupUi& PopupManager::replacePopup(Ref<PopupUi>& current) {
    if (current) current->ClosePopup();
    auto& popup = make<PopupUi>();
    current = &popup;
    return popup;
}

PopupUi& PopupManager::ShowOneBtnPopup(const std::string& title, const std::string& message,
                                       const std::string& btnText, Reply<int> onAnswer,
                                       Text::Parameters parameters) {
    auto& popup = replacePopup(oneBtnPopupCommon);
    popup.SetMessages2(title, message, "", btnText, std::move(parameters));
    popup.ShowPopup(std::move(onAnswer));
    return popup;
}

PopupUi& PopupManager::ShowOneBtnPopups3(const std::string& title, const std::string& message1,
                                         const std::string& message2, const std::string& btnText,
                                         Reply<int> onAnswer, Text::Parameters parameters) {
    auto& popup = replacePopup(oneBtnPopupCommon);
    popup.SetMessages3(title, message1, message2, btnText, std::move(parameters));
    popup.ShowPopup(std::move(onAnswer));
    return popup;
}

PopupUi& PopupManager::ShowOneBtnPopupWithDialog(const std::string& title, const std::string& message,
                                                 const std::string& btnText, Reply<int> onAnswer,
                                                 Text::Parameters parameters) {
    auto& popup = ShowOneBtnPopup(title, message, btnText, std::move(onAnswer), std::move(parameters));
    popup.closeBtn.show();
    return popup;
}

void PopupManager::ShowMailUsPopup() {
    ShowOneBtnPopupWithDialog("no_league_data", "league_fetch_failed_message", "mail_us",
                              {this, [](int yes) {
                                   if (yes) CommonUtill::WriteMail("Carrom | League - Issue | ");
                               }});
}

void PopupManager::closePopup() {
    if (oneBtnPopupCommon) oneBtnPopupCommon->ClosePopup();
}

PopupUi& PopupManager::ShowTwoBtnPopup(const std::string& title, const std::string& message,
                                       const std::string& no, const std::string& yes, Reply<int> onAnswer) {
    auto& popup = replacePopup(twoBtnPopupCommon);
    popup.SetMessages2(title, message, no, yes);
    popup.ShowPopup(std::move(onAnswer));
    return popup;
}

PopupUi& PopupManager::showLogoutConfirmationDialog(Reply<> onYesClick) {
    auto& popup = replacePopup(twoBtnPopupCommon);
    popup.SetMessages2("logout_title", "logout_confirmMessage_popUp", "No", "YES");
    popup.ShowPopup({this, [onYesClick](int yes) {
                         if (yes) onYesClick();
                     }});
    return popup;
}

void PopupManager::ShowAppBlockDialog(bool required, Reply<> done) {
    if (!required && IsSoftUpdateDialogShown) return; // a recommended update is offered only once
    // The dialog closes together with the scene. Otherwise, it would cover the board if the player returns to
    // an online match.
    auto* scene = app().scenes().root();
    auto& popup = (scene ? *scene : *this).make<PopupUi>();
    bool hasLaterButton = !required;
    popup.SetMessages2("upDateAvailable", "upDateAvailableMessage", hasLaterButton ? "LATER" : "", "update");
    // Without "LATER", a close button leads back to home. The dialog opens again if the player wants to play.
    popup.closeBtn.show(!hasLaterButton);
    if (required) { // the player can't continue without the update, so `done` never runs
        popup.YesBtn.onClick = [] { CommonUtill::goToStore(); };
        return popup.ShowPopup();
    }
    popup.ShowPopup({this, [this, done](int yes) {
                         IsSoftUpdateDialogShown = true;
                         if (yes) CommonUtill::goToStore();
                         done();
                     }});
}
