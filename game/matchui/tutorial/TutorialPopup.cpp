/*
 * Fills the popup with translated texts and closes it on its button; the creator continues through
 * `onClosed`.
 */
#include "matchui/tutorial/TutorialPopup.h"

TutorialPopup::TutorialPopup() : PopupAnimation("TutorialPopup") {
    // `setText` leaves the fee hidden.
    fee.hide();
    ContinueBtn.onClick = [this] { ClosePopup(); };
}

void TutorialPopup::setText(const std::string& messageTerm, const std::string& buttonTerm,
                            const std::string& headingTerm) {
    message.term(messageTerm);
    continuBtn.term(buttonTerm);
    heading.term(headingTerm);
}
