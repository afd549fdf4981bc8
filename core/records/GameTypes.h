#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

/// Kind of match.
enum class GameTypeEnum : int32_t {
    MULTIPLAYER,    ///< online, against players that matchmaking finds
    PRIVATE,        ///< online, in a private room
    TUTORIAL,       ///< the first-time tutorial
    CHALLENGE,      ///< a level of the campaign
    COMPUTER,       ///< against the computer
    LOCAL,          ///< two players at one device
    TEAM_UP,        ///< four seats, offline
    GOLD,           ///< online, in the timed gold mode
    SUPERSHOT = 10, ///< the daily trick shot; 8 and 9 were others
};

/// Variant of the rules.
enum class GameModeEnum : int32_t {
    BW,        ///< classic: black, white, and the queen with her cover
    FREESTYLE, ///< points for each token
    DISCPOOL,  ///< without the queen
};

/// Seats of a match; the value is their number.
enum class GameVSTypeEnum : int32_t { NONE = 0, VS1 = 2, VS2 = 4 };

/// Who plays the four seats of an offline team-up match.
enum class TeamUpEnum : int32_t { SOLO, DUO, VSSOLO, VSDUO };

/// Strength of a computer player; `OLD` is the simple one of early versions.
enum class AITier : int32_t { UNDEFINED, OLD, EASY, MEDIUM, HARD };

/// Board that the league and leaderboard screen opens on.
enum class LeagueEnum : int32_t { LEAGUEBOARD, LEADERBOARD };

// Members by name, for tools and logs. Each enum has a table of its own.

template <class E> struct EnumMember {
    E value;
    std::string_view name;
};

template <class E> inline constexpr EnumMember<E> EnumMembers[] = {};

template <>
inline constexpr EnumMember<GameTypeEnum> EnumMembers<GameTypeEnum>[] = {
    {GameTypeEnum::MULTIPLAYER, "MULTIPLAYER"}, {GameTypeEnum::PRIVATE, "PRIVATE"},
    {GameTypeEnum::TUTORIAL, "TUTORIAL"},       {GameTypeEnum::CHALLENGE, "CHALLENGE"},
    {GameTypeEnum::COMPUTER, "COMPUTER"},       {GameTypeEnum::LOCAL, "LOCAL"},
    {GameTypeEnum::TEAM_UP, "TEAM_UP"},         {GameTypeEnum::GOLD, "GOLD"},
    {GameTypeEnum::SUPERSHOT, "SUPERSHOT"},
};
template <>
inline constexpr EnumMember<GameModeEnum> EnumMembers<GameModeEnum>[] = {
    {GameModeEnum::BW, "BW"},
    {GameModeEnum::FREESTYLE, "FREESTYLE"},
    {GameModeEnum::DISCPOOL, "DISCPOOL"},
};
template <>
inline constexpr EnumMember<GameVSTypeEnum> EnumMembers<GameVSTypeEnum>[] = {
    {GameVSTypeEnum::NONE, "NONE"},
    {GameVSTypeEnum::VS1, "VS1"},
    {GameVSTypeEnum::VS2, "VS2"},
};
template <>
inline constexpr EnumMember<TeamUpEnum> EnumMembers<TeamUpEnum>[] = {
    {TeamUpEnum::SOLO, "SOLO"},
    {TeamUpEnum::DUO, "DUO"},
    {TeamUpEnum::VSSOLO, "VSSOLO"},
    {TeamUpEnum::VSDUO, "VSDUO"},
};
template <>
inline constexpr EnumMember<LeagueEnum> EnumMembers<LeagueEnum>[] = {
    {LeagueEnum::LEAGUEBOARD, "LEAGUEBOARD"},
    {LeagueEnum::LEADERBOARD, "LEADERBOARD"},
};

template <>
inline constexpr EnumMember<AITier> EnumMembers<AITier>[] = {
    {AITier::UNDEFINED, "UNDEFINED"}, {AITier::OLD, "OLD"},   {AITier::EASY, "EASY"},
    {AITier::MEDIUM, "MEDIUM"},       {AITier::HARD, "HARD"},
};

template <class E> constexpr std::string_view nameOf(E value) {
    for (auto& member : EnumMembers<E>)
        if (member.value == value) return member.name;
    return {};
}

template <class E> constexpr std::optional<E> valueOf(std::string_view name) {
    for (auto& member : EnumMembers<E>)
        if (member.name == name) return member.value;
    return {};
}
