#include "platform/Node.h"

#include "platform/App.h"

Node::~Node() {
    if (view) view->nodeGone();
}

NodeField* Node::field(std::string_view name) const {
    for (auto* f = first; f; f = f->next)
        if (name == f->name) return f;
    return nullptr;
}

Node* Node::node(std::string_view name) const {
    for (auto* child : children())
        if (auto* n = dynamic_cast<Node*>(child); n && name == n->label) return n;
    return nullptr;
}

std::vector<Node*> Node::nodes() const {
    std::vector<Node*> all;
    for (auto* child : children())
        if (auto* n = dynamic_cast<Node*>(child); n && !n->isDestroyed()) all.push_back(n);
    return all;
}

void Node::number(size_t place) {
    numbered = "[" + std::to_string(place) + "]";
    label = numbered.c_str();
}

std::string Node::path() const {
    for (auto* up = parent(); up; up = up->parent())
        if (auto* around = dynamic_cast<const Node*>(up)) {
            auto before = around->path();
            return label[0] == '[' ? before + label : before + "." + label;
        }
    return label;
}

NodeField::NodeField(Node& node, const char* name) : node(node), name(name) {
    (node.last ? node.last->next : node.first) = this;
    node.last = this;
}
