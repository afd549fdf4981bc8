#include "platform/Controls.h"

#include "platform/App.h"
#include "platform/Screen.h"

#include <algorithm>

// --- Text

void Text::term(std::string term, Parameters values) {
    if (term.empty()) {
        *this = "";
        return;
    }
    key = std::move(term);
    parameters = std::move(values);
    languageChanged(); // shows the translation of `key`
}

Text& Text::operator=(std::string plain) {
    key.clear();
    shownText = std::move(plain);
    return *this;
}

void Text::parameter(const std::string& name, std::string value) {
    auto it = std::find_if(parameters.begin(), parameters.end(), [&](auto& p) { return p.first == name; });
    if (it == parameters.end())
        parameters.emplace_back(name, std::move(value));
    else
        it->second = std::move(value);
    languageChanged();
}

void Text::languageChanged() {
    if (key.empty()) return;
    if (auto translated = app().singleton<Texts>().translate(key, parameters)) shownText = *translated;
}

// --- Touches

bool Control::canTouch() const {
    if (!isAwake() || isDestroyed()) return false;
    const Screen* ownScreen = nullptr;
    for (const Object* o = this; o; o = o->parent()) {
        if (auto* control = dynamic_cast<const Control*>(o); control && !control->interactable) return false;
        ownScreen = dynamic_cast<const Screen*>(o);
        if (ownScreen) break; // the screen's own parents don't count: they may belong to another screen
    }
    if (ownScreen && !ownScreen->takesTouches()) return false;
    // A modal screen blocks all screens below it, so check those above this control's screen.
    auto& screens = app().screens();
    for (size_t i = screens.size(); i-- > 0 && screens[i] != ownScreen;)
        if (screens[i]->modal && screens[i]->isAwake() && !screens[i]->isDestroyed()) return false;
    return true;
}

bool Control::acceptPress() {
    if (!canTouch()) return false;
    if (auto* feedback = app().find<PressFeedback>()) feedback->pressed();
    return true;
}

bool Button::press() {
    if (!acceptPress()) return false;
    onClick();
    return true;
}

bool Toggle::press() {
    if (!acceptPress()) return false;
    isOn = !isOn;
    return true;
}

bool Slider::grab() {
    if (!canTouch()) return false;
    held = true;
    onDown();
    return true;
}

bool Slider::slide(double to) {
    if (!canTouch()) return false;
    value = std::clamp(to, min.get(), max.get());
    return true;
}

bool Slider::letGo() {
    if (!held) return false;
    held = false;
    onUp();
    return true;
}

bool Input::type(std::string newText) {
    // `canTouch` isn't checked here. A phone's keyboard may send the last word after another screen has
    // covered the text field.
    if (!isAwake() || isDestroyed() || !interactable) return false;
    text = std::move(newText);
    return true;
}

bool Input::press() {
    if (!canTouch()) return false;
    onTouch();
    return true;
}

// --- Screen

Screen::Screen(const char* name, Layer layer) : Node(name), layer(layer) { app().addScreen(*this); }
Screen::~Screen() { app().removeScreen(*this); }

void Screen::activeChanged() {
    Node::activeChanged();
    if (app().onScreensChanged) app().onScreensChanged();
}
