#pragma once

#include "platform/Controls.h"
#include "platform/List.h"

/// A message that a press sends.
struct QuickMessage : Row {
    Button button{*this, "button"};
    Text text{*this, "text"};
    Prop<bool> isSent{*this, "isSent", false}; ///< a moment ago
};

/// All of them, in the language of who sends one.
struct QuickMessages : List<QuickMessage> {
    QuickMessages(Node& panel, const char* name);

    /// Seconds in which a sent one is seen as such.
    static constexpr double SentSeconds = 0.1;
    /// Its number, counted from 1. It says false when none can be sent.
    std::function<bool(int number)> send;
};
