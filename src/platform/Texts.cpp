/*
 * Reads the language files and looks terms up, first in the chosen language and then in English.
 * English is loaded once and kept as the fallback, while use() exchanges `chosen`.
 */
#include "platform/Texts.h"

#include "platform/App.h"
#include "platform/Log.h"

#include <fstream>

namespace {
// Null for a file that is absent, malformed or no object at its top; use() tells by this that a
// language doesn't exist.
Json readLanguage(const std::string& code) {
    std::ifstream file(app().options().assets + "/texts/" + code + ".json");
    auto texts = file ? Json::parse(file, nullptr, false) : Json();
    return texts.is_object() ? texts : Json();
}
} // namespace

Texts::Texts() : english(readLanguage("en")) {}

std::optional<std::string>
Texts::translate(const std::string& key,
                 const std::vector<std::pair<std::string, std::string>>& parameters) const {
    const Json* found = nullptr;
    for (auto* texts : {&chosen, &english})
        if (auto it = texts->find(key); !found && it != texts->end() && it->is_string()) found = &*it;
    if (!found) return std::nullopt;
    auto text = found->get<std::string>();
    for (auto& [name, value] : parameters) {
        auto mark = "{[" + name + "]}";
        // Goes on behind the inserted value, so a value that contains its own mark can't loop
        // forever.
        for (size_t at = 0; (at = text.find(mark, at)) != std::string::npos; at += value.size())
            text.replace(at, mark.size(), value);
    }
    return text;
}

bool Texts::use(const std::string& code) {
    if (code == language) return true;
    // An empty object lets each lookup fall through to `english`, without a second copy.
    Json texts = code == "en" ? Json::object() : readLanguage(code);
    if (texts.is_null()) return false;
    chosen = std::move(texts);
    language = code;
    // Told last, so that listeners who translate at once get the new language.
    app().tellLanguageChanged();
    return true;
}
