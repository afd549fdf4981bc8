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

/// Returns the number of a paid emoji, counted from 1.
int paidNumber(int index) { return index - TalkIndex::FirstPaid + 1; }

} // namespace

std::string Emoji::picture(int index) {
    bool isPaid = index >= TalkIndex::FirstPaid;
    int number = isPaid ? TalkIndex::FreeEmoji + paidNumber(index) : index; // counted from 1
    bool isKnown = number >= 1 && number <= int(std::size(pictures));
    return isKnown ? std::string("emoji/") + pictures[number - 1] + ".png" : "";
}

void Emoji::showIn(SpeechBubble& bubble, int index) {
    bool isPaid = index >= TalkIndex::FirstPaid;
    auto* sounds = find<GameAudioHolder>();
    if (sounds && isPaid)
        sounds->PlayEmojiSound(index - TalkIndex::FirstPaid);
    else if (sounds)
        sounds->PlayEmojiRecievedSound();
    if (!TalkIndex::isMessage(index)) return bubble.showSmiley(picture(index), isPaid);
    int messageNumber = index - TalkIndex::FirstMessage + 1; // counted from 1
    // `getChatMessage` returns the English text, and `getChatTerm` the translation key of this text.
    bubble.showChat(LanguageTerms::getChatTerm(LanguageTerms::getChatMessage(messageNumber)));
}

Emoji::Price Emoji::getCost(int index, bool isOnResultScreen) {
    // The prices have the keys "c1" to "c6" and the format "<price>~<currency>".
    auto prices = readRecordText<TextMap<std::string>>(
        (isOnResultScreen ? Prefs::gameover_emojiConfig : Prefs::EmojiCongig).get());
    auto* text = prices ? prices->find("c" + std::to_string(paidNumber(index))) : nullptr;
    if (!text) return {};
    auto separator = std::min(text->find('~'), text->size());
    auto amount = numberOf<int64_t>(std::string_view(*text).substr(0, separator));
    if (!amount || *amount < 0) return {};
    bool isInCoins = separator == text->size() || text->substr(separator) == "~c";
    return {*amount, !isInCoins};
}

void Emoji::SendPaidEmoji(int index, bool isOnResultScreen, Reply<> onPaid) {
    auto price = getCost(index, isOnResultScreen);
    using enum ShopRedirection::Currency;
    if (!requireBalance(price.inGems ? Gems : Coins, price.amount))
        return; // `requireBalance` has offered the missing amount
    auto* currency = price.inGems ? "g" : "c";
    Call_EmojiClould(paidNumber(index), currency, isOnResultScreen,
                     {onPaid.owner(), [=](bool isCharged) {
                          if (!isCharged) return;
                          if (auto* analytics = find<Analytics>())
                              analytics->logSpendVirtualCurrencyEvent(
                                  price.inGems ? Constants::CURRENCY_NAME::GEMS
                                               : Constants::CURRENCY_NAME::COINS,
                                  price.amount, Constants::SPEND_ON_ITEM::Emoji);
                          onPaid();
                      }});
}
