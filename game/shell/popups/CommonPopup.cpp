#include "shell/popups/CommonPopup.h"

#include "shared/Formatter.h"
#include "shell/language/LanguageTerms.h"

void CommonPopup::setText(const std::string& name, int64_t coins) {
    SetMessages2(
        "Friend_challenge", LanguageTerms::X_Name_has_challenged_you_to_play_a_Friend_match_bet_X_coins_coins,
        "No", "YES",
        {{LanguageTerms::X_Name, name}, {LanguageTerms::Coin, Formatter::AbbreviateNumberInit(coins)}});
}
