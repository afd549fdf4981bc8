#include "shell/language/LanguageTerms.h"

#include <algorithm>

namespace {

constexpr std::pair<std::string_view, const char*> chatMessages[] = {
    {"PLAY FAST.", LanguageTerms::PLAY_FAST_Chat},
    {"YOU ARE GOOD.", LanguageTerms::YOU_ARE_GOOD_Chat},
    {"WELL PLAYED", LanguageTerms::WELL_PLAYED_Chat},
    {"TODAY IS YOUR DAY.", LanguageTerms::TODAY_IS_YOUR_DAY_Chat},
    {"HEHEHE.", LanguageTerms::HEHEHE_Chat},
    {"THANKS!", LanguageTerms::THANKS_Chat},
    {"GOOD GAME.", LanguageTerms::GOOD_GAME_Chat},
    {"ALL THE BEST.", LanguageTerms::ALL_THE_BEST_Chat},
    {"HELLO!", LanguageTerms::HELLO_Chat},
    {"NICE MOVE", LanguageTerms::NICE_MOVE_Chat},
    {"LOL", LanguageTerms::LOL_Chat},
    {"OMG", LanguageTerms::OMG_Chat},
    {"OMG! OMG! OMG!", LanguageTerms::OMG_OMG_OMG_Chat},
    {"ROFL", LanguageTerms::ROFL_Chat},
    {"PLEASE NO!", LanguageTerms::PLEASE_NO_Chat},
    {"I NEED TO GO,SORRY.", LanguageTerms::I_NEED_TO_GO_SORRY_Chat},
    {"TODAY IS MY DAY", LanguageTerms::TODAY_IS_MY_DAY_Chat},
    {"DON'T RUN AWAY!", LanguageTerms::DON_T_RUN_AWAY_Chat},
};

} // namespace

const char* LanguageTerms::getChatTerm(std::string_view message) {
    auto row = std::find_if(std::begin(chatMessages), std::end(chatMessages),
                            [&](auto& r) { return r.first == message; });
    return row == std::end(chatMessages) ? PLAY_FAST_Chat : row->second;
}

std::string LanguageTerms::getChatMessage(int number) { return std::string(chatMessages[number - 1].first); }
