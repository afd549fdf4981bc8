#pragma once

#include "platform/App.h"
#include "platform/Node.h"

#include <algorithm>

/// A list of rows of one type. Each row is a node with its own controls. `add` passes its arguments to the
/// constructor of `T`.
template <class T> class List : public Node {
public:
    List(Node& parent, const char* name) : Node(parent, name) {}
    const char* kind() const override { return "List"; }

    template <class... Args> T& add(Args&&... args) {
        T& row = make<T>(std::forward<Args>(args)...);
        rows.push_back(&row);
        renumber();
        return row;
    }
    void remove(T& row) {
        std::erase(rows, &row);
        row.destroy();
        renumber();
    }
    void clear() {
        for (auto* row : std::exchange(rows, {})) row->destroy();
        renumber();
    }

    size_t size() const { return rows.size(); }
    bool empty() const { return rows.empty(); }
    T& operator[](size_t i) const { return *rows[i]; }
    /// Returns the index of a row, or -1 if it isn't in the list.
    int indexOf(const T& row) const {
        auto it = std::find(rows.begin(), rows.end(), &row);
        return it == rows.end() ? -1 : int(it - rows.begin());
    }

    class Iterator {
    public:
        explicit Iterator(T* const* at) : at(at) {}
        T& operator*() const { return **at; }
        Iterator& operator++() { return ++at, *this; }
        bool operator!=(const Iterator& o) const { return at != o.at; }

    private:
        T* const* at;
    };
    Iterator begin() const { return Iterator(rows.data()); }
    Iterator end() const { return Iterator(rows.data() + rows.size()); }

    Node* node(std::string_view name) const override {
        for (auto* row : rows)
            if (Node& n = *row; name == n.name()) return row;
        return nullptr;
    }
    std::vector<Node*> nodes() const override { return {rows.begin(), rows.end()}; }

private:
    void renumber() {
        for (size_t i = 0; i < rows.size(); ++i) static_cast<Node*>(rows[i])->setRowIndex(i);
        if (view) view->rowsChanged();
    }
    std::vector<T*> rows;
};

/// Base class for the rows of a `List`.
class Row : public Node {
protected:
    Row() : Node("") {}
};
