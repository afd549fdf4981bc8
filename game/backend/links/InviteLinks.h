#pragma once

#include "platform/Reply.h"

#include <optional>
#include <string>

enum class GameModeEnum : int32_t;
struct DynamicLinkComponents;
struct Invitation;

// Links that invite to a private room. `deepLinks()` receives them.

DynamicLinkComponents CreateDynamicLinkComponents(const std::string& roomId, int betId, GameModeEnum mode);
/// Creates a short link to share. `done` gets the link, or an empty text if this fails.
void CreateAndDisplayUnguessableShortLinkAsync(const std::string& roomId, int betId, GameModeEnum mode,
                                               Reply<std::string> done);
void onDynamicLinkProcessing(const Invitation& invitation);
/// Joins the room of an invite link, or of a friend's challenge with the bet `betId`.
void joinRoom(const std::string& roomId, int privateRoomType, std::optional<int> betId = {});
