#include "platform/Node.h"

#include "platform/App.h"

Node::~Node() {
    if (view) view->nodeDestroyed();
}

NodeField* Node::field(std::string_view name) const {
    for (auto* f = firstField; f; f = f->next)
        if (name == f->name) return f;
    return nullptr;
}

Node* Node::node(std::string_view name) const {
    for (auto* child : children())
        if (auto* n = dynamic_cast<Node*>(child); n && name == n->nodeName) return n;
    return nullptr;
}

std::vector<Node*> Node::nodes() const {
    std::vector<Node*> all;
    for (auto* child : children())
        if (auto* n = dynamic_cast<Node*>(child); n && !n->isDestroyed()) all.push_back(n);
    return all;
}

void Node::setRowIndex(size_t index) {
    rowName = "[" + std::to_string(index) + "]";
    nodeName = rowName.c_str();
}

std::string Node::path() const {
    for (auto* up = parent(); up; up = up->parent())
        if (auto* parentNode = dynamic_cast<const Node*>(up)) {
            auto parentPath = parentNode->path();
            bool isRow = nodeName[0] == '['; // the name of a row is its index, such as "[3]"
            return isRow ? parentPath + nodeName : parentPath + "." + nodeName;
        }
    return nodeName;
}

NodeField::NodeField(Node& node, const char* name) : node(node), name(name) {
    if (node.lastField)
        node.lastField->next = this;
    else
        node.firstField = this;
    node.lastField = this;
}
