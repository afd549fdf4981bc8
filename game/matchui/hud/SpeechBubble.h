#pragma once

#include "platform/Controls.h"

/// A speech bubble at a player's portrait. It shows an emoji or a few words.
struct SpeechBubble : Node {
    SpeechBubble(Node& player, const char* name) : Node(player, name) { hide(); }

    /// Shows an emoji for two seconds.
    void showSmiley(const std::string& picture, bool large);
    /// Shows one of the app's predefined messages, in the language of the reader.
    void showChat(const std::string& term, double seconds = 2);
    /// Shows one of the app's predefined messages, which fades out at the end.
    void showFadingChat(const std::string& term, double seconds);
    /// Shows a message that a player has typed, without translation.
    void showLine(const std::string& line);

    Picture smileyEmoji{*this, "smileyEmoji"};
    Text chat{*this, "chat"};
    Prop<bool> isLarge{*this, "isLarge", false};
    Prop<bool> isFading{*this, "isFading", false};
    /// Number of bubbles so far. Each increase starts an animation.
    Prop<int> number{*this, "number", 0};

private:
    /// Shows the bubble with this picture. Without a picture, it shows the text in `chat`.
    void showFor(double seconds, const std::string& picture = "", bool large = false);
};
