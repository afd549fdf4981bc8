#pragma once

#include "shell/popups/PopupUi.h"

/// Asks the player during a match to confirm something, such as leaving the match. Each question creates a
/// new popup.
class ExitPopup : public PopupUi {
public:
    /// Ignores presses in the first 0.4 seconds, because they were probably meant for the screen below. An
    /// accidental answer could cost the player the match.
    ExitPopup() : PopupUi("ExitPopup", 0.4) {}

    /// Asks whether to leave the match, which would cost the player this many coins. The back key doesn't
    /// close this question.
    void setText(int64_t coins);
    /// Asks a question with the buttons "Wait" and "Yes".
    void setText2(const std::string& question);

    /// True if the popup is at the lower edge of the screen, so that the board stays visible.
    Prop<bool> isLow{*this, "isLow"};

private:
    bool back() override { return isLow || PopupUi::back(); }
    void enabled() override;
    void disabled() override;
    void answer(int choice) override;
};
