#pragma once

#include "shared/services/Sound.h"

/// Sound effects that several screens play. An effect that only one feature plays is defined in that
/// feature's files. `GameAudioHolder` plays the sounds of a match.
namespace Clip {

using enum AudioSource;
using enum SoundEffect::Overlap;

// Sounds of all screens
inline constexpr SoundEffect Button{"button", Effects, Replace};
inline constexpr SoundEffect Swoosh{"swoosh", Popups, Replace};
inline constexpr SoundEffect CoinCollect{"coin-collect", Effects, Replace};
inline constexpr SoundEffect GemCollect{"gem-collect", Effects, Replace};
inline constexpr SoundEffect LevelIngame{"level-up"};
inline constexpr SoundEffect TurnTimer{"countdown-tick"};

// Sounds of the search for opponents
inline constexpr SoundEffect Bet{"bet-room", Effects, Replace};
inline constexpr SoundEffect Thump{"thump", Effects, Mix};
inline constexpr SoundEffect OpponentFound{"opponent-found"};
inline constexpr SoundEffect VS{"versus"};

// Sounds of wheels of fortune and of coins
inline constexpr SoundEffect SpinStart{"spin-start"};
inline constexpr SoundEffect Spinning{"spinning"}; ///< played when a peg of the wheel passes the pointer
inline constexpr SoundEffect SpinReward{"spin-reward"};
inline constexpr SoundEffect HotWheelSpinComplete{"wheel-stop"};
inline constexpr SoundEffect WheelFlip{"wheel-flip"};
inline constexpr SoundEffect CoinFlip{"coin-flip"};
inline constexpr SoundEffect CoinAppear{"coin-appear"};
inline constexpr SoundEffect CoinFalling{"coins-falling"};
inline constexpr SoundEffect ScoreReceived{"score-received"};
inline constexpr SoundEffect ScoreCounter{"score-counter", Layers, IfSilent};

// Sounds of chests, cards and the shop for cosmetic items
inline constexpr SoundEffect ChestPromptHome{"chest-prompt"};
inline constexpr SoundEffect ChestUnlockTimer{"chest-unlock-timer"};
inline constexpr SoundEffect ChestUnlocked{"chest-unlocked"};
inline constexpr SoundEffect ChestAchieveGameOver{"chest-won"};
inline constexpr SoundEffect ProChestAction{"chest-open-pro"};
inline constexpr SoundEffect EliteChestAction{"chest-open-elite"};
inline constexpr SoundEffect MasterChestAction{"chest-open-master"};
inline constexpr SoundEffect GMasterChestAction{"chest-open-grand-master"};
inline constexpr SoundEffect CardThrow{"card-throw"};
inline constexpr SoundEffect CardFlip{"card-flip"};
inline constexpr SoundEffect AssetsStoreScreenOpen{"store-opens"};
inline constexpr SoundEffect StrikerShine{"striker-shine"};

// Sounds of the seven-day reward
inline constexpr SoundEffect FTUPopup{"welcome-reward", Loops, Replace};
inline constexpr SoundEffect ActiveCard{"card-active", Effects, Replace};
inline constexpr SoundEffect WooshImpact{"woosh-impact", Loops, Replace};

// Sounds of daily tasks, the piggy bank and leagues
inline constexpr SoundEffect TaskChestDrop{"task-chest-drop", Effects, UseFreeSource};
inline constexpr SoundEffect TaskChestOpen{"task-chest-open", Effects, UseFreeSource};
inline constexpr SoundEffect TaskChestReward{"task-chest-reward", Effects, UseFreeSource};
inline constexpr SoundEffect RewardActivated{"reward-activated"};
inline constexpr SoundEffect PiggyPop{"piggy-pop"};
inline constexpr SoundEffect PiggyCoins{"piggy-coins"};
inline constexpr SoundEffect PiggyDoor{"piggy-door"};
inline constexpr SoundEffect PiggyLever{"piggy-lever"};
inline constexpr SoundEffect LeagueUp{"league-up"};
inline constexpr SoundEffect LeagueDown{"league-down"};

// Sounds of the tutorial and the campaign's levels
inline constexpr SoundEffect WelcomeTutorial{"welcome"};
inline constexpr SoundEffect BullsEye{"bulls-eye"};
inline constexpr SoundEffect TutorialBCheer{"cheer-0"};
inline constexpr SoundEffect TutorialBConfetti{"confetti-0"};
inline constexpr SoundEffect StrikerBreak{"striker-breaks"};

// Sounds of the trick-shot challenge
inline constexpr SoundEffect BoardAppear{"board-appears", Loops, Replace};
inline constexpr SoundEffect BoardShake{"board-shakes", Effects, Replace};
inline constexpr SoundEffect BumperBoardSlide{"board-slides", Effects, Replace};
inline constexpr SoundEffect BumperPopup{"bumper-popup", Effects, Replace};
inline constexpr SoundEffect BumperDrum{"bumper-drum", Effects, Replace};
inline constexpr SoundEffect TopSlidePopup{"panel-slides", Loops, Replace};
inline constexpr SoundEffect Target{"targets-appear", Effects, Replace};
inline constexpr SoundEffect Potted{"target-hit", Effects, Replace};
inline constexpr SoundEffect CallOutMsg{"callout", Effects, Replace};
inline constexpr SoundEffect ShotMissed{"shot-missed", Effects, Replace};
inline constexpr SoundEffect RewardDone{"reward-done", Effects, Replace};
inline constexpr SoundEffect CoinsGemsCollect{"coins-gems-collect", Loops, Replace};

// Sounds of voice calls
inline constexpr SoundEffect VoiceCallRing{"call-ring"};
inline constexpr SoundEffect DialTone{"call-dial"};

} // namespace Clip
