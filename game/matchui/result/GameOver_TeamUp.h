#pragma once

#include "matchui/result/GameOverUIManager.h"
#include "shared/prefs/Pref.h"

/// The computer grows with its player: stronger after a lost match, weaker after one that it won.
void UpdateAITier(const Pref<AITier>& tier, bool hasWon);

/// The result of a match of two teams with what the player at the device has reached so far.
class GameOver_TeamUp : public GameOverUIManager {
public:
    explicit GameOver_TeamUp(const GameManager& match);

    struct Profile : Node {
        explicit Profile(Node& result) : Node(result, "profile") {}

        Picture img_Profile{*this, "img_Profile"};
        Text txt_userName{*this, "txt_userName"}, img_Flag{*this, "img_Flag"};
        Text txt_coins{*this, "txt_coins"}, txt_gems{*this, "txt_gems"}, txt_level{*this, "txt_level"};
        /// Experience and how much the next level asks for; and the part of it, 0 to 1.
        Text txt_xp{*this, "txt_xp"};
        Prop<double> img_xp{*this, "img_xp", 0};
    } profile{*this};

private:
    void UpdateProfileInfo();
};

/// The result of a match of two seats after which the computer grows with its player.
class GameOverUI : public GameOverUIManager {
public:
    explicit GameOverUI(const GameManager& match);
};
