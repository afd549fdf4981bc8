#include "home/feedback/EnterFeedbackDropDownPopup.h"

#include "platform/App.h"
#include "platform/Characters.h"
#include "shared/services/Toasts.h"

namespace {

constexpr int MinCharacters = 10;

} // namespace

EnterFeedbackDropDownPopup::EnterFeedbackDropDownPopup(Node& parent, const char* name) : Group(parent, name) {
    inputField.onTouch = [this] { OnClick_inputField(); };
    sendBtn.onClick = [this] { OnClickSendBtn(); };
}

void EnterFeedbackDropDownPopup::OnClick_inputField() {
    if (!canWrite) showToast("select_your_issue");
}

void EnterFeedbackDropDownPopup::OnClickSendBtn() {
    if (!canWrite) return showToast("select_your_issue");
    if (characterCount(inputField.text.get()) < MinCharacters)
        return showToast("field_should_have_atleast_10_char");
    onSend(inputField.text);
}
