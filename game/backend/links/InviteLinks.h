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
/// Joins the room of an invite link. See `joinRoom` for `onAnswered`.
void onDynamicLinkProcessing(const Invitation& invitation, Reply<bool> onAnswered);
/// Joins a friend's private room. If `betId` is set, joins only if the room has this bet. See
/// `PrivateRooms::Join` for `onAnswered`.
void joinRoom(const std::string& roomId, int privateRoomType, std::optional<int> betId,
              Reply<bool> onAnswered);
