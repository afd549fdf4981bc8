#pragma once

#include "platform/Controls.h"

#include <vector>

/// A group of toggles of which exactly one is on. That toggle can't be tapped, because otherwise all could be
/// off.
class ToggleGroup {
public:
    ToggleGroup(std::initializer_list<Toggle*> all) : toggles(all) {
        select(0);
        for (int i = 0; i < int(toggles.size()); ++i)
            toggles[size_t(i)]->isOn.onChange.connect(toggles[size_t(i)], [this, i](bool on) {
                if (!on || i == selected) return;
                select(i);
                onChange(i);
            });
    }
    ToggleGroup(const ToggleGroup&) = delete;

    int selectedIndex() const { return selected; }
    /// Selects a toggle without calling `onChange`.
    void select(int index) {
        selected = index;
        for (int i = 0; i < int(toggles.size()); ++i) {
            toggles[size_t(i)]->isOn = i == index;
            toggles[size_t(i)]->interactable = i != index;
        }
    }

    Signal<int> onChange;

private:
    std::vector<Toggle*> toggles;
    int selected = 0;
};
