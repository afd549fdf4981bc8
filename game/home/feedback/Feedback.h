#pragma once

#include <string>

/// Lets the player write to the developers. The player chooses a subject from a list and writes a text, which
/// is sent as a mail.
class Feedback {
public:
    static constexpr const char* Subject = "Carrom | Feedback - ";

    virtual ~Feedback() = default;
    /// Opens the feedback form, unless it is already open. The mail's subject begins with `issueType`. If
    /// `isGameOverScreen` is true, the form offers subjects about a match.
    virtual void ShowIssueDialogDropDown(const std::string& issueType, bool isGameOverScreen = false) = 0;
};
