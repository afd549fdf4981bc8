#pragma once

#include "records/StrikerAttributes.h"

#include <optional>

class GameManager;
class StrikerDragger;
struct Users_Node;

// The strikers that players can own play differently, in online matches only. The server keeps their
// catalogue.

/// As the server has told it last; empty when it never has.
Strikers strikerCatalogue();

/// The striker of that id; the first one for an unknown id; nothing without a readable catalogue.
std::optional<StrikerAttributes> Get_Striker_ById(int id);

/// Makes a seat's striker play like that: its mass, force, bounce, friction, and aim line.
void Set_PlayerStriker(StrikerDragger& dragger, const StrikerAttributes& attributes);

/// Gives every seat the striker that its player has chosen, with the turn time that goes with it.
void Set_Striker_Attributes(GameManager& match, const Users_Node& users);
