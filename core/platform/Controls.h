#pragma once

#include "platform/Node.h"
#include "platform/Texts.h"

#include <utility>
#include <vector>

/// The controls that screens consist of. What a finger can do to them is a function here, so that a window, a
/// test and a tool all go the same way: `press`, `slide`, `type`. Each answers whether it was possible.

/// A text, kept as a term with its parameters, so that it follows the language; or as it stands.
class Text : public Node {
public:
    using Parameters = Texts::Parameters;

    Text(Node& parent, const char* name, std::string term = "") : Node(parent, name) {
        if (!term.empty()) this->term(std::move(term));
    }
    const char* kind() const override { return "Text"; }

    /// Shows the translation of a term. One that no language has leaves the text as it is.
    void term(std::string key, Parameters parameters = {});
    /// Shows a text as it stands: a name, a number.
    Text& operator=(std::string plain);
    /// Another value for one parameter of the term.
    void parameter(const std::string& name, std::string value);

    const std::string& text() const { return shownText; }
    const std::string& term() const { return key; }

private:
    void languageChanged() override;

    Prop<std::string> shownText{*this, "text"};
    std::string key;
    Parameters parameters;
};

/// A picture: the name of a file in `assets/art`, an avatar's or an asset's id.
class Picture : public Node {
public:
    Picture(Node& parent, const char* name, std::string source = "") : Node(parent, name) {
        this->source = std::move(source);
    }
    const char* kind() const override { return "Picture"; }

    Prop<std::string> source{*this, "source"};
    /// How much of it shows, 0 to 1.
    Prop<double> fill{*this, "fill", 1};
};

/// What a finger can touch.
class Control : public Node {
public:
    Control(Node& parent, const char* name) : Node(parent, name) {}

    Prop<bool> interactable{*this, "interactable", true};
    /// On screen, interactable, and nothing modal lies over it.
    bool canTouch() const;

protected:
    /// Whether a press counts; if so, the player is told that it did.
    bool takePress();
};

/// Hears of each button and toggle that a finger has pressed, before it acts: whoever makes them click.
class PressFeedback {
public:
    virtual ~PressFeedback() = default;
    virtual void pressed() = 0;
};

/// A part of a screen with nodes of its own: a player's panel, a page. Uninteractable, it locks all in it.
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

    /// `isOn.onChange` also hears changes made by code.
    Prop<bool> isOn{*this, "isOn", false};
};

class Slider : public Control {
public:
    Slider(Node& parent, const char* name, double min, double max) : Control(parent, name) {
        this->min = min;
        this->max = max;
    }
    const char* kind() const override { return "Slider"; }

    /// A finger takes the handle, moves it, lets go.
    bool grab();
    bool slide(double to);
    bool letGo();

    Prop<double> min{*this, "min", 0}, max{*this, "max", 1};
    /// `value.onChange` also hears changes made by code.
    Prop<double> value{*this, "value", 0};
    Prop<bool> held{*this, "held", false};
    Signal<> onDown, onUp;
};

class Input : public Control {
public:
    Input(Node& parent, const char* name) : Control(parent, name) {}
    const char* kind() const override { return "Input"; }

    bool type(std::string text);
    /// The finger has touched the field.
    bool press();

    Prop<std::string> text{*this, "text"};
    Signal<> onTouch;
};
