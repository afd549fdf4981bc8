#pragma once

#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"

/// An empty page, which keeps what it is told.
struct PlainPage : HomePage {
    PlainPage(Node& pages, int number) : HomePage(pages, "PlainPage", number, Signs[number], Terms[number]) {}

    void OnPageChanged(int page) override { chosen = page; }
    void arrived(bool byTab) override { arrivals += byTab ? "tab " : "else "; }
    bool back() override { return std::exchange(takesBack, false); }

    int chosen = -1;
    std::string arrivals;
    bool takesBack = false;

    /// From the next visit on.
    static void addAll(std::vector<int> numbers = {0, 1, 3, 4, 5}) {
        homeBuild().add(HomeBuild::Shop, [numbers](HomeScreen& home) {
            for (int number : numbers) home.addPage<PlainPage>(number);
        });
    }

private:
    static constexpr const char* Signs[] = {"shop", "gift", "", "friends", "lock", "target"};
    static constexpr const char* Terms[] = {"account_coins", "PLAY", "", "FRIENDS_Main_Menu", "Gold", "INFO"};
};
