#pragma once

#include <string>

class DatabaseReference;

// The records of private rooms.

/// `kind` as in `ChosenMatch::PrivateRoomType`.
DatabaseReference roomNode(int kind, std::string_view roomId);
/// Its number as people read it: "1234 5678".
std::string shownRoomId(std::string roomId);
/// Forgets the private room that the player made last, and removes it where it still is.
void removeRoomData();
