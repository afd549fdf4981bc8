#include "home/developer/GameToast.h"

#include "platform/App.h"

GameToast::GameToast(Node& parent, const char* name) : Group(parent, name) { HideToast(); }

void GameToast::ShowToast(const std::string& message) {
    constexpr double Seconds = 1.7;
    // Returns whether the message is the translated text with this key.
    auto showsTerm = [&](const char* term) {
        return app().singleton<Texts>().translate(term).value_or("") == message;
    };
    auto streak = app().singleton<Texts>().translate("STREAK_X").value_or("");
    bool isStreak = message.starts_with(streak.substr(0, streak.find(' ')));
    // A Hindi word and a Latin number need two fonts, so they are two texts.
    bool isSplit = isStreak && app().singleton<Texts>().languageCode() == "hi";
    auto space = isSplit ? message.find(' ') : message.npos;
    text = message.substr(0, space);
    text2 = space == message.npos ? "" : "X " + message.substr(space + 1);
    _oopsText.show(showsTerm("oops")); // a small "oops" above the large one

    struct Style {
        const char *colour, *term;
    };
    look = isStreak ? "purple" : "red";
    for (auto& [colour, term] : {Style{"purple", "You_Win"},
                                 {"purple", "Awesome"},
                                 {"purple", "Nice_Shot"},
                                 {"purple", "Welcome_to_carrom"},
                                 {"magenta", "FANTASTIC"},
                                 {"magenta", "Good_Shot"},
                                 {"gold", "Fantastic_Shot"}})
        if (showsTerm(term)) look = colour;
    fantasticParticle = showsTerm("FANTASTIC");
    show();
    later("HideToast", Seconds, [this] { HideToast(); });
}

void GameToast::HideToast() {
    cancel("HideToast");
    hide();
}
