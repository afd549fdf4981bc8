#include "match/board/Callouts.h"

#include "match/GameAudioHolder.h"
#include "match/teamup/Player.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/session/ChosenMatch.h"

#include <algorithm>

namespace {

constexpr double SmallSeconds = 1.4, WideSeconds = 2.4;

using Sounds = GameAudioHolder;

struct BannerLook {
    Callout callout;
    const char* name;
    /// Text key of the banner. Null for the streak banner, whose text depends on the length of the streak.
    const char* term;
    void (Sounds::*sound)() = nullptr;
    /// Height of the dark strip behind a wide banner. 0 for a small banner.
    int stripHeight = 0;
    /// True if this banner is only shown when no other banner is visible.
    bool isLowPriority = stripHeight == 0;
};
constexpr BannerLook Banners[] = {
    {Callout::Foul, "foul", "FOUL", &Sounds::PlayFoul},
    {Callout::Combo, "combo", "combo_shot_X", &Sounds::PlayAwesome},
    {Callout::Streak, "streak", nullptr},
    {Callout::Queen, "queen", "queen_is_yours", &Sounds::PlayFantastic, 360, true},
    {Callout::YouWin, "win", "You_Win", &Sounds::PlayLevelComplete, 250},
    {Callout::PerfectWin, "perfect", "perfect_win", &Sounds::PlayLevelComplete, 381},
    {Callout::OpponentSlayer, "slayer", "opponent_slayer", &Sounds::PlayLevelComplete, 320},
    {Callout::YouLose, "lose", "You_Lose", nullptr, 250},
    {Callout::Oops, "oops", "oops", nullptr, 380},
    {Callout::NiceShot, "nice", "Nice_Shot", nullptr, 250},
    {Callout::GoodShot, "good", "Good_Shot", nullptr, 250},
    {Callout::FantasticShot, "fantastic", "Fantastic_Shot", nullptr, 350},
    {Callout::BullsEye, "bullseye", "Bulls_eye", nullptr, 275},
};
/// Languages in which banners have no dark strip.
constexpr std::string_view WithoutStrip[] = {"hi", "ar", "bn", "gu", "ja", "kn",
                                             "ko", "mr", "ta", "te", "zh", "ur"};
constexpr const char* StreakTerms[] = {"streak_X2", "hot_streak_x3", "wizard_streak_4"};

} // namespace

Callouts::Callouts(Node& board) : Node(board, "callouts") {}

bool Callouts::show(Callout callout, int seat, int count) {
    auto& look = *std::ranges::find(Banners, callout, &BannerLook::callout);
    bool isSmall = look.stripHeight == 0, isSuppressed = look.isLowPriority && alreadyAToast();
    // The sound of a small banner is played even if the banner itself isn't shown.
    if (auto* sounds = find<Sounds>(); sounds && look.sound && (isSmall || !isSuppressed))
        (sounds->*look.sound)();
    auto type = chosenMatch().GameType;
    bool isTutorial = type == GameTypeEnum::TUTORIAL || type == GameTypeEnum::SUPERSHOT;
    // `canShowToast` returns false if the computer plays the seat.
    if (!canShowToast(seat) || (isSmall && isTutorial) || isSuppressed) return false;

    auto& banner = isSmall ? small : wide;
    banner.look = look.name;
    // In some languages, banners have no dark strip behind the text.
    banner.strip =
        std::ranges::count(WithoutStrip, app().singleton<Texts>().languageCode()) ? 0 : look.stripHeight;
    banner.pocket = isSmall ? pocketName : -1; // small banners appear at the pocket of the last piece
    const char* streakTerm = StreakTerms[std::clamp(count, 2, 4) - 2]; // for streaks of 2, 3 and 4 shots
    banner.text.term(look.term ? look.term : streakTerm, {{"X", std::to_string(count)}});
    banner.number += 1; // starts the banner's animation
    banner.show();
    const char* hideTimer = isSmall ? "HideWorldCallout" : "HideUICallout";
    cancel(hideTimer);
    // In version "B" of the tutorial, this banner stays visible until the next screen appears.
    if (callout == Callout::BullsEye && Prefs::TutorialAB != "A") return true;
    later(hideTimer, isSmall ? SmallSeconds : WideSeconds, [&banner] { banner.hide(); });
    return true;
}

/// Returns false if the computer plays the seat: only people get banners.
bool Callouts::canShowToast(int seat) const {
    auto& match = chosenMatch();
    if (match.IsComputerType()) return seat == 0;
    return !match.IsTeamUpMode() || isPerson(match.TeamUpType, seat);
}
