#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"
#include "shell/home/PartnerEntry.h"

namespace {

/// Returns a function that calls `operation` on the home screen's tournament icon, if there is one.
template <class Operation> auto withEntry(Operation operation) {
    return [operation](HomeScreen&) {
        if (auto* entry = find<PartnerEntry>()) (entry->*operation)();
    };
}

} // namespace

/// Adds the tournaments of a partner company, Kestro, to the home screen: an icon, and popups.
void installPartner(App&) {
    homeBuild().add(HomeBuild::Partner, [](HomeScreen& home) {
        if (auto* partner = find<Partner>())
            home.lifetimeOwner().make<PartnerEntry>(home.addIcon("KestroIcon", "icons/cup.png", "Tournament"),
                                                    *partner);
    });
    // `withEntry` skips the call if the home screen has no such icon.
    homeStart().add(HomeStart::PartnerResult, withEntry(&PartnerEntry::CheckAndShowKestroResultPopup));
    homeStart().add(HomeStart::PartnerRefresh, withEntry(&PartnerEntry::refresh));
    startPopups().add(StartPopup::Partner, withEntry(&PartnerEntry::offerTournament));
}
