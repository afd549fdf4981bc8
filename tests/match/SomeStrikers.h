#pragma once

#include "shared/prefs/OnlinePrefs.h"

/// Installs a catalogue with three strikers that differ in all visible properties: the default one, "Blaze"
/// and "Chand".
inline void installThreeStrikers() {
    Prefs::Strikers = R"([{"i":73,"m":3.5,"p":275,"b":0.97,"a":5,"t":30},
                          {"i":79,"m":2.7,"p":315,"b":0.8,"a":4,"t":25},
                          {"i":87,"m":3.2,"p":245,"b":0.95,"a":8,"t":35}])";
}
