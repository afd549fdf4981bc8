#pragma once

#include "platform/Controls.h"

/// The part of the feedback form in which the player writes the text.
class EnterFeedbackDropDownPopup : public Group {
public:
    EnterFeedbackDropDownPopup(Node& parent, const char* name);

    Input inputField{*this, "inputField"};
    Text hint{*this, "hint", "feedback_hint"}, sendText{*this, "sendText", "feedback_send"};
    /// Explains what the button "send" does. After a failure, explains the reason.
    Text note{*this, "note", "feedback_note"};
    Prop<bool> failed{*this, "failed"};
    Button sendBtn{*this, "sendBtn"};
    /// False if the list of subjects is empty.
    Prop<bool> canWrite{*this, "canWrite", true};

    /// Triggered when the player sends a text that is long enough.
    Signal<const std::string&> onSend;

private:
    void OnClick_inputField();
    void OnClickSendBtn();
};
