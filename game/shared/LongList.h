#pragma once

#include "platform/Controls.h"
#include "platform/List.h"

#include <algorithm>
#include <functional>

/// A row of a `LongList`. While the list scrolls, the row is reused for other entries.
class LongListRow : public Row {
public:
    /// The row's vertical position in the list, in design pixels.
    Prop<double> top{*this, "top"};
    /// False if the row has just been given another entry, so that it appears at its new position without an
    /// animation. Later moves are animated.
    Prop<bool> glides{*this, "glides"};

    /// The index of the entry that the row shows, or -1 if it shows none.
    int entryIndex = -1;
    /// True if the row shows only a part of its entry so far. The next frames add the rest.
    bool isPartial = false;
};

/// A scrolling list of any length. It has rows only for the visible entries and for a few above and below
/// them. In each frame, at most one row is filled with another entry, because filling many rows at once would
/// make fast scrolling stutter.
template <class R> class LongList : public Group {
public:
    LongList(Node& parent, const char* name) : Group(parent, name) {
        sight.value = 1400;
        sight.value.onChange.connect(this, [this](double) { updateScrollRange(); });
    }

    /// `scroll` is how far the list is scrolled, and `sight` is the height of its visible part, in design
    /// pixels. QML updates both values. C++ code can set `scroll`, too, to scroll the list.
    Slider scroll{*this, "scroll", 0, 0}, sight{*this, "sight", 0, 10000};
    Prop<double> length{*this, "length"};
    /// The rows in no particular order: each row has its own position.
    List<R> rows{*this, "rows"};

    /// Fills a row with the entry at `row.entryIndex`. If `fill` sets the row's `isPartial`, it is called
    /// again in a later frame.
    std::function<void(R&)> fill;

    /// Sets new positions for all entries. `newTops` has the top of each entry, and `bottom` is the bottom of
    /// the last one. `newIndexOf` gets a row and returns the new index of its entry, or -1 if the entry was
    /// removed.
    template <class Moved> void setPositions(std::vector<double> newTops, double bottom, Moved newIndexOf) {
        tops = std::move(newTops);
        length = bottom;
        updateScrollRange();
        for (auto& row : rows) {
            if (row.entryIndex >= 0) row.entryIndex = newIndexOf(row);
            row.show(row.entryIndex >= 0);
            if (row.entryIndex < 0) continue;
            row.top = tops[size_t(row.entryIndex)];
            fill(row);
        }
    }
    /// Sets the positions of `count` entries that all have the same height.
    template <class Moved> void setPositions(size_t count, double height, Moved newIndexOf) {
        std::vector<double> newTops(count);
        for (size_t i = 0; i < count; ++i) newTops[i] = double(i) * height;
        setPositions(std::move(newTops), double(count) * height, newIndexOf);
    }

protected:
    void frame() override {
        constexpr double Margin = 500;
        if (tops.empty()) return;
        // The number of rows is the same at every scroll position, so that no row has to be created while the
        // list scrolls.
        int count = indexAt(sight.value + 2 * Margin) + 2;
        int first = indexAt(scroll.value - Margin), end = std::min(first + count, int(tops.size()));
        int firstVisible = indexAt(scroll.value);
        for (auto& row : rows) row.glides = true;
        for (int index = firstVisible; index < end; ++index)
            if (showEntry(index, first, end)) return;
        for (int index = firstVisible - 1; index >= first; --index)
            if (showEntry(index, first, end)) return;
    }

private:
    void updateScrollRange() { scroll.max = std::max(0.0, length - sight.value); }

    /// Returns the index of the entry at a vertical position.
    int indexAt(double position) const {
        return std::max(0, int(std::ranges::upper_bound(tops, position) - tops.begin()) - 1);
    }
    /// Shows an entry, and returns true if a row had to be filled for it. Rows that show entries from `first`
    /// up to `end` aren't reused.
    bool showEntry(int index, int first, int end) {
        auto* row = findRow([&](R& one) { return one.entryIndex == index; });
        if (row && !row->isPartial) return false;
        if (!row) {
            row = findRow([&](R& one) { return one.entryIndex < first || one.entryIndex >= end; });
            if (!row) row = &rows.add();
            row->entryIndex = index;
            row->glides = false;
            row->top = tops[size_t(index)];
            row->show();
        }
        fill(*row);
        return true;
    }
    template <class Is> R* findRow(Is matches) const {
        for (auto& row : rows)
            if (matches(row)) return &row;
        return nullptr;
    }

    std::vector<double> tops;
};
