#pragma once

#include "platform/Node.h"
#include "platform/Texts.h"

#include <utility>
#include <vector>

/// The controls that screens consist of. Each action of a finger is a function, such as `press`, `slide` or
/// `type`, which returns whether the action was possible. The window, tests and tools all use these
/// functions.

/// A text on a screen: either plain text, or a term (the key of a translated text) with its parameters. A
/// term is translated again when the language changes.
class Text : public Node {
public:
    using Parameters = Texts::Parameters;

    Text(Node& parent, const char* name, std::string term = "") : Node(parent, name) {
        if (!term.empty()) this->term(std::move(term));
    }
    const char* kind() const override { return "Text"; }

    /// Shows the translation of a term. If the term has no translation, the shown text doesn't change.
    void term(std::string key, Parameters parameters = {});
    /// Shows plain text, such as a name or a number, without translation.
    Text& operator=(std::string plain);
    /// Changes one parameter of the term.
    void parameter(const std::string& name, std::string value);

    const std::string& text() const { return shownText; }
    const std::string& term() const { return key; }

private:
    void languageChanged() override;

    Prop<std::string> shownText{*this, "text"};
    std::string key;
    Parameters parameters;
};

/// An image. `source` is the name of a file in `assets/art`, or the id of an avatar or another item that
/// players can own.
class Picture : public Node {
public:
    Picture(Node& parent, const char* name, std::string source = "") : Node(parent, name) {
        this->source = std::move(source);
    }
    const char* kind() const override { return "Picture"; }

    Prop<std::string> source{*this, "source"};
    /// Visible part of the image, from 0 to 1.
    Prop<double> fill{*this, "fill", 1};
};

/// Base class of all controls that a finger can touch.
class Control : public Node {
public:
    Control(Node& parent, const char* name) : Node(parent, name) {}

    Prop<bool> interactable{*this, "interactable", true};
    /// True if the control is visible and interactable, and no modal screen covers it.
    bool canTouch() const;

protected:
    /// Returns whether the control can be pressed now. If so, the player gets feedback, such as a click
    /// sound.
    bool acceptPress();
};

/// Interface for feedback when the player presses a button or toggle. The implementation plays a click sound.
class PressFeedback {
public:
    virtual ~PressFeedback() = default;
    virtual void pressed() = 0;
};

/// A part of a screen with nodes of its own, such as a player's panel or a page. If the group isn't
/// interactable, no control in it can be touched.
class Group : public Control {
public:
    Group(Node& parent, const char* name) : Control(parent, name) {}
    const char* kind() const override { return "Group"; }
};

class Button : public Control {
public:
    Button(Node& parent, const char* name) : Control(parent, name) {}
    const char* kind() const override { return "Button"; }

    virtual bool press();

    Signal<> onClick;
};

class Toggle : public Control {
public:
    Toggle(Node& parent, const char* name, bool on = false) : Control(parent, name) { isOn = on; }
    const char* kind() const override { return "Toggle"; }

    bool press();

    Prop<bool> isOn{*this, "isOn", false};
};

class Slider : public Control {
public:
    Slider(Node& parent, const char* name, double min, double max) : Control(parent, name) {
        this->min = min;
        this->max = max;
    }
    const char* kind() const override { return "Slider"; }

    bool grab();
    bool slide(double to);
    bool letGo();

    Prop<double> min{*this, "min", 0}, max{*this, "max", 1};
    Prop<double> value{*this, "value", 0};
    Prop<bool> held{*this, "held", false};
    Signal<> onDown, onUp;
};

class Input : public Control {
public:
    Input(Node& parent, const char* name) : Control(parent, name) {}
    const char* kind() const override { return "Input"; }

    bool type(std::string text);
    bool press();

    Prop<std::string> text{*this, "text"};
    Signal<> onTouch;
};
