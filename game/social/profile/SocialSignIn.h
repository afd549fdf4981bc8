#pragma once

class Object;

/// Lets the player sign in with the social network. Then opens the home screen, unless the player has
/// cancelled or `scene` was destroyed.
void signInFromProfile(Object& scene);
