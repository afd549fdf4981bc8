#pragma once

#include "platform/Screen.h"

/// The subjects that feedback can have: the chosen one, and on a press all of them.
class DropDownMenu : public Group {
public:
    /// `isGameover`: those of a match in place of the general ones. The first one is chosen.
    DropDownMenu(Node& parent, const char* name, bool isGameover);

    struct Issue : Row {
        Text label{*this, "label"};
        Button pickBtn{*this, "pickBtn"};
    };

    /// Chooses that one, if there is one, and folds the list.
    void DropDownItemSelected(int chosen);
    /// The chosen one, in the player's language; empty where the list is.
    std::string subject() const { return index < 0 ? "" : label.text(); }

    Text label{*this, "label", "select_your_issue"};
    Button openBtn{*this, "openBtn"};
    /// Shown while it is unfolded.
    List<Issue> issueList{*this, "issueList"};
    Prop<int> index{*this, "index", -1};
    /// The list has been unfolded, or folded.
    Signal<bool> onUnfolded;

private:
    void unfold(bool on);
};
