#pragma once

#include "platform/Json.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

/// What the game says, by term key, in the language of the player. The one of a game: `app().the<Texts>()`.
///
/// A language is a file `texts/<code>.json` in the assets: term key to text, in which "{[name]}" stands for
/// the parameter of that name. Objects hear of a change by `languageChanged`.
class Texts {
public:
    Texts();

    /// The text of a term; English where the language lacks it, nothing where no language has it.
    std::optional<std::string>
    translate(const std::string& key,
              const std::vector<std::pair<std::string, std::string>>& parameters = {}) const;

    /// Changes the language; false, and nothing changed, where there is none of that code.
    bool use(const std::string& code);
    /// "en", "hi", "ar"...
    const std::string& code() const { return language; }

private:
    Json english, chosen;
    std::string language = "en";
};
