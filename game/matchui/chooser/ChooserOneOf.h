#pragma once

#include "platform/Controls.h"

#include <vector>

/// A group of toggles of which exactly one is on. That toggle can't be tapped, because otherwise all could be
/// off.
class OneOf {
public:
    OneOf(std::initializer_list<Toggle*> all) : toggles(all) {
        set(0);
        for (int i = 0; i < int(toggles.size()); ++i)
            toggles[size_t(i)]->isOn.onChange.connect(toggles[size_t(i)], [this, i](bool on) {
                if (!on || i == now) return;
                set(i);
                onChange(i);
            });
    }
    OneOf(const OneOf&) = delete;

    int chosen() const { return now; }
    /// Selects a toggle without calling `onChange`.
    void set(int index) {
        now = index;
        for (int i = 0; i < int(toggles.size()); ++i) {
            toggles[size_t(i)]->isOn = i == index;
            toggles[size_t(i)]->interactable = i != index;
        }
    }

    Signal<int> onChange;

private:
    std::vector<Toggle*> toggles;
    int now = 0;
};
