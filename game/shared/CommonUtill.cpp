#include "shared/CommonUtill.h"

#include "platform/App.h"
#include "platform/Characters.h"
#include "platform/Crypto.h"
#include "platform/Device.h"
#include "platform/Numbers.h"
#include "platform/Texts.h"
#include "records/BetRoom.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/PlayerStats.h"

#include <charconv>

std::string CommonUtill::generateRoomId() {
    std::string id;
    for (unsigned char byte : strongRandomBytes(8)) id += char('0' + byte % 10);
    return id;
}

std::optional<int64_t> CommonUtill::getCoinFromBetId(int id) {
    auto bets = readRecordText<Bets>(Prefs::GetBetData());
    auto* room = bets ? findBet(*bets, id) : nullptr;
    return room ? std::optional<int64_t>(room->fee) : std::nullopt;
}

float CommonUtill::Map(float value, float fromMin, float fromMax, float toMin, float toMax) {
    return (value - fromMin) * (toMax - toMin) / (fromMax - fromMin) + toMin;
}

std::string CommonUtill::Get_RoundValue(float value) {
    char digits[64];
    std::string text(digits, std::to_chars(digits, std::end(digits), value, std::chars_format::fixed, 2).ptr);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text == "-0" ? "0" : text;
}

std::optional<std::string> CommonUtill::GetCommaSeprateText(std::string_view amount) {
    std::string digits(amount);
    std::erase(digits, ',');
    int64_t number = 0;
    auto end = digits.data() + digits.size();
    auto result = std::from_chars(digits.data(), end, number);
    if (result.ec != std::errc() || result.ptr != end) return {};
    return Formatter::AbbreviateNumber(number); // "12,500" becomes "12.5K"
}

std::string CommonUtill::GetLast(std::string_view text, int count) {
    return std::string(lastCharacters(text, count));
}

std::string CommonUtill::GetTranslatedText(const std::string& parameter, const std::string& value,
                                           const std::string& term) {
    return app().singleton<Texts>().translate(term, {{parameter, value}}).value_or(term);
}

std::string CommonUtill::getLanguageName(const std::string& name) {
    auto* language = Texts::find(name);
    return language ? language->ownName : name;
}

int CommonUtill::GetVersionCode() { return app().device().versionCode; }

int CommonUtill::getSDKInt() { return app().device().sdkLevel; }

std::string CommonUtill::getAndroidId() {
    constexpr int FirstSdkWithId = 26;
    return getSDKInt() >= FirstSdkWithId ? app().device().id : "";
}

std::string CommonUtill::GetCountryCode() { return app().device().country; }

std::string CommonUtill::getOsName() { return std::string(1, app().device().os); }

bool CommonUtill::CheckIfAppInstalled() {
    auto* device = find<DeviceActions>();
    return device && device->hasApp(packageName);
}

void CommonUtill::ShareTextInAnroid(bool generic, const std::string& message, const std::string& subject) {
    if (auto* device = find<DeviceActions>())
        device->share({.subject = subject, .text = message, .app = generic ? "" : packageName});
}

void CommonUtill::goToStore() {
    if (auto* device = find<DeviceActions>()) device->openLink(Constants::GameLinkAndroid);
}

int64_t CommonUtill::adsRemovedUntil() {
    std::string end = Prefs::RemoveAdsTime;
    if (end.empty()) return 0;
    if (auto unixTime = numberOf<int64_t>(end)) return *unixTime;
    // Older versions of the game stored a date as text.
    auto date = ReadDateTime(end);
    if (!date) date = GetParsedTime(end);
    return date ? date->time_since_epoch().count() : 0; // in milliseconds, like `unixTime`
}
