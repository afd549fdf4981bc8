#pragma once

#include "platform/Reply.h"

#include <string>

// What a player pays for in an online match. The balances follow by `StatsSync::set_Coin_Event`.

/// Answers whether it is paid.
void Call_EmojiClould(int index, const std::string& type, int go, Reply<bool> done);
/// Gifts of a match, all of one kind. Answers whether they are paid.
void onGiftsSent(const std::string& giftId, int count, Reply<bool> paid);
