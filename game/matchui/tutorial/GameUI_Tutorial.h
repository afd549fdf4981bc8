#pragma once

#include "match/GameManager.h"
#include "matchui/tutorial/WelcomeTutorialBox.h"
#include "platform/Screen.h"

/// Leads a new player through the first lesson: it greets, a hand shows what to do, the player does it, and
/// the token in the pocket is cheered.
///
/// There are two kinds of lesson, by `Prefs::TutorialAB`. "A" greets and ends with a message and goes on to
/// the levels; "B" runs by itself and goes home.
class GameUI_Tutorial : public Screen, public TutorialHud {
public:
    explicit GameUI_Tutorial(GameManager& match);

    enum Message { Welcome, Complete };
    /// One end of the lesson: the player reads it, or time passes.
    void showTutorialPopup(Message which);
    /// On from that message: to the first step, or out of the lesson.
    void ContinueBtn_OnClick();
    /// Leaves the lesson for good.
    void SkipBtn_OnClick();

    /// The striker and the target are there: aim and shoot.
    void setViewForStep2() override;
    /// The finger has understood: nothing more to show.
    void hideViews();
    void finish() override;

    // --- What there is to see

    WelcomeTutorialBox welcomeBox{*this};
    /// The other kind's greeting, which waits until the lesson begins.
    Node newWelcomeBox{*this, "newWelcomeBox"};
    Text welcomeText{newWelcomeBox, "text", "Welcome_to_carrom"};
    Text text2{*this, "text2", "Slide_the_striker_GameUI_Tutorial"};
    enum class Gesture { None, Slide, Shoot };
    /// What those words are about. It stays with them when the hand has gone.
    Prop<Gesture> topic{*this, "topic", Gesture::Slide};
    Button skipBtn{*this, "skipBtn"};
    Text skipText{*this, "skipText", "SKIP"};
    /// What the hand does.
    Prop<Gesture> gesture{*this, "gesture"};
    /// The shot that it shows, as x and z of its corners: the striker, where it meets the token, the token,
    /// the pocket.
    Prop<std::vector<double>> shot{*this, "shot"};
    /// What has been let off so far.
    Prop<int> confetti{*this, "confetti", 0};

private:
    void started() override;
    void paused(bool on) override;
    /// Nothing lies over the lesson, and it is left by its own buttons.
    bool back() override { return true; }

    void greet();
    void enableStep1ForTutorial();
    void enableStep2ForTutorial();
    void showStriker();
    Routine clearTable();
    Routine ShowTutorialCompletDialog();
    void end();
    bool leave();
    void report(const char* event) const;

    GameManager& match;
    Board& board = match.board;
    Slider& slider = *board.sliders[0];
    Striker& striker = *board.strikers[0];
    const bool isLong;
    Message action = Welcome;
};
