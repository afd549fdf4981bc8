#pragma once

#include "platform/Reply.h"

#include <string>

// Payments during an online match. `StatsSync::set_Coin_Event` reports the new balances.

/// Charges the player for an emoji. `type` is "c" for coins or "g" for gems. `isResultScreen` is 1 if the
/// emoji is sent on the result screen. While the server hasn't answered, the same emoji again does nothing,
/// and its `done` isn't called.
void Call_EmojiClould(int index, const std::string& type, int isResultScreen, Reply<bool> done);
/// Charges the player for `count` gifts of one kind. `done` gets true if the payment succeeded.
void onGiftsSent(const std::string& giftId, int count, Reply<bool> done);
