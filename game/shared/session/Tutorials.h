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
    /// Returns whether a tutorial is due because the player is new. Ignores `enableTutorial_session`, and
    /// changes nothing.
    bool isNewPlayer();
    void SetTutorial(bool due);
    void SetTutorial2(bool due);
    /// True if developers get each tutorial once until the app is closed, even if they have played before.
    bool enableTutorial_session = false;

private:
    bool hasPlayed();
    bool isTutorialDue(bool& shown, const Pref<bool>& stored);

    bool _tutorialShown = false, _tutorialShown2 = false;
};

/// Returns the app's `Tutorials`.
inline Tutorials& tutorials() { return app().the<Tutorials>(); }
