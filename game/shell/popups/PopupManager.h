#pragma once

#include "shell/popups/PopupUi.h"

/// Shows messages and questions that all screens can use. All except the dialog about an update stay open
/// when the scene changes.
///
/// At most one message and one question are open. A new message replaces the previous message, and a new
/// question replaces the previous question. Texts are translation keys.
class PopupManager : public Object {
public:
    PopupManager() { provide<PopupManager>(*this); }

    // --- Messages, with one button

    /// Shows a message. `onAnswer` receives 1 if the player presses the button, and 0 if the popup is closed
    /// in another way.
    PopupUi& ShowOneBtnPopup(const std::string& title, const std::string& message, const std::string& btnText,
                             Reply<int> onAnswer = {}, Text::Parameters parameters = {});
    /// Shows a message with two paragraphs.
    PopupUi& ShowOneBtnPopups3(const std::string& title, const std::string& message1,
                               const std::string& message2, const std::string& btnText,
                               Reply<int> onAnswer = {}, Text::Parameters parameters = {});
    /// Shows a message that also has a close button.
    PopupUi& ShowOneBtnPopupWithDialog(const std::string& title, const std::string& message,
                                       const std::string& btnText, Reply<int> onAnswer = {},
                                       Text::Parameters parameters = {});
    /// Tells the player that the league couldn't be loaded. The button opens a mail to the developers.
    void ShowMailUsPopup();
    /// Closes the open message, if there is one.
    void closePopup();

    // --- Questions, with two buttons

    /// Asks a question. `onAnswer` receives 1 for yes. It receives 0 for no, or if the popup is closed in
    /// another way.
    PopupUi& ShowTwoBtnPopup(const std::string& title, const std::string& message, const std::string& no,
                             const std::string& yes, Reply<int> onAnswer);
    /// Asks whether the player wants to sign out.
    PopupUi& showLogoutConfirmationDialog(Reply<> onYesClick);

    // --- Updates of the app

    /// Asks the player to update the app. An optional update is offered only once until the app is restarted.
    ///
    /// `done` runs when the player has answered. It never runs if the update is `required`.
    void ShowAppBlockDialog(bool required, Reply<> done = {});
    /// True if the player has already answered the dialog about an optional update since the app was started.
    bool IsSoftUpdateDialogShown = false;

private:
    /// Closes the popup in `current`, if there is one, and stores a new popup there.
    PopupUi& replacePopup(Ref<PopupUi>& current);

    Ref<PopupUi> oneBtnPopupCommon, twoBtnPopupCommon;
};
