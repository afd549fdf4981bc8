#pragma once

#include "match/GameManager.h"
#include "matchui/tutorial/WelcomeTutorialBox.h"
#include "platform/Screen.h"

/// Runs the first lesson of a new player: a hand shows each step, and the player repeats it. The lesson ends
/// when the token is pocketed.
///
/// `Prefs::TutorialAB` selects one of two versions. Version "A" has popups before and after the lesson, and
/// leads to the levels of the campaign. Version "B" has no popups, and leads to the home screen.
class GameUI_Tutorial : public Screen, public TutorialHud {
public:
    explicit GameUI_Tutorial(GameManager& match);

    enum Message { Welcome, Complete };
    /// Shows the message at the start or the end of the lesson. Version "B" only waits for a moment instead.
    void showTutorialPopup(Message message);
    /// Continues after a message: begins the first step, or ends the lesson.
    void ContinueBtn_OnClick();
    /// Leaves the lesson. It isn't shown again.
    void SkipBtn_OnClick();

    /// Begins the second step: explains how to aim and shoot.
    void setViewForStep2() override;
    /// Hides the instructions, because the player has started to aim.
    void hideViews();
    void finish() override;

    // --- Displayed state

    WelcomeTutorialBox welcomeBox{*this};
    /// The greeting of version "B". It stays visible until the first step begins.
    Node newWelcomeBox{*this, "newWelcomeBox"};
    Text welcomeText{newWelcomeBox, "text", "Welcome_to_carrom"};
    Text text2{*this, "text2", "Slide_the_striker_GameUI_Tutorial"};
    enum class Gesture { None, Slide, Shoot };
    /// The gesture that the text in `text2` explains. It selects the icon beside the text.
    Prop<Gesture> topic{*this, "topic", Gesture::Slide};
    Button skipBtn{*this, "skipBtn"};
    Text skipText{*this, "skipText", "SKIP"};
    /// The gesture that an animated hand shows to the player.
    Prop<Gesture> gesture{*this, "gesture"};
    /// The demonstrated shot, as four points with x and z: the striker before and at the hit, the token, and
    /// the pocket.
    Prop<std::vector<double>> shot{*this, "shot"};
    /// Number of confetti bursts so far.
    Prop<int> confetti{*this, "confetti", 0};

private:
    void started() override;
    void paused(bool on) override;
    /// Ignores the back key, because the lesson has its own buttons to leave.
    bool back() override { return true; }

    void greet();
    void enableStep1ForTutorial();
    void enableStep2ForTutorial();
    void showStriker();
    Routine clearTable();
    Routine ShowTutorialCompletDialog();
    void completeTutorial();
    bool openNextScreen();
    void logStep(const char* event) const;

    GameManager& match;
    Board& board = match.board;
    Slider& slider = *board.sliders[0];
    Striker& striker = *board.strikers[0];
    const bool isVersionA;
    Message currentMessage = Welcome;
};
