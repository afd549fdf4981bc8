#pragma once

#include <string>

class App;

/// Makes everybody known to a new game: scenes, managers, start-up steps of all folders.
void installGame(App& app);

/// Opens the first scene, which is a lesson for new players; or the one of that name.
void startGame(App& app, const std::string& scene = "");
