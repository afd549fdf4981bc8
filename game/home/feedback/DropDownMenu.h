#pragma once

#include "platform/Screen.h"

/// A drop-down list for the subject of the player's feedback. It shows the chosen subject, and all subjects
/// after a press.
class DropDownMenu : public Group {
public:
    /// Offers subjects about a match if `isGameover` is true, and general ones otherwise. The first subject
    /// is chosen.
    DropDownMenu(Node& parent, const char* name, bool isGameover);

    struct Issue : Row {
        Text label{*this, "label"};
        Button pickBtn{*this, "pickBtn"};
    };

    /// Chooses the subject with this index, if it exists, and closes the list.
    void DropDownItemSelected(int chosen);
    /// Returns the chosen subject in the player's language; empty if the list is empty.
    std::string subject() const { return index < 0 ? "" : label.text(); }

    Text label{*this, "label", "select_your_issue"};
    Button openBtn{*this, "openBtn"};
    /// Visible while the list is open.
    List<Issue> issueList{*this, "issueList"};
    Prop<int> index{*this, "index", -1};
    /// Triggered with true when the list opens, and with false when it closes.
    Signal<bool> onOpenChanged;

private:
    void setOpen(bool on);
};
