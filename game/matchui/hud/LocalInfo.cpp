#include "matchui/hud/LocalInfo.h"

#include "match/computer/ComputerPrefs.h"
#include "shared/Formatter.h"
#include "shared/GameTerms.h"
#include "shared/session/ChosenMatch.h"

namespace {

const char* matchTypeTerm(const ChosenMatch& match) {
    if (match.IsTeamUpMode()) return "FRIENDS_Main_Menu";
    switch (match.GameType) {
    case GameTypeEnum::MULTIPLAYER:
        return "LIVE";
    case GameTypeEnum::PRIVATE:
        return "FRIENDS_Main_Menu";
    case GameTypeEnum::GOLD:
        return "Gold";
    default:
        return "LOCAL_Main_Menu";
    }
}

} // namespace

LocalInfo::LocalInfo(Node& hud) : Group(hud, "localInfo") {
    MenuBtn.onClick = [this] { ShowCallout(); };
    InfoBtn.onClick = [this] { ShowInfoPanel(); };
    for (auto* button : {&ReportBtn, &LeaveBtn}) button->show(chosenMatch().IsOnlineMode());
    EntryFee.hide();
    PrizePool.hide();
    enable_MenuCallout(false);
}

void LocalInfo::started() { languageChanged(); }

void LocalInfo::languageChanged() {
    auto& match = chosenMatch();
    StyleType.term(variantTerm(match.GameMode));
    Point.show(match.IsFreeStyle());

    bool isTeamUp = match.IsTeamUpMode();
    bool isAgainstComputer = match.IsAgainstComputer();
    DifficultyType.show(isAgainstComputer);
    DifficultyType.term(std::string(nameOf(AITier(Prefs::AITier))));

    const char* term = isAgainstComputer ? "CPU" : matchTypeTerm(match);
    auto type = app().singleton<Texts>().translate(term).value_or(term);
    ModeType = type + ", " + (isTeamUp || match.HasFourSeats() ? "2VS2" : "1VS1");
}

void LocalInfo::showStakes(int64_t entryFee, int64_t prizePool) {
    EntryFee.term("Entry_Fee_X_UseOldRoom", {{"EntryFee_X", Formatter::AbbreviateNumber(entryFee)}});
    PrizePool.term("Prize_pool_X", {{"X", Formatter::AbbreviateNumber(prizePool)}});
    EntryFee.show();
    PrizePool.show();
}

void LocalInfo::ShowCallout() { enable_MenuCallout(!isOpen()); }

void LocalInfo::ShowInfoPanel() {
    MeniuCallout.hide();
    InfoPanel.show();
    // Close the panel after two seconds, because an online match doesn't wait for the player.
    if (chosenMatch().IsOnlineMode()) later("HideInfo", 2, [this] { enable_MenuCallout(false); });
}

void LocalInfo::enable_MenuCallout(bool on) {
    cancel("HideInfo");
    MeniuCallout.show(on);
    InfoPanel.hide();
}
