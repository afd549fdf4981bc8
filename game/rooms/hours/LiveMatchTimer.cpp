#include "rooms/hours/LiveMatchTimer.h"

#include "platform/App.h"
#include "records/LiveMatchConfig.h"
#include "shared/GameTerms.h"
#include "shared/prefs/RoomPrefs.h"

using enum GameModeEnum;

namespace {

/// Whether and when a variant can be played online. A variant with invalid opening hours isn't offered.
struct Offer {
    LiveMatchConfig config;
    std::optional<OpeningHours> hours;

    Offer(GameModeEnum variant, GameVSTypeEnum seats) {
        bool four = seats == GameVSTypeEnum::VS2;
        // Classic carrom for two players is always open.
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

bool LiveMatchTimer::Active(GameModeEnum variant, GameVSTypeEnum seats) const {
    return Offer(variant, seats).isThere();
}

bool LiveMatchTimer::GameModeStarted(GameModeEnum variant, GameVSTypeEnum seats) const {
    return Offer(variant, seats).isOpen();
}

void LiveMatchTimer::ResetUI(GameModeEnum variant, GameVSTypeEnum seats, VariantHours& timer) {
    timers[size_t(variant)] = {&timer, seats};
    tell(Offer(variant, seats), timer);
}

void LiveMatchTimer::frame() {
    if (!secondHand.hasMoved()) return;
    for (auto variant : {BW, FREESTYLE, DISCPOOL})
        if (auto& [timer, seats] = timers[size_t(variant)]; timer && timer->shown())
            tell(Offer(variant, seats), *timer);
}

void LiveMatchTimer::ShowGameModeWarningPopup(GameModeEnum variant, GameVSTypeEnum seats) {
    static constexpr const char* messages[] = {"carromNotReadyWarning", "freestyleNotReadyWarning",
                                               "discpoolNotReadyWarning"};
    Offer offer(variant, seats);
    if (OneBtnPopup || offer.isOpen()) return;
    auto& popup = make<PopupUi>();
    OneBtnPopup = &popup;
    popup.SetGameModeText(OpeningHours::schedule(offer.config.StartNew, offer.config.EndNew), termOf(variant),
                          messages[size_t(variant)]);
    popup.ShowPopup();
}
