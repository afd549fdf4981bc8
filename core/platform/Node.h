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

/// Interface for the object that draws a node. The node notifies its view immediately after each change, and
/// never reads anything from the view.
class NodeView {
public:
    virtual ~NodeView() = default;
    virtual void fieldChanged(NodeField& field) = 0;
    /// Called when the node is shown or hidden.
    virtual void shownChanged() = 0;
    /// Called when child nodes are added, removed or moved.
    virtual void rowsChanged() {}
    /// Called when the node is destroyed. The view must not access the node any more.
    virtual void nodeDestroyed() = 0;
};

/// Base class of everything on the screen. A node has the data to display, but no appearance. The user
/// interface and tools find its fields and child nodes by name.
class Node : public Object {
public:
    /// `name` must stay valid as long as the node, so pass a string literal.
    Node(Node& parent, const char* name) : Object(parent), nodeName(name) {
        if (parent.view) parent.view->rowsChanged();
    }
    ~Node() override;

    const char* name() const { return nodeName; }
    /// If false, this node and all nodes in it can't be seen or touched.
    bool shown() const { return isActive(); }
    void show(bool on = true) { setActive(on); }
    void hide() { setActive(false); }

    NodeField* fields() const { return firstField; }
    NodeField* field(std::string_view name) const;
    /// Returns the direct child node with this name, or null.
    virtual Node* node(std::string_view name) const;
    /// Returns all direct child nodes, in order.
    virtual std::vector<Node*> nodes() const;
    /// Returns the node's name after the names of all nodes around it, such as "GameUI.player1UI.nameTxt".
    std::string path() const;
    /// Type of the control, for tools: "Button", "Text" and so on.
    virtual const char* kind() const { return "Node"; }

    NodeView* view = nullptr;

protected:
    /// For nodes that are created with `make`: screens, and rows of a `List`.
    explicit Node(const char* name) : nodeName(name) {}
    void activeChanged() override {
        if (view) view->shownChanged();
    }

private:
    friend class NodeField;
    template <class T> friend class List;
    /// Names a row after its index, such as "[3]".
    void setRowIndex(size_t index);

    const char* nodeName;
    std::string rowName;
    NodeField* firstField = nullptr;
    NodeField* lastField = nullptr;
};

/// Base class for a value of a node that its view displays. Use `Prop`.
class NodeField {
public:
    /// The types of values that a view can display. An enum value is passed as its name.
    using Value = std::variant<bool, int, double, std::string, std::vector<double>, std::vector<Vec2>>;

    NodeField(Node& node, const char* name);
    NodeField(const NodeField&) = delete;

    virtual Value read() const = 0;
    /// For a field that holds an enum, returns the names of its members, in order. Null for other fields.
    virtual const EnumNames* enumNames() const { return nullptr; }

    Node& node;
    const char* const name;
    NodeField* next = nullptr;

protected:
    void changed() {
        if (node.view) node.view->fieldChanged(*this);
    }
};

/// A field of a node that is read and set like a plain value: `Prop<bool> queenShown{*this, "queenShown",
/// false};` Setting the current value again does nothing. Each change calls `onChange` immediately, whether
/// the player or code has made it.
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
    const EnumNames* enumNames() const override {
        if constexpr (std::is_enum_v<T>)
            return &namesOf<T>();
        else
            return nullptr;
    }

    Event<const T&> onChange;

private:
    T value;
};
