#include "rooms/hours/LiveMatchTimer.h"

#include "platform/App.h"
#include "records/LiveMatchConfig.h"
#include "shared/GameTerms.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/ChosenMatch.h"

using enum GameModeEnum;

namespace {

/// What is offered of a variant. Unreadable hours are none, and then it isn't.
struct Offer {
    LiveMatchConfig config;
    std::optional<OpeningHours> hours;

    explicit Offer(GameModeEnum variant) {
        bool four = chosenMatch().IsGame2VS2();
        // Classic carrom of two players has no hours: it is always open.
        if (variant == BW && !four) {
            config.Active = config.Live = true;
            return;
        }
        auto& stored = variant == BW          ? Prefs::CarromConfig2
                       : variant == FREESTYLE ? (four ? Prefs::FreestyleConfig2 : Prefs::FreestyleConfig)
                                              : (four ? Prefs::DiscpoolConfig2 : Prefs::DiscpoolConfig);
        config = readRecordText<LiveMatchConfig>(stored.get()).value_or(LiveMatchConfig{});
        if (!config.Live) hours = OpeningHours::now(config.StartNew, config.EndNew);
    }
    bool isThere() const { return config.Active && (config.Live || hours); }
    bool isOpen() const { return isThere() && (config.Live || hours->isOpen); }
};

void tell(const Offer& offer, VariantHours& timer) {
    bool counts = offer.isThere() && offer.hours;
    timer.LiveTag.show(counts && offer.isOpen());
    if (counts)
        timer.term(offer.isOpen() ? "Ends_in_X" : "Starts_in_X", {{"X", offer.hours->left}});
    else if (offer.isThere())
        timer.hide();
    else
        timer.term("Coming_Soon!");
}

} // namespace

bool LiveMatchTimer::Active(GameModeEnum variant) const { return Offer(variant).isThere(); }

bool LiveMatchTimer::GameModeStarted(GameModeEnum variant) const { return Offer(variant).isOpen(); }

void LiveMatchTimer::ResetUI(GameModeEnum variant, VariantHours& timer) {
    timers[size_t(variant)] = &timer;
    tell(Offer(variant), timer);
}

void LiveMatchTimer::frame() {
    if (!secondHand.hasMoved()) return;
    for (auto variant : {BW, FREESTYLE, DISCPOOL})
        if (auto& timer = timers[size_t(variant)]; timer && timer->shown()) tell(Offer(variant), *timer);
}

void LiveMatchTimer::ShowGameModeWarningPopup(GameModeEnum variant) {
    static constexpr const char* messages[] = {"carromNotReadyWarning", "freestyleNotReadyWarning",
                                               "discpoolNotReadyWarning"};
    Offer offer(variant);
    if (OneBtnPopup || offer.isOpen()) return;
    auto& popup = make<PopupUi>();
    OneBtnPopup = &popup;
    popup.SetGameModeText(OpeningHours::schedule(offer.config.StartNew, offer.config.EndNew), termOf(variant),
                          messages[size_t(variant)]);
    popup.ShowPopup();
}
