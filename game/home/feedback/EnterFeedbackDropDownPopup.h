#pragma once

#include "platform/Controls.h"

/// Where the player writes his feedback, under its subject.
class EnterFeedbackDropDownPopup : public Group {
public:
    EnterFeedbackDropDownPopup(Node& parent, const char* name);

    Input inputField{*this, "inputField"};
    Text hint{*this, "hint", "feedback_hint"}, sendText{*this, "sendText", "feedback_send"};
    /// What sending does, or why it didn't.
    Text note{*this, "note", "feedback_note"};
    Prop<bool> failed{*this, "failed"};
    Button sendBtn{*this, "sendBtn"};
    /// There is a subject to write about.
    Prop<bool> canWrite{*this, "canWrite", true};

    /// The player sends a text that is long enough.
    Signal<const std::string&> callback;

private:
    void OnClick_inputField();
    void OnClickSendBtn();
};
