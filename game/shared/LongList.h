#pragma once

#include "platform/Controls.h"
#include "platform/List.h"

#include <algorithm>
#include <functional>

/// What a `LongList` consists of. It shows one place after another as the list moves.
class LongListRow : public Row {
public:
    /// Where that lies, in design pixels.
    Prop<double> top{*this, "top"};
    /// It was there before: to another place it glides.
    Prop<bool> glides{*this, "glides"};

    /// Counted from the list's top; -1 while it shows none.
    int place = -1;
    /// More of what it shows is to come with the next frames.
    bool isPartial = false;
};

/// A list of any length with only as many rows as can be seen, and a few more on both sides. One a frame
/// takes another place over, those in sight first: all at once would hold up a list that is flung.
template <class R> class LongList : public Group {
public:
    LongList(Node& parent, const char* name) : Group(parent, name) {
        sight.value = 1400;
        sight.value.onChange.connect(this, [this](double) { limit(); });
    }

    /// How far the list has moved up, and how much of it can be seen, in design pixels. The picture tells
    /// both, and follows whoever else moves the list.
    Slider scroll{*this, "scroll", 0, 0}, sight{*this, "sight", 0, 10000};
    Prop<double> length{*this, "length"};
    /// In no order: each says where it lies.
    List<R> rows{*this, "rows"};

    /// Has a row show what lies at its place. A partial one is asked again.
    std::function<void(R&)> fill;

    /// Lays the list out anew: where each place begins, and where the last one ends. `moved` says at which
    /// place that lies now which a row shows, or -1.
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
    /// The same for places of one height.
    template <class Moved> void layOut(size_t count, double height, Moved moved) {
        std::vector<double> places(count);
        for (size_t i = 0; i < count; ++i) places[i] = double(i) * height;
        layOut(std::move(places), double(count) * height, moved);
    }

protected:
    void frame() override {
        constexpr double Beside = 500;
        if (tops.empty()) return;
        // As many at each place, so that none has to be made while the list moves.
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

    /// The place at that length.
    int placeAt(double at) const {
        return std::max(0, int(std::ranges::upper_bound(tops, at) - tops.begin()) - 1);
    }
    /// False where a row shows all of it already. Rows from `first` to `end` are needed where they are.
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
