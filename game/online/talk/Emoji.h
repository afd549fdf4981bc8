#pragma once

#include "platform/Reply.h"

#include <string>

struct SpeechBubble;

/// The emoji of online matches. Each is sent as an index: 1 to 12 are free, 31 to 36 are paid.
struct Emoji {
    /// Returns the emoji's file in `assets/art`.
    static std::string picture(int index);

    /// Shows the emoji or quick message with this index in a speech bubble, and plays its sound.
    static void showIn(SpeechBubble& bubble, int index);

    struct Price {
        int64_t amount = 300;
        bool inGems = false;
    };
    /// Returns the price of a paid emoji. On the result screen, emoji cost more.
    static Price getCost(int index, bool isOnResultScreen);
    /// Charges the player for an emoji, and then calls `onPaid`. Check `SideChannels::isKnownToAll` first, so
    /// that the player doesn't pay for an emoji that the others can't see.
    static void SendPaidEmoji(int index, bool isOnResultScreen, Reply<> onPaid);
};
