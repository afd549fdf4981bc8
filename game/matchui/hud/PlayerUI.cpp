#include "matchui/hud/PlayerUI.h"

#include "board/Tokens.h"
#include "rules/ConstantsMp.h"
#include "rules/Seats.h"
#include "shared/AvatarsList.h"
#include "shared/Formatter.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

PlayerUI::PlayerUI(Node& hud, const char* name, GameManager& match, int seat)
    : Group(hud, name), playerIndex(seat), match(match) {
    Left_txt.hide();
    LeftTextWarning.hide();
}

void PlayerUI::InitialSetProfileUI(const std::string& name, const std::string& avatar,
                                   const std::string& country, int level) {
    SetNameTxt(name);
    avatarImg.source = avatar;
    countryflag.show(!country.empty());
    if (!country.empty()) countryflag = FlagList::GetFlag(country);
    Levelvalue.show(level > 0);
    Levelvalue = std::to_string(level);

    auto side = match.outcome().sideOf(playerIndex);
    tokens = side.tokensAtStart;
    blackCoinScore.value = 0;
    whiteCoinScore.value = 0;
    blackCoinScore.show(side.colour == Tokens::Black);
    whiteCoinScore.show(side.colour == Tokens::White);
    queenCoinScore.hide();
    totalScoreValue.show(side.colour == Tokens::AnyKind); // points count only if a side may pocket all tokens
    refreshPoints();
}

// Online, the panel shows a shortened name. Offline matches have enough space for the full name.
void PlayerUI::SetNameTxt(const std::string& name) {
    nameTxt = chosenMatch().IsOnlineMode() ? Formatter::FormatName(name) : name;
    NameOnBoard = name;
}

void PlayerUI::AddTokens(int kind, int count) {
    (kind == Tokens::Black ? blackCoinScore : whiteCoinScore).value += count;
    refreshPoints();
}

void PlayerUI::SetRedActive(bool hasQueen) {
    queenCoinScore.show(hasQueen && !chosenMatch().IsFreeStyle());
    refreshPoints();
}

void PlayerUI::refreshPoints() {
    int target =
        chosenMatch().IsOnlineMode() ? match.board.tokenColorToast.FreestyleWinScore : Rules::FreeStyleTarget;
    totalScoreValue =
        std::to_string(match.outcome().sideOf(playerIndex).points) + "/" + std::to_string(target);
}

// --- Online

void PlayerUI::updateHearts(int lostHearts) {
    // The server's record of the players. In a match of two, the numbers of its entries differ from the
    // seats.
    auto& players = localStorage().node_P;
    auto* record = players && chosenMatch().IsGame2VS2() ? players->player(playerIndex) : nullptr;
    if (record) lostHearts = record->total_heart; // despite its name, the number of lost hearts
    if (lostHearts >= 0 && lostHearts <= ConstantsMp::HEARTS) hearts = ConstantsMp::HEARTS - lostHearts;
    auto playerKey = Seats::getPlayerId_ToString(playerIndex, chosenMatch().IsGame2VS2());
    Left_txt.show(players && players->hasLeft(playerKey)); // also true after the loss of all hearts
    bool isOut = lostHearts >= ConstantsMp::HEARTS;
    Left_txt.term(isOut ? "out" : "Left_the_match");
    LeftTextWarning.show(Left_txt.shown() && isOut && playerIndex == localStorage().online_me_playerIndex);
}
