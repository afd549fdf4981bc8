#pragma once

#include <string>

class App;

/// Adds all features to a new game: their scenes, managers and start-up steps.
void installGame(App& app);

/// Adds a server inside the game. Without this server or another `ServerConnector`, the game is offline.
///
/// `data` is the folder with the server's configuration. Throws if the configuration has errors.
/// `waitsForStorage` must be true if the game's time is simulated, see `Server::Options`. `records` is the
/// folder for everything that the server stores. By default, it is inside the game's data folder.
void installServer(App& app, const std::string& data, bool waitsForStorage = true,
                   const std::string& records = "");

/// Lets the server inside the game provide automatic opponents for players who wait alone.
void inviteAutomaticPlayers(App& app);

/// Opens the start-up scene, which signs the player in and opens the home screen. If `scene` is set, opens
/// that scene instead, without a sign-in.
void startGame(App& app, const std::string& scene = "");
