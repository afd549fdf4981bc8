#pragma once

#include "home/feedback/Feedback.h"
#include "platform/App.h"
#include "shared/NativeShareScript.h"

class IssueDialogDropDownMenu;

/// Opens the feedback form, and sends the player's text as a mail to the developers.
///
/// If the player closes the form without sending the text, the text is still there when the form opens again.
class FeedbackMail : public Object, public Feedback {
public:
    FeedbackMail() { provide<Feedback>(*this); }

    void ShowIssueDialogDropDown(const std::string& issueType, bool isGameOverScreen) override;

private:
    void WriteIssue(const std::string& mailSubject, const std::string& chosenSubject,
                    const std::string& feedback);

    NativeShareScript& imgSharing = make<NativeShareScript>();
    Ref<IssueDialogDropDownMenu> issueDropDownPopup;
    std::string draft;
    std::string draftSubject;
    bool isSending = false;
};
