#pragma once

#include "platform/Screen.h"

/// Base class of small panels that open over a match to choose something. A press beside the panel or the
/// back key closes it. A closed panel keeps its content and uses no processing time.
class TalkPanel : public Screen {
public:
    /// Covers everything beside the panel, so that a press there closes the panel.
    Button closeBtn{*this, "closeBtn"};

protected:
    explicit TalkPanel(const char* name) : Screen(name, Layer::Popup) {
        modal = true;
        closeBtn.onClick = [this] { hide(); };
    }
    bool back() override {
        hide();
        return true;
    }
};
