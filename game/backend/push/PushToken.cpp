#include "backend/push/PushToken.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/push/TokenDocument.h"
#include "platform/Crypto.h"
#include "platform/Json.h"
#include "platform/Numbers.h"
#include "shared/prefs/AccountPrefs.h"
#include "time/Dates.h"

namespace {

/// Returns the whole days since a stored time. Older versions stored Unix milliseconds, or a date in the
/// format of the device's region.
std::optional<int64_t> daysSince(const std::string& stored) {
    using namespace std::chrono;
    if (auto unixTime = numberOf<int64_t>(stored); unixTime >= 0)
        return milliseconds(app().utc() - *unixTime) / days(1);
    auto date = Dates::ReadDateTime(stored);
    if (!date) date = Dates::GetParsedTime(stored);
    return date ? std::optional((Dates::getLocalTime() - *date) / days(1)) : std::nullopt;
}

} // namespace

void UpdateFCM_Token() { OnTokenReceived(newSecret()); }

void OnTokenReceived(const std::string& token) {
    Prefs::FcmToken = token;
    Prefs::isFcmTokenRegister = "0";
    SendFcmToken(token);
}

/// Stores the device's push token on the server, so that friends can send messages to the player.
void SendFcmToken(const std::string& token) {
    auto uid = hub().getCurrentUserId();
    if (token.empty() || uid.empty() || hub().isPause) return; // `isPause`: the app is in the background
    auto onStored = [token](bool isStored) {
        // Marks the push token as stored on the server, unless a newer token has replaced it since.
        if (!isStored || Prefs::FcmToken != token) return;
        Prefs::isFcmTokenRegister = "1";
        Prefs::LastTokenRefreshDay = Dates::getCurrentDateTime();
    };
    auto document = cloud().document(TokenDocument::Collection, uid);
    document.set(recordJson(TokenDocument{token}), {&hub(), onStored});
}

/// Creates a new push token if there is none or the old one has reached its maximum age. Otherwise, sends the
/// old one to the server if the server doesn't have it yet.
void UpdateTokenAfterCertainDays() {
    if (Prefs::LastTokenRefreshDay != "") {
        auto days = daysSince(Prefs::LastTokenRefreshDay); // nothing if the stored date is invalid
        if (!days || *days >= Prefs::FcmTokenResetMinDays) return UpdateFCM_Token();
    }
    if (Prefs::FcmToken == "")
        OnTokenReceived(newSecret());          // the game creates its push token itself
    else if (Prefs::isFcmTokenRegister != "1") // "1": the server has stored the token
        SendFcmToken(Prefs::FcmToken);
}
