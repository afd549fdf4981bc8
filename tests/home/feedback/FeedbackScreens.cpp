#include "app/ScreenRows.h"
#include "home/feedback/IssueDialogDropDownMenu.h"

namespace {

auto& open(bool afterMatch) { return app().scenes().root()->make<IssueDialogDropDownMenu>(afterMatch); }

const ScreenRows rows{
    {"IssueDialogDropDownMenu", [] { open(false); }},
    {"IssueDialogDropDownMenu/General", [] { open(false).dropDown.openBtn.onClick(); }},
    {"IssueDialogDropDownMenu/Match", [] { open(true).dropDown.openBtn.onClick(); }},
    {"IssueDialogDropDownMenu/Failed",
     [] {
         auto& form = open(true);
         form.dropDown.DropDownItemSelected(3);
         form.feedback.inputField.text =
             "I covered the queen, and she came back all the same.\n\nIs that <b>right</b>?";
         form.handedOver(false);
     }},
};

} // namespace
