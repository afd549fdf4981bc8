#pragma once

#include "drive/Games.h"

#include <deque>

class Control;
class GameManager;

/// A device with its user, who presses random buttons, but likes matches more than settings.
class EveningPlayer {
public:
    /// `person` is the number of the user. A person can have several devices, with one account.
    EveningPlayer(Games& games, int number, int person, uint64_t seed, bool printsStory);

    Games::Game& game() const { return games.game(number); }
    App& app() const { return game().app; }
    Driver& driver() const { return game().driver; }
    std::string uid() const;

    /// Presses a button or the back key. During matches, mostly only watches.
    void act();
    /// Must be called before each frame. Lets the player shoot if it's their turn and they hold this device.
    void play(bool isInHand);
    /// Presses the button with this name or path, if a finger can.
    bool press(const std::string& button);
    /// Signs in to the person's own account at the social network.
    void signIn();
    /// Returns the button of this account.
    std::string ownSocialAccount() const;
    /// Returns the texts of the open page of home by their paths, except countdowns.
    std::map<std::string, std::string> textsAtHome() const;
    /// Returns the names of the scene and its open screens.
    std::string screens() const;
    bool hasScreen(std::string_view name) const { return screens().find(name) != std::string::npos; }

    void note(const std::string& event);

    const std::string name;
    const int number; ///< of the game in `Games`
    const int person;
    std::deque<std::string> story; ///< the latest events, to explain a broken rule

    /// The player starts the game again, because it has ended by itself.
    bool hasQuit = false;
    /// The uid of the friend whose invitation the player has just accepted, or empty.
    std::string acceptedFriend;
    /// What the players like to do at the moment: the end of a button's path. Friends often like the same.
    std::string_view favourite;

private:
    double likingOf(const Control& control) const;
    double eagerness() const;
    void pressAny();
    void aim(GameManager& match);

    Games& games;
    Random random;
    const bool printsStory;
    const bool shootsByHand = random.uniform() < 0.5; ///< at random, as soon as possible
    /// The seed of the app in which the computer plays for the player, or 0.
    uint64_t startWithComputer = 0;
    int aimFrame = 0;
    Vec2 aimStart, pull;
};
