#pragma once

class Object;

/// Lets the player sign in with the social network. If the account changes, the game then opens home. `scene`
/// receives the answer, however late it is.
void signInFromProfile(Object& scene);
