#include "app/ScreenRows.h"
#include "match/GameManager.h"
#include "match/MatchScene.h"
#include "online/roles.h"
#include "rooms/result/GameOverMultiplayer.h"
#include "shared/session/LocalStorage.h"

namespace {

/// The end of an online match with names as long as they come.
void openResult(bool fourSeats, bool won) {
    userPrefs().GameType = GameTypeEnum::MULTIPLAYER;
    userPrefs().GameVsType = fourSeats ? GameVSTypeEnum::VS2 : GameVSTypeEnum::VS1;
    Node_S stats{.multiplayerStats = {.level = 128, .xp = 950, .streak = 12}};
    auto& online = localStorage();
    online.online_me_playerIndex = 0;
    online.node_U = Users_Node{.Player1_Stats = stats,
                               .Player2_Stats = stats,
                               .Player3_Stats = stats,
                               .Player4_Stats = stats,
                               .curP_Name = "Maximiliana",
                               .opponent_name = "WWWWWWWWWW",
                               .Player3Name = "Wilhelmina",
                               .Player4Name = "Mohammad Khan",
                               .curP_avatarid = "3",
                               .opp_avatar_id = "14",
                               .Player3_avatarid = "7",
                               .Player4_avatarid = "9",
                               .curP_countryid = "IN",
                               .opp_country_id = "BR",
                               .Player3_countryid = "DE",
                               .Player4_countryid = "TR"};
    userPrefs().PlayerStats().multiplayerStats = {
        .level = 128, .xp = 1030, .totalCoins = 123456789, .totalGems = 99999};
    WinnerNode record{.winner_id = won ? "i" : "j",
                      .winAmount = {1234567},
                      .winXP = {80},
                      .levelXp = 950,
                      .levelXps = {950},
                      .winnerLevel = 128,
                      .winnerLevels = {128},
                      .Left = {0, 1}};
    app().scenes().add("Ended", [](Object& scene) { scene.make<MatchScene>(); });
    app().scenes().load("Ended");
    app().tick(0.1, 0);
    auto& scene = dynamic_cast<MatchScene&>(*app().scenes().root()->children()[0]);
    for (int token = 0; token < 9; ++token) scene.match.scores.setPlayerScore(0, Tokens::Black);
    for (int kind : {Tokens::Red, Tokens::White, Tokens::White})
        scene.match.scores.setPlayerScore(fourSeats ? 1 : 2, kind);
    auto& result = dynamic_cast<GameOverMultiplayer&>(find<OnlineResults>()->gameOver(scene, scene.match,
                                                                                      won         ? 0
                                                                                      : fourSeats ? 1
                                                                                                  : 2,
                                                                                      record, 0));
    for (int i = 0; i < 15; ++i) app().tick(0.3, 0);
    result.replayCallout.show(!fourSeats);
}

const ScreenRows rows{
    {"GameOverMultiplayer", [] { openResult(false, true); }},
    {"GameOverMultiplayer/Lost", [] { openResult(false, false); }},
    {"GameOverMultiplayer/OfTeams", [] { openResult(true, true); }},
    {"GameOverMultiplayer/OfTeamsLost", [] { openResult(true, false); }},
};

} // namespace
