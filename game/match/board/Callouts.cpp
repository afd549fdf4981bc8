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
    /// Without one it depends on the count.
    const char* term;
    void (Sounds::*sound)() = nullptr;
    enum { Small, Wide } size = Wide;
    /// Dropped while another one is up.
    bool alone = size == Small;
};
constexpr BannerLook Banners[] = {
    {Callout::Foul, "foul", "FOUL", &Sounds::PlayFoul, BannerLook::Small},
    {Callout::Combo, "combo", "combo_shot_X", &Sounds::PlayAwesome, BannerLook::Small},
    {Callout::Streak, "streak", nullptr, nullptr, BannerLook::Small},
    {Callout::Queen, "queen", "queen_is_yours", &Sounds::PlayFantastic, BannerLook::Wide, true},
    {Callout::YouWin, "win", "You_Win", &Sounds::PlayLevelComplete},
    {Callout::PerfectWin, "perfect", "perfect_win", &Sounds::PlayLevelComplete},
    {Callout::OpponentSlayer, "slayer", "opponent_slayer", &Sounds::PlayLevelComplete},
    {Callout::YouLose, "lose", "You_Lose"},
    {Callout::Oops, "oops", "oops"},
    {Callout::NiceShot, "nice", "Nice_Shot"},
    {Callout::GoodShot, "good", "Good_Shot"},
    {Callout::FantasticShot, "fantastic", "Fantastic_Shot"},
    {Callout::BullsEye, "bullseye", "Bulls_eye"},
};
constexpr const char* StreakTerms[] = {"streak_X2", "hot_streak_x3", "wizard_streak_4"};

} // namespace

Callouts::Callouts(Node& board) : Node(board, "callouts") {}

bool Callouts::show(Callout callout, int seat, int count) {
    auto& look = *std::ranges::find(Banners, callout, &BannerLook::callout);
    if (auto* sounds = find<Sounds>(); sounds && look.sound) (sounds->*look.sound)();
    bool isSmall = look.size == BannerLook::Small;
    auto type = chosenMatch().GameType;
    bool isLesson = type == GameTypeEnum::TUTORIAL || type == GameTypeEnum::SUPERSHOT;
    if (!canShowToast(seat) || (isSmall && isLesson) || (look.alone && alreadyAToast())) return false;

    auto& banner = isSmall ? small : wide;
    banner.look = look.name;
    banner.pocket = isSmall ? pocketName : -1;
    banner.text.term(look.term ? look.term : StreakTerms[std::clamp(count, 2, 4) - 2],
                     {{"X", std::to_string(count)}});
    banner.number += 1;
    banner.show();
    const char* end = isSmall ? "HideWorldCallout" : "HideUICallout";
    cancel(end);
    // The reward for the whole tutorial stays, where the next screen follows at once.
    if (callout == Callout::BullsEye && Prefs::TutorialAB != "A") return true;
    later(end, isSmall ? SmallSeconds : WideSeconds, [&banner] { banner.hide(); });
    return true;
}

/// Of the seats at one device, those of the computer and of other teams earn in silence.
bool Callouts::canShowToast(int seat) const {
    auto& match = chosenMatch();
    if (match.IsComputerType()) return seat == 0;
    return !match.IsTeamUpMode() || isPerson(match.TeamUpType, seat);
}
