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

/// Fixture for players with a login at the server's own social network. `data->social` has its accounts:
/// Asha's is the first, and Ravi's the second.
struct SocialTest : SignInWorld {
    const SocialAccount &ashasAccount = data->social[0], &ravisAccount = data->social[1];
};

std::string contentOf(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

TEST_F(SocialTest, TokenIsStoredOnlyAsASecretAndEndsAtLogout) {
    auto& game = signedInPlayer(Asha, StoresData);
    Game::In in(game);
    auto token = facebook().accessToken();
    ASSERT_EQ(token.size(), 64u);
    auto hasToken = testing::HasSubstr(token);
    for (auto& [key, row] : database->rows) EXPECT_THAT(key + row.text, Not(hasToken));
    EXPECT_THAT(game.log, Each(Not(hasToken)));
    EXPECT_THAT(serverLog, Each(Not(hasToken)));
    for (auto& file : std::filesystem::directory_iterator(game.folder)) {
        if (!file.is_regular_file()) continue;
        bool isFileOfSecrets = file.path().filename().string().find("secret") != std::string::npos;
        EXPECT_EQ(contentOf(file).find(token) != std::string::npos, isFileOfSecrets) << file;
    }

    facebook().logout();
    Replies<SignInResult> signIn;
    cloud().auth.signIn({AuthUser::SocialNetwork, token}, signIn);
    wait(1);
    EXPECT_EQ(signIn.last().error, Protocol::InvalidCredential);
}

TEST_F(SocialTest, NetworkRejectsInvalidRequests) {
    constexpr int Ok = 200, BadRequest = 400, Unauthorized = 401, NotFound = 404;
    Game::In in(device());
    auto statusOf = [&](const HttpRequest& request) {
        Replies<HttpResponse> response;
        cloud().send(request, response);
        wait(0.5);
        return response.last().status;
    };
    auto get = [&](const std::string& path) { return statusOf({.url = "server:/graph/" + path}); };
    auto logInWith = [&](const char* id, const std::string& token) {
        auto body = Json{{"id", id}, {"token", token}}.dump();
        return statusOf({.url = "server:/graph/login", .method = "POST", .body = body});
    };
    auto token = newSecret();
    EXPECT_EQ(get("me/friends?access_token=" + token), Unauthorized) << "before the login";
    EXPECT_EQ(logInWith(Asha, ""), BadRequest) << "an empty token";
    EXPECT_EQ(logInWith("7999999", token), NotFound) << "there is no such account";
    EXPECT_EQ(logInWith(Asha, token), Ok);
    EXPECT_EQ(get("me/friends?access_token=" + token), Ok);
    EXPECT_EQ(get("me"), Unauthorized) << "without a token";
    EXPECT_EQ(get(std::string(Ravi) + "/friends?access_token=" + token), NotFound)
        << "the friends of others are private";
    EXPECT_EQ(get("../social.json/picture"), NotFound)
        << "only accounts have pictures, not the server's files";

    // A server without test accounts has no social network.
    data->social.clear();
    EXPECT_EQ(get("accounts"), NotFound);
    EXPECT_EQ(logInWith(Asha, token), NotFound);
}

// A name plate has room for ten characters. Longer names are cut to nine.
TEST_F(SocialTest, AFirstNameIsCutOnlyAboveTenCharacters) {
    Game::In in(guest());
    logInToNetworkOnly(Asha);
    for (auto [name, shownName] :
         {std::pair{"Änneliesel Roth", "Änneliesel"}, {"Änneliesele Roth", "Änneliese"}}) {
        data->social[0].name = name;
        facebook().FetchFBProfile({});
        wait(0.5);
        EXPECT_EQ(facebook().FbName, shownName);
    }
}

TEST_F(SocialTest, OnlyThePlayersOwnPictureIsStoredForAnOfflineStart) {
    auto isFile = testing::StartsWith("file://");
    auto& game = signedInPlayer(Asha, StoresData);
    {
        Game::In in(game);
        AvatarsList::getImage(Ravi); // starts to load the picture
        wait(1);
        EXPECT_THAT(AvatarsList::getImage(Ravi), isFile);
    }
    restart(game);
    game.connector().isOffline = true;
    Game::In in(game);
    auto ownPicture = AvatarsList::getImage(PlayerIdentity::getUserAvatar());
    ASSERT_THAT(ownPicture, isFile);
    EXPECT_EQ(contentOf(ownPicture.substr(std::string("file://").size())), ashasAccount.picture);
    EXPECT_EQ(AvatarsList::getImage("0"), ownPicture) << "0 stands for the player's own picture";
    wait(0.1);
    int storedPictures = 0;
    for (auto& entry : std::filesystem::recursive_directory_iterator(game.folder + "/pictures"))
        storedPictures += entry.is_regular_file();
    EXPECT_EQ(storedPictures, 1) << "Ravi's picture was deleted";
}

TEST_F(SocialTest, PicturesOfOthersAreLoadedOnce) {
    struct Page : Screen {
        Page() : Screen("Page", Layer::Scene) {}
        Picture first{*this, "first"}, second{*this, "second"}, unknown{*this, "unknown", "avatars/owl.png"};
    };
    auto& game = guest();
    Game::In in(game);
    auto& page = app().make<Page>();
    auto ravisPicture = "data:image/png;base64," + toBase64(ravisAccount.picture);
    facebook().Download_Friend_FB_Pic(std::string("fb_") + Ravi, page.first);
    facebook().Download_Friend_FB_Pic("7000001/picture?", page.unknown); // isn't a valid id
    EXPECT_EQ(AvatarsList::getImage(Lena), AvatarsList::avatars().front()) << "until the picture is loaded";
    wait(1);
    EXPECT_TRUE(page.first.source.get() == ravisPicture);
    EXPECT_TRUE(page.unknown.source.get() == "avatars/owl.png");
    EXPECT_TRUE(AvatarsList::getImage(Lena).starts_with("data:"));

    game.connector().isOffline = true; // so the picture can't be loaded again
    facebook().Download_Friend_FB_Pic(Ravi, page.second);
    EXPECT_TRUE(page.second.source.get() == ravisPicture);
}

TEST_F(SocialTest, FriendsAreListedAfterTheSignIn) {
    Game::In in(guest());
    std::vector<std::string> names;
    facebook().onFriendsListed.connect(&hub(), [&](auto& friends) {
        for (auto& one : friends) names.push_back(one.name);
    });
    logIn(Ravi);
    EXPECT_THAT(names, testing::ElementsAre("Asha Nair", "Lena Vogt")) << "Ravi's friends among the accounts";
    EXPECT_TRUE(facebook().userHasFriendsPermission()) << "Ravi lets the game see his friends";
}

} // namespace
