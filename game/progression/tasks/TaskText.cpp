#include "progression/tasks/TaskText.h"

#include "online/talk/Emoji.h"
#include "online/talk/Gifts.h"
#include "platform/App.h"
#include "platform/Texts.h"
#include "records/GameTypes.h"
#include "records/TalkIndex.h"
#include "shared/CommonUtill.h"
#include "shared/Formatter.h"
#include "store/purchases/PurchaseManager.h"

namespace {

using T = TaskEntity;

std::string translated(const std::string& term, const Texts::Parameters& parameters = {}) {
    return app().the<Texts>().translate(term, parameters).value_or("");
}

const char* termOf(const TaskEntity& task) {
    switch (task.kind) {
    case T::Matches:
        return task.subKind() == T::Win        ? "Win_X_Matches"
               : task.subKind() == T::Complete ? "Complete_X_Matches"
                                               : "Play_X_Matches";
    case T::Collect:
        return task.subKind() == T::CoinsForVideos ? "Collect_Coin_Rewarded" : "Collect_X_Bonus";
    case T::Talk:
        return task.subKind() == T::Gifts  ? "Send_Gifts_To_X_Players"
               : task.subKind() == T::Chat ? "Chat_X_Players"
                                           : "Send_Emojis_To_X_PLayers";
    case T::PowerAims:
        return "Use_Power_X";
    case T::Buddies:
        return "Make_X_New_Buddies";
    case T::Tokens:
        return "DT_Pot_X_Token";
    case T::Coins:
        return "Win_X_Coins_By_Winning_Matches";
    default:
        return "Purchase_X";
    }
}

const char* spinOf(const TaskEntity& task) {
    return task.subKind() == T::DailySpin   ? "DAILY_SPIN"
           : task.subKind() == T::LuckySpin ? "lucky_spin"
                                            : "bumper_spin";
}

} // namespace

TaskText textOf(const TaskEntity& task) {
    TaskText text;
    if (task.kind == T::Collect && task.subKind() != T::CoinsForVideos)
        text.what = translated(termOf(task), {{"X", task.goal > 1 ? std::to_string(task.goal) + " " : ""},
                                              {"Y", translated(spinOf(task))}});
    else
        text.what = translated(termOf(task), {{"X", Formatter::AbbreviateNumber(task.goal)}});
    // Names the price of a particular pack, provided that the store has loaded the price.
    if (task.kind == T::Purchase && task.subKind() != T::AnyPack)
        if (auto price = purchases().getPrice(task.details->product); !price.empty())
            text.what = translated(task.subKind() == T::CoinPack ? "Purchase_X_coins" : "Purchase_X_gems",
                                   {{"X", price}});
    if (task.kind != T::Matches) return text;

    auto& asked = task.details.value();
    text.conditions = translated(asked.gameType == int(GameTypeEnum::PRIVATE) ? "Private_mode"
                                 : asked.gameType == int(GameTypeEnum::GOLD)  ? "Gold"
                                                                              : "MULTIPLAYER_Main_Menu");
    auto add = [&](const std::string& more) { text.conditions += " · " + more; };
    if (asked.betId > 0)
        add(translated("Bet_Y_Coins", {{"Y", Formatter::AbbreviateNumber(
                                                 CommonUtill::getCoinFromBetId(asked.betId).value_or(0))}}));
    if (asked.playerCount > 0) add(translated("Players_W", {{"W", std::to_string(asked.playerCount)}}));
    return text;
}

std::string giftOf(const TaskEntity& task) {
    int which = task.kind == T::Talk ? task.details->giftOrEmojiNumber() : 0;
    if (which > 0 && task.subKind() == T::Emoji)
        return Emoji::picture(which <= TalkIndex::FreeEmoji ? which : which + TalkIndex::QuickMessages);
    bool isGift = task.subKind() == T::Gifts && which > 0 && which <= int(std::size(Gift::all));
    return isGift ? Gift::all[which - 1].picture() : "";
}

std::string signOf(const TaskEntity& task) {
    if (auto gift = giftOf(task); !gift.empty()) return gift;
    switch (task.kind) {
    case T::Matches:
        return task.subKind() == T::Win         ? "signs/trophy.png"
               : task.details->playerCount == 4 ? "signs/team.png"
                                                : "signs/play.png";
    case T::Collect:
        return task.subKind() == T::CoinsForVideos ? "signs/video.png" : "signs/wheel.png";
    case T::Talk:
        return task.subKind() == T::Chat    ? "signs/chat.png"
               : task.subKind() == T::Gifts ? "signs/gift.png"
                                            : "signs/emoji.png";
    case T::PowerAims:
        return "signs/target.png";
    case T::Buddies:
        return "signs/add-friend.png";
    case T::Tokens:
        return "signs/board.png";
    case T::Coins:
        return "signs/trophy.png";
    default:
        return "signs/shop.png";
    }
}
