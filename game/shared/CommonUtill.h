#pragma once

#include "rules/Seats.h"
#include "shared/SupportMail.h"
#include "time/Dates.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// The helpers that every screen reaches for, under one name: dates, seats and mails have classes of their
/// own.
struct CommonUtill : Dates, Seats, SupportMail {
    static constexpr const char* HashTagText = "Check out Carrom Zelvar By Orvane!";
    /// The messaging app for invitations.
    static constexpr const char* packageName = "com.whatsapp";

    // --- Matches and rooms

    /// Eight digits that friends can type. Another room may have them: who makes a room tries again then.
    static std::string generateRoomId();
    /// Entry fee of a bet room; nothing for an unknown room or an unreadable table.
    static std::optional<int64_t> getCoinFromBetId(int id);

    // --- Numbers

    /// Carries a value from one range over to another, also beyond its ends.
    static float Map(float value, float fromMin, float fromMax, float toMin, float toMax);
    /// At most two decimals, and none that says nothing: 45, 45.5, 45.68
    static std::string Get_RoundValue(float value);
    /// An amount given as "12,500" in the short form; nothing for a text that is no number.
    static std::optional<std::string> GetCommaSeprateText(std::string_view amount);

    // --- Texts

    /// The last `count` characters, or the whole text when it has no more.
    static std::string GetLast(std::string_view text, int count);
    /// A term with one parameter filled in; the term's key where no language has it.
    static std::string GetTranslatedText(const std::string& parameter, const std::string& value,
                                         const std::string& term);
    /// What a language calls itself, by its English name; unknown names come back.
    static std::string getLanguageName(const std::string& name);

    // --- The device

    /// Grows with each version; tells players of different versions what they can do together.
    static int GetVersionCode();
    static int getSDKInt();
    /// Empty where the system gives none.
    static std::string getAndroidId();
    /// Two letters, from the SIM card; empty when unknown.
    static std::string GetCountryCode();
    /// "a" or "i"
    static std::string getOsName();
    /// Whether the messaging app that friends are invited with is there.
    static bool CheckIfAppInstalled();
    /// Shares an invitation: by that messaging app, or, `generic`, by any that the player chooses.
    static void ShareTextInAnroid(bool generic, const std::string& message, const std::string& subject);
    /// Opens the game's page in the store.
    static void goToStore();

    /// The player has watched a video for a time without adverts, and it isn't over.
    static bool isAdsRemoved() { return adsRemovedUntil() > getCurrentTime(); }
    /// The end of the last such time, Unix milliseconds; 0 if there was none.
    static int64_t adsRemovedUntil();
};
