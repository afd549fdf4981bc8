#pragma once

#include <string_view>

class DatabaseReference;

// The records of private rooms.

/// `kind` as in `ChosenMatch::PrivateRoomType`.
DatabaseReference roomNode(int kind, std::string_view roomId);
/// Forgets the private room that the player made last, and removes it where it still is.
void removeRoomData();
