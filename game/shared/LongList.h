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
    int place = -1;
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
        sight.value.onChange.connect(this, [this](double) { limit(); });
    }

    /// `scroll` is how far the list is scrolled, and `sight` is the height of its visible part, in design
    /// pixels. QML updates both values. C++ code can set `scroll`, too, to scroll the list.
    Slider scroll{*this, "scroll", 0, 0}, sight{*this, "sight", 0, 10000};
    Prop<double> length{*this, "length"};
    /// The rows in no particular order: each row has its own position.
    List<R> rows{*this, "rows"};

    /// Fills a row with the entry at `row.place`. If `fill` sets the row's `isPartial`, it is called again in
    /// a later frame.
    std::function<void(R&)> fill;

    /// Sets new positions for all entries. `places` has the top of each entry, and `end` is the bottom of the
    /// last one. `moved` gets a row and returns the new index of its entry, or -1 if the entry was removed.
    template <class Moved> void layOut(std::vector<double> places, double end, Moved moved) {
        tops = std::move(places);
        length = end;
        limit();
        for (auto& row : rows) {
            if (row.place >= 0) row.place = moved(row);
            row.show(row.place >= 0);
            if (row.place < 0) continue;
            row.top = tops[size_t(row.place)];
            fill(row);
        }
    }
    /// Sets the positions of `count` entries that all have the same height.
    template <class Moved> void layOut(size_t count, double height, Moved moved) {
        std::vector<double> places(count);
        for (size_t i = 0; i < count; ++i) places[i] = double(i) * height;
        layOut(std::move(places), double(count) * height, moved);
    }

protected:
    void frame() override {
        constexpr double Beside = 500;
        if (tops.empty()) return;
        // The number of rows is the same at every scroll position, so that no row has to be created while the
        // list scrolls.
        int count = placeAt(sight.value + 2 * Beside) + 2;
        int first = placeAt(scroll.value - Beside), end = std::min(first + count, int(tops.size()));
        int seen = placeAt(scroll.value);
        for (auto& row : rows) row.glides = true;
        for (int place = seen; place < end; ++place)
            if (showPlace(place, first, end)) return;
        for (int place = seen - 1; place >= first; --place)
            if (showPlace(place, first, end)) return;
    }

private:
    void limit() { scroll.max = std::max(0.0, length - sight.value); }

    /// Returns the index of the entry at a vertical position.
    int placeAt(double at) const {
        return std::max(0, int(std::ranges::upper_bound(tops, at) - tops.begin()) - 1);
    }
    /// Shows an entry, and returns true if a row had to be filled for it. Rows that show entries from `first`
    /// to `end` aren't reused.
    bool showPlace(int place, int first, int end) {
        auto* row = rowThat([&](R& one) { return one.place == place; });
        if (row && !row->isPartial) return false;
        if (!row) {
            row = rowThat([&](R& one) { return one.place < first || one.place >= end; });
            if (!row) row = &rows.add();
            row->place = place;
            row->glides = false;
            row->top = tops[size_t(place)];
            row->show();
        }
        fill(*row);
        return true;
    }
    template <class Is> R* rowThat(Is is) const {
        for (auto& row : rows)
            if (is(row)) return &row;
        return nullptr;
    }

    std::vector<double> tops;
};
