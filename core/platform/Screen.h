#pragma once

#include "platform/Controls.h"
#include "platform/List.h"

/// The layers of screens, lowest first.
enum class Layer { Scene, Popup, Toast, Loading, Advert };

/// A top-level node, such as the controls of a match, a popup or the loading overlay. The QML file of the
/// same name draws it.
///
/// `make` opens a screen: `scene.make<GameUI>()`, `app().make<ExitPopup>()`. `hide()` closes the screen, and
/// `show()` opens it again. `destroy()` closes it for good.
class Screen : public Node {
public:
    const Layer layer;
    /// If true, the player can't touch anything below this screen.
    Prop<bool> modal{*this, "modal", false};

    /// Called when the player presses the back key. Returns false if this screen ignores the key. Then the
    /// screen below gets it.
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
