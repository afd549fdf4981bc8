#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

/// What the game says, by term key, in the language of the player. The one of a game: `app().the<Texts>()`.
///
/// A language is a file `texts/<code>.json` in the assets: term key to text, in which "{[name]}" stands for
/// the parameter of that name. Objects hear of a change by `languageChanged`.
class Texts {
public:
    struct Language {
        std::string code;    ///< "en", "hi", "ar"...
        std::string name;    ///< in English
        std::string ownName; ///< as its speakers write it
    };

    using Parameters = std::vector<std::pair<std::string, std::string>>;

    /// Starts in the language that the player chose last, or else in the device's.
    Texts();

    /// The text of a term; English where the language lacks it, nothing where English does too.
    std::optional<std::string> translate(const std::string& key, const Parameters& parameters = {}) const;

    // --- The language

    /// Changes the language, for the next runs too. False, and nothing changed, where the game has no texts
    /// in it.
    bool use(const std::string& code);
    const std::string& code() const { return language->code; }
    /// In English: "Hindi".
    const std::string& name() const { return language->name; }
    /// Those that the game has texts in, English first.
    std::vector<const Language*> languages() const;

    /// A language by its English name; null for one that the game doesn't know of.
    static const Language* find(std::string_view name);

private:
    using Terms = std::unordered_map<std::string, std::string>;

    static std::string path(const std::string& code);
    static std::optional<Terms> read(const std::string& code);
    bool change(const std::string& code);

    Terms english, chosen;
    const Language* language = find("English");
};
