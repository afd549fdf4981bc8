#pragma once

#include "platform/Controls.h"
#include "platform/List.h"

/// Where screens lie, lowest first.
enum class Layer { Scene, Popup, Toast, Loading, Advert };

/// An outermost node: a match's HUD, a popup, the loading overlay. The QML file of the same name draws it.
///
/// It is open while it is active. Opened by `make`: `scene.make<GameUI>()`, `app().make<ExitPopup>()`; closed
/// by `destroy()`, or `hide()` to come back as it was.
class Screen : public Node {
public:
    const Layer layer;
    /// Whether nothing below it can be touched.
    Prop<bool> modal{*this, "modal", false};

    /// The back key: closes what is on top. True when this screen took it.
    virtual bool back() { return false; }
    /// Whether a finger counts on it now: not while it comes or goes, for one.
    virtual bool takesTouches() const { return true; }

    const char* kind() const override { return "Screen"; }
    ~Screen() override;

protected:
    Screen(const char* name, Layer layer);
    void activeChanged() override;
};
