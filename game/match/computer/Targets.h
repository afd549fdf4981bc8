#pragma once

class GameManager;

/// The yaw of a simple aim from where the seat's striker stands: at the first token with a clear way into a
/// pocket, else at any.
float legacyAim(const GameManager& match, int seat);
