#include "backend/cloud/Auth.h"
#include "backend/cloud/Cloud.h"
#include "backend/login/SignInWorld.h"
#include "platform/Crypto.h"
#include "server/numbers/SocialAccount.h"
#include "shared/AvatarsList.h"
#include "shared/session/PlayerIdentity.h"
#include "wire/Protocol.h"

#include <fstream>

namespace {

using Social = SignInWorld;

std::string contentOf(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

TEST_F(Social, TokenIsStoredOnlyAsASecretAndEndsAtLogout) {
    auto& game = signedInPlayer(Asha, true);
    Game::In in(game);
    auto token = facebook().accessToken();
    ASSERT_EQ(token.size(), 64u);
    auto hasToken = testing::HasSubstr(token);
    for (auto& [key, row] : shelf->rows) EXPECT_THAT(key + row.text, Not(hasToken));
    EXPECT_THAT(game.log, Each(Not(hasToken)));
    EXPECT_THAT(serverLog, Each(Not(hasToken)));
    for (auto& file : std::filesystem::directory_iterator(game.folder))
        if (file.is_regular_file()) {
            bool isSecrets = file.path().filename().string().find("secret") != std::string::npos;
            EXPECT_EQ(contentOf(file).find(token) != std::string::npos, isSecrets) << file;
        }

    facebook().logout();
    Replies<SignInResult> again;
    cloud().auth.signIn({"1", token}, again);
    wait(1);
    EXPECT_EQ(again.last().error, Protocol::InvalidCredential);
}

TEST_F(Social, NetworkRejectsInvalidRequests) {
    Game::In in(device());
    auto status = [&](const std::string& path, const std::string& body = "") {
        Replies<HttpResponse> heard;
        cloud().send({.url = "server:/graph/" + path, .method = body.empty() ? "GET" : "POST", .body = body},
                     heard);
        wait(0.5);
        return heard.last().status;
    };
    auto login = [](const char* id, const std::string& token) {
        return Json{{"id", id}, {"token", token}}.dump();
    };
    auto token = newSecret();
    EXPECT_EQ(status("me/friends?access_token=" + token), 401);
    EXPECT_EQ(status("login", login(Asha, "")), 400);
    EXPECT_EQ(status("login", login("7999999", token)), 404);
    EXPECT_EQ(status("login", login(Asha, token)), 200);
    EXPECT_EQ(status("me/friends?access_token=" + token), 200);
    EXPECT_EQ(status("me"), 401);
    EXPECT_EQ(status("7000002/friends?access_token=" + token), 404);
    EXPECT_EQ(status("../social.json/picture"), 404);
    data->social.clear();
    EXPECT_EQ(status("accounts"), 404);
    EXPECT_EQ(status("login", login(Asha, token)), 404);
}

TEST_F(Social, AFirstNameIsCutOnlyAboveTenCharacters) {
    Game::In in(guest());
    logInOnly(Asha);
    for (auto [name, kept] :
         {std::pair{"Änneliesel Roth", "Änneliesel"}, {"Änneliesele Roth", "Änneliese"}}) {
        data->social[0].name = name;
        facebook().FetchFBProfile({});
        wait(0.5);
        EXPECT_EQ(facebook().FbName, kept);
    }
}

TEST_F(Social, OnlyThePlayersOwnPictureIsStoredForAnOfflineStart) {
    auto& game = signedInPlayer(Asha, true);
    {
        Game::In in(game);
        AvatarsList::getImage(Ravi);
        wait(1);
        EXPECT_THAT(AvatarsList::getImage(Ravi), testing::StartsWith("file://"));
    }
    restart(game);
    game.connector().isOffline = true;
    Game::In in(game);
    auto address = AvatarsList::getImage(PlayerIdentity::getUserAvatar());
    ASSERT_THAT(address, testing::StartsWith("file://"));
    EXPECT_EQ(contentOf(address.substr(7)), data->social[0].picture);
    EXPECT_EQ(AvatarsList::getImage("0"), address);
    wait(0.1);
    int files = 0;
    for (auto& entry : std::filesystem::recursive_directory_iterator(game.folder + "/pictures"))
        files += entry.is_regular_file();
    EXPECT_EQ(files, 1);
}

TEST_F(Social, PicturesOfOthersAreLoadedOnce) {
    struct Page : Screen {
        Page() : Screen("Page", Layer::Scene) {}
        Picture first{*this, "first"}, second{*this, "second"}, unknown{*this, "unknown", "avatars/owl.png"};
    };
    auto& game = guest();
    Game::In in(game);
    auto& page = app().make<Page>();
    auto ravi = "data:image/png;base64," + toBase64(data->social[1].picture);
    facebook().Download_Friend_FB_Pic("fb_7000002", page.first);
    facebook().Download_Friend_FB_Pic("7000001/picture?", page.unknown);
    EXPECT_EQ(AvatarsList::getImage("7000003"), AvatarsList::avatars().front());
    wait(1);
    EXPECT_TRUE(page.first.source.get() == ravi);
    EXPECT_TRUE(page.unknown.source.get() == "avatars/owl.png");
    EXPECT_TRUE(AvatarsList::getImage("7000003").starts_with("data:"));
    game.connector().isOffline = true;
    facebook().Download_Friend_FB_Pic(Ravi, page.second);
    EXPECT_TRUE(page.second.source.get() == ravi);
}

TEST_F(Social, FriendsAreListedAfterTheSignIn) {
    Game::In in(guest());
    std::vector<std::string> names;
    facebook().onFriendsListed.connect(&hub(), [&](auto& friends) {
        for (auto& one : friends) names.push_back(one.name);
    });
    logIn(Ravi);
    EXPECT_THAT(names, testing::ElementsAre("Asha Nair", "Lena Vogt"));
    EXPECT_TRUE(facebook().userHasFriendsPermission());
}

} // namespace
