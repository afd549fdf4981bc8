#include "backend/hub/ServerEvents.h"
#include "rewards/piggy/PiggyBankPopUp.h"
#include "shared/Formatter.h"
#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"

namespace {

/// The icon of the current money box on the home screen. Hidden if no money box is left.
struct PiggyBankIcon : Object {
    explicit PiggyBankIcon(HomeScreen& home)
        : icon(home.addIcon("piggyBankIcon", "piggy/first-icon.png", "money_box")) {
        icon.onClick = showPiggyBankPopup;
        piggyBanks().OnRecievePiggyBankResponseData.connect(this, [this] { refresh(); });
        refresh();
    }
    void refresh() {
        auto box = PiggyBanks::box();
        icon.show(box.has_value());
        if (!box) return;
        icon.picture = piggyBanks().picture();
        icon.note = Formatter::AbbreviateNumber(box->coins);
        icon.note.show();
        icon.glint = box->coins >= box->capacity;
    }
    HomeEntry& icon;
};

} // namespace

void installPiggy(App& app) {
    auto& banks = app.make<PiggyBanks>();
    afterSignedInStart().add(AfterSignIn::PiggyBank, [](bool) { serverEvents().AddEventListener(); });
    afterSignIn().add(AfterSignIn::PiggyBank, [&](auto&) { banks.listenForEvents(); });
    steps<DataDeletion>().add(DataDeletion::PiggyBank, [&] { banks.forget(); });
    homeBuild().add(HomeBuild::PiggyBank,
                    [](HomeScreen& home) { home.lifetimeOwner().make<PiggyBankIcon>(home); });
}
