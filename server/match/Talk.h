#pragma once

#include "server/records/WriteRequest.h"

/// Checks the emojis, gifts and chat messages that the players of a match send each other. A player can write
/// only under their own name.
namespace Talk {

/// Gifts and emojis must be paid before they are sent.
enum Kind { Gift, Emoji };
/// Charges the player for sending a gift or emoji `count` times. `id` is "c1", "c2" and so on, and `balance`
/// is `Accounts::Coins` or `Accounts::Gems`.
///
/// Earlier payments that the player hasn't used yet count first. If the answer to a payment is late or lost,
/// the player chooses again, and must not pay twice.
void pay(Change& change, const Caller& caller, Kind kind, const std::string& id, int count,
         const char* balance, int64_t price);

/// Returns whether the player may send this emoji or quick message. The value is "<index>-<count>-<seat
/// key>". The count makes each message differ from the one before; the server ignores a write that changes
/// nothing.
bool acceptEmoji(const WriteRequest& request);
/// Returns whether the player may send this gift. The value is "<receiver>#0#<gift>", with players named "p1"
/// to "p4". If the player sends the same gift again, a "~" is added, because clients are notified only of
/// changed values.
bool acceptGift(const WriteRequest& request);
/// Returns whether the player may send this chat message, and removes unwanted characters from it. The last
/// letter of the message's path must be the letter of the sender's seat.
bool acceptMessage(const WriteRequest& request);
/// Stores that the player wants a rematch.
void requestRematch(const WriteRequest& request);
/// Returns whether the player may write this value for the daily tasks: how many tokens they have pocketed,
/// or who received their emojis and gifts.
bool acceptTaskCounter(const WriteRequest& request);

} // namespace Talk
