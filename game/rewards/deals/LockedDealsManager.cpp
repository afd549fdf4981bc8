#include "rewards/deals/LockedDealsManager.h"

#include "rewards/deals/LockedDeals.h"
#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/services/Clips.h"
#include "shared/time/Countdown.h"
#include "shell/waiting/RewardedVideo.h"
#include "store/purchases/PurchaseManager.h"

namespace {

constexpr RewardedVideo Video{RewardedAd::LockedDeals, Constants::PLACEMENT::LOCKED_DEALS, 0.1};

void showAmount(Text& text, int amount) {
    text.show(amount > 0);
    text = Formatter::DefaultFormatNumber(amount);
}

} // namespace

LockedDealCard::LockedDealCard(int number) : number(number) {
    dealBtn.onClick = [this] { AddButtonListener(); };
}

void LockedDealCard::SetLockedDealCard(const DealsData& deal) {
    auto previousState = state.get();
    state = State(std::clamp(deal.state, int(State::Locked), int(State::Claimed)));
    if (previousState == State::Open && state == State::Claimed) granted = true;

    showAmount(coins, deal.coins);
    showAmount(gems, deal.gems);
    int days = deal.boosterHours / 24;
    booster.show(days > 0);
    booster.term(daysTerm(days), {{"X", std::to_string(days)}});
    discount.show(deal.discountPercent > 0);
    discount = "−" + std::to_string(deal.discountPercent) + "%";

    // A deal is free, costs some watched videos ("wv"), or is sold for money.
    bool isFree = deal.type == "free", isForVideos = deal.type == "wv";
    // Even if the server's numbers don't fit, shows at least 1, because 0 means that the deal needs no
    // videos.
    videos = isForVideos ? std::max(1, deal.videosNeeded - deal.videosWatched) : 0;
    if (isFree)
        price.term("Collect");
    else
        price = videos > 0 ? "×" + std::to_string(videos) : purchases().getPrice(deal.sku);
    dealBtn.show(state != State::Claimed && !price.text().empty() && (!isForVideos || hasRewardedVideos()));
    dealBtn.interactable = state == State::Open;
}

/// Despite its name, handles a press of the deal's button.
void LockedDealCard::AddButtonListener() {
    if (loading.IsActive()) return;
    auto& deal = *lockedDeals().deal(number);
    bool isFree = deal.type == "free", isForVideos = deal.type == "wv";
    if (isFree) {
        lockedDeals().ClaimLockedDeals(number);
    } else if (isForVideos) {
        watchForReward(Video, loading, LockedDeals::ClaimFunction,
                       [number = number] { lockedDeals().ClaimLockedDeals(number); });
    } else {
        loading.showLoading(true);
        // The server checks that the product still contains these amounts.
        purchases().Buy(deal.sku,
                        {{"coins", deal.coins}, {"gems", deal.gems}, {"booster", deal.boosterHours / 24}},
                        {this, [this](PurchaseResult) { loading.showLoading(false); }});
    }
}

LockedDealsManager::LockedDealsManager() : PopupAnimation("LockedDealsManager") {
    Video.preload(this);
    for (int number = 1; lockedDeals().deal(number); ++number) cards.add(number);
    for (auto* event : {&lockedDeals().OnRecieveLockedDealsData, &purchases().onChanged})
        event->connect(this, [this] { draw(); });
    closeBtn.onClick = [this] { ClosePopup(); };
    draw();
}

void LockedDealsManager::draw() {
    if (leaving) return;
    bool isNewlyGranted = false;
    for (auto& card : cards) {
        auto* deal = lockedDeals().deal(cards.indexOf(card) + 1);
        if (!deal) return HideAnim(); // the deals were deleted, for example because the account has changed
        bool grantedBefore = card.granted;
        card.SetLockedDealCard(*deal);
        isNewlyGranted |= card.granted && !grantedBefore;
    }
    if (isNewlyGranted) playClip(Clip::CoinCollect);
    // Seconds until the popup closes itself after the player has got the last deal.
    constexpr double AutoCloseTime = 4;
    if (isNewlyGranted && !lockedDeals().isOnOffer())
        later("CloseLockedDealUI", AutoCloseTime, [this] { HideAnim(); });
}
