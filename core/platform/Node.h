#pragma once

#include "platform/EnumNames.h"
#include "platform/Object.h"
#include "platform/Signal.h"
#include "platform/Vec2.h"

#include <string>
#include <string_view>
#include <variant>
#include <vector>

class NodeField;
class Node;

/// Whoever draws a node; told of changes at once, asked for nothing.
class NodeView {
public:
    virtual ~NodeView() = default;
    virtual void fieldChanged(NodeField& field) = 0;
    /// `shown` has changed.
    virtual void shownChanged() = 0;
    /// Rows came, went or moved.
    virtual void rowsChanged() {}
    /// The node is gone; it must not be touched any more.
    virtual void nodeGone() = 0;
};

/// Something drawn, as plain state: what there is to see, not how it looks. Its fields and the nodes in it
/// are reached by name, by the picture as well as by tools.
class Node : public Object {
public:
    /// `name` stays valid as long as the node; write it as a literal.
    Node(Node& parent, const char* name) : Object(parent), label(name) {
        if (parent.view) parent.view->rowsChanged();
    }
    ~Node() override;

    const char* name() const { return label; }
    /// Off and all below it means: nothing of it can be seen or touched.
    bool shown() const { return isActive(); }
    void show(bool on = true) { setActive(on); }
    void hide() { setActive(false); }

    NodeField* fields() const { return first; }
    NodeField* field(std::string_view name) const;
    /// The node of that name directly in this one.
    virtual Node* node(std::string_view name) const;
    /// All nodes directly in this one, in order.
    virtual std::vector<Node*> nodes() const;
    /// `name` with the names of all around it: "GameUI.player1UI.nameTxt".
    std::string path() const;
    /// What kind of control it is, for tools: "Button", "Text"...
    virtual const char* kind() const { return "Node"; }

    NodeView* view = nullptr;

protected:
    /// A node that `make` makes: an outermost one, or a row.
    explicit Node(const char* name) : label(name) {}
    void activeChanged() override {
        if (view) view->shownChanged();
    }

private:
    friend class NodeField;
    template <class T> friend class List;
    /// Names a row after its place: "[3]".
    void number(size_t place);

    const char* label;
    std::string numbered;
    NodeField* first = nullptr;
    NodeField* last = nullptr;
};

/// One value of a node that its picture shows. Use `Prop`.
class NodeField {
public:
    /// What a picture can be shown. An enum's member stands as its name.
    using Value = std::variant<bool, int, double, std::string, std::vector<double>, std::vector<Vec2>>;

    NodeField(Node& node, const char* name);
    NodeField(const NodeField&) = delete;

    virtual Value read() const = 0;
    /// Of a state, which is a field that holds an enum: what it can be, in order. Null for other fields.
    virtual const EnumNames* members() const { return nullptr; }

    Node& node;
    const char* const name;
    NodeField* next = nullptr;

protected:
    void changed() {
        if (node.view) node.view->fieldChanged(*this);
    }
};

/// A field that reads and is set like a plain value: `Prop<bool> queenShown{*this, "queenShown", false};`
/// Setting the value that it has does nothing. `onChange` tells its listeners at once of each change, also of
/// one made by code.
template <class T> class Prop : public NodeField {
public:
    Prop(Node& node, const char* name, T value = {}) : NodeField(node, name), value(std::move(value)) {}

    Prop& operator=(T next) {
        if (value == next) return *this;
        value = std::move(next);
        changed();
        onChange(value);
        return *this;
    }
    Prop& operator+=(const T& by) { return *this = value + by; }
    Prop& operator-=(const T& by) { return *this = value - by; }
    operator const T&() const { return value; }
    const T& get() const { return value; }
    const T* operator->() const { return &value; }

    Value read() const override {
        if constexpr (std::is_enum_v<T>)
            return std::string(nameOf(value));
        else
            return value;
    }
    const EnumNames* members() const override {
        if constexpr (std::is_enum_v<T>)
            return &namesOf<T>();
        else
            return nullptr;
    }

    Event<const T&> onChange;

private:
    T value;
};
