#include "home/feedback/IssueDialogDropDownMenu.h"

#include "shared/SupportMail.h"

IssueDialogDropDownMenu::IssueDialogDropDownMenu(bool isGameOverScreen)
    : PopupAnimation("IssueDialogDropDownMenu"), dropDown(*this, "dropDown", isGameOverScreen) {
    feedback.canWrite = !dropDown.subject().empty();
    dropDown.onOpenChanged = [this](bool unfolded) {
        feedback.show(!unfolded);
        // The button "send" appears under the finger that has just chosen a subject. It is disabled for a
        // moment, so that a double tap doesn't press it.
        feedback.sendBtn.interactable = false;
        cancel("Unlock");
        later("Unlock", Show_Time, [this] { feedback.sendBtn.interactable = true; });
    };
    close.onClick = [this] { ClosePopup(); };
}

void IssueDialogDropDownMenu::showSendResult(bool isMailOpened) {
    if (isMailOpened) return ClosePopup();
    feedback.failed = true;
    feedback.note.term("feedback_no_mail_app", {{"X", SupportMail::CONTACT_US_EMAIL}});
}
