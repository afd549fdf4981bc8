#pragma once

#include "home/feedback/Feedback.h"
#include "platform/App.h"
#include "shared/NativeShareScript.h"

class IssueDialogDropDownMenu;

/// Opens the feedback form, and makes a mail to the makers of what the player sends.
///
/// His words are kept until a mail app has them: a form that is closed before, by him or with its scene,
/// comes back with them for as long as the game runs.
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
