#pragma once

#include "rewards/chests/ChestCities.h"
#include "rewards/chests/ChestRewardUI.h"
#include "rewards/chests/HomeSlot.h"
#include "shared/time/Countdown.h"
#include "shell/home/HomePage.h"

/// The chests' page of home: the player's three slots, and below them what the next chests may hold.
class SlotManager : public HomePage {
public:
    explicit SlotManager(Node& pages);

    /// In the place of all else, as long as there are no chests.
    Text comingSoon{*this, "comingSoon", "Coming_Soon!"};
    List<HomeSlot> Slots_List{*this, "Slots_List"};
    ChestCities chestCities{*this};
    Text citiesTitle{*this, "citiesTitle", "In_the_next_chest"};
    /// The slot whose chest is on its way out of it, or in the player's hand; -1 for none.
    Prop<int> opened{*this, "opened", -1};

    /// Shows the slots as they are, and says at the tab what waits here.
    void Update_Slots();

    void OnPageChanged(int page) override;

private:
    void frame() override;

    void ShowSlotPopup(int slot);
    void Onclick_Chest(int slot);
    void AnimWhenChestReadyToOpen(int slot);
    void OpenChestRewardPanel(const ChestSlots::InHand& chest);
    void openInHand();
    void showTab();

    Ref<ChestRewardUI> ChestRewardPanel;
    bool isChosen = false, hasOpenedInHand = false;
    /// Slots, one digit each, whose chests are new to the player: they shine until he turns to another page.
    std::string rewarded;
    SecondHand secondHand;
};
