/*
 * Fills a popup with texts and reports the player's choice. The setters only prepare the content,
 * and the popup stays hidden until `ShowPopup` stores the callback and shows it. Buttons go
 * through `press` to `answer`, which subclasses can override, and which runs the callback before
 * `HideAnim`.
 */
#include "shell/popups/PopupUi.h"

namespace {

/// Formats a time of day as "09:05 PM".
std::string clockText(LocalTime time) {
    auto minutes =
        std::chrono::floor<std::chrono::minutes>(time - std::chrono::floor<std::chrono::days>(time));
    int hour = int(minutes.count() / 60), minute = int(minutes.count() % 60);
    auto twoDigits = [](int n) { return std::string(n < 10 ? "0" : "") + std::to_string(n); };
    // Hours 0 and 12 both become 12, and hour 13 becomes (13 + 11) % 12 + 1 = 1.
    int hourOnClock = (hour + 11) % 12 + 1; // 1 to 12
    return twoDigits(hourOnClock) + ":" + twoDigits(minute) + (hour < 12 ? " AM" : " PM");
}

} // namespace

PopupUi::Slot::Slot(LocalTime from, LocalTime to) {
    time.term("X_To_Y", {{"from", clockText(from)}, {"to", clockText(to)}});
}

PopupUi::PopupUi(const char* name, double readingTime) : PopupAnimation(name, readingTime) {
    hide();
    // The second paragraph stays hidden until `SetMessages3` shows it.
    message2.hide();
    closeBtn.hide();
    constexpr int Yes = 1, No = 0;
    YesBtn.onClick = [this] { press(Yes); };
    NoBtn.onClick = [this] { press(No); };
    closeBtn.onClick = [this] { press(No); };
}

void PopupUi::SetMessages2(const std::string& title, const std::string& body, const std::string& no,
                           const std::string& yes, Text::Parameters parameters) {
    TitleText.term(title);
    message.term(body, std::move(parameters));
    YesText.term(yes);
    NoText.term(no);
    NoBtn.show(!no.empty());
}

void PopupUi::SetMessages3(const std::string& title, const std::string& body1, const std::string& body2,
                           const std::string& button, Text::Parameters parameters) {
    // The empty `no` hides the No button. `parameters` is copied here and moved only afterwards,
    // because both paragraphs need it.
    SetMessages2(title, body1, "", button, parameters);
    message2.term(body2, std::move(parameters));
    message2.show();
}

void PopupUi::SetGameModeText(const Schedule& schedule, const std::string& title, const std::string& body) {
    SetMessages2(title, body, "", "ok");
    // Without this, a second call would append its times to those of the previous schedule.
    slots.clear();
    for (auto& [from, to] : schedule) slots.add(from, to);
}

void PopupUi::SetGoldModeText(const Schedule& schedule) {
    SetGameModeText(schedule, "goldRoom", "goldNotReadyWarning");
}

void PopupUi::SetGoldLevelPopup(int level) {
    SetMessages2("goldRoom", "goldLevelWarning", "", "ok", {{"param1", std::to_string(level)}});
}

void PopupUi::ShowPopup(Reply<int> onAnswer) {
    callback = std::move(onAnswer);
    show();
}

void PopupUi::press(int choice) { answer(choice); }

void PopupUi::answer(int choice) {
    callback(choice);
    HideAnim();
}
