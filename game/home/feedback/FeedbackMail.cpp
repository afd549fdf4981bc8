#include "home/feedback/FeedbackMail.h"

#include "home/feedback/IssueDialogDropDownMenu.h"
#include "platform/Scenes.h"
#include "shared/services/Backend.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/waiting/Ask.h"

namespace {

/// Returns information about the device and the player for the support team. It is added below the player's
/// text.
std::string getGameRelatedText() {
    auto& device = app().device();
    auto* account = find<Account>();
    auto& match = localStorage();
    // "GS Id" is the number of the server that had the last match, and "PK" is the player's seat in it.
    return " Support: \n\nModel:" + device.name + device.model + "\nPlatform: " + device.platform +
           "\nOS vesion: " + device.osText + "\nApp Version: " + device.version +
           "\nUserId: " + (account ? account->getCurrentUserId() : "") +
           "\nUser Name: " + PlayerIdentity::MyName() +
           "\nLast Level: " + std::to_string(campaignStats().level) +
           "\nLast GameId: " + match.getLastGameId() +
           "\nLast GS Id: " + std::to_string(match.getLastServerId()) + "\nLast PK: " + match.getPlayerKey();
}

} // namespace

void FeedbackMail::ShowIssueDialogDropDown(const std::string& issueType, bool isGameOverScreen) {
    auto* scene = app().scenes().root();
    if (issueDropDownPopup || !scene) return;
    auto& form = scene->make<IssueDialogDropDownMenu>(isGameOverScreen);
    issueDropDownPopup = &form;

    // Restore the text and the subject of a feedback that the player hasn't sent.
    auto& subjects = form.dropDown;
    for (auto& issue : subjects.issueList)
        if (!draft.empty() && issue.label.text() == draftSubject)
            subjects.DropDownItemSelected(subjects.issueList.indexOf(issue));
    form.feedback.inputField.text = draft;
    auto saveDraft = [this, &form](auto&&) {
        draft = form.feedback.inputField.text;
        draftSubject = form.dropDown.subject();
    };
    form.feedback.inputField.text.onChange.connect(this, saveDraft);
    subjects.onOpenChanged.connect(this, saveDraft); // the list closes when the player chooses a subject

    form.feedback.onSend = [this, issueType, &subjects](const std::string& text) {
        WriteIssue(issueType, subjects.subject(), text);
    };
}

/// Opens the player's mail app with the feedback.
void FeedbackMail::WriteIssue(const std::string& mailSubject, const std::string& chosenSubject,
                              const std::string& feedback) {
    if (isSending) return;
    isSending = true;
    // `isOpened` is false if no mail app has opened within 10 s.
    auto onMailOpened = ask<bool>(this, {.seconds = 10}, [this, feedback](bool isOpened) {
        isSending = false;
        bool hasChanged = draft != feedback; // the player has edited the text since
        if (isOpened && hasChanged) return;  // the form stays open for the new text
        if (isOpened) draft.clear();
        if (issueDropDownPopup) issueDropDownPopup->showSendResult(isOpened);
    });
    // An attached file contains the subject that the player has chosen in the form.
    imgSharing.AndroidSendMailWithText(mailSubject + " " + app().device().version,
                                       feedback + getGameRelatedText(), chosenSubject, /*onReturn=*/{},
                                       onMailOpened);
}
