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

using Task = TaskEntity;

std::string translated(const std::string& term, const Texts::Parameters& parameters = {}) {
    return app().singleton<Texts>().translate(term, parameters).value_or("");
}

/// Returns the translation key of the task's description.
const char* termOf(const TaskEntity& task) {
    switch (task.kind) {
    case Task::Matches:
        return task.subKind() == Task::Win        ? "Win_X_Matches"
               : task.subKind() == Task::Complete ? "Complete_X_Matches"
                                                  : "Play_X_Matches";
    case Task::Collect:
        return task.subKind() == Task::CoinsForVideos ? "Collect_Coin_Rewarded" : "Collect_X_Bonus";
    case Task::Talk:
        return task.subKind() == Task::Gifts  ? "Send_Gifts_To_X_Players"
               : task.subKind() == Task::Chat ? "Chat_X_Players"
                                              : "Send_Emojis_To_X_PLayers";
    case Task::PowerAims:
        return "Use_Power_X";
    case Task::Buddies:
        return "Make_X_New_Buddies";
    case Task::Tokens:
        return "DT_Pot_X_Token";
    case Task::Coins:
        return "Win_X_Coins_By_Winning_Matches";
    default: // `Task::Purchase`
        return "Purchase_X";
    }
}

const char* spinOf(const TaskEntity& task) {
    return task.subKind() == Task::DailySpin   ? "DAILY_SPIN"
           : task.subKind() == Task::LuckySpin ? "lucky_spin"
                                               : "bumper_spin";
}

} // namespace

TaskText textOf(const TaskEntity& task) {
    TaskText text;
    // The text names the wheel (Y) whose spins the player must collect, and their number (X) if it isn't 1.
    if (task.kind == Task::Collect && task.subKind() != Task::CoinsForVideos)
        text.description =
            translated(termOf(task), {{"X", task.goal > 1 ? std::to_string(task.goal) + " " : ""},
                                      {"Y", translated(spinOf(task))}});
    else
        text.description = translated(termOf(task), {{"X", Formatter::AbbreviateNumber(task.goal)}});
    // Names the price of a particular pack, provided that the store has loaded the price.
    if (task.kind == Task::Purchase && task.subKind() != Task::AnyPack)
        if (auto price = purchases().getPrice(task.details->product); !price.empty())
            text.description = translated(
                task.subKind() == Task::CoinPack ? "Purchase_X_coins" : "Purchase_X_gems", {{"X", price}});
    if (task.kind != Task::Matches) return text;

    auto& details = task.details.value();
    text.conditions = translated(details.gameType == int(GameTypeEnum::PRIVATE) ? "Private_mode"
                                 : details.gameType == int(GameTypeEnum::GOLD)  ? "Gold"
                                                                                : "MULTIPLAYER_Main_Menu");
    auto addCondition = [&](const std::string& condition) { text.conditions += " · " + condition; };
    // 0 means that the task allows any bet, or any number of players.
    if (details.betId > 0)
        addCondition(translated(
            "Bet_Y_Coins",
            {{"Y", Formatter::AbbreviateNumber(CommonUtill::getCoinFromBetId(details.betId).value_or(0))}}));
    if (details.playerCount > 0)
        addCondition(translated("Players_W", {{"W", std::to_string(details.playerCount)}}));
    return text;
}

std::string giftImage(const TaskEntity& task) {
    // 0 if the task doesn't require a particular gift or emoji.
    int number = task.kind == Task::Talk ? task.details->giftOrEmojiNumber() : 0;
    if (number > 0 && task.subKind() == Task::Emoji) {
        // In a match, the indexes of the quick messages are between those of the free and the paid emoji.
        bool isFree = number <= TalkIndex::FreeEmoji;
        return Emoji::picture(isFree ? number : number + TalkIndex::QuickMessages);
    }
    bool isGift = task.subKind() == Task::Gifts && number > 0 && number <= int(std::size(Gift::all));
    return isGift ? Gift::all[number - 1].picture() : "";
}

std::string taskImage(const TaskEntity& task) {
    if (auto gift = giftImage(task); !gift.empty()) return gift;
    switch (task.kind) {
    case Task::Matches:
        return task.subKind() == Task::Win      ? "signs/trophy.png"
               : task.details->playerCount == 4 ? "signs/team.png"
                                                : "signs/play.png";
    case Task::Collect:
        return task.subKind() == Task::CoinsForVideos ? "signs/video.png" : "signs/wheel.png";
    case Task::Talk:
        return task.subKind() == Task::Chat    ? "signs/chat.png"
               : task.subKind() == Task::Gifts ? "signs/gift.png"
                                               : "signs/emoji.png";
    case Task::PowerAims:
        return "signs/target.png";
    case Task::Buddies:
        return "signs/add-friend.png";
    case Task::Tokens:
        return "signs/board.png";
    case Task::Coins:
        return "signs/trophy.png";
    default: // `Task::Purchase`
        return "signs/shop.png";
    }
}
