#include "rewards/piggy/PiggyBankPopUp.h"
#include "shared/Formatter.h"
#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"
#include "store/purchases/PurchaseManager.h"

namespace {

/// The box on the home screen, while something is in it.
struct HomeBox : Object {
    explicit HomeBox(HomeScreen& home)
        : icon(home.addIcon("piggyBankIcon", "piggy/first-icon.png", "money_box")) {
        icon.onClick = showPiggyBankPopup;
        for (auto* news : {&piggyBanks().OnRecievePiggyBankResponseData, &purchases().onChanged})
            news->connect(this, [this] { refresh(); });
        refresh();
    }
    void refresh() {
        icon.show(PiggyBanks::isOnOffer());
        auto box = PiggyBanks::box();
        if (!box) return;
        icon.picture = piggyBanks().picture();
        icon.note = Formatter::AbbreviateNumber(box->coins);
        icon.note.show();
        icon.glint = box->coins >= box->full;
    }
    HomeEntry& icon;
};

} // namespace

void installPiggy(App& app) {
    auto& banks = app.make<PiggyBanks>();
    steps<StartRequest>().add(StartRequest::PiggyBank, [&] { banks.begin(); });
    afterSignIn().add(AfterSignIn::PiggyBank, [&](auto&) { banks.begin(); });
    steps<Forgetting>().add(Forgetting::PiggyBank, [&] { banks.forget(); });
    homeBuild().add(HomeBuild::PiggyBank, [](HomeScreen& home) { home.visit().make<HomeBox>(home); });
}
