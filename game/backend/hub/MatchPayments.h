#pragma once

#include "platform/Reply.h"

#include <string>

// Payments during an online match. `StatsSync::set_Coin_Event` reports the new balances.

/// Charges the player for an emoji. `done` gets true if the payment succeeded.
void Call_EmojiClould(int index, const std::string& type, int go, Reply<bool> done);
/// Charges the player for `count` gifts of one kind. `paid` gets true if the payment succeeded.
void onGiftsSent(const std::string& giftId, int count, Reply<bool> paid);
