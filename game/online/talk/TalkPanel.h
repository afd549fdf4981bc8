#pragma once

#include "platform/Screen.h"

/// What opens over a match for a moment, to choose something. A press beside it closes it, and so does the
/// back key. Closed, it costs nothing and keeps its content.
class TalkPanel : public Screen {
public:
    /// All that lies beside the panel.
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
