#pragma once

class Object;

/// Lets the player sign in with the social network. What changes the account ends at home, however late; the
/// scene waits for it.
void signInFromProfile(Object& scene);
