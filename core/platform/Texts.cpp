#include "platform/Texts.h"

#include "platform/App.h"
#include "platform/Characters.h"
#include "platform/Device.h"
#include "platform/Json.h"
#include "platform/Log.h"
#include "platform/PreferenceStore.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace {

constexpr const char* ChosenKey = "language";

const Texts::Language knownLanguages[] = {
    {"en", "English", "English"},      {"hi", "Hindi", "हिन्दी"},     {"ar", "Arabic", "العربية"},
    {"tr", "Turkish", "Türkçe"},       {"bn", "Bengali", "বাংলা"},   {"de", "German", "Deutsch"},
    {"fr", "French", "français"},      {"gu", "Gujarati", "ગુજરાતી"}, {"id", "Indonesian", "bahasa Indonesia"},
    {"ja", "Japanese", "日本語"},      {"kn", "Kannada", "ಕನ್ನಡ"},    {"ko", "Korean", "한국어"},
    {"ml", "Malayalam", "മലയാളം"},     {"mr", "Marathi", "मराठी"},   {"nl", "Dutch", "Nederlands"},
    {"pt", "Portuguese", "Português"}, {"ru", "Russian", "русский"}, {"ta", "Tamil", "தமிழ்"},
    {"te", "Telugu", "తెలుగు"},         {"ur", "Urdu", "اردو"},       {"zh", "Chinese", "中文"},
};

/// Puts a parameter's value between Unicode isolation marks if it has letters of a right-to-left script.
/// Without the marks, an Arabic name at the start of an English sentence would reverse the whole sentence.
std::string isolateRightToLeft(const std::string& value) {
    auto isRightToLeft = [](char32_t c) {
        return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFEFF);
    };
    return std::ranges::any_of(toCharacters(value), isRightToLeft) ? "\u2068" + value + "\u2069" : value;
}

/// Replaces the placeholders in a text, which have the form "{[name]}".
std::string insertParameters(std::string_view text, const Texts::Parameters& parameters) {
    std::string filled;
    for (;;) {
        auto begin = text.find("{["), end = text.find("]}", std::min(begin, text.size()));
        if (end == text.npos) return filled.append(text); // no further placeholder
        auto placeholder = text.substr(begin, end + 2 - begin),
             name = placeholder.substr(2, placeholder.size() - 4);
        auto parameter =
            std::find_if(parameters.begin(), parameters.end(), [&](auto& p) { return p.first == name; });
        filled.append(text.substr(0, begin));
        // An unknown placeholder stays in the text. Values in a right-to-left script, such as an Arabic name,
        // get marks around them, so that they don't reverse the sentence.
        filled.append(parameter == parameters.end() ? placeholder : isolateRightToLeft(parameter->second));
        text.remove_prefix(end + 2);
    }
}

} // namespace

Texts::Texts() : english(readTerms("en").value_or(Terms())) {
    if (!loadLanguage(app().preferences().getText(ChosenKey))) loadLanguage(app().device().language);
}

std::optional<std::string> Texts::translate(const std::string& key, const Parameters& parameters) const {
    for (auto* terms : {&translations, &english})
        if (auto found = terms->find(key); found != terms->end())
            return insertParameters(found->second, parameters);
    return {};
}

bool Texts::setLanguage(const std::string& code) {
    if (!loadLanguage(code)) return false;
    app().preferences().setText(ChosenKey, code);
    app().notifyLanguageChanged();
    return true;
}

std::vector<const Texts::Language*> Texts::languages() const {
    std::vector<const Language*> available;
    for (auto& each : knownLanguages)
        if (std::filesystem::exists(filePath(each.code))) available.push_back(&each);
    return available;
}

const Texts::Language* Texts::find(std::string_view name) {
    auto found =
        std::find_if(knownLanguages, std::end(knownLanguages), [&](auto& each) { return each.name == name; });
    return found == std::end(knownLanguages) ? nullptr : found;
}

bool Texts::loadLanguage(const std::string& code) {
    auto found =
        std::find_if(knownLanguages, std::end(knownLanguages), [&](auto& each) { return each.code == code; });
    auto terms = found == std::end(knownLanguages) ? std::nullopt : readTerms(code);
    if (!terms) return false;
    translations = std::move(*terms);
    language = found;
    return true;
}

std::string Texts::filePath(const std::string& code) {
    return app().options().assets + "/texts/" + code + ".json";
}

std::optional<Texts::Terms> Texts::readTerms(const std::string& code) {
    std::ifstream file(filePath(code));
    if (!file) return {};
    auto json = Json::parse(file, nullptr, false);
    if (!json.is_object()) {
        logFailure("unreadable texts: " + filePath(code));
        return {};
    }
    Terms terms;
    for (auto& [key, text] : json.items())
        if (text.is_string()) terms[key] = text;
    return terms;
}
