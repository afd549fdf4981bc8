#pragma once

#include "shell/popups/PopupUi.h"

/// The messages and questions that any screen may put to the player. They stay when the scene changes.
///
/// There is one message and one question at a time: a new one takes the place of the one before, which counts
/// as closed. Texts are terms.
class PopupManager : public Object {
public:
    PopupManager() { provide<PopupManager>(*this); }

    // --- Messages, with one button

    /// `answer` gets 1 for the button, 0 when the popup is closed any other way.
    PopupUi& ShowOneBtnPopup(const std::string& title, const std::string& message, const std::string& btnText,
                             Reply<int> answer = {}, Text::Parameters parameters = {});
    /// The same with two paragraphs.
    PopupUi& ShowOneBtnPopups3(const std::string& title, const std::string& message1,
                               const std::string& message2, const std::string& btnText,
                               Reply<int> answer = {}, Text::Parameters parameters = {});
    /// The same with a close button.
    PopupUi& ShowOneBtnPopupWithDialog(const std::string& title, const std::string& message,
                                       const std::string& btnText, Reply<int> answer = {},
                                       Text::Parameters parameters = {});
    /// The league didn't come; its button writes to the makers.
    void ShowMailUsPopup();
    /// Closes the message, if there is one.
    void closePopup();

    // --- Questions, with two buttons

    /// `answer` gets 1 for yes, 0 for no and when the popup is closed any other way.
    PopupUi& ShowTwoBtnPopup(const std::string& title, const std::string& message, const std::string& no,
                             const std::string& yes, Reply<int> answer);
    /// Whether to sign out.
    PopupUi& showLogoutConfirmationDialog(Reply<> onYesClick);

    // --- A newer version of the game

    /// Offers the update. `done` is answered when the player has decided.
    ///
    /// It is offered once a run: later calls show nothing and answer nothing. A `required` update stays on
    /// screen whenever the store was opened, and answers nothing, since the game can't go on as it is.
    void ShowAppBlockDialog(bool required, Reply<> done = {});
    /// The optional update was offered in this run.
    bool IsSoftUpdateDialogShown = false;

private:
    /// A fresh popup in the place of the one before.
    PopupUi& replace(Ref<PopupUi>& shared);

    Ref<PopupUi> oneBtnPopupCommon, twoBtnPopupCommon;
};
