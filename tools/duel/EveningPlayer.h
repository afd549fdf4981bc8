#pragma once

#include "backend/hub/FirebaseHelper.h"
#include "drive/Games.h"
#include "drive/WayHome.h"
#include "platform/Scenes.h"
#include "platform/Screen.h"
#include "social/requests/BuddyRequestPopup.h"

#include <deque>
#include <map>

/// A device and its simulated user. The user presses random buttons, and prefers those that lead to matches.
/// The computer shoots for the user.
class EveningPlayer {
public:
    /// `person` is the number of the user. A person can have two devices, with one account.
    EveningPlayer(Games& games, int number, int person, uint64_t seed, bool printsStory)
        : name("player " + std::to_string(person) + (number == person ? "" : "'s second device")),
          number(number), person(person), games(games), random(seed), printsStory(printsStory) {}

    const std::string name;
    const int number; ///< of the game in `Games`
    const int person;
    std::deque<std::string> story; ///< the latest events, to explain a broken rule
    /// The uid of the friend whose invitation the player has just accepted, or empty.
    std::string acceptedFriend;

    App& app() const { return games.game(number).app; }
    Driver& driver() const { return games.game(number).driver; }
    std::string uid() const {
        App::Enter in(app());
        return hub().getCurrentUserId();
    }

    void note(const std::string& event) {
        constexpr size_t MostEvents = 25;
        char time[20];
        std::snprintf(time, sizeof time, "%8.1f s  ", double(driver().utc() % 86'400'000) / 1000);
        story.push_back(time + event);
        if (printsStory) std::printf("%s %s\n", name.c_str(), story.back().c_str());
        if (story.size() > MostEvents) story.pop_front();
    }

    // --- What the player sees

    /// Returns the names of the scene and its open screens, with the topmost last.
    std::string screens() const {
        auto names = app().scenes().active();
        for (auto* screen : app().screens())
            if (screen->isAwake() && !screen->isDestroyed()) names += std::string(" ") + screen->name();
        return names;
    }

    /// Returns the texts of the open page of home by their paths.
    std::map<std::string, std::string> textsAtHome() const {
        App::Enter in(app()); // because texts are translated
        std::map<std::string, std::string> texts;
        for (auto* text : findObjects<Text>(*app().scenes().root()->parent()))
            if (text->isAwake() && text->path().starts_with("MainMenuUI."))
                texts[text->path()] += text->text(); // a list can have several texts with the same path
        return texts;
    }

    // --- What the player does

    /// Presses a button or the back key. During matches, mostly only watches.
    void act() {
        App::Enter in(app());
        if (!app().scenes().root()) return;
        std::string_view top;
        for (auto* screen : app().screens())
            if (screen->isAwake() && !screen->isDestroyed() && screen->takesTouches()) top = screen->name();
        constexpr double WatcherPressRate = 0.03, BackRate = 0.08;
        bool isWatching = std::ranges::count(WatchedScreens, top) > 0;
        if (isWatching && random.uniform() >= WatcherPressRate) return;
        if (random.uniform() >= BackRate) return pressAny();
        note("goes back");
        app().back();
    }

    /// Presses the button with this name or path, if a finger can.
    void press(const std::string& button) {
        if (driver().run("press " + button)["ok"] == true) note("presses " + button);
    }

    /// Returns the path of the button for the person's own account at the social network.
    std::string ownSocialAccount() const {
        return "SocialPicker.accounts[" + std::to_string(person - 1) + "].pickBtn";
    }

private:
    /// How much players like buttons, by the end of their paths. All others have a weight of 1. So players
    /// play matches instead of reading settings all evening.
    static constexpr std::pair<std::string_view, double> Likings[] = {
        {"records.ChallengeBtn", 1}, // a tab, unlike the other buttons with this name
        {".OnlineMatchBtn", 10},
        {".PrivateMatchBtn", 5},
        {".CarromBWBtn", 60},
        {"rooms[0].betBtn", 60},
        {".StartBtn", 40},
        {".startBtn", 30},
        {".PlayBtn", 30},
        {".playBtn", 30},
        {".ChallengeBtn", 15},
        {".actionBtn", 20},
        {".createBtn", 20},
        {".BTN_invite", 10},
        {".Accept", 60},
        {".AcceptBtn", 60},
        {".ShareBtn", 5},
        {".ContinueSearch", 10},
        {".finishBtn", 40},
        {".chestButton", 30},
        {".buyBtn", 10},
        {".ReplayBtn", 10},
        {".ExitBtn", 0.3},
        {".LeaveBtn", 0.3},
        {".SettingBtn", 0.2},
        {".LoginBtn", 0.3},
        {".FbButton", 0.3},
    };
    /// Buttons of home that all players like most, one after the other, so that they meet in matches.
    static constexpr std::string_view Favourites[] = {".OnlineMatchBtn", ".PrivateMatchBtn", ".RewardTab",
                                                      ".OnlineMatchBtn", ".FriendsTab",      ".ChestsTab",
                                                      ".PracticeBtn"};
    static constexpr int64_t FavouriteMilliseconds = 100'000;
    /// While one of these screens is on top, the player watches, waits, or has put the phone on the table.
    static constexpr std::string_view WatchedScreens[] = {
        "GameMultiplayerUI",    "GameUI",        "CallAppUi", "PreGameUI",
        "PrivateRoomConnecter", "TestStorePage", "TestAdvert"};

    double likingOf(const Control& control) const {
        auto path = control.path();
        if (path.starts_with("SocialPicker.accounts")) return path == ownSocialAccount();
        auto favourite = size_t(driver().utc() / FavouriteMilliseconds) % std::size(Favourites);
        if (path.ends_with(Favourites[favourite])) return 100;
        for (auto& [ending, liking] : Likings)
            if (path.ends_with(ending)) return liking;
        return 1;
    }

    void pressAny() {
        auto controls = findObjects<Control>(*app().scenes().root()->parent(), [](Control& control) {
            return control.canTouch() && (dynamic_cast<Button*>(&control) || dynamic_cast<Toggle*>(&control));
        });
        double sum = 0;
        for (auto* control : controls) sum += likingOf(*control);
        double choice = random.between(0, sum);
        for (auto* control : controls) {
            if ((choice -= likingOf(*control)) >= 0) continue;
            auto* card = dynamic_cast<BuddyRequestPopup*>(control->parent());
            bool isInvitation = card && card->notification.kind == FriendNotification::Kind::Challenge;
            if (isInvitation && control == &card->Accept) acceptedFriend = card->notification.uid;
            return press(control->path());
        }
    }

    Games& games;
    Random random;
    const bool printsStory;
};
