#include "social/profile/ProfileUi.h"

#include "RecordedToasts.h"
#include "backend/login/SignInWorld.h"
#include "platform/Scenes.h"
#include "platform/Texts.h"
#include "server/account/OwnedAssets.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/PlayerStats.h"
#include "shell/toasts/ToastManager.h"
#include "social/profile/Countries.h"
#include "social/profile/CountryPicker.h"
#include "social/profile/ProfileEditor.h"

#include <fstream>
#include <set>

using testing::ElementsAre;

namespace {

/// Fixture with a guest who edits the own profile.
struct ProfileTest : SignInWorld {
    /// A collectable avatar. While it is equipped, it replaces the avatar that is chosen in the editor.
    static constexpr int AvatarItem = 49;
    static constexpr auto EquippedAvatar = "a3"; ///< its key among the equipped items

    Game& game = guest();

    ProfileEditor& openEditor() {
        if (app().scenes().active() != "EditProfile") app().scenes().load("EditProfile");
        wait(0.5);
        press(openScreen<ProfileUi>().editBtn1, 0.5);
        return openScreen<ProfileEditor>();
    }
    void chooseCountry(ProfileEditor& editor, const char* code) {
        press(editor.dropdown, 0.5);
        ASSERT_TRUE(openScreen<CountryPicker>().choice.type(code));
        wait(0.5);
    }
    void equipAvatarItem() {
        server->change([&](Change& change) { OwnedAssets::grant(change, game.uid(), AvatarItem); });
        equippedAssets()[EquippedAvatar] = AvatarItem;
        statsSync().UpdateAssetsData();
    }
    bool isAvatarItemEquippedOnServer() {
        return serverValue("default/Y/" + game.uid())["a"].contains(EquippedAvatar);
    }
    AuthUser profileOnServer() { return SignInWorld::profileOnServer(game.uid()); }
};

} // namespace

TEST_F(ProfileTest, NameMayUseAnyScriptButNoInvisibleCharacters) {
    Game::In in(game);
    auto& toasts = app().make<RecordedToasts>();
    struct {
        const char *typed, *saved;
    } cases[] = {
        {"  Asha  ", "Asha"},
        {"क्‍षितिज", "क्‍षितिज"}, // contains a zero-width joiner
        {"محمد", "محمد"},
        {"Ra\u202evi\u200b", "Ravi"}, // a change of the writing direction, and a zero-width space
        {"👩‍🚀 Mei", "👩‍🚀 Mei"},
        {"மீனாட்சி சுந்தரம் பிள்ளை ராமநாதன்", "மீனாட்சி சுந்தரம் பிள்ளை"}, // more than 24 characters
    };
    for (auto [typed, saved] : cases) {
        auto& editor = openEditor();
        editor.nameField.type(typed);
        press(editor.save, 1);
        EXPECT_EQ(toasts.last(), "Updated_Successfully");
        EXPECT_EQ(profileOnServer().name, saved);
        EXPECT_EQ(openScreen<ProfileUi>().card.Name.text(), saved);
        EXPECT_FALSE(findScreen<ProfileEditor>());
    }

    const char* onlyInvisibleCharacters = " \u200b\u2028 ";
    auto& editor = openEditor();
    editor.nameField.type(onlyInvisibleCharacters);
    editor.save.press();
    EXPECT_EQ(toasts.last(), "Name_can't_be_Empty");
    press(editor.closeBtn, 0.5);
    EXPECT_EQ(openScreen<ProfileUi>().card.Name.text(), std::end(cases)[-1].saved)
        << "unsaved changes are discarded";
}

// An avatar from the player's collection stays equipped until they choose another one in the profile's
// editor.
TEST_F(ProfileTest, CollectedAvatarStaysUntilAnotherIsSaved) {
    Game::In in(game);
    Prefs::ActiveAssetStore = true;
    equipAvatarItem();
    StorePlayerStats();
    wait(1);
    auto avatarBefore = profileOnServer().avatarId;
    press(openEditor().save, 1); // without a change
    EXPECT_EQ(profileOnServer().avatarId, avatarBefore);
    EXPECT_TRUE(equippedAssets().contains(EquippedAvatar));

    // The player chooses another avatar, but the server can't be reached. A save that has failed has no
    // effect later.
    auto& editor = openEditor();
    editor.avatarHandlers[7].pickBtn.press();
    auto stoppedServer = std::move(server);
    press(editor.save, 14);
    EXPECT_EQ(toastKey(), "Unable_to_update_pls_try_again_later");
    server = std::move(stoppedServer);
    wait(20);
    EXPECT_EQ(profileOnServer().avatarId, avatarBefore);
    EXPECT_TRUE(isAvatarItemEquippedOnServer());
    press(editor.save, 1);
    EXPECT_EQ(profileOnServer().avatarId, "7");
    EXPECT_FALSE(isAvatarItemEquippedOnServer());

    // A late save counts, but doesn't take off what the player has put on since.
    openEditor().avatarHandlers[8].pickBtn.press();
    game.network.latency = 4;
    press(openScreen<ProfileEditor>().save, 14);
    EXPECT_EQ(toastKey(), "Done_when_online");
    equipAvatarItem();
    wait(4.5);
    EXPECT_EQ(toastKey(), "Updated_Successfully");
    EXPECT_EQ(profileOnServer().avatarId, "8");
    EXPECT_TRUE(isAvatarItemEquippedOnServer());
}

TEST_F(ProfileTest, CountryIsChosenFromTheList) {
    Game::In in(game);
    auto& editor = openEditor();
    chooseCountry(editor, "BR");
    EXPECT_EQ(editor.dropDownText.text(), "Brazil");
    press(editor.save, 1);
    EXPECT_EQ(profileOnServer().countryId, "BR");
}

TEST_F(ProfileTest, SignInSetsNameAndPictureButKeepsTheCountry) {
    constexpr auto ProfilePicture = "0"; // id of the avatar that shows the player's picture from the network
    Game::In in(game);
    auto uid = game.uid();
    auto& editor = openEditor();
    chooseCountry(editor, "BR");
    press(editor.save);
    equipAvatarItem();

    // The first avatar in the editor is the profile picture of the social network. A guest who picks it has
    // to sign in.
    press(openEditor().avatarHandlers[0].pickBtn);
    pickAccount(Ravi, 0);
    bool isToastShown = false; // "Your own picture is shown now. Your portrait is in the collection."
    for (int frames = 0; frames < 400; ++frames) {
        frame();
        isToastShown |= findScreen<Toast>() && openScreen<Toast>().text.term() == "Avatar_is_in_collection";
    }
    EXPECT_EQ(app().scenes().active(), "MainMenu_NewUI");
    EXPECT_EQ(game.uid(), uid);
    EXPECT_EQ(profileOnServer().name, "Ravi");
    EXPECT_EQ(profileOnServer().avatarId, ProfilePicture);
    EXPECT_EQ(profileOnServer().countryId, "BR");
    EXPECT_FALSE(isAvatarItemEquippedOnServer()) << "the item would hide the profile picture";
    EXPECT_TRUE(isToastShown);
}

// The server can replace the table. Each line has a country's name and its code, and each code is valid once.
TEST_F(ProfileTest, InvalidLinesOfTheCountryTableAreSkipped) {
    Game::In in(game);
    Prefs::CountryData = "India#IN\n<html>\n\n#XX\nIndia again#IN\nGermany#DE";
    std::vector<std::string> valid;
    for (auto& country : countries()) valid.push_back(country.name + "#" + country.code);
    EXPECT_THAT(valid, ElementsAre("India#IN", "Germany#DE"));
}

TEST(CountryFiles, EachLanguageNamesAllCountries) {
    // Each line of a file is a country's name and its code, such as "India#IN".
    auto countryCodes = [](const std::string& path) {
        std::ifstream file(path);
        std::set<std::string> all;
        for (std::string line; std::getline(file, line);) all.insert(line.substr(line.find('#')));
        return all;
    };
    auto allCodes = countryCodes("assets/countries.txt");
    EXPECT_GT(allCodes.size(), 200u);
    App game{{.assets = "assets"}};
    App::Enter in(game);
    for (auto* language : game.singleton<Texts>().languages())
        if (language->code != "en") {
            EXPECT_EQ(countryCodes("assets/countries/" + language->code + ".txt"), allCodes)
                << language->code;
        }
}
