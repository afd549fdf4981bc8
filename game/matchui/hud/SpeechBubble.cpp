#include "matchui/hud/SpeechBubble.h"

void SpeechBubble::showSmiley(const std::string& picture, bool large) {
    constexpr double Seconds = 2;
    chat = "";
    showFor(Seconds, picture, large);
}

void SpeechBubble::showChat(const std::string& term, double seconds) {
    chat.term(term);
    showFor(seconds);
}

void SpeechBubble::showFadingChat(const std::string& term, double seconds) {
    constexpr double Fade = 0.6;
    showChat(term, seconds + Fade);
    later("FadeOut", seconds, [this] { isFading = true; });
}

void SpeechBubble::showLine(const std::string& line) {
    constexpr double Seconds = 2;
    chat = line;
    showFor(Seconds);
}

void SpeechBubble::showFor(double seconds, const std::string& picture, bool large) {
    smileyEmoji.source = picture;
    isLarge = large;
    isFading = false;
    cancel("FadeOut");
    number += 1; // starts the bubble's animation
    show();
    cancel("hideSmileyRecived");
    later("hideSmileyRecived", seconds, [this] { hide(); });
}
