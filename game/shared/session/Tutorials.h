#pragma once

#include "platform/App.h"

template <class T> class Pref;

/// Which of the two lessons are still due.
class Tutorials {
public:
    /// Whether it is still due: for players who have played nothing, until it is set to false.
    bool Tutorial();
    bool Tutorial2();
    /// One of them is due for a player who is not a developer. Unlike those two, asking changes nothing.
    bool isNewPlayer();
    void SetTutorial(bool due);
    void SetTutorial2(bool due);
    /// Developers get the tutorials once in this run, whatever they have played.
    bool enableTutorial_session = false;

private:
    bool hasPlayed();
    bool isTutorialDue(bool& shown, const Pref<bool>& stored);

    bool _tutorialShown = false, _tutorialShown2 = false;
};

/// Those of the running game.
inline Tutorials& tutorials() { return app().the<Tutorials>(); }
