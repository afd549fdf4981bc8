#include "online/talk/Emoji.h"

#include "backend/hub/MatchPayments.h"
#include "match/GameAudioHolder.h"
#include "matchui/hud/SpeechBubble.h"
#include "platform/Numbers.h"
#include "platform/Record.h"
#include "records/TalkIndex.h"
#include "shared/Constants.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/ShopRedirection.h"
#include "shell/language/LanguageTerms.h"

namespace {

// The names of the image files of all emoji: first the free emoji, then the paid ones. The paid emoji have
// the same order as their sounds in `GameAudioHolder`.
constexpr const char* pictures[] = {"happy", "hello",  "tongue", "kiss",   "party", "king",
                                    "think", "sleepy", "phew",   "please", "dizzy", "devil",
                                    "laugh", "love",   "angry",  "cry",    "cool",  "surprise"};

int numberOfPaid(int index) { return index - TalkIndex::FirstPaid + 1; }

} // namespace

std::string Emoji::picture(int index) {
    int place = index < TalkIndex::FirstPaid ? index - 1 : TalkIndex::FreeEmoji + numberOfPaid(index) - 1;
    return place >= 0 && place < int(std::size(pictures)) ? std::string("emoji/") + pictures[place] + ".png"
                                                          : "";
}

void Emoji::say(SpeechBubble& bubble, int index) {
    bool isPaid = index >= TalkIndex::FirstPaid;
    if (auto* sounds = find<GameAudioHolder>())
        isPaid ? sounds->PlayEmojiSound(index - TalkIndex::FirstPaid) : sounds->PlayEmojiRecievedSound();
    if (!TalkIndex::isMessage(index)) return bubble.showSmiley(picture(index), isPaid);
    auto message = LanguageTerms::getChatMessage(index - TalkIndex::FirstMessage + 1);
    bubble.showChat(LanguageTerms::getChatTerm(message));
}

Emoji::Price Emoji::getCost(int index, bool onResult) {
    // The prices have the keys "c1" to "c6" and the format "<price>~<currency>".
    auto list = readRecordText<TextMap<std::string>>(
        (onResult ? Prefs::gameover_emojiConfig : Prefs::EmojiCongig).get());
    auto* text = list ? list->find("c" + std::to_string(numberOfPaid(index))) : nullptr;
    if (!text) return {};
    auto end = std::min(text->find('~'), text->size());
    auto amount = numberOf<int64_t>(std::string_view(*text).substr(0, end));
    if (!amount || *amount < 0) return {};
    return {*amount, end < text->size() && text->substr(end) != "~c"};
}

void Emoji::SendPaidEmoji(int index, bool onResult, Reply<> paid) {
    auto price = getCost(index, onResult);
    using enum ShopRedirection::Currency;
    if (!canPay(price.inGems ? Gems : Coins, price.amount)) return;
    Call_EmojiClould(numberOfPaid(index), price.inGems ? "g" : "c", onResult,
                     {paid.owner(), [=](bool done) {
                          if (!done) return;
                          if (auto* analytics = find<Analytics>())
                              analytics->logSpendVirtualCurrencyEvent(
                                  price.inGems ? Constants::CURRENCY_NAME::GEMS
                                               : Constants::CURRENCY_NAME::COINS,
                                  price.amount, Constants::SPEND_ON_ITEM::Emoji);
                          paid();
                      }});
}
