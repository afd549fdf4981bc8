#pragma once

class Object;

/// Lets the player sign in with the social network. The app opens the home screen when that has succeeded or
/// failed, but not if the player has cancelled. `scene` receives the answer, however late it is.
void signInFromProfile(Object& scene);
