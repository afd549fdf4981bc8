#pragma once

#include "platform/App.h"

template <class T> class Pref;

/// Decides which of the two tutorials the player still has to play.
class Tutorials {
public:
    /// Returns whether the first of the two tutorials must be shown.
    bool Tutorial();
    bool Tutorial2();
    /// Returns whether the player has never played, and still has a tutorial to play.
    bool isNewPlayer();
    void SetTutorial(bool due);
    void SetTutorial2(bool due);
    /// For developers. If true, the tutorials are also shown to a player who has already played.
    bool enableTutorial_session = false;

private:
    bool hasPlayed();
    bool checkTutorial(bool& shown, const Pref<bool>& stored);

    bool _tutorialShown = false, _tutorialShown2 = false;
};

inline Tutorials& tutorials() { return app().singleton<Tutorials>(); }
