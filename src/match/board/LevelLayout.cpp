/*
 * Turns a level's lists into plain data: which tokens are in play, where each lies, and the fixed
 * bodies of its obstacles. It creates nothing in a physics world itself.
 */
#include "match/board/LevelLayout.h"

#include "match/board/LevelObjectClass.h"

LevelLayout::LevelLayout(const LevelObjectClass& level) {
    constexpr std::string_view Colours[] = {"Black", "White", "Queen"};
    constexpr std::pair<std::string_view, float> Radii[] = {
        {"obstacle_1", 0.12f}, {"obstacle_2", 0.2f}, {"obstacle_3", 0.3f}};

    for (auto& item : level.coinsList)
        for (size_t token = 0; token < tokens.size(); ++token)
            if (!tokens.test(token) && Colours[Tokens::kindOf(int(token))] == item.coinColor) {
                // Marks the token as taken, so the next item of this colour gets the next free
                // index; items beyond the supply are dropped.
                tokens.set(token);
                spots[token] = {item.x, item.z + LevelCoinClass::TokenShift};
                break;
            }
    // Obstacles keep their file position, without the tokens' shift. "obstacle_2" gives radius
    // 0.2, an unknown name no body.
    for (auto& item : level.obstacleList)
        for (auto [name, radius] : Radii)
            if (item.coinColor == name)
                obstacles.push_back({.radius = radius,
                                     .position = {item.x, item.z},
                                     .fixed = true,
                                     .matter = BoardSheet::RailMatter,
                                     .tag = Tag::Obstacle,
                                     .layers = BodyLayer::Obstacle});
}
