#include "home/developer/GameToast.h"

#include "platform/App.h"

GameToast::GameToast(Node& parent, const char* name) : Group(parent, name) { HideToast(); }

void GameToast::ShowToast(const std::string& words) {
    constexpr double Seconds = 1.7;
    auto says = [&](const char* term) { return app().the<Texts>().translate(term).value_or("") == words; };
    auto streak = app().the<Texts>().translate("STREAK_X").value_or("");
    bool isStreak = words.starts_with(streak.substr(0, streak.find(' ')));
    // A Hindi word and a Latin number need two fonts, so they are two texts.
    bool isSplit = isStreak && app().the<Texts>().code() == "hi";
    auto gap = isSplit ? words.find(' ') : words.npos;
    text = words.substr(0, gap);
    text2 = gap == words.npos ? "" : "X " + words.substr(gap + 1);
    _oopsText.show(says("oops"));

    struct Look {
        const char *look, *term;
    };
    look = isStreak ? "purple" : "red";
    for (auto& [colour, term] : {Look{"purple", "You_Win"},
                                 {"purple", "Awesome"},
                                 {"purple", "Nice_Shot"},
                                 {"purple", "Welcome_to_carrom"},
                                 {"magenta", "FANTASTIC"},
                                 {"magenta", "Good_Shot"},
                                 {"gold", "Fantastic_Shot"}})
        if (says(term)) look = colour;
    fantasticParticle = says("FANTASTIC");
    show();
    later("HideToast", Seconds, [this] { HideToast(); });
}

void GameToast::HideToast() {
    cancel("HideToast");
    hide();
}
