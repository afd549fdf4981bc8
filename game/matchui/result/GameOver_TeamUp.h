#pragma once

#include "matchui/result/GameOverUIManager.h"
#include "shared/prefs/Pref.h"

/// Adapts the computer's strength to the player: stronger after the player has won, weaker after they have
/// lost.
void UpdateAITier(const Pref<AITier>& tier, bool hasWon);

/// The result screen of a team match. It also shows the player's profile, with coins, gems and level.
class GameOver_TeamUp : public GameOverUIManager {
public:
    explicit GameOver_TeamUp(const GameManager& match);

    struct Profile : Node {
        explicit Profile(Node& result) : Node(result, "profile") {}

        Picture img_Profile{*this, "img_Profile"};
        Text txt_userName{*this, "txt_userName"}, img_Flag{*this, "img_Flag"};
        Text txt_coins{*this, "txt_coins"}, txt_gems{*this, "txt_gems"}, txt_level{*this, "txt_level"};
        /// Experience points and the number needed for the next level, as text and as a fraction from 0 to 1.
        Text txt_xp{*this, "txt_xp"};
        Prop<double> img_xp{*this, "img_xp", 0};
    } profile{*this};

private:
    void UpdateProfileInfo();
};

/// The result screen of an offline match of two players. It adapts the computer's strength to the player.
class GameOverUI : public GameOverUIManager {
public:
    explicit GameOverUI(const GameManager& match);
};
