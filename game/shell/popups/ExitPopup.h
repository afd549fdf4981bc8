#pragma once

#include "shell/popups/PopupUi.h"

/// Asks in a match whether the player is sure. Made anew for each question.
class ExitPopup : public PopupUi {
public:
    /// A press in its first moments was meant for what lay there before: so much hangs on it.
    ExitPopup() : PopupUi("ExitPopup", 0.4) {}

    /// Whether to leave a match that so many coins depend on. The back key doesn't answer that.
    void setText(int64_t coins);
    /// Any question whose No means to wait.
    void setText2(const std::string& question);

    /// At the lower edge, so that the board stays in sight.
    Prop<bool> isLow{*this, "isLow"};

private:
    bool back() override { return isLow || PopupUi::back(); }
    void enabled() override;
    void disabled() override;
    void answer(int what) override;
};
