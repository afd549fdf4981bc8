#include "backend/hub/MatchRecord.h"
#include "records/AuthUser.h"
#include "records/GameTypes.h"
#include "records/PushMessage.h"
#include "records/Room.h"
#include "server/Players.h"
#include "server/match/Matches.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/MatchesData.h"
#include "server/records/Change.h"

namespace {

/// Scripts that speak as games do, and have accounts of their own to play against.
struct CheatsTest : Players {
    /// For 2,500, 20,000, 100,000 and 500,000 coins.
    static constexpr int India = 5, London = 9, Dear = 12, Dearest = 15;

    void begin(Player& first, Player& second, int bet, bool isPrivate = false, int shots = 0) {
        server->change([&](Change& change) {
            Matches::open(change, {.seats = 2, .bet = bet, .isPrivate = isPrivate},
                          {{.uid = first.uid, .shots = shots}, {.uid = second.uid, .shots = shots}});
        });
        for (auto* one : {&first, &second}) takeSeat(*one);
        for (auto* one : {&first, &second}) EXPECT_TRUE(join(*one));
    }
    /// The loser leaves after so many shots of each.
    Json loseTo(Player& winner, Player& loser, int bet, bool isPrivate = false, int shots = 0) {
        begin(winner, loser, bet, isPrivate, shots);
        EXPECT_TRUE(write(loser, "P/T/" + loser.key, 1));
        EXPECT_EQ(held(at(winner, "s")), 4);
        return held(at(winner, "O/W"));
    }
    void give(const Player& who, int64_t coins) { hold("default/Y/" + who.uid + "/m/c", coins); }
    MultiplayerStats_Node stats(const Player& who) {
        return read<MultiplayerStats_Node>("default/Y/" + who.uid + "/m");
    }
    /// As a game does: with the friend's token.
    Json relay(Player& who, const char* path, const Player& to, Json request) {
        hold("documents/T/" + to.uid + "/t", "token");
        request.update({{"freindUid", to.uid}, {"token", "token"}});
        Game::In in(*who.game);
        Heard<HttpResponse> reply;
        cloud().send({.url = "server:/CarromNotification/" + std::string(path),
                      .method = "POST",
                      .body = request.dump()},
                     reply);
        auto body = answered(reply).body; // a refusal has none
        return body.empty() ? Json::object() : Json::parse(body);
    }
    bool edit(Player& who, const char* room, const std::function<void(Room&)>& what) {
        Game::In in(*who.game);
        Heard<bool> written;
        (cloud().database("lobby") / "R" / room)
            .transaction(
                &cloud(),
                [&](Json& value) {
                    auto edited = readRecord<Room>(value).value_or(Room());
                    what(edited);
                    value = recordJson(edited);
                    return true;
                },
                [&](bool done, auto&) { written.all->push_back(done); });
        return answered(written);
    }
    bool makeRoom(Player& who, const char* room, int bet = Small) {
        return edit(who, room, [&](Room& own) {
            own = {.c = who.uid, .b = bet};
            own.p[0] = who.uid;
        });
    }
    bool enterRoom(Player& who, const char* room) {
        return edit(who, room, [&](Room& other) { other.p[1] = who.uid; });
    }
};

TEST_F(CheatsTest, NobodyCollectsTheCoinsOfOthersWithoutPlaying) {
    auto collector = player();
    auto collect = [&](int bet, int matches) {
        auto before = coins(collector);
        for (int i = 0; i < matches; ++i) {
            auto guest = player();
            give(guest, 500'000);
            loseTo(collector, guest, bet, i % 2);
        }
        return coins(collector) - before;
    };
    EXPECT_EQ(collect(London, 20), 3 * 16'000);
    auto guest = player();
    EXPECT_EQ(loseTo(collector, guest, London)["c1"], 20'000) << "his own fee";
    EXPECT_EQ(coins(guest), 25'000) << "he has his back too";
    loseTo(collector, guest, London, false, 3);
    EXPECT_EQ(coins(guest), 25'000) << "a few shots are soon made";

    auto regular = player();
    hold("default/Y/" + regular.uid + "/m/p", 5);
    give(regular, 45'000);
    for (int times : {1, 2}) {
        loseTo(collector, regular, London, false, 3);
        EXPECT_EQ(coins(regular), 25'000) << times << ": he can give up once a day";
    }

    utc += 86'400'000;
    give(collector, 500'000);
    EXPECT_EQ(collect(Dearest, 3), 400'000) << "one match a day counts whatever its bet is";
}

TEST_F(CheatsTest, WithFriendsAGuestPlaysForWhatHeBeganWithOrHasWon) {
    auto guest = player();
    give(guest, 10'000'000);
    EXPECT_TRUE(makeRoom(guest, "10000000", London));
    EXPECT_FALSE(makeRoom(guest, "20000000", Dear));
    hold("default/Y/" + guest.uid + "/m/t", 100'000);
    EXPECT_TRUE(makeRoom(guest, "20000000", Dear));
    EXPECT_FALSE(makeRoom(guest, "30000000", Dearest));
    hold("system/accounts/" + guest.uid + "/providers", {{{"provider", AuthUser::Apple}, {"id", "7"}}});
    EXPECT_TRUE(makeRoom(guest, "30000000", Dearest)) << "nobody has many such accounts";
}

TEST_F(CheatsTest, OnlyWhatIsOfferedIsPlayedFor) {
    auto rich = player();
    give(rich, 10'000'000);
    for (int bet : {1, 11, 17}) EXPECT_TRUE(search(rich, 2, bet).is_string()) << bet;
    EXPECT_EQ(search(rich, 2, London)["s"], true);
    EXPECT_EQ(search(rich, 4, 11)["s"], true) << "a pair of friends may play for that";
}

TEST_F(CheatsTest, AMatchThatNobodyPlaysCountsForNothingButItsCoins) {
    auto winner = player(), loser = player();
    hold("default/Y/" + loser.uid + "/m/s", 7);
    auto before = stats(winner);
    EXPECT_FALSE(loseTo(winner, loser, India).contains("chest"));
    before.totalCoins += 2000;
    ++before.totalPlayed;
    EXPECT_EQ(stats(winner), before);
    EXPECT_EQ(stats(loser).streak, 0) << "he can't keep it by leaving";
    EXPECT_EQ(stats(loser).xp, 0);
    for (auto* level : {"2", "3"}) data->configured->XpMap[level] = *data->matches->xp.find("win") / 2;
    EXPECT_TRUE(loseTo(winner, loser, India, false, 3).contains("chest"));
    EXPECT_EQ(stats(winner).totalWon, 1);
    EXPECT_EQ(stats(winner).level, 3) << "it is just what the two levels take";
}

TEST_F(CheatsTest, OnlyWhatIsPaidForIsGivenInAMatch) {
    auto i = player(), j = player();
    begin(i, j, Small);
    auto gift = [&](const char* what) { return write(i, "Gi/p1", what); };
    EXPECT_FALSE(gift("p2#0#c3"));
    call(i, "giftCoinsDeduction", {{"giftId", "c3"}, {"no", 2}});
    EXPECT_FALSE(gift("p2#0#c1"));
    EXPECT_TRUE(gift("p2#0#c3") && gift("p2#0#c3~"));
    EXPECT_FALSE(gift("p2#0#c3"));

    EXPECT_TRUE(write(i, "C/i", "30-1-i")) << "words are free";
    EXPECT_FALSE(write(i, "C/i", "31-2-i"));
    call(i, "Emoji_sendFun", {{"i", "c1"}, {"go", 0}, {"gameId", "1/" + i.match}});
    EXPECT_TRUE(write(i, "C/i", "31-2-i"));
    EXPECT_FALSE(write(i, "C/i", "31-3-i"));
}

TEST_F(CheatsTest, NobodyTalksAnotherIntoSilence) {
    auto i = player(), j = player();
    begin(i, j, Small);
    auto say = [&](Player& who, int number, const std::string& text) {
        return write(who, "PC/" + std::to_string(number) + who.key, {{"s", who.key}, {"m", text}});
    };
    int said = 0;
    while (said < 300 && say(i, said, "x")) ++said;
    EXPECT_EQ(said, 100);
    EXPECT_TRUE(say(j, 1, " let \u202Eme  speak "));
    EXPECT_EQ(held(at(j, "PC/1j/m")), "let me speak");
    EXPECT_FALSE(say(j, 2, "\u3164 \u200B"));
}

TEST_F(CheatsTest, ManyGuestsDontPushAFriendsMessageOut) {
    auto receiver = player(), buddy = player();
    receiver.game->app.reset(); // it would take them out
    hold("default/Y/" + buddy.uid + "/m/x", 10);
    EXPECT_NE(relay(buddy, "FriendRequest", receiver, Json::object())["code"], 200) << "nobody has accepted";
    hold("buddy/B/" + receiver.uid + "/" + buddy.uid, 1);
    EXPECT_EQ(relay(buddy, "FriendRequest", receiver, Json::object())["code"], 200);
    for (int guests = 0; guests < 25; ++guests) {
        auto guest = player();
        EXPECT_EQ(relay(guest, "Online", receiver, Json::object())["code"], 200);
        games.pop_back();
    }
    auto inbox = read<TextMap<PushMessage>>("push/I/" + receiver.uid);
    EXPECT_EQ(inbox.size(), 20u);
    EXPECT_EQ(std::ranges::count_if(inbox, [&](auto& one) { return one.second.sId == buddy.uid; }), 1);
}

TEST_F(CheatsTest, ACalledFriendFindsHisPlace) {
    auto host = player(), buddy = player(), stranger = player();
    Json challenge = {{"callName", "1"}, {"roomId", "12345678"}, {"matchFee", std::to_string(Small)}};
    auto call = [&] {
        EXPECT_TRUE(makeRoom(host, "12345678"));
        EXPECT_EQ(relay(host, "Invite", buddy, challenge)["code"], 200);
        EXPECT_FALSE(enterRoom(stranger, "12345678"));
    };
    call();
    EXPECT_TRUE(enterRoom(buddy, "12345678"));
    for (int presence : {1, 2}) { // home, and back
        Game::In in(*host.game);
        ownPresence().Current_Presence(presence);
        wait(0.2);
    }

    call();
    EXPECT_EQ(relay(buddy, "ChallengeRejected", host, challenge)["code"], 200);
    EXPECT_TRUE(enterRoom(stranger, "12345678"));
    EXPECT_TRUE(edit(stranger, "12345678", [](Room& room) { room.p[1].clear(); }));
    EXPECT_EQ(relay(host, "Invite", buddy, challenge)["code"], 200);
    EXPECT_FALSE(enterRoom(stranger, "12345678"));
    wait(61);
    EXPECT_TRUE(enterRoom(stranger, "12345678")) << "nobody waits for ever";
}

TEST_F(CheatsTest, WhoForgetsHisMatchAndLooksForAnotherHasLeftIt) {
    auto one = player(), other = player();
    begin(one, other, Small);
    {
        Game::In in(*one.game);
        deletePsNode();
        wait(0.5);
    }
    EXPECT_EQ(held(at(other, "s")), 2);
    EXPECT_EQ(search(one)["s"], true);
    EXPECT_EQ(held(at(other, "O/W/w1")), other.key);
}

} // namespace
