#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"
#include "time/Dates.h"

/// A message with one button or a question with two, and where asked for a close button. It says terms.
class PopupUi : public PopupAnimation {
public:
    explicit PopupUi(const char* name = "PopupUi", double readingTime = Show_Time);

    // --- What it says

    /// Without a term for No there is only the one button.
    void SetMessages2(const std::string& title, const std::string& body, const std::string& no,
                      const std::string& yes, Text::Parameters parameters = {});
    /// Two paragraphs, set like a letter.
    void SetMessages3(const std::string& title, const std::string& body1, const std::string& body2,
                      const std::string& button, Text::Parameters parameters = {});

    /// Begin and end of each time of the day when something is open.
    using Schedule = std::vector<std::pair<LocalTime, LocalTime>>;
    void SetGameModeText(const Schedule& schedule, const std::string& title, const std::string& body);
    void SetGoldModeText(const Schedule& schedule);
    /// The level that the gold room asks for.
    void SetGoldLevelPopup(int level);

    // --- What is answered

    /// Opens it. `answer` gets 1 for Yes, 0 for No and when the player closes it. Either ends the popup.
    void ShowPopup(Reply<int> answer = {});
    /// Answers 0.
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
    virtual void answer(int what);

private:
    void press(int what);

    Reply<int> callback;
};
