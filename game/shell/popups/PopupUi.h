#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"
#include "time/Dates.h"

/// A popup with a message and one button, or a question and two buttons. It can also have a close button. The
/// texts are translation keys.
class PopupUi : public PopupAnimation {
public:
    explicit PopupUi(const char* name = "PopupUi", double readingTime = Show_Time);

    // --- Texts

    /// Sets the texts. If `no` is empty, the popup has only one button.
    void SetMessages2(const std::string& title, const std::string& body, const std::string& no,
                      const std::string& yes, Text::Parameters parameters = {});
    /// Sets a message with two paragraphs.
    void SetMessages3(const std::string& title, const std::string& body1, const std::string& body2,
                      const std::string& button, Text::Parameters parameters = {});

    /// The times of day at which a game mode opens and closes. A mode can be open several times a day.
    using Schedule = std::vector<std::pair<LocalTime, LocalTime>>;
    void SetGameModeText(const Schedule& schedule, const std::string& title, const std::string& body);
    void SetGoldModeText(const Schedule& schedule);
    /// Shows which level the player needs for the gold room.
    void SetGoldLevelPopup(int level);

    // --- Answers

    /// Opens the popup. `onAnswer` receives 1 if the player presses Yes. It receives 0 if the player presses
    /// No or closes the popup. Each answer closes the popup.
    void ShowPopup(Reply<int> onAnswer = {});
    /// Closes the popup as if the player had pressed No.
    void ClosePopup() override { answer(0); }

    struct Slot : Row {
        Slot(LocalTime from, LocalTime to);
        Text time{*this, "time"};
    };

    Text TitleText{*this, "TitleText"}, message{*this, "message"}, message2{*this, "message2"};
    List<Slot> slots{*this, "slots"};
    Text NoText{*this, "NoText"}, YesText{*this, "YesText"};
    Button NoBtn{*this, "NoBtn"}, YesBtn{*this, "YesBtn"}, closeBtn{*this, "closeBtn"};

protected:
    virtual void answer(int choice);

private:
    void press(int choice);

    Reply<int> callback;
};
