/*
 * Registers rows that each open the feedback form in one state: as it first appears, with the list
 * of general or after-match subjects open, or after a failed send.
 */
#include "app/ScreenRows.h"
#include "home/feedback/IssueDialogDropDownMenu.h"

namespace {

auto& makeFeedbackForm(bool afterMatch) {
    return app().scenes().root()->make<IssueDialogDropDownMenu>(afterMatch);
}

const ScreenRows feedbackScreens{
    {"IssueDialogDropDownMenu", [] { makeFeedbackForm(false); }},
    {"IssueDialogDropDownMenu/General", [] { makeFeedbackForm(false).dropDown.openBtn.onClick(); }},
    {"IssueDialogDropDownMenu/Match", [] { makeFeedbackForm(true).dropDown.openBtn.onClick(); }},
    {"IssueDialogDropDownMenu/Failed",
     [] {
         auto& form = makeFeedbackForm(true);
         constexpr int RulesAndPoints = 3;
         form.dropDown.DropDownItemSelected(RulesAndPoints);
         // The blank line and the tag show how the field draws line breaks and markup.
         form.feedback.inputField.text =
             "I covered the queen, and she came back all the same.\n\nIs that <b>right</b>?";
         form.showSendResult(false);
     }},
};

} // namespace
