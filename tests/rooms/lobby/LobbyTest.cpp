#include "OpenScreen.h"
#include "RecordedToasts.h"
#include "ReplaceService.h"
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
#include "rooms/RoomNames.h"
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

using Lobby = PrivateRoomConnecter;

constexpr int Fee = 5'000, StartCoins = 25'000;
constexpr auto CannotStart = "Unable_To_Start_Game_PrivateRoomconnector_S"; ///< text key of a toast

/// Fixture with friends in the lobby of a private room. Each of them has a complete app.
struct LobbyTest : World {
    struct Phone : Object, DeviceActions {
        Phone() { provide<DeviceActions>(*this); }
        void openLink(const std::string&) override {}
        void share(const SharedContent& what) override { sharedText = what.text; }
        bool copy(const std::string& text) override { return copiedText = text, true; }
        bool hasApp(const std::string&) const override { return false; }
        void capture(const std::string&, Reply<bool> done) override { done(false); }
        void quit() override {}
        std::string sharedText, copiedText;
    };

    // --- Friends, and what they do

    Game& friendAtHome() {
        auto& game = guest();
        Game::In in(game);
        game.app->make<RecordedToasts>();
        game.app->make<Phone>();
        tutorials().SetTutorial(false);
        tutorials().SetTutorial2(false);
        sceneManager().GoToMainMenu();
        wait(0.5);
        return game;
    }
    /// `kind` is a `Room::Kind`.
    void createRoom(Game& game, int kind, const char* number = RoomNumber, int bet = Bet5000) {
        Game::In in(game);
        privateModeManager().CreateBtn_OnClick(
            {.Selected_BetID = bet, .PrivateRoomType = kind, .RoomId = number}, {});
    }
    void joinRoom(Game& game, int kind, const std::string& number = RoomNumber) {
        Game::In in(game);
        privateModeManager().Join(number, nullptr, {}, kind);
    }
    /// Creates a room in which `count` friends have met. The first of them is the room's creator.
    std::vector<Game*> friendsInLobby(int kind, int count, const char* number = RoomNumber) {
        std::vector<Game*> all;
        for (int i = 0; i < count; ++i) all.push_back(&friendAtHome());
        createRoom(*all[0], kind, number);
        wait(1);
        for (int i = 1; i < count; ++i) {
            joinRoom(*all[size_t(i)], kind, number);
            wait(3); // until the player has seen the fee
        }
        return all;
    }
    bool press(Game& game, Button Lobby::*button) {
        Game::In in(game);
        return (lobby(game)->*button).press();
    }
    void goBack(Game& game) {
        Game::In in(game);
        app().back();
    }

    // --- What a friend sees

    /// Returns the open lobby, or null.
    static Lobby* lobby(Game& game) { return findScreen<Lobby>(game); }
    static std::string scene(Game& game) { return game.app->scenes().active(); }
    static bool isAtBoard(Game& game) { return game.app->find<MatchHud>() && !findScreen<PreGameUI>(game); }
    /// Returns the text keys of all toasts that the app has shown.
    static std::vector<std::string>& toasts(Game& game) {
        return dynamic_cast<RecordedToasts&>(*game.app->find<Toasts>()).all;
    }

    // --- The server's records

    Room roomOnServer(int kind = Room::Duel) {
        return readRecord<Room>(serverValue(pathOf(kind))).value_or(Room());
    }
    static std::string pathOf(int kind) {
        return std::string("lobby/") + Room::nodeOf(kind) + "/" + RoomNumber;
    }
};

TEST_F(LobbyTest, FriendsMeetAndPlayWhenTheCreatorStarts) {
    for (auto [kind, count] : {std::pair{Room::Duel, 2}, {Room::Teams, 4}}) {
        SCOPED_TRACE(std::to_string(count) + " friends");
        auto all = friendsInLobby(kind, count - 1);
        auto& creator = *all[0];
        EXPECT_TRUE(press(creator, &Lobby::startBtn));
        EXPECT_THAT(toasts(creator), Contains("Opponent_did'nt_join_yet_PrivateRoomconnector_S"));
        all.push_back(&friendAtHome());
        joinRoom(*all.back(), kind);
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

        EXPECT_TRUE(press(creator, &Lobby::startBtn));
        auto areAllAtBoard = [&] {
            return std::ranges::all_of(all, [](auto* game) { return isAtBoard(*game); });
        };
        EXPECT_LT(secondsUntil(areAllAtBoard), 5);
        for (size_t slot = 0; slot < all.size(); ++slot) {
            Game::In in(*all[slot]);
            // In a match of two, the players sit opposite each other, in the seats 0 and 2.
            EXPECT_EQ(localStorage().online_me_playerIndex, kind == Room::Duel ? 2 * slot : slot);
            EXPECT_EQ(coinsOnServer(all[slot]->uid()), StartCoins - Fee);
            all[slot]->app.reset();
        }
        wait(120); // until the server has ended the match
    }
}

// The two friends must stay partners, whichever pair they play against.
TEST_F(LobbyTest, PairSearchesForTwoOpponents) {
    auto pair = friendsInLobby(Room::Pair, 1), others = friendsInLobby(Room::Pair, 2, OtherNumber),
         leavers = friendsInLobby(Room::Pair, 2, "10000000");
    press(*leavers[0], &Lobby::startBtn);
    joinRoom(*pair.emplace_back(&friendAtHome()), Room::Pair);
    waitUntil([&] { return lobby(*pair[0])->isOpponetJoined.get(); });
    press(*pair[0], &Lobby::startBtn);

    // The first opponents are found, but then both close their apps.
    auto isSearching = [&] {
        auto* screen = findScreen<PreGameUI>(*pair[0]);
        return screen && screen->beat == PreGameUI::Search;
    };
    waitUntil([&] { return findScreen<PreGameUI>(*pair[0]) && !isSearching(); });
    for (auto* game : leavers) game->app.reset();
    EXPECT_LT(secondsUntil(isSearching), 25)
        << "the search continues, because the first opponents are missing";
    wait(1);
    for (auto* game : pair) {
        auto& screen = *findScreen<PreGameUI>(*game);
        EXPECT_EQ(screen.partnerUI.reel, MatchMakerPlayerUI::Known);
        EXPECT_EQ(screen.opponentUI.reel, MatchMakerPlayerUI::Rolling) << "still searched for";
    }

    press(*others[0], &Lobby::startBtn);
    for (auto* game : {pair[0], pair[1], others[0], others[1]})
        EXPECT_LT(secondsUntil([&] { return isAtBoard(*game); }), 8);
    auto seatOf = [](Game& game) {
        Game::In in(game);
        return localStorage().online_me_playerIndex;
    };
    EXPECT_EQ((seatOf(*pair[0]) + 2) % 4, seatOf(*pair[1])) << "partners sit opposite each other";
}

TEST_F(LobbyTest, PairWithoutOpponentsReturnsHome) {
    auto pair = friendsInLobby(Room::Pair, 2);
    auto &creator = *pair[0], &buddy = *pair[1];
    press(creator, &Lobby::startBtn);
    EXPECT_NEAR(secondsUntil([&] { return findScreen<TimeoutPopup>(buddy); }), 38, 2)
        << "a search ends after 38 seconds";
    wait(0.5);
    {
        Game::In in(creator);
        EXPECT_TRUE(findScreen<TimeoutPopup>(creator)->ContinueSearch.press()) << "this button says \"Home\"";
    }
    {
        Game::In in(buddy);
        EXPECT_TRUE(findScreen<TimeoutPopup>(buddy)->LoginBtn.press());
        wait(1);
        EXPECT_TRUE(findScreen<LoginPopup>(buddy)->closeBtn.press()); // without signing in
        wait(1);
    }
    for (auto* game : pair) EXPECT_EQ(scene(*game), Home);
    server->change([&](Change& change) { EXPECT_TRUE(Search::incompleteMatches(change).empty()); });
}

// Each of two friends joins the other's room at the same moment. They must meet in one of the rooms.
TEST_F(LobbyTest, FriendsWhoJoinEachOtherMeetInOneRoom) {
    auto &one = *friendsInLobby(Room::Duel, 1)[0], &other = *friendsInLobby(Room::Duel, 1, OtherNumber)[0];
    joinRoom(one, Room::Duel, OtherNumber);
    joinRoom(other, Room::Duel, RoomNumber);
    wait(3);
    for (auto* game : {&one, &other}) {
        ASSERT_TRUE(lobby(*game));
        EXPECT_TRUE(lobby(*game)->isOpponetJoined);
        EXPECT_THAT(toasts(*game), testing::Each("X_has_joined_Start_the_Game"))
            << "nobody sees an error message";
    }
}

TEST_F(LobbyTest, LeavingOpensHomeAndFreesTheSeat) {
    auto all = friendsInLobby(Room::Teams, 4);
    auto &creator = *all[0], &partner = *all[2];
    goBack(partner);
    wait(1);
    EXPECT_EQ(scene(partner), Home);
    EXPECT_EQ(roomOnServer(Room::Teams).memberCount(), 3);
    EXPECT_EQ(lobby(creator)->partnerUI.reel, MatchMakerPlayerUI::Nobody);
    EXPECT_FALSE(lobby(creator)->isOpponetJoined);

    joinRoom(partner, Room::Teams);
    wait(1);
    EXPECT_EQ(lobby(creator)->partnerUI.uid, partner.uid());
}

TEST_F(LobbyTest, RoomClosesWhenItsCreatorLeaves) {
    for (bool closesTheApp : {false, true}) {
        SCOPED_TRACE(closesTheApp ? "the creator closes the app" : "the creator goes back");
        auto all = friendsInLobby(Room::Duel, 2);
        auto &creator = *all[0], &buddy = *all[1];
        closesTheApp ? creator.app.reset() : goBack(creator);
        EXPECT_LT(secondsUntil([&] { return lobby(buddy)->LeaveBtn.shown(); }), 180)
            << "the server waits up to two minutes for players who have lost their connection";
        EXPECT_THAT(lobby(buddy)->joinMessage.text(), HasSubstr("has left the room"));
        EXPECT_TRUE(press(buddy, &Lobby::LeaveBtn));
        EXPECT_LT(secondsUntil([&] { return scene(buddy) == Home; }), 1);
    }
}

TEST_F(LobbyTest, LeavingWorksWithoutAnAnswerFromTheServer) {
    auto& buddy = *friendsInLobby(Room::Duel, 2)[1];
    auto stoppedServer = std::move(server);
    goBack(buddy);
    EXPECT_LT(secondsUntil([&] { return scene(buddy) == Home; }), 3.5)
        << "the app stops waiting for an answer";
    server = std::move(stoppedServer);
    EXPECT_LT(secondsUntil([&] { return roomOnServer().memberCount() == 1; }), 20)
        << "only the creator is left";
}

// The room's creator can start the match as soon as another player has joined. Even then, the new player must
// see the fee first, and have time to leave.
TEST_F(LobbyTest, NewPlayerSeesTheFeeAndCanLeaveBeforePaying) {
    for (bool leaves : {true, false}) {
        SCOPED_TRACE(leaves ? "the new player leaves" : "the new player stays");
        auto &creator = *friendsInLobby(Room::Duel, 1)[0], &newPlayer = friendAtHome();
        joinRoom(newPlayer, Room::Duel);
        waitUntil([&] { return lobby(creator)->isOpponetJoined.get(); });
        press(creator, &Lobby::startBtn);
        waitUntil([&] { return roomOnServer().state == Room::Started; });
        wait(2);
        ASSERT_TRUE(lobby(newPlayer));
        EXPECT_THAT(lobby(newPlayer)->TXT_bet.text(), HasSubstr("5K"));

        if (leaves) goBack(newPlayer);
        wait(6);
        for (auto* game : {&creator, &newPlayer}) {
            EXPECT_EQ(scene(*game) == Home, leaves);
            EXPECT_EQ(coinsOnServer(game->uid()), leaves ? StartCoins : StartCoins - Fee);
        }
        for (auto* game : {&creator, &newPlayer}) game->app.reset();
        wait(120); // until the server has ended the match
    }
}

TEST_F(LobbyTest, NobodyRejoinsARoomWithAChangedFee) {
    auto all = friendsInLobby(Room::Duel, 2);
    auto &creator = *all[0], &buddy = *all[1];
    createRoom(creator, Room::Duel, RoomNumber, Bet25000); // replaces the room with the same number
    wait(15);
    EXPECT_EQ(roomOnServer().betId, Bet25000);
    EXPECT_EQ(roomOnServer().memberCount(), 1);
    EXPECT_EQ(scene(buddy), Home) << "the buddy has only agreed to the old fee";
}

// The creator was in another app, for longer than the server keeps the room.
TEST_F(LobbyTest, RoomIsRestoredWhenTheCreatorReconnects) {
    auto all = friendsInLobby(Room::Duel, 2);
    auto &creator = *all[0], &buddy = *all[1];
    creator.connector().isOffline = true;
    waitUntil([&] { return lobby(buddy)->LeaveBtn.shown(); }); // the room is deleted
    creator.connector().isOffline = false;
    EXPECT_LT(secondsUntil([&] { return roomOnServer().memberCount() == 2; }), 15);
    wait(1);
    for (auto* game : all) EXPECT_TRUE(lobby(*game)->isOpponetJoined);
}

TEST_F(LobbyTest, LastSeatIsGivenOnceAndNobodyHasTwoSeats) {
    auto& creator = *friendsInLobby(Room::Duel, 1)[0];
    auto &one = friendAtHome(), &other = friendAtHome();
    joinRoom(one, Room::Duel);
    joinRoom(other, Room::Duel);
    wait(2);
    EXPECT_NE(lobby(one) != nullptr, lobby(other) != nullptr) << "only one of them gets the last seat";

    auto& winner = lobby(one) ? one : other;
    for (auto* member : {&winner, &creator}) joinRoom(*member, Room::Duel); // again
    wait(2);
    EXPECT_EQ(roomOnServer().uids[0], creator.uid());
    EXPECT_EQ(roomOnServer().uids[1], winner.uid());
}

TEST_F(LobbyTest, HomeOpensIfAPlayerCannotPayTheFee) {
    auto all = friendsInLobby(Room::Duel, 2);
    auto &creator = *all[0], &buddy = *all[1];
    setCoinsOnServer(buddy.uid(), Fee - 1);
    press(creator, &Lobby::startBtn);
    wait(4);
    for (auto* game : all) {
        EXPECT_EQ(scene(*game), Home);
        EXPECT_THAT(toasts(*game), Contains(CannotStart));
    }
}

TEST_F(LobbyTest, FriendNeedsACompatibleVersion) {
    constexpr int OldestCompatible = 682;
    auto& creator = *friendsInLobby(Room::Duel, 2)[0];
    for (int version : {OldestCompatible - 1, OldestCompatible}) {
        setServerValue(pathOf(Room::Duel) + "/v2", version); // of the second player's app
        wait(1);
        press(creator, &Lobby::startBtn);
        wait(1);
        bool hasStarted = !lobby(creator);
        EXPECT_EQ(hasStarted, version == OldestCompatible);
    }
    EXPECT_THAT(toasts(creator), Contains("NotUpdateVersion"));
}

// In a room of two teams, the creator invites each friend to a certain seat. A letter after the room's number
// names the seat's team: A is the creator's team, and B the other.
TEST_F(LobbyTest, InvitationContainsTheTeamOfTheSeat) {
    struct InvitePopup : Object, FriendInvites {
        InvitePopup() { replaceService<FriendInvites>(*this); }
        void Show_InvitePopup(Object&, const Room&, const std::string& number) override {
            numbers.push_back(number);
        }
        std::vector<std::string> numbers; ///< the room numbers that friends would get
    };
    auto& creator = friendAtHome();
    auto& invited = creator.app->make<InvitePopup>().numbers;
    createRoom(creator, Room::Teams);
    wait(1);
    auto& screen = *lobby(creator);
    {
        Game::In in(creator);
        for (auto* seat : {&screen.partnerUI, &screen.opponentUI}) EXPECT_TRUE(seat->BTN_invite.press());
        EXPECT_FALSE(screen.thisPlayerUI.BTN_invite.press());
    }
    EXPECT_THAT(invited, testing::ElementsAre("12345678A", "12345678B"));

    joinRoom(friendAtHome(), Room::Teams, invited[0]);
    wait(1);
    EXPECT_EQ(screen.partnerUI.reel, MatchMakerPlayerUI::Known);
    EXPECT_FALSE(screen.partnerUI.BTN_invite.shown());
}

TEST_F(LobbyTest, LostConnectionIsShownUntilItIsBack) {
    auto& buddy = *friendsInLobby(Room::Duel, 2)[1];
    auto& message = lobby(buddy)->joinMessage;
    auto usualText = message.text();
    waitWithoutServer(20);
    EXPECT_EQ(message.term(), "noNetWork");
    wait(5); // with the server again
    EXPECT_EQ(message.text(), usualText);
}

// Players who miss three turns are out, but can watch until the end. Here, all four players do nothing.
TEST_F(LobbyTest, EliminatedPlayerSeesTheReasonAtHome) {
    auto all = friendsInLobby(Room::Teams, 4);
    press(*all[0], &Lobby::startBtn);
    waitUntil([&] { return isAtBoard(*all[3]); });
    auto isAtHome = [](auto* game) { return scene(*game) == Home; };
    for (int minutes = 0; minutes < 20 && std::ranges::none_of(all, isAtHome); ++minutes) wait(60);
    wait(2);
    EXPECT_GE(std::ranges::count_if(all, isAtHome), 2) << "a team has lost when both of its players are out";
    for (auto* game : all)
        if (isAtHome(game)) {
            ASSERT_TRUE(findScreen<PopupUi>(*game));
            constexpr auto MissedThreeTurns = "ps_msg_out";
            EXPECT_EQ(findScreen<PopupUi>(*game)->message.term(), MissedThreeTurns);
        }
}

// Usually, a popup asks whether the player really wants to leave a match, because the fee would be lost.
TEST_F(LobbyTest, EliminatedPlayerLeavesWithoutAConfirmation) {
    auto all = friendsInLobby(Room::Teams, 4);
    press(*all[0], &Lobby::startBtn);
    Game* eliminated = nullptr;
    waitUntil([&] {
        for (auto* game : all) {
            Game::In in(*game);
            auto* link = find<RealTimeMultiplayer>();
            if (link && link->getLive() >= ConstantsMp::HEARTS) eliminated = game; // has lost all hearts
        }
        return eliminated != nullptr;
    });
    Game::In in(*eliminated);
    find<MatchExit>()->clickOnLeave();
    wait(1);
    EXPECT_EQ(scene(*eliminated), Home) << "no popup asks first";
}

// The app was closed in a lobby, and the match has started since. The home screen must open the match.
TEST_F(LobbyTest, WaitingMatchIsJoinedAfterARestartInTheLobby) {
    auto& game = friendAtHome();
    Game::In in(game);
    Prefs::IsPrivateModeJoined = true; // the device has stored that the player is in a private room
    setServerValue("lobby/S/" + game.uid(),
                   recordJson(PlayerStatus{.matchId = "m1", .ownSeat = "i", .shard = 1}));
    sceneManager().GoToMainMenu();
    waitUntil([&] { return sceneManager().isLeaving(); });
    wait(0.5);
    EXPECT_EQ(scene(game), SceneManager::onlineMatchSceneName1);
    EXPECT_FALSE(Prefs::IsPrivateModeJoined);
}

TEST_F(LobbyTest, RoomNumberCanBeCopiedAndShared) {
    auto& creator = *friendsInLobby(Room::Duel, 1)[0];
    auto& phone = dynamic_cast<Phone&>(*creator.app->find<DeviceActions>());
    auto hasLink = HasSubstr("://");
    press(creator, &Lobby::CopyBtn);
    EXPECT_EQ(phone.copiedText, RoomNumber);

    press(creator, &Lobby::ShareBtn);
    wait(1);
    EXPECT_THAT(phone.sharedText, testing::AllOf(HasSubstr(formatRoomId(RoomNumber) + ".\n"), hasLink));

    press(creator, &Lobby::FaceBookBtn);
    wait(1);
    EXPECT_THAT(phone.sharedText, testing::AllOf(hasLink, testing::Not(HasSubstr(RoomNumber))))
        << "the social network gets only a link";

    phone.sharedText.clear();
    press(creator, &Lobby::ShareBtn);
    waitWithoutServer(6);
    EXPECT_THAT(phone.sharedText, HasSubstr(formatRoomId(RoomNumber)))
        << "without a link, friends can type the number";
}

} // namespace
