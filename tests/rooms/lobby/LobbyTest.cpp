#include "StandIn.h"
#include "ToldToasts.h"
#include "backend/hub/RoomRecords.h"
#include "backend/login/LoginPopup.h"
#include "drive/MatchByHand.h"
#include "match/GameManager.h"
#include "online/hud/MatchExit.h"
#include "online/link/RealTimeMultiplayer.h"
#include "online/search/PreGameUI.h"
#include "online/search/TimeoutPopup.h"
#include "platform/Device.h"
#include "platform/Scenes.h"
#include "records/Room.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/lobby/PrivateRoomConnecter.h"
#include "rooms/lobby/roles.h"
#include "rules/ConstantsMp.h"
#include "server/World.h"
#include "server/match/Search.h"
#include "server/records/Change.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"
#include "shell/popups/PopupUi.h"

using testing::Contains;
using testing::HasSubstr;

namespace {

constexpr int Bet = 6;

/// Fixture with friends in the lobby of a private room. Each of them has a complete app.
struct LobbyTest : World {
    static constexpr const char *Home = SceneManager::maineMenuSceneName2, *Id = "12345678";

    struct Phone : Object, DeviceActions {
        Phone() { provide<DeviceActions>(*this); }
        void openLink(const std::string&) override {}
        void share(const SharedContent& what) override { given = what.text; }
        bool copy(const std::string& text) override { return given = text, true; }
        bool hasApp(const std::string&) const override { return false; }
        void capture(const std::string&, Reply<bool> done) override { done(false); }
        void quit() override {}
        std::string given;
    };

    Game& friendAtHome() {
        auto& game = guest();
        Game::In in(game);
        game.app->make<ToldToasts>();
        game.app->make<Phone>();
        tutorials().SetTutorial(false);
        tutorials().SetTutorial2(false);
        sceneManager().GoToMainMenu();
        wait(0.5);
        return game;
    }
    void make(Game& game, int kind, const char* id = Id) {
        Game::In in(game);
        privateModeManager().CreateBtn_OnClick({.Selected_BetID = Bet, .PrivateRoomType = kind, .RoomId = id},
                                               {});
        wait(1);
    }
    void join(Game& game, int kind, const std::string& id = Id) {
        Game::In in(game);
        privateModeManager().Join(id, nullptr, {}, kind);
    }
    /// Opens a private room with `count` players, and returns their apps. The first player is the room's
    /// creator.
    std::vector<Game*> gather(int kind, int count, const char* id = Id) {
        std::vector<Game*> all;
        for (int i = 0; i < count; ++i) all.push_back(&friendAtHome());
        make(*all[0], kind, id);
        for (int i = 1; i < count; ++i) {
            join(*all[size_t(i)], kind, id);
            wait(3); // until the player has seen the fee
        }
        return all;
    }

    template <class S> static S* findScreen(Game& game) {
        for (auto* screen : game.app->screens())
            if (auto* found = dynamic_cast<S*>(screen); found && !found->isDestroyed()) return found;
        return nullptr;
    }
    static PrivateRoomConnecter* lobby(Game& game) { return findScreen<PrivateRoomConnecter>(game); }
    bool press(Game& game, Button PrivateRoomConnecter::*button) {
        Game::In in(game);
        return (lobby(game)->*button).press();
    }
    void goBack(Game& game) {
        Game::In in(game);
        app().back();
    }
    static std::string scene(Game& game) { return game.app->scenes().active(); }
    static bool isAtBoard(Game& game) { return game.app->find<MatchHud>() && !findScreen<PreGameUI>(game); }
    static std::vector<std::string>& notes(Game& game) {
        return dynamic_cast<ToldToasts&>(*game.app->find<Toasts>()).all;
    }
    int64_t coins(Game& game) { return serverValue("default/Y/" + game.uid() + "/m/c").get<int64_t>(); }
    Room room(int kind = Room::Duel) {
        return readRecord<Room>(serverValue(std::string("lobby/") + Room::nodeOf(kind) + "/" + Id))
            .value_or(Room());
    }
    /// Runs frames until `isSo` returns true. Returns the seconds until then, or 300 after a timeout.
    double until(const std::function<bool()>& isSo) {
        auto begun = utc;
        while (!isSo() && utc - begun < 300'000) frame();
        return double(utc - begun) / 1000;
    }
};

TEST_F(LobbyTest, FriendsMeetAndPlayWhenTheCreatorStarts) {
    for (auto [kind, count] : {std::pair{Room::Duel, 2}, {Room::Teams, 4}}) {
        SCOPED_TRACE(Room::nodeOf(kind));
        auto all = gather(kind, count - 1);
        auto& creator = *all[0];
        EXPECT_TRUE(press(creator, &PrivateRoomConnecter::startBtn));
        EXPECT_THAT(notes(creator), Contains("Opponent_did'nt_join_yet_PrivateRoomconnector_S"));
        all.push_back(&friendAtHome());
        join(*all.back(), kind);
        wait(3);
        for (size_t own = 0; own < all.size(); ++own) {
            // The lobby must show the other players in the order of their turns: opponent, partner, second
            // opponent.
            auto& seen = *lobby(*all[own]);
            EXPECT_EQ(seen.thisPlayerUI.uid, all[own]->uid());
            EXPECT_EQ(seen.opponentUI.uid, all[(own + 1) % all.size()]->uid());
            if (own > 0) {
                EXPECT_THAT(seen.joinMessage.text(), HasSubstr(lobby(creator)->thisPlayerUI.nameTxt.text()))
                    << "the message names the creator";
            }
            if (kind == Room::Teams) {
                EXPECT_EQ(seen.partnerUI.uid, all[(own + 2) % 4]->uid());
                EXPECT_EQ(seen.secondOpponentUI.uid, all[(own + 3) % 4]->uid());
            }
        }
        EXPECT_TRUE(press(creator, &PrivateRoomConnecter::startBtn));
        EXPECT_LT(
            until([&] { return std::ranges::all_of(all, [](auto* game) { return isAtBoard(*game); }); }), 5);
        for (size_t slot = 0; slot < all.size(); ++slot) {
            Game::In in(*all[slot]);
            EXPECT_EQ(localStorage().online_me_playerIndex, kind == Room::Duel ? 2 * slot : slot);
            EXPECT_EQ(coins(*all[slot]), 25000 - 5000);
            all[slot]->app.reset();
        }
        wait(120);
    }
}

// The two friends must stay partners, whichever pair they play against.
TEST_F(LobbyTest, PairSearchesForTwoOpponents) {
    auto pair = gather(Room::Pair, 1), others = gather(Room::Pair, 2, "87654321"),
         absent = gather(Room::Pair, 2, "10000000");
    press(*absent[0], &PrivateRoomConnecter::startBtn);
    join(*pair.emplace_back(&friendAtHome()), Room::Pair);
    until([&] { return lobby(*pair[0])->isOpponetJoined.get(); });
    press(*pair[0], &PrivateRoomConnecter::startBtn);
    auto isSearching = [&] {
        auto* screen = findScreen<PreGameUI>(*pair[0]);
        return screen && screen->beat == PreGameUI::Search;
    };
    until([&] { return findScreen<PreGameUI>(*pair[0]) && !isSearching(); });
    for (auto* game : absent) game->app.reset();
    EXPECT_LT(until(isSearching), 25) << "the search continues, because the first opponents are missing";
    wait(1);
    for (auto* game : pair) {
        auto& screen = *findScreen<PreGameUI>(*game);
        EXPECT_EQ(screen.partnerUI.reel, MatchMakerPlayerUI::Known);
        EXPECT_EQ(screen.opponentUI.reel, MatchMakerPlayerUI::Rolling);
    }
    press(*others[0], &PrivateRoomConnecter::startBtn);
    for (auto* game : {pair[0], pair[1], others[0], others[1]})
        EXPECT_LT(until([&] { return isAtBoard(*game); }), 8);
    auto seat = [](Game& game) {
        Game::In in(game);
        return localStorage().online_me_playerIndex;
    };
    EXPECT_EQ((seat(*pair[0]) + 2) % 4, seat(*pair[1]));
}

TEST_F(LobbyTest, PairWithoutOpponentsReturnsHome) {
    auto pair = gather(Room::Pair, 2);
    press(*pair[0], &PrivateRoomConnecter::startBtn);
    EXPECT_NEAR(until([&] { return findScreen<TimeoutPopup>(*pair[1]); }), 38, 2);
    wait(0.5);
    {
        Game::In in(*pair[0]);
        EXPECT_TRUE(findScreen<TimeoutPopup>(*pair[0])->ContinueSearch.press());
    }
    for (auto find : {+[](Game& game) -> Button* { return &findScreen<TimeoutPopup>(game)->LoginBtn; },
                      +[](Game& game) -> Button* { return &findScreen<LoginPopup>(game)->closeBtn; }}) {
        Game::In in(*pair[1]);
        EXPECT_TRUE(find(*pair[1])->press());
        wait(1);
    }
    for (auto* game : pair) EXPECT_EQ(scene(*game), Home);
    server->change([&](Change& change) { EXPECT_TRUE(Search::incompleteMatches(change).empty()); });
}

// Each of two friends joins the other's room at the same moment. They must meet in one of the rooms.
TEST_F(LobbyTest, FriendsWhoJoinEachOtherMeetInOneRoom) {
    auto &one = *gather(Room::Duel, 1)[0], &other = *gather(Room::Duel, 1, "87654321")[0];
    join(one, Room::Duel, "87654321");
    join(other, Room::Duel);
    wait(3);
    for (auto* game : {&one, &other}) {
        ASSERT_TRUE(lobby(*game));
        EXPECT_TRUE(lobby(*game)->isOpponetJoined);
        EXPECT_THAT(notes(*game), testing::Each("X_has_joined_Start_the_Game"))
            << "both players see that the other has joined";
    }
}

TEST_F(LobbyTest, LeavingOpensHomeAndFreesTheSeat) {
    auto all = gather(Room::Teams, 4);
    goBack(*all[2]);
    wait(1);
    EXPECT_EQ(scene(*all[2]), Home);
    EXPECT_EQ(room(Room::Teams).memberCount(), 3);
    EXPECT_EQ(lobby(*all[0])->partnerUI.reel, MatchMakerPlayerUI::Nobody);
    EXPECT_FALSE(lobby(*all[0])->isOpponetJoined);
    join(*all[2], Room::Teams);
    wait(1);
    EXPECT_EQ(lobby(*all[0])->partnerUI.uid, all[2]->uid());
}

TEST_F(LobbyTest, RoomClosesWhenItsCreatorLeaves) {
    for (bool vanishes : {false, true}) {
        SCOPED_TRACE(vanishes);
        auto all = gather(Room::Duel, 2);
        vanishes ? all[0]->app.reset() : goBack(*all[0]);
        EXPECT_LT(until([&] { return lobby(*all[1])->LeaveBtn.shown(); }), 180);
        EXPECT_THAT(lobby(*all[1])->joinMessage.text(), HasSubstr("has left the room"));
        EXPECT_TRUE(press(*all[1], &PrivateRoomConnecter::LeaveBtn));
        EXPECT_LT(until([&] { return scene(*all[1]) == Home; }), 1);
    }
}

TEST_F(LobbyTest, LeavingWorksWithoutAnAnswerFromTheServer) {
    auto all = gather(Room::Duel, 2);
    auto silent = std::move(server);
    goBack(*all[1]);
    EXPECT_LT(until([&] { return scene(*all[1]) == Home; }), 3.5);
    server = std::move(silent);
    EXPECT_LT(until([&] { return room().memberCount() == 1; }), 20);
}

// The room's creator can start the match as soon as another player has joined. Even then, the new player must
// see the fee first, and have time to leave.
TEST_F(LobbyTest, NewPlayerSeesTheFeeAndCanLeaveBeforePaying) {
    for (bool leaves : {true, false}) {
        SCOPED_TRACE(leaves);
        auto &creator = *gather(Room::Duel, 1)[0], &guest = friendAtHome();
        join(guest, Room::Duel);
        until([&] { return lobby(creator)->isOpponetJoined.get(); });
        press(creator, &PrivateRoomConnecter::startBtn);
        until([&] { return room().state == Room::Started; });
        wait(2);
        ASSERT_TRUE(lobby(guest));
        EXPECT_THAT(lobby(guest)->TXT_bet.text(), HasSubstr("5K"));
        if (leaves) goBack(guest);
        wait(6);
        EXPECT_EQ(scene(guest) == Home, leaves);
        EXPECT_EQ(scene(creator) == Home, leaves);
        for (auto* game : {&creator, &guest}) EXPECT_EQ(coins(*game), leaves ? 25000 : 20000);
        for (auto* game : {&creator, &guest}) game->app.reset();
        wait(120);
    }
}

TEST_F(LobbyTest, NobodyRejoinsARoomWithAChangedFee) {
    constexpr int Dear = 10;
    auto all = gather(Room::Duel, 2);
    {
        Game::In in(*all[0]);
        privateModeManager().CreateBtn_OnClick({.Selected_BetID = Dear, .RoomId = Id}, {});
    }
    wait(15);
    EXPECT_EQ(room().betId, Dear);
    EXPECT_EQ(room().memberCount(), 1);
    EXPECT_EQ(scene(*all[1]), Home);
}

// The creator was in another app, for longer than the server keeps the room.
TEST_F(LobbyTest, RoomIsRestoredWhenTheCreatorReconnects) {
    auto all = gather(Room::Duel, 2);
    all[0]->connector().isOffline = true;
    until([&] { return lobby(*all[1])->LeaveBtn.shown(); });
    all[0]->connector().isOffline = false;
    EXPECT_LT(until([&] { return room().memberCount() == 2; }), 15);
    wait(1);
    for (auto* game : all) EXPECT_TRUE(lobby(*game)->isOpponetJoined);
}

TEST_F(LobbyTest, LastSeatIsGivenOnceAndNobodyHasTwoSeats) {
    auto all = gather(Room::Duel, 1);
    auto &one = friendAtHome(), &other = friendAtHome();
    join(one, Room::Duel);
    join(other, Room::Duel);
    wait(2);
    EXPECT_NE(lobby(one) != nullptr, lobby(other) != nullptr);
    auto& inside = lobby(one) ? one : other;
    join(inside, Room::Duel);
    join(*all[0], Room::Duel);
    wait(2);
    EXPECT_EQ(room().uids[0], all[0]->uid());
    EXPECT_EQ(room().uids[1], inside.uid());
}

TEST_F(LobbyTest, HomeOpensIfAPlayerCannotPayTheFee) {
    auto all = gather(Room::Duel, 2);
    setServerValue("default/Y/" + all[1]->uid() + "/m/c", 10);
    press(*all[0], &PrivateRoomConnecter::startBtn);
    wait(4);
    for (auto* game : all) {
        EXPECT_EQ(scene(*game), Home);
        EXPECT_THAT(notes(*game), Contains("Unable_To_Start_Game_PrivateRoomconnector_S"));
    }
}

TEST_F(LobbyTest, FriendNeedsACompatibleVersion) {
    auto all = gather(Room::Duel, 2);
    for (int version : {681, 682}) {
        setServerValue(std::string("lobby/R/") + Id + "/v2", version);
        wait(1);
        press(*all[0], &PrivateRoomConnecter::startBtn);
        wait(1);
        EXPECT_EQ(lobby(*all[0]) != nullptr, version == 681);
    }
    EXPECT_THAT(notes(*all[0]), Contains("NotUpdateVersion"));
}

TEST_F(LobbyTest, InvitationContainsTheTeamOfTheSeat) {
    struct Friends : Object, FriendInvites {
        Friends() { standIn<FriendInvites>(*this); }
        void Show_InvitePopup(Object&, const Room&, const std::string& id) override { called.push_back(id); }
        std::vector<std::string> called;
    };
    auto& creator = friendAtHome();
    auto& friends = creator.app->make<Friends>();
    make(creator, Room::Teams);
    auto& screen = *lobby(creator);
    {
        Game::In in(creator);
        for (auto* seat : {&screen.partnerUI, &screen.opponentUI}) EXPECT_TRUE(seat->BTN_invite.press());
        EXPECT_FALSE(screen.thisPlayerUI.BTN_invite.press());
    }
    EXPECT_THAT(friends.called, testing::ElementsAre("12345678A", "12345678B"));
    join(friendAtHome(), Room::Teams, friends.called[0]);
    wait(1);
    EXPECT_EQ(screen.partnerUI.reel, MatchMakerPlayerUI::Known);
    EXPECT_FALSE(screen.partnerUI.BTN_invite.shown());
}

TEST_F(LobbyTest, LostConnectionIsShownUntilItIsBack) {
    auto all = gather(Room::Duel, 2);
    auto& message = lobby(*all[1])->joinMessage;
    auto before = message.text();
    waitWithoutServer(20);
    EXPECT_EQ(message.term(), "noNetWork");
    wait(5);
    EXPECT_EQ(message.text(), before);
}

// Players who miss three turns are out, but can watch until the end.
TEST_F(LobbyTest, EliminatedPlayerSeesTheReasonAtHome) {
    auto all = gather(Room::Teams, 4);
    press(*all[0], &PrivateRoomConnecter::startBtn);
    until([&] { return isAtBoard(*all[3]); });
    auto isOut = [](auto* game) { return scene(*game) == Home; };
    for (int minutes = 0; minutes < 20 && std::ranges::none_of(all, isOut); ++minutes) wait(60);
    wait(2);
    EXPECT_GE(std::ranges::count_if(all, isOut), 2);
    for (auto* game : all)
        if (isOut(game)) {
            ASSERT_TRUE(findScreen<PopupUi>(*game));
            EXPECT_EQ(findScreen<PopupUi>(*game)->message.term(), "ps_msg_out");
        }
}

TEST_F(LobbyTest, EliminatedPlayerLeavesWithoutAConfirmation) {
    auto all = gather(Room::Teams, 4);
    press(*all[0], &PrivateRoomConnecter::startBtn);
    Game* out = nullptr;
    until([&] {
        for (auto* game : all) {
            Game::In in(*game);
            auto* link = find<RealTimeMultiplayer>();
            if (link && link->getLive() >= ConstantsMp::HEARTS) out = game;
        }
        return out != nullptr;
    });
    Game::In in(*out);
    find<MatchExit>()->clickOnLeave();
    wait(1);
    EXPECT_EQ(scene(*out), Home);
}

// The app was closed in a lobby, and the match has started since. The home screen must open the match.
TEST_F(LobbyTest, WaitingMatchIsJoinedAfterARestartInTheLobby) {
    auto& game = friendAtHome();
    Game::In in(game);
    Prefs::IsPrivateModeJoined = true;
    setServerValue("lobby/S/" + game.uid(),
                   recordJson(PlayerStatus{.matchId = "m1", .ownSeat = "i", .shard = 1}));
    sceneManager().GoToMainMenu();
    until([&] { return sceneManager().isLeaving(); });
    wait(0.5);
    EXPECT_EQ(scene(game), SceneManager::onlineMatchSceneName1);
    EXPECT_FALSE(Prefs::IsPrivateModeJoined);
}

TEST_F(LobbyTest, RoomNumberCanBeCopiedAndShared) {
    auto& creator = *gather(Room::Duel, 1)[0];
    auto& phone = dynamic_cast<Phone&>(*creator.app->find<DeviceActions>());
    press(creator, &PrivateRoomConnecter::CopyBtn);
    EXPECT_EQ(phone.given, Id);
    press(creator, &PrivateRoomConnecter::ShareBtn);
    wait(1);
    EXPECT_THAT(phone.given, testing::AllOf(HasSubstr(formatRoomId(Id) + ".\n"), HasSubstr("://")));
    press(creator, &PrivateRoomConnecter::FaceBookBtn);
    wait(1);
    EXPECT_THAT(phone.given, testing::AllOf(HasSubstr("://"), testing::Not(HasSubstr(Id))))
        << "the social network gets only a link";
    phone.given.clear();
    press(creator, &PrivateRoomConnecter::ShareBtn);
    waitWithoutServer(6);
    EXPECT_THAT(phone.given, HasSubstr(formatRoomId(Id))) << "without a link, friends can type the number";
}

} // namespace
