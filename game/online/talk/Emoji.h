#pragma once

#include "platform/Reply.h"

#include <string>

struct SpeechBubble;

/// The emoji of online matches, by the index that they are sent as: 1 to 12 are free, 31 to 36 are paid.
struct Emoji {
    /// Its file in `assets/art`.
    static std::string picture(int index);

    /// Shows what was sent by an index, an emoji or a quick message, with its sound.
    static void say(SpeechBubble& bubble, int index);

    struct Price {
        int64_t amount = 300;
        bool inGems = false;
    };
    /// Of a paid one. Over a match's result they cost more.
    static Price getCost(int index, bool onResult);
    /// Charges it, and answers when it is paid; it is for the caller to see before that the others' games
    /// know it. Says itself what the player is short of.
    static void SendPaidEmoji(int index, bool onResult, Reply<> paid);
};
