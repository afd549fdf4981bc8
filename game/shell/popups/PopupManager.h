#pragma once

#include "shell/popups/PopupUi.h"

/// Shows messages and questions that all screens can use. They stay open when the scene changes.
///
/// At most one message and one question are open. A new one replaces the previous one, which counts as
/// closed. Texts are translation keys.
class PopupManager : public Object {
public:
    PopupManager() { provide<PopupManager>(*this); }

    // --- Messages, with one button

    /// Shows a message. `answer` receives 1 if the player presses the button, and 0 if the popup is closed in
    /// another way.
    PopupUi& ShowOneBtnPopup(const std::string& title, const std::string& message, const std::string& btnText,
                             Reply<int> answer = {}, Text::Parameters parameters = {});
    /// Shows a message with two paragraphs.
    PopupUi& ShowOneBtnPopups3(const std::string& title, const std::string& message1,
                               const std::string& message2, const std::string& btnText,
                               Reply<int> answer = {}, Text::Parameters parameters = {});
    /// Shows a message that also has a close button.
    PopupUi& ShowOneBtnPopupWithDialog(const std::string& title, const std::string& message,
                                       const std::string& btnText, Reply<int> answer = {},
                                       Text::Parameters parameters = {});
    /// Tells the player that the league couldn't be loaded. The button opens a mail to the developers.
    void ShowMailUsPopup();
    /// Closes the open message, if there is one.
    void closePopup();

    // --- Questions, with two buttons

    /// Asks a question. `answer` receives 1 for yes. It receives 0 for no, or if the popup is closed in
    /// another way.
    PopupUi& ShowTwoBtnPopup(const std::string& title, const std::string& message, const std::string& no,
                             const std::string& yes, Reply<int> answer);
    /// Asks whether the player wants to sign out.
    PopupUi& showLogoutConfirmationDialog(Reply<> onYesClick);

    // --- Updates of the game

    /// Offers an update of the game. `done` is answered when the player has decided.
    ///
    /// An optional update is offered only once in a run. Later calls do nothing, and don't answer `done`. The
    /// popup for a `required` update stays open even after the player has visited the store, because the game
    /// can't continue. It never answers `done`.
    void ShowAppBlockDialog(bool required, Reply<> done = {});
    /// True if the optional update was already offered in this run.
    bool IsSoftUpdateDialogShown = false;

private:
    /// Creates a new popup and closes the previous one.
    PopupUi& replace(Ref<PopupUi>& shared);

    Ref<PopupUi> oneBtnPopupCommon, twoBtnPopupCommon;
};
