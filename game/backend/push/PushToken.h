#pragma once

#include <string>

// The push token of this device. Friends' devices need it to send messages to the player.

/// Creates a new push token for this device. Friends' devices load it when their next message to the old
/// token is rejected.
void UpdateFCM_Token();
void OnTokenReceived(const std::string& token);
void SendFcmToken(const std::string& token);
/// Replaces the push token after some days. If the server hasn't confirmed the current token, sends it again.
void UpdateTokenAfterCertainDays();
