/*
 * Fills one player's panel: name, picture, flag, level, frame and what has been potted. The full
 * setup comes first, since it picks the counters that the mode shows and sets the coins to zero;
 * tokens and the queen then change single parts. These paths end in refreshPoints(), which reads
 * the score from the match rather than adding up the counters.
 */
#include "matchui/PlayerUI.h"

#include "shared/AvatarsList.h"
#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/UserPrefs.h"
#include "shared/services/Cosmetics.h"

PlayerUI::PlayerUI(Node& hud, const char* name, GameManager& match, int seat)
    : Group(hud, name), playerIndex(seat), match(match) {}

void PlayerUI::InitialSetProfileUI(const std::string& name, const std::string& avatar,
                                   const std::string& country, int level) {
    SetNameTxt(name);
    avatarImg.source = avatar;
    countryflag.show(!country.empty());
    if (!country.empty()) countryflag = FlagList::GetFlag(country);
    Levelvalue.show(level > 0);
    Levelvalue = std::to_string(level);

    bool freestyle = userPrefs().IsFreeStyle();
    bool black = match.rules.match.isBlackSeat(playerIndex);
    blackCoinScore.value = 0;
    whiteCoinScore.value = 0;
    blackCoinScore.show(!freestyle && black);
    whiteCoinScore.show(!freestyle && !black);
    queenCoinScore.hide();
    totalScoreValue.show(freestyle);
    refreshPoints();
}

// There is room for a whole name in a match of two at one device.
void PlayerUI::SetNameTxt(const std::string& name) {
    nameTxt = userPrefs().IsOnlineMode() ? Formatter::FormatName(name) : name;
}

void PlayerUI::SetFrame(int id) {
    if (auto* cosmetics = find<Cosmetics>()) frameImage.source = cosmetics->frame(id);
}

void PlayerUI::AddTokens(int kind, int count) {
    (kind == Constants::BLACK_INDEX ? blackCoinScore : whiteCoinScore).value += count;
    refreshPoints();
}

void PlayerUI::SetRedActive(bool hasQueen) {
    queenCoinScore.show(hasQueen && !userPrefs().IsFreeStyle());
    refreshPoints();
}

// Shows score and target as one text: 45 points offline give 45/160. The score must be booked in
// match.scores before a caller comes here, or the text stays one step behind.
void PlayerUI::refreshPoints() {
    constexpr int OfflineWinScore = 160;
    int target = userPrefs().IsOnlineMode() ? match.board.tokenColorToast.FreestyleWinScore : OfflineWinScore;
    totalScoreValue = std::to_string(match.scores.getPlayerScore(playerIndex)) + "/" + std::to_string(target);
}
