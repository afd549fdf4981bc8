#pragma once

#include "home/feedback/DropDownMenu.h"
#include "home/feedback/EnterFeedbackDropDownPopup.h"
#include "shell/popups/PopupAnimation.h"

/// The feedback form: a subject, and under it either the list of subjects or the player's words.
class IssueDialogDropDownMenu : public PopupAnimation {
public:
    explicit IssueDialogDropDownMenu(bool isGameOverScreen);

    /// Its mail is with a mail app, and the form closes; or it stays, and tells where to write instead.
    void handedOver(bool taken);

    Text title{*this, "title", "mail_us"};
    DropDownMenu dropDown;
    EnterFeedbackDropDownPopup feedback{*this, "feedback"};
    Button close{*this, "close"};
};
