#include "records/AuthUser.h"
#include "records/UserStats_Node.h"

#include <gtest/gtest.h>

namespace {

UserStats_Node stats(const std::string& text) {
    const auto reading = readRecordText<UserStats_Node>(text);
    EXPECT_TRUE(reading) << reading.problem;
    return reading.value_or(UserStats_Node{});
}

TEST(UserStats, ReadsTheRecordOfAFreshInstall) {
    const UserStats_Node fresh = stats(R"({"c":{"a":0,"l":0,"p":0,"s":0,"sc":0},)"
                                       R"("m":{"bs":0,"c":0,"u":-1,"l":1,"p":-1,"s":0,"t":0,"w":0,"x":0},)"
                                       R"("s":{"p":0,"t":0,"w":0, "s": -1} })");
    EXPECT_EQ(fresh.multiplayerStats.totalPlayed, -1);
    EXPECT_EQ(fresh.multiplayerStats.totalGems, -1);
    EXPECT_EQ(fresh.multiplayerStats.level, 1);
    EXPECT_EQ(fresh.soloStats.total_PowerAim, -1);
    EXPECT_FALSE(fresh.extras);
}

TEST(UserStats, KeepsEveryMemberThroughText) {
    const std::string text =
        R"({"m":{"lu":"1","l":7,"x":120,"t":9000000000,"c":8000000000,"p":5,"w":4,"s":1,"bs":3,"u":70,"pa":2,)"
        R"("lt":"gold"},"s":{"t":20,"p":4,"w":3,"s":1},"c":{"c":30,"s":31,"l":3,"sc":7,"a":2,"m":[3,1,3]},)"
        R"("a":{"a0":73,"a3":78},"v":"1","wn":2,"P":{"sf":{"bb":1,"br":2,"fb":10,"fr":11,"fc":4,"bc":5},)"
        R"("b":{"pu":1,"put":1800000000000},"vip":{"until":3}},)"
        R"("Z":{"w":1,"t":2,"c":3,"h":4,"k":5,"o":6,"e":7000000000}})";
    EXPECT_EQ(recordText(stats(text)), text);
}

TEST(UserStats, MergeTakesOnlyValuesThatTheServerWrites) {
    struct Case {
        const char *cached, *loaded, *merged;
    };
    const Case cases[] = {
        {R"({"c":{"l":5},"s":{"p":10},"a":{"a0":1}})", R"({"c":{"l":6},"s":{"p":11},"a":{"a0":2}})",
         R"({"c":{"l":5},"s":{"p":10},"a":{"a0":1}})"},
        {R"({"m":{"c":500}})", R"({"m":{"c":20,"p":2}})", R"({"m":{"c":20,"p":2}})"},
        {R"({"m":{"p":-1}})", R"({"v":"1"})", R"({"m":{"p":-1},"v":"1"})"},
        // "wn" is the latest what's-new popup that the player has seen on any device.
        {R"({"wn":3,"Z":{"t":2}})", R"({"v":"1","wn":9,"Z":{"t":5}})", R"({"v":"1","wn":9,"Z":{"t":5}})"},
    };
    for (const auto& [cached, loaded, merged] : cases) {
        UserStats_Node node = stats(cached);
        node.merge(stats(loaded));
        EXPECT_EQ(recordText(node), recordText(stats(merged))) << cached << " + " << loaded;
    }
}

TEST(AuthUser, WritesMissingTextsAsNull) {
    const auto user = readRecordText<AuthUser>(R"({"n":"Zoë","p":"0","f":"","nl":3})");
    ASSERT_TRUE(user);
    EXPECT_EQ(recordText(*user), R"({"a":null,"c":null,"n":"Zoë","p":"0","f":"","ap":null})");
}

TEST(AuthUser, KnowsItsProviders) {
    const AuthUser both{.provider = AuthUser::Apple, .allProvider = "2,1"};
    EXPECT_TRUE(both.signsInWith(AuthUser::SocialNetwork));
    EXPECT_TRUE(both.signsInWith(AuthUser::Apple));
    EXPECT_FALSE(AuthUser{.provider = AuthUser::Guest}.signsInWith(AuthUser::Apple));
}

TEST(AuthUser, KeepsItsProfileWhileTheProviderStays) {
    const AuthUser stored{"5", "FR", "Zoë", AuthUser::SocialNetwork, "77", "1"};
    AuthUser user = stored;
    user.signInAgain({"0", "DE", "Zo", AuthUser::SocialNetwork, "77", "1,2"});
    EXPECT_EQ(recordText(user), R"({"a":"5","c":"FR","n":"Zoë","p":"1","f":"77","ap":"1,2"})");

    user.signInAgain({"9", "DE", "Zo", AuthUser::Apple, "", "2"});
    EXPECT_EQ(recordText(user), R"({"a":"9","c":"DE","n":"Zo","p":"2","f":"","ap":"2"})");
}

} // namespace
