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

TEST(UserStats, MergeTakesOnlyValuesThatTheServerWrites) {
    auto merged = [](UserStats_Node onDevice, const UserStats_Node& fromServer) {
        onDevice.merge(fromServer);
        return recordText(onDevice);
    };
    auto offlineStats = [](int matches, int level, int striker) {
        return UserStats_Node{.soloStats = {.playedCount = matches},
                              .challengeStats = {.level = level},
                              .UserAssets = {{"a0", striker}}};
    };
    EXPECT_EQ(merged(offlineStats(10, 5, 1), offlineStats(11, 6, 2)), recordText(offlineStats(10, 5, 1)))
        << "the device itself changes offline results and equipped assets";

    const UserStats_Node oldBalances{.multiplayerStats = {.totalCoins = 500}},
        newBalances{.multiplayerStats = {.totalCoins = 20, .totalPlayed = 2}};
    EXPECT_EQ(merged(oldBalances, newBalances), recordText(newBalances))
        << "the server changes coins and online results";

    const UserStats_Node withoutBalances{.version = "1"};
    EXPECT_EQ(merged({.multiplayerStats = {.totalPlayed = -1}}, withoutBalances),
              recordText(UserStats_Node{.multiplayerStats = {.totalPlayed = -1}, .version = "1"}))
        << "the device keeps its balances if the server sends none";

    const UserStats_Node changedOnAnotherDevice{.version = "1", .whatsNew = 9, .league = {{.tier = 5}}};
    EXPECT_EQ(merged({.whatsNew = 3, .league = {{.tier = 2}}}, changedOnAnotherDevice),
              recordText(changedOnAnotherDevice))
        << "the league, and the news that the player has seen on any device";
}

// The texts are avatar "a", country "c", name "n", provider "p", and all linked providers "ap". Unknown
// members, such as "nl", get lost.
TEST(AuthUser, MissingTextsAreWrittenAsNull) {
    const auto user = readRecordText<AuthUser>(R"({"n":"Zoë","p":"0","f":"","nl":3})");
    ASSERT_TRUE(user);
    EXPECT_EQ(recordText(*user), R"({"a":null,"c":null,"n":"Zoë","p":"0","f":"","ap":null})");
}

TEST(AuthUser, PlayerSignsInWithEachLinkedProvider) {
    const AuthUser both{.provider = AuthUser::Apple, .allProvider = "2,1"}; // codes of both
    EXPECT_TRUE(both.signsInWith(AuthUser::SocialNetwork));
    EXPECT_TRUE(both.signsInWith(AuthUser::Apple));
    EXPECT_FALSE(AuthUser{.provider = AuthUser::Guest}.signsInWith(AuthUser::Apple));
}

// Players can change their name and avatar in the game. A new sign-in must not replace them with those that
// the provider knows.
TEST(AuthUser, NameAndAvatarStayWhileTheProviderIsTheSame) {
    const AuthUser stored{.avatarId = "5",
                          .countryId = "FR",
                          .name = "Zoë",
                          .provider = AuthUser::SocialNetwork,
                          .fbId = "77",
                          .allProvider = "1"};
    AuthUser sameProvider = stored;
    sameProvider.avatarId = "0";
    sameProvider.countryId = "DE";
    sameProvider.name = "Zo";
    sameProvider.allProvider = "1,2";
    AuthUser user = stored;
    user.signInAgain(sameProvider);
    AuthUser expected = stored;
    expected.allProvider = "1,2";
    EXPECT_EQ(recordText(user), recordText(expected));

    const AuthUser otherProvider{
        .avatarId = "9", .countryId = "DE", .name = "Zo", .provider = AuthUser::Apple, .allProvider = "2"};
    user.signInAgain(otherProvider);
    EXPECT_EQ(recordText(user), recordText(otherProvider));
}

} // namespace
