#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

/// The app's texts in the player's language. Each text has a key, called a term. Use
/// `app().singleton<Texts>()` to get this object.
///
/// Each language has a file `texts/<code>.json`, which maps terms to texts. In a text, "{[name]}" is replaced
/// by the parameter of that name. When the language changes, `languageChanged` of all objects is called.
class Texts {
public:
    struct Language {
        std::string code;    ///< such as "en", "hi" or "ar"
        std::string name;    ///< in English, such as "German"
        std::string ownName; ///< in the language itself, such as "Deutsch"
    };

    using Parameters = std::vector<std::pair<std::string, std::string>>;

    /// Starts with the language that the player chose last. If there is none, uses the device's language.
    Texts();

    /// Returns the text of a term. If the current language doesn't have the term, returns the English text.
    /// If English doesn't have it either, returns nothing.
    std::optional<std::string> translate(const std::string& key, const Parameters& parameters = {}) const;

    // --- The language

    /// Changes the language, also for later runs. If the app has no texts in the language, returns false and
    /// changes nothing.
    bool setLanguage(const std::string& code);
    const std::string& languageCode() const { return language->code; }
    /// English name of the language, such as "Hindi".
    const std::string& languageName() const { return language->name; }
    /// Returns all languages in which the app has texts, English first.
    std::vector<const Language*> languages() const;

    /// Finds a language by its English name. Returns null if the app doesn't know the language.
    static const Language* find(std::string_view name);

private:
    using Terms = std::unordered_map<std::string, std::string>;

    static std::string filePath(const std::string& code);
    static std::optional<Terms> readTerms(const std::string& code);
    bool loadLanguage(const std::string& code);

    Terms english, translations;
    const Language* language = find("English");
};
