#include "matchui/tutorial/TutorialPopup.h"

TutorialPopup::TutorialPopup() : PopupAnimation("TutorialPopup") {
    fee.hide();
    ContinueBtn.onClick = [this] { ClosePopup(); };
}

void TutorialPopup::setText(const std::string& says, const std::string& button, const std::string& title) {
    message.term(says);
    continuBtn.term(button);
    heading.term(title);
}
