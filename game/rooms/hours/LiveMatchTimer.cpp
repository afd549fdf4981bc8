#include "rooms/hours/LiveMatchTimer.h"

#include "platform/App.h"
#include "records/LiveMatchConfig.h"
#include "shared/GameTerms.h"
#include "shared/prefs/RoomPrefs.h"

using enum GameModeEnum;

namespace {

/// Whether and when a variant can be played online. A variant with invalid opening hours isn't offered.
struct Availability {
    LiveMatchConfig config;
    std::optional<OpeningHours> hours;

    Availability(GameModeEnum variant, GameVSTypeEnum seats) {
        bool fourSeats = seats == GameVSTypeEnum::VS2;
        // Classic carrom (`BW`) for two players is always open.
        if (variant == BW && !fourSeats) {
            config.Active = config.Live = true;
            return;
        }
        auto& freestyle = fourSeats ? Prefs::FreestyleConfig2 : Prefs::FreestyleConfig;
        auto& discpool = fourSeats ? Prefs::DiscpoolConfig2 : Prefs::DiscpoolConfig;
        auto& stored = variant == BW ? Prefs::CarromConfig2 : variant == FREESTYLE ? freestyle : discpool;
        config = readRecordText<LiveMatchConfig>(stored.get()).value_or(LiveMatchConfig{});
        if (!config.Live) hours = OpeningHours::current(config.StartNew, config.EndNew);
    }
    bool isOffered() const { return config.Active && (config.Live || hours); }
    bool isOpen() const { return isOffered() && (config.Live || hours->isOpen); }
};

void showHours(const Availability& availability, VariantHours& timer) {
    bool hasCountdown = availability.isOffered() && availability.hours; // no hours: always open
    timer.LiveTag.show(hasCountdown && availability.isOpen());
    if (hasCountdown)
        timer.term(availability.isOpen() ? "Ends_in_X" : "Starts_in_X",
                   {{"X", availability.hours->timeLeft}});
    else if (availability.isOffered())
        timer.hide();
    else
        timer.term("Coming_Soon!");
}

} // namespace

bool LiveMatchTimer::Active(GameModeEnum variant, GameVSTypeEnum seats) const {
    return Availability(variant, seats).isOffered();
}

bool LiveMatchTimer::GameModeStarted(GameModeEnum variant, GameVSTypeEnum seats) const {
    return Availability(variant, seats).isOpen();
}

void LiveMatchTimer::ResetUI(GameModeEnum variant, GameVSTypeEnum seats, VariantHours& timer) {
    timers[size_t(variant)] = {&timer, seats};
    showHours(Availability(variant, seats), timer);
}

void LiveMatchTimer::frame() {
    if (!secondHand.updateSecond()) return;
    for (auto variant : {BW, FREESTYLE, DISCPOOL})
        if (auto& [timer, seats] = timers[size_t(variant)]; timer && timer->shown())
            showHours(Availability(variant, seats), *timer);
}

void LiveMatchTimer::ShowGameModeWarningPopup(GameModeEnum variant, GameVSTypeEnum seats) {
    static constexpr const char* messages[] = {"carromNotReadyWarning", "freestyleNotReadyWarning",
                                               "discpoolNotReadyWarning"};
    Availability availability(variant, seats);
    if (OneBtnPopup || availability.isOpen()) return;
    auto& popup = make<PopupUi>();
    OneBtnPopup = &popup;
    popup.SetGameModeText(OpeningHours::schedule(availability.config.StartNew, availability.config.EndNew),
                          variantTerm(variant), messages[size_t(variant)]);
    popup.ShowPopup();
}
