#pragma once

#include "platform/Controls.h"
#include "platform/List.h"

/// The layers of screens, lowest first.
enum class Layer { Scene, Popup, Toast, Loading, Advert };

/// A top-level node, such as the controls of a match, a popup or the loading overlay. The QML file of the
/// same name draws it.
///
/// A screen is open while it is active. `make` opens it: `scene.make<GameUI>()`, `app().make<ExitPopup>()`.
/// `destroy()` closes it for good. `hide()` closes it so that it can be shown again unchanged.
class Screen : public Node {
public:
    const Layer layer;
    /// If true, the player can't touch anything below this screen.
    Prop<bool> modal{*this, "modal", false};

    /// Called when the player presses the back key. Returns true if this screen has handled the key, for
    /// example by closing. If not, the screen below it is called.
    virtual bool back() { return false; }
    /// Returns whether the screen reacts to touches now. False during its opening and closing animation, for
    /// example.
    virtual bool takesTouches() const { return true; }

    const char* kind() const override { return "Screen"; }
    ~Screen() override;

protected:
    Screen(const char* name, Layer layer);
    void activeChanged() override;
};
