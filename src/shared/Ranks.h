#pragma once

#include "platform/Steps.h"

// Every order among features that counts, with its reasons. A feature adds its step in its `install`:
// `steps<StartUp>().add(StartUp::Home, ...)`. Only those files include this one.

/// From the start of the program to its first scene.
enum class StartUp {
    FirstLesson, ///< who has never played learns it before anything is offered
    Home,        ///< last: it is where a player goes whom no step has led elsewhere
};
