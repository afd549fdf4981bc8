#pragma once

#include <string>

class App;

/// Makes everybody known to a new game: scenes, managers, start-up steps of all folders.
void installGame(App& app);

/// Gives it a server of its own. Without one, or somebody else who plays `Lines`, it is offline.
///
/// `data` is the folder of the server's numbers; a fault in them is thrown. A game whose time is not the
/// machine's `waitsForStorage`, or its time limits would race the disk.
void installServer(App& app, const std::string& data, bool waitsForStorage = true);

/// Has its own server send opponents to a player whom nobody else comes to play with.
void inviteAutomaticPlayers(App& app);

/// Opens the start-up scene, which leads the player on; or the one of that name, and signs nobody in.
void startGame(App& app, const std::string& scene = "");
