#pragma once

#include "platform/Controls.h"
#include "platform/List.h"

/// A ready-made message that the player sends with one press.
struct QuickMessage : Row {
    Button button{*this, "button"};
    Text text{*this, "text"};
    Prop<bool> isSent{*this, "isSent", false}; ///< true for a moment after the press
};

/// All quick messages, in the language of the local player.
struct QuickMessages : List<QuickMessage> {
    QuickMessages(Node& panel, const char* name);

    /// Seconds for which a message is marked after it was sent.
    static constexpr double SentSeconds = 0.1;
    /// Called with the number of the pressed message, counted from 1. Returns false if the message can't be
    /// sent.
    std::function<bool(int number)> onSend;
};
