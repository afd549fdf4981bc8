#pragma once

#include "platform/Controls.h"

/// What a player says, at their portrait: an emoji or a few words.
struct SpeechBubble : Node {
    SpeechBubble(Node& player, const char* name) : Node(player, name) { hide(); }

    /// Shows an emoji for two seconds, from now on.
    void showSmiley(const std::string& picture, bool large);
    /// The same with words of the game's own, in the language of who reads them.
    void showChat(const std::string& term, double seconds = 2);
    /// The same, and at their end they fade away.
    void showFadingChat(const std::string& term, double seconds);
    /// The same with a line that a player has typed, as it stands.
    void showLine(const std::string& line);

    Picture smileyEmoji{*this, "smileyEmoji"};
    Text chat{*this, "chat"};
    Prop<bool> isLarge{*this, "isLarge", false};
    Prop<bool> isFading{*this, "isFading", false};
    /// How many there have been: each pops up.
    Prop<int> number{*this, "number", 0};

private:
    /// With a picture, or with the words that are in it.
    void open(double seconds, const std::string& picture = "", bool large = false);
};
