#pragma once

#include "rewards/chests/ChestCities.h"
#include "rewards/chests/ChestRewardUI.h"
#include "rewards/chests/HomeSlot.h"
#include "shared/time/Countdown.h"
#include "shell/home/HomePage.h"

/// The chests' page of the home screen: the player's three slots for chests, and below them the items that
/// the next chests can contain.
class SlotManager : public HomePage {
public:
    explicit SlotManager(Node& pages);

    /// Shown instead of everything else while chests are switched off.
    Text comingSoon{*this, "comingSoon", "Coming_Soon!"};
    List<HomeSlot> Slots_List{*this, "Slots_List"};
    ChestCities chestCities{*this};
    Text citiesTitle{*this, "citiesTitle", "In_the_next_chest"};
    /// The slot whose chest is being opened, or -1.
    Prop<int> opened{*this, "opened", -1};

    /// Updates the slots, and the hints on the page's tab.
    void Update_Slots();

    void OnPageChanged(int page) override;

private:
    void frame() override;

    void ShowSlotPopup(int slot);
    void Onclick_Chest(int slot);
    void AnimWhenChestReadyToOpen(int slot);
    void OpenChestRewardPanel(const ChestSlots::PendingChest& chest);
    void reopenPendingChest();
    void updateTab();

    Ref<ChestRewardUI> ChestRewardPanel;
    bool isPageOpen = false, hasReopenedChest = false;
    /// Slots with chests that are new to the player, one digit for each. They shine until the player leaves
    /// the page.
    std::string newChestSlots;
    SecondHand secondHand;
};
