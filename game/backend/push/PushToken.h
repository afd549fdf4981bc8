#pragma once

#include <string>

// Where push messages reach this device.

/// Gives this device a new token; friends' games learn of it when their next message is turned down.
void UpdateFCM_Token();
void OnTokenReceived(const std::string& token);
void SendFcmToken(const std::string& token);
/// Renews an old token, and sends one that the server hasn't got.
void UpdateTokenAfterCertainDays();
