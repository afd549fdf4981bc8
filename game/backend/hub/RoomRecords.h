#pragma once

#include <string>

class DatabaseReference;

// Records of private rooms on the server.

/// Returns the path of a private room's record. `kind` is a `ChosenMatch::PrivateRoomType`.
DatabaseReference roomNode(int kind, std::string_view roomId);
/// Returns a room's number as players see it: "1234 5678".
std::string formatRoomId(std::string roomId);
/// Forgets the private room that the player created last, and deletes its record on the server if it still
/// exists.
void removeRoomData();
