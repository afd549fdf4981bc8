#pragma once

#include "rules/Seats.h"
#include "shared/SupportMail.h"
#include "time/Dates.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// Helper functions that many screens use. The base classes add functions for dates, seats and support mails.
struct CommonUtill : Dates, Seats, SupportMail {
    static constexpr const char* HashTagText = "Check out Carrom Zelvar By Orvane!";
    /// The messaging app that sends invitations.
    static constexpr const char* packageName = "com.whatsapp";

    // --- Matches and rooms

    /// Returns a random number of eight digits for a private room. Friends type this number to join the room.
    /// If another room has the same number already, the caller must try again.
    static std::string generateRoomId();
    /// Returns the entry fee of a bet room. Returns nothing if the room is unknown or the bet table can't be
    /// read.
    static std::optional<int64_t> getCoinFromBetId(int id);

    // --- Numbers

    /// Maps a value linearly from one range to another. Values outside the first range are extrapolated.
    static float Map(float value, float fromMin, float fromMax, float toMin, float toMax);
    /// Formats a number with at most two decimals and without trailing zeros: 45, 45.5, 45.68
    static std::string Get_RoundValue(float value);
    /// Converts an amount such as "12,500" to its short form, "12.5K". Returns nothing if the text isn't a
    /// number.
    static std::optional<std::string> GetCommaSeprateText(std::string_view amount);

    // --- Texts

    /// Returns the last `count` characters, or the whole text if it is shorter.
    static std::string GetLast(std::string_view text, int count);
    /// Translates a term and fills in one parameter. Returns the term's key if no language has a translation.
    static std::string GetTranslatedText(const std::string& parameter, const std::string& value,
                                         const std::string& term);
    /// Returns the name of a language in that language, such as "Deutsch" for "German". An unknown name is
    /// returned unchanged.
    static std::string getLanguageName(const std::string& name);

    // --- The device

    /// Returns the app's version code, which grows with each version. The players of a match exchange their
    /// codes to find out which features both apps have.
    static int GetVersionCode();
    static int getSDKInt();
    /// Returns the device id, or an empty text if the system doesn't provide one.
    static std::string getAndroidId();
    /// Returns the two-letter country code of the SIM card. Empty if unknown.
    static std::string GetCountryCode();
    /// Returns "a" for Android or "i" for iOS.
    static std::string getOsName();
    /// Returns whether the messaging app for invitations is installed.
    static bool CheckIfAppInstalled();
    /// Shares an invitation through the messaging app. If `generic` is true, the player chooses the app.
    static void ShareTextInAnroid(bool generic, const std::string& message, const std::string& subject);
    /// Opens the game's page in the app store.
    static void goToStore();

    /// True while adverts are switched off because the player has watched a video.
    static bool isAdsRemoved() { return adsRemovedUntil() > getCurrentTime(); }
    /// Returns the end of the current or last advert-free period, in Unix milliseconds. Returns 0 if there
    /// was none.
    static int64_t adsRemovedUntil();
};
