#pragma once

#include <string>

/// Lets the player tell the makers what troubles him: a subject from a list, his own words, and a mail.
class Feedback {
public:
    static constexpr const char* Subject = "Carrom | Feedback - ";

    virtual ~Feedback() = default;
    /// `issueType` begins the mail's subject. `isGameOverScreen`: the list is that of a match's troubles.
    /// Nothing happens while the list is open already.
    virtual void ShowIssueDialogDropDown(const std::string& issueType, bool isGameOverScreen = false) = 0;
};
