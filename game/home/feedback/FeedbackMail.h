#pragma once

#include "home/feedback/Feedback.h"
#include "platform/App.h"
#include "shared/NativeShareScript.h"

class IssueDialogDropDownMenu;

/// Opens the feedback form, and sends the player's text as a mail to the developers.
///
/// The text is kept until a mail app has received it. If the form is closed before, it shows the text again
/// when it is reopened. The text is lost when the app ends.
class FeedbackMail : public Object, public Feedback {
public:
    FeedbackMail() { provide<Feedback>(*this); }

    void ShowIssueDialogDropDown(const std::string& issueType, bool isGameOverScreen) override;

private:
    void WriteIssue(const std::string& subject, const std::string& issue, const std::string& feedback);

    NativeShareScript& imgSharing = make<NativeShareScript>();
    Ref<IssueDialogDropDownMenu> issueDropDownPopup;
    std::string draft;
    std::string draftSubject;
    bool isSending = false;
};
