#include "platform/Texts.h"

#include "platform/App.h"
#include "platform/Device.h"
#include "platform/Json.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <unistd.h>

namespace {

struct LanguageListener : Object {
    void languageChanged() override { ++changes; }
    int changes = 0;
};

/// A folder with test texts in English, Hindi and French. "bye" exists only in English, and the French file
/// is broken.
struct FolderWithTexts {
    FolderWithTexts() {
        std::filesystem::create_directories(path + "/texts");
        writeTexts("en", R"({"hello": "Hello {[name]}, {[name]}!", "bye": "Bye"})");
        writeTexts("hi", R"({"hello": "नमस्ते {[name]}"})");
        writeTexts("fr", R"({"hello": "Bon)");
    }
    ~FolderWithTexts() { std::filesystem::remove_all(path); }
    void writeTexts(const std::string& language, const char* texts) {
        std::ofstream(path + "/texts/" + language + ".json") << texts;
    }
    std::string path = testing::TempDir() + "TextsTest" + std::to_string(::getpid());
};

class TextsTest : public testing::Test {
protected:
    FolderWithTexts folder;
    App game{{.data = folder.path, .assets = folder.path}};
    App::Enter in{game};
    /// Creates the texts at the first call, in the language of the device.
    Texts& texts() { return game.singleton<Texts>(); }
};

TEST_F(TextsTest, FillsParametersAndFallsBackToEnglish) {
    EXPECT_EQ(texts().translate("hello", {{"name", "{[x]}"}, {"x", "?"}}), "Hello {[x]}, {[x]}!")
        << "a value isn't searched for parameters";
    EXPECT_EQ(texts().translate("hello"), "Hello {[name]}, {[name]}!");
    EXPECT_EQ(texts().translate("unknown term"), std::nullopt);

    ASSERT_TRUE(texts().setLanguage("hi"));
    EXPECT_EQ(texts().translate("hello", {{"name", "Asha"}}), "नमस्ते Asha");
    EXPECT_EQ(texts().translate("bye"), "Bye") << "there is no Hindi text for this term";
}

// A name in Arabic or Hebrew could change the order of the words around it. Invisible marks prevent this.
TEST_F(TextsTest, RightToLeftValuesAreIsolated) {
    const std::string beginIsolation = "\u2068", endIsolation = "\u2069";
    for (std::string name : {"محمد", "דוד", "ﻣﺤﻤﺪ", "Ali علی"}) {
        auto isolatedName = beginIsolation + name + endIsolation;
        EXPECT_EQ(texts().translate("hello", {{"name", name}}),
                  "Hello " + isolatedName + ", " + isolatedName + "!");
    }
    for (std::string name : {"Zoë", "आशा", "明", "😀"})
        EXPECT_EQ(texts().translate("hello", {{"name", name}}), "Hello " + name + ", " + name + "!");
}

TEST_F(TextsTest, KeepsTheChosenLanguageForTheNextRun) {
    auto& listener = game.make<LanguageListener>();
    EXPECT_TRUE(texts().setLanguage("hi"));
    EXPECT_FALSE(texts().setLanguage("fr")) << "the file is broken";
    EXPECT_FALSE(texts().setLanguage("de")) << "no file for this language";
    EXPECT_FALSE(texts().setLanguage("../texts/en")) << "no language code";
    EXPECT_EQ(listener.changes, 1);
    EXPECT_EQ(texts().languageName(), "Hindi");

    game.pause(true); // saves the preferences
    App next{{.data = folder.path, .assets = folder.path}};
    App::Enter in(next);
    next.device().language = "en";
    EXPECT_EQ(next.singleton<Texts>().languageCode(), "hi");
}

TEST_F(TextsTest, StartsInTheLanguageOfTheDevice) {
    game.device().language = "hi";
    EXPECT_EQ(texts().languageCode(), "hi");
}

/// The game's translations must not have terms that are missing in English, and each term must have the same
/// parameters.
TEST(Translations, MatchEnglish) {
    auto read = [](const std::filesystem::path& file) { return Json::parse(std::ifstream(file)); };
    auto parametersOf = [](const std::string& text) {
        std::regex parameter(R"(\{\[.*?\]\})"); // such as {[name]}
        return std::multiset<std::string>(std::sregex_token_iterator(text.begin(), text.end(), parameter),
                                          {});
    };
    std::filesystem::path folder = "assets/texts";
    auto english = read(folder / "en.json");
    for (auto& file : std::filesystem::directory_iterator(folder)) {
        auto terms = read(file);
        for (auto& [key, text] : terms.items()) {
            SCOPED_TRACE(file.path().filename().string() + " " + key);
            ASSERT_TRUE(english.contains(key));
            EXPECT_EQ(parametersOf(text), parametersOf(english[key]));
        }
    }
}

/// These punctuation marks need a no-break space before them. After an ordinary space, they could move to the
/// beginning of the next line.
TEST(Translations, HaveNoOrdinarySpaceBeforePunctuation) {
    std::regex wrong(" ([!?:;]|%( |$)|»|—|…)|« ");
    for (auto& file : std::filesystem::directory_iterator("assets/texts")) {
        auto terms = Json::parse(std::ifstream(file.path()));
        for (auto& [key, text] : terms.items())
            EXPECT_FALSE(std::regex_search(text.get<std::string>(), wrong)) << file.path() << " " << key;
    }
}

/// Terms, the keys of translated texts, are plain strings in the code. So the compiler can't check them.
TEST(Translations, EveryTermInTheCodeHasAText) {
    std::set<std::string> used{
#define TERM(name, key) key,
#define PARAMETER(name)
#include "shell/language/LanguageTerms.inc"
    };
    // Matches calls of functions that show a text. The strings among their parameters are terms.
    std::regex call(R"(\b(?:term|translate|say|Show\w*Toast|SetMessages\d?|Set\w+ModeText|ShowOneBtn\w+)\()"
                    R"re(((?:[^;{}()"]|"[^"]*"|\([^()]*\))*))re");
    // `inner` matches the parameters of nested calls, whose strings aren't terms. `declared` matches
    // declarations of a `Text`, which contain a term.
    std::regex inner(R"(\([^()]*\))"), literal(R"re("([^"]*)")re"), declared(R"(\bText\s[^;()]*;)"),
        first(R"re(\{\*this, "\w+",\s*"([^"]+)")re");
    using Each = std::sregex_iterator;
    auto collect = [&](const std::string& in, const std::regex& what) {
        for (Each it(in.begin(), in.end(), what), end; it != end; ++it) used.insert((*it)[1]);
    };
    for (auto& file : std::filesystem::recursive_directory_iterator("game")) {
        if (!file.is_regular_file()) continue;
        std::ifstream stream(file.path());
        std::string code(std::istreambuf_iterator<char>(stream), {});
        for (Each it(code.begin(), code.end(), call), end; it != end; ++it)
            collect(std::regex_replace((*it)[1].str(), inner, ""), literal);
        for (Each it(code.begin(), code.end(), declared), end; it != end; ++it) collect(it->str(), first);
    }
    used.erase(""); // an empty term means no text
    EXPECT_GT(used.size(), 120u) << "the patterns no longer match the code";
    auto english = Json::parse(std::ifstream("assets/texts/en.json"));
    for (auto& term : used) EXPECT_TRUE(english.contains(term)) << term;
}

} // namespace
