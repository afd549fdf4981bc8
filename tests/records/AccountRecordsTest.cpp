#include "records/AuthUser.h"
#include "records/UserStats_Node.h"

#include <gtest/gtest.h>

namespace {

UserStats_Node readStats(const std::string& text) {
    const auto reading = readRecordText<UserStats_Node>(text);
    EXPECT_TRUE(reading) << reading.problem;
    return reading.value_or(UserStats_Node{});
}

// A new installation has this text until it has loaded the player's record from the server. Until then, some
// values are -1.
TEST(UserStats, RecordOfANewInstallationIsRead) {
    const UserStats_Node stats =
        readStats(R"({"c":{"a":0,"l":0,"p":0,"s":0,"sc":0},)"
                  R"("m":{"bs":0,"c":0,"u":-1,"l":1,"p":-1,"s":0,"t":0,"w":0,"x":0},)"
                  R"("s":{"p":0,"t":0,"w":0, "s": -1} })");
    EXPECT_EQ(stats.multiplayerStats.totalPlayed, -1);
    EXPECT_EQ(stats.multiplayerStats.totalGems, -1);
    EXPECT_EQ(stats.multiplayerStats.level, 1);
    EXPECT_EQ(stats.soloStats.total_PowerAim, -1);
    EXPECT_FALSE(stats.extras);
}

// The text has a value for each member. No value may get lost or change its key, because the server stores it
// in this form.
TEST(UserStats, AllMembersAreReadAndWritten) {
    const std::string text =
        R"({"m":{"lu":"1","l":7,"x":120,"t":9000000000,"c":8000000000,"p":5,"w":4,"s":1,"bs":3,"u":70,)"
        R"("pa":2,"lt":"gold"},)"
        R"("s":{"t":20,"p":4,"w":3,"s":1},)"
        R"("c":{"c":30,"s":31,"l":3,"sc":7,"a":2,"m":[3,1,3]},)"
        R"("a":{"a0":73,"a3":78},"v":"1","wn":2,)"
        R"("P":{"sf":{"bb":1,"br":2,"fb":10,"fr":11,"fc":4,"bc":5},"b":{"pu":1,"put":1800000000000},)"
        R"("vip":{"until":3}},)"
        R"("Z":{"w":1,"t":2,"c":3,"h":4,"k":5,"o":6,"e":7000000000}})";
    EXPECT_EQ(recordText(readStats(text)), text);
}

// The device itself changes the results of offline play, and the equipped assets.
TEST(UserStats, MergeTakesOnlyValuesThatTheServerWrites) {
    auto statsWith = [](int value) {
        UserStats_Node stats{
            .version = std::to_string(value), .whatsNew = value, .league = {{.tier = value}}};
        stats.multiplayerStats.totalCoins = value;
        stats.soloStats.playedCount = stats.challengeStats.level = stats.UserAssets["a0"] = value;
        return stats;
    };
    auto stats = statsWith(1), expected = statsWith(2);
    stats.merge(statsWith(2));
    expected.soloStats.playedCount = expected.challengeStats.level = expected.UserAssets["a0"] = 1;
    EXPECT_EQ(recordText(stats), recordText(expected));

    stats.merge({.version = "3"});
    EXPECT_EQ(stats.multiplayerStats.totalCoins, 2) << "the balances stay if the server sends none";
}

// The texts are avatar "a", country "c", name "n", provider "p", id at the social network "f", and all linked
// providers "ap". Unknown members, such as "nl", get lost.
TEST(AuthUser, MissingTextsAreWrittenAsNull) {
    const auto user = readRecordText<AuthUser>(R"({"n":"Zoë","p":"0","f":"","nl":3})");
    ASSERT_TRUE(user);
    EXPECT_EQ(recordText(*user), R"({"a":null,"c":null,"n":"Zoë","p":"0","f":"","ap":null})");
}

// These codes are stored: "0" for a guest, "1" for the social network, and "2" for Apple.
TEST(AuthUser, PlayerSignsInWithEachLinkedProvider) {
    const AuthUser guest{.provider = "0"}, linked{.provider = "2", .allProvider = "2,1"};
    EXPECT_TRUE(guest.signsInWith(AuthUser::Guest));
    EXPECT_FALSE(guest.signsInWith(AuthUser::Apple));
    EXPECT_TRUE(linked.signsInWith(AuthUser::SocialNetwork));
    EXPECT_TRUE(linked.signsInWith(AuthUser::Apple));
}

// Players can change their name and avatar in the game. A new sign-in must not replace them with those that
// the provider knows.
TEST(AuthUser, NameAndAvatarStayWhileTheProviderIsTheSame) {
    constexpr auto Social = AuthUser::SocialNetwork, Apple = AuthUser::Apple;
    AuthUser user{.avatarId = "5", .countryId = "FR", .name = "Zoë", .provider = Social, .fbId = "77"};
    auto profile = [&] { return std::vector{user.avatarId, user.countryId, user.name, user.fbId}; };

    user.signInAgain(
        {.avatarId = "0", .countryId = "DE", .name = "Zo", .provider = Social, .allProvider = "1,2"});
    EXPECT_EQ(profile(), (std::vector<std::string>{"5", "FR", "Zoë", "77"}));
    EXPECT_EQ(user.allProvider, "1,2") << "the player has linked another provider";

    user.signInAgain(
        {.avatarId = "9", .countryId = "DE", .name = "Zo", .provider = Apple, .allProvider = "2"});
    EXPECT_EQ(profile(), (std::vector<std::string>{"9", "DE", "Zo", ""}));
    EXPECT_EQ(user.provider, Apple);
    EXPECT_EQ(user.allProvider, "2");
}

} // namespace
