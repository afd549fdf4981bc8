#pragma once

#include "platform/App.h"
#include "platform/Controls.h"
#include "platform/List.h"

/// The state of a level's button on the map.
struct LevelButton : Row {
    enum class State { Completed, Current, Locked };

    /// The level's position in the campaign, from 0.
    Prop<int> Index{*this, "Index", -1};
    Prop<State> state{*this, "state", State::Locked};
    Prop<int> stars{*this, "stars", 0};
    Text DisplayNumber{*this, "DisplayNumber"};
    Button button{*this, "button"};
};
