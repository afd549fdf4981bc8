#pragma once

#include "platform/App.h"

template <class T> class Pref;

/// Decides which of the two tutorials the player still has to play.
class Tutorials {
public:
    /// Returns whether the first tutorial is due. It is due for a player who has never played, until
    /// `SetTutorial(false)` is called.
    bool Tutorial();
    bool Tutorial2();
    /// Returns whether a tutorial is due for a real new player, not for a developer. Unlike `Tutorial`, this
    /// function changes nothing.
    bool isNewPlayer();
    void SetTutorial(bool due);
    void SetTutorial2(bool due);
    /// If true, developers get each tutorial once in this run, even if they have played before.
    bool enableTutorial_session = false;

private:
    bool hasPlayed();
    bool isTutorialDue(bool& shown, const Pref<bool>& stored);

    bool _tutorialShown = false, _tutorialShown2 = false;
};

/// Returns the tutorial state of the running game.
inline Tutorials& tutorials() { return app().the<Tutorials>(); }
