#include "social/profile/ProfileUi.h"

#include "StandIn.h"
#include "backend/login/SignInWorld.h"
#include "platform/Scenes.h"
#include "platform/Texts.h"
#include "server/account/OwnedAssets.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"
#include "shell/toasts/ToastManager.h"
#include "social/profile/Countries.h"
#include "social/profile/CountryPicker.h"
#include "social/profile/ProfileEditor.h"

#include <fstream>
#include <set>

using testing::ElementsAre;

namespace {

struct ProfileNotes : Object, Toasts {
    ProfileNotes() { standIn<Toasts>(*this); }
    void ShowToast(const std::string& term, Text::Parameters, double) override { last = term; }
    std::string last;
};

struct ProfileTest : SignInWorld {
    Game& game = guest();

    template <class T> static T* screen() {
        for (auto* open : app().screens())
            if (auto* found = dynamic_cast<T*>(open); found && !found->isDestroyed()) return found;
        return nullptr;
    }
    ProfileEditor& edit() {
        if (app().scenes().active() != "EditProfile") app().scenes().load("EditProfile");
        wait(0.5);
        screen<ProfileUi>()->editBtn1.press();
        wait(0.5);
        return *screen<ProfileEditor>();
    }
    Json heldUser() { return serverValue("default/E/" + game.uid()); }
};

} // namespace

TEST_F(ProfileTest, NameMayUseAnyScriptButNoInvisibleCharacters) {
    Game::In in(game);
    auto& notes = app().make<ProfileNotes>();
    struct {
        const char *typed, *kept;
    } cases[] = {
        {"  Asha  ", "Asha"},
        {"क्‍षितिज", "क्‍षितिज"}, // contains a zero-width joiner
        {"محمد", "محمد"},
        {"Ra\u202evi\u200b", "Ravi"},
        {"👩‍🚀 Mei", "👩‍🚀 Mei"},
        {"மீனாட்சி சுந்தரம் பிள்ளை ராமநாதன்", "மீனாட்சி சுந்தரம் பிள்ளை"},
    };
    for (auto [typed, kept] : cases) {
        auto& editor = edit();
        editor.nameField.type(typed);
        ASSERT_TRUE(editor.save.press());
        wait(1);
        EXPECT_EQ(notes.last, "Updated_Successfully");
        EXPECT_EQ(heldUser()["n"], kept);
        EXPECT_EQ(screen<ProfileUi>()->card.Name.text(), kept);
        EXPECT_FALSE(screen<ProfileEditor>());
    }
    auto& editor = edit();
    editor.nameField.type(" \u200b\u2028 ");
    editor.save.press();
    EXPECT_EQ(notes.last, "Name_can't_be_Empty");
    ASSERT_TRUE(editor.closeBtn.press());
    wait(0.5);
    EXPECT_EQ(screen<ProfileUi>()->card.Name.text(), std::end(cases)[-1].kept)
        << "unsaved changes are discarded";
}

TEST_F(ProfileTest, CollectedAvatarStaysUntilAnotherIsSaved) {
    Game::In in(game);
    Prefs::ActiveAssetStore = true;
    server->change([&](Change& change) { OwnedAssets::grant(change, game.uid(), 49); });
    equippedAssets()["a3"] = 49;
    StorePlayerStats();
    statsSync().UpdateAssetsData();
    wait(1);
    auto before = heldUser()["a"];
    edit().save.press();
    wait(1);
    EXPECT_EQ(heldUser()["a"], before);
    EXPECT_TRUE(equippedAssets().contains("a3"));

    // The old avatar stays in use until the new avatar is saved.
    edit().avatarHandlers[7].pickBtn.press();
    auto away = std::move(server);
    screen<ProfileEditor>()->save.press();
    wait(12);
    EXPECT_TRUE(equippedAssets().contains("a3"));
    EXPECT_TRUE(screen<ProfileEditor>());
    server = std::move(away);
    wait(20);
    EXPECT_EQ(heldUser()["a"], "7");
    EXPECT_FALSE(serverValue("default/Y/" + game.uid())["a"].contains("a3"));
}

TEST_F(ProfileTest, CountryIsChosenFromTheList) {
    Game::In in(game);
    auto& editor = edit();
    editor.dropdown.press();
    wait(0.5);
    ASSERT_TRUE(screen<CountryPicker>()->choice.type("BR"));
    wait(0.5);
    EXPECT_EQ(editor.dropDownText.text(), "Brazil");
    editor.save.press();
    wait(1);
    EXPECT_EQ(heldUser()["c"], "BR");
}

TEST_F(ProfileTest, SignInSetsNameAndPictureButKeepsTheCountry) {
    Game::In in(game);
    auto uid = game.uid();
    auto& editor = edit();
    editor.dropdown.press();
    wait(0.5);
    screen<CountryPicker>()->choice.type("BR");
    wait(0.5);
    press(editor.save);
    server->change([&](Change& change) { OwnedAssets::grant(change, uid, 49); });
    equippedAssets()["a3"] = 49;
    statsSync().UpdateAssetsData();
    press(edit().avatarHandlers[0].pickBtn);
    pick(Ravi, 0);
    bool isTold = false;
    for (int frames = 0; frames < 400; ++frames) {
        frame();
        isTold |= findScreen<Toast>() && openScreen<Toast>().text.term() == "Avatar_is_in_collection";
    }
    EXPECT_EQ(app().scenes().active(), "MainMenu_NewUI");
    EXPECT_EQ(game.uid(), uid);
    EXPECT_EQ(heldUser()["n"], "Ravi");
    EXPECT_EQ(heldUser()["a"], "0");
    EXPECT_EQ(heldUser()["c"], "BR");
    EXPECT_FALSE(serverValue("default/Y/" + uid)["a"].contains("a3"))
        << "the avatar would hide the profile picture";
    EXPECT_TRUE(isTold);
}

TEST_F(ProfileTest, InvalidLinesOfTheCountryTableAreSkipped) {
    Game::In in(game);
    Prefs::CountryData = "India#IN\n<html>\n\n#XX\nIndia again#IN\nGermany#DE";
    std::vector<std::string> names;
    for (auto& country : countries()) names.push_back(country.name + "=" + country.code);
    EXPECT_THAT(names, ElementsAre("India=IN", "Germany=DE"));
}

TEST(CountryFiles, EachLanguageNamesAllCountries) {
    auto codes = [](const std::string& path) {
        std::ifstream file(path);
        std::set<std::string> all;
        for (std::string line; std::getline(file, line);) all.insert(line.substr(line.find('#')));
        return all;
    };
    auto english = codes("assets/countries.txt");
    EXPECT_GT(english.size(), 200u);
    App game{{.assets = "assets"}};
    App::Enter in(game);
    for (auto* language : game.singleton<Texts>().languages())
        if (language->code != "en") {
            EXPECT_EQ(codes("assets/countries/" + language->code + ".txt"), english) << language->code;
        }
}
