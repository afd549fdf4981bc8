#pragma once

#include "records/StrikerAttributes.h"

#include <optional>

class GameManager;
class StrikerDragger;
struct Users_Node;

// Strikers that players can own differ in their attributes, such as mass and force. The attributes apply to
// online matches only. The server provides the catalogue of all strikers.

/// Returns the catalogue of strikers that the server sent last. Empty if the server has never sent one.
Strikers strikerCatalogue();

/// Returns the striker with this id. An unknown id returns the first striker. The result is empty if there is
/// no readable catalogue.
std::optional<StrikerAttributes> Get_Striker_ById(int id);

/// Gives a seat's striker these attributes: mass, force, bounciness, friction and length of the aim line.
/// Does nothing in offline matches.
void Set_PlayerStriker(StrikerDragger& dragger, const StrikerAttributes& attributes);

/// Gives every seat the attributes of the striker that its player has chosen. Also sets the length of the
/// player's turns, which depends on the striker, too.
void Set_Striker_Attributes(GameManager& match, const Users_Node& users);
