#pragma once

#include "home/feedback/DropDownMenu.h"
#include "home/feedback/EnterFeedbackDropDownPopup.h"
#include "shell/popups/PopupAnimation.h"

/// The feedback form: the subject, and below it either the list of subjects or the field for the player's
/// text.
class IssueDialogDropDownMenu : public PopupAnimation {
public:
    explicit IssueDialogDropDownMenu(bool isGameOverScreen);

    /// `isMailOpened` is true if a mail app has opened with the feedback. Then the form closes. Otherwise, it
    /// shows the address to which the player can write.
    void showSendResult(bool isMailOpened);

    Text title{*this, "title", "mail_us"};
    DropDownMenu dropDown;
    EnterFeedbackDropDownPopup feedback{*this, "feedback"};
    Button close{*this, "close"};
};
