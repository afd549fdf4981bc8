#pragma once

#include <string>

/// Writes mails to the developers' support address, with details about the device and the player.
struct SupportMail {
    static constexpr const char* CONTACT_US_EMAIL = "support@carrom-zelvar.example";
    /// The mail app that the game uses for mails with an attachment.
    static constexpr const char* MAIL_APP = "com.google.android.gm";
    static constexpr const char* CONTACT_US_TITLE = "CARROM ZELVAR: Feedback";

    /// Returns a "mailto:" link that opens a new mail.
    static std::string mailLink(const std::string& address, const std::string& subject,
                                const std::string& body);
    /// Opens a new mail in the player's mail app.
    static void sendEmail(const std::string& address, const std::string& subject, const std::string& body);
    /// Opens a feedback mail that names the last match.
    static void SendFeedback();
    /// Returns the text for a match report: details about the device, the player and the last match.
    static std::string reportText();
    /// Opens a new mail to the support address. Its text is in the player's language.
    static void WriteMail(const std::string& subject);

    /// Returns the player's description of a problem, with details about the device.
    static std::string CreateDetailString(const std::string& issue);
    /// Writes the text of `CreateDetailString` to a file that can be attached to a mail. Returns the file's
    /// path, or an empty text if it couldn't be written.
    static std::string CreateIssueMailDetailText(const std::string& issue);
};
