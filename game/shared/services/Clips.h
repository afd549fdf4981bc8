#pragma once

#include "shared/services/Sound.h"

/// Sound effects that several screens play. An effect that only one feature plays is defined in that
/// feature's files. `GameAudioHolder` plays the sounds of a match.
namespace Clip {

using enum AudioSource;
using enum SoundEffect::Way;

// Sounds of all screens
inline constexpr SoundEffect Button{"button", Effects, Instead};
inline constexpr SoundEffect Swoosh{"swoosh", Popups, Instead};
inline constexpr SoundEffect CoinCollect{"coin-collect", Effects, Instead};
inline constexpr SoundEffect GemCollect{"gem-collect", Effects, Instead};
inline constexpr SoundEffect LevelIngame{"level-up"};
inline constexpr SoundEffect TurnTimer{"countdown-tick"};

// Sounds of the search for opponents
inline constexpr SoundEffect Bet{"bet-room", Effects, Instead};
inline constexpr SoundEffect Thump{"thump", Effects, Over};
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
inline constexpr SoundEffect ScoreCounter{"score-counter", Layers, OverSilence};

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
inline constexpr SoundEffect FTUPopup{"welcome-reward", Loops, Instead};
inline constexpr SoundEffect ActiveCard{"card-active", Effects, Instead};
inline constexpr SoundEffect WooshImpact{"woosh-impact", Loops, Instead};

// Sounds of daily tasks, the piggy bank and leagues
inline constexpr SoundEffect TaskChestDrop{"task-chest-drop", Effects, Beside};
inline constexpr SoundEffect TaskChestOpen{"task-chest-open", Effects, Beside};
inline constexpr SoundEffect TaskChestReward{"task-chest-reward", Effects, Beside};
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
inline constexpr SoundEffect BoardAppear{"board-appears", Loops, Instead};
inline constexpr SoundEffect BoardShake{"board-shakes", Effects, Instead};
inline constexpr SoundEffect BumperBoardSlide{"board-slides", Effects, Instead};
inline constexpr SoundEffect BumperPopup{"bumper-popup", Effects, Instead};
inline constexpr SoundEffect BumperDrum{"bumper-drum", Effects, Instead};
inline constexpr SoundEffect TopSlidePopup{"panel-slides", Loops, Instead};
inline constexpr SoundEffect Target{"targets-appear", Effects, Instead};
inline constexpr SoundEffect Potted{"target-hit", Effects, Instead};
inline constexpr SoundEffect CallOutMsg{"callout", Effects, Instead};
inline constexpr SoundEffect ShotMissed{"shot-missed", Effects, Instead};
inline constexpr SoundEffect RewardDone{"reward-done", Effects, Instead};
inline constexpr SoundEffect CoinsGemsCollect{"coins-gems-collect", Loops, Instead};

// Sounds of voice calls
inline constexpr SoundEffect VoiceCallRing{"call-ring"};
inline constexpr SoundEffect DialTone{"call-dial"};

} // namespace Clip
