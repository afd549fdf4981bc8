#pragma once

#include <string>

// What mails to the makers say by themselves.

/// Of the device and the player.
std::string deviceLines();
/// Of the last online match.
std::string matchLines();
/// All of it, below a place for what he wants to say.
std::string feedbackText();
