#include "app/ScreenRows.h"
#include "home/feedback/IssueDialogDropDownMenu.h"

namespace {

auto& openForm(bool afterMatch) { return app().scenes().root()->make<IssueDialogDropDownMenu>(afterMatch); }

const ScreenRows feedbackScreens{
    {"IssueDialogDropDownMenu", [] { openForm(false); }},
    {"IssueDialogDropDownMenu/General", [] { openForm(false).dropDown.openBtn.onClick(); }},
    {"IssueDialogDropDownMenu/Match", [] { openForm(true).dropDown.openBtn.onClick(); }},
    {"IssueDialogDropDownMenu/Failed",
     [] {
         auto& form = openForm(true);
         form.dropDown.DropDownItemSelected(3);
         form.feedback.inputField.text =
             "I covered the queen, and she came back all the same.\n\nIs that <b>right</b>?";
         form.showSendResult(false);
     }},
};

} // namespace
