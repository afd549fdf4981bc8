#pragma once

#include "platform/Reply.h"

#include <optional>
#include <string>

enum class GameModeEnum : int32_t;
struct DynamicLinkComponents;
struct Invitation;

// Links that invite to a private room. They come in, and wait, in `deepLinks()`.

DynamicLinkComponents CreateDynamicLinkComponents(const std::string& roomId, int betId, GameModeEnum mode);
/// Answers the link to share; an empty one when it can't be had.
void CreateAndDisplayUnguessableShortLinkAsync(const std::string& roomId, int betId, GameModeEnum mode,
                                               Reply<std::string> done);
void onDynamicLinkProcessing(const Invitation& invitation);
/// Follows a link, or a challenge for that bet.
void joinRoom(const std::string& roomId, int privateRoomType, std::optional<int> betId = {});
