#include "matchui/result/GameOver_TeamUp.h"

#include "match/computer/ComputerPrefs.h"
#include "shared/AvatarsList.h"
#include "shared/Formatter.h"
#include "shared/Portrait.h"
#include "shared/XpBar.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

void UpdateAITier(const Pref<AITier>& tier, bool hasWon) {
    int newTier = int(tier.get()) + (hasWon ? 1 : -1);
    tier = AITier(std::clamp(newTier, int(AITier::OLD), int(AITier::HARD)));
}

GameOver_TeamUp::GameOver_TeamUp(const GameManager& match) : GameOverUIManager(match, "GameOver_TeamUp") {
    UpdateProfileInfo();
    // No computer plays in `VSDUO`. In other matches, the computer gets stronger after a draw, too.
    if (chosenMatch().TeamUpType != TeamUpEnum::VSDUO) UpdateAITier(Prefs::AITier2, outcome.winner != 1);
}

/// Shows the player's own portrait, coins, gems and level.
void GameOver_TeamUp::UpdateProfileInfo() {
    profile.img_Profile.source = ownPortrait().avatar;
    profile.txt_userName = PlayerIdentity::PlayerName();
    auto country = PlayerIdentity::PlayerCountry();
    profile.img_Flag.show(!country.empty());
    profile.img_Flag = FlagList::GetFlag(country);

    auto& online = onlineStats();
    profile.txt_coins = Formatter::AbbreviateNumber(online.totalCoins);
    // The number of gems is negative until the server has sent it.
    profile.txt_gems = Formatter::AbbreviateNumber(std::max(0ll, online.totalGems));
    profile.txt_level = std::to_string(online.level);
    XpBar bar(online.level, online.xp);
    profile.txt_xp = bar.text;
    profile.img_xp = bar.filled;
}

GameOverUI::GameOverUI(const GameManager& match) : GameOverUIManager(match, "GameOverUI") {
    if (chosenMatch().IsComputerType()) UpdateAITier(Prefs::AITier, outcome.winner == 0);
}
