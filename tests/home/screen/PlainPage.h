#pragma once

#include "home/screen/MainMenuUI.h"
#include "shared/Ranks.h"
#include "shared/prefs/ShopPrefs.h"

/// An empty page of the home screen. It records the calls that it gets.
struct PlainPage : HomePage {
    PlainPage(Node& pages, int number) : HomePage(pages, "PlainPage", number, Signs[number], Terms[number]) {}

    void OnPageChanged(int page) override { selectedPage = page; }
    void onPageShown(bool byTab) override { opened.push_back(byTab ? ByTab : Otherwise); }
    bool back() override { return std::exchange(handlesBack, false); }

    int selectedPage = -1; ///< the page that was selected last, which may be another one
    /// How the player has opened this page, for each time: with its tab, or for example with a swipe.
    enum Opened { ByTab, Otherwise };
    std::vector<Opened> opened;
    bool handlesBack = false; ///< the page handles the next press of the back key

    /// Replaces the pages of the home screen by empty pages with these numbers. Only `TabNumber::Home` stays.
    /// Must be called before the home screen opens.
    static void addAll(std::vector<int> numbers = {0, 1, 3, 4, 5}) {
        Prefs::ActiveAssetStore = true; // otherwise, the store's page exists and can't be closed
        constexpr auto Last = HomeBuild(1000);
        homeBuild().add(Last, [numbers](HomeScreen& home) {
            auto& pager = dynamic_cast<MainMenuUI&>(home).tabViewScroll;
            for (int number : {0, 1, 3, 4, 5})
                if (auto* page = pager.page(number)) page->open = false;
            for (int number : numbers) home.addPage<PlainPage>(number);
        });
    }

private:
    static constexpr const char* Signs[] = {"shop", "gift", "", "friends", "lock", "target"};
    static constexpr const char* Terms[] = {"account_coins", "PLAY", "", "FRIENDS_Main_Menu", "Gold", "INFO"};
};
