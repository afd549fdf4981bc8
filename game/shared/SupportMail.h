#pragma once

#include <string>

/// Mails to the makers' support, with what they need to know about the device and the player.
struct SupportMail {
    static constexpr const char* CONTACT_US_EMAIL = "support@carrom-zelvar.example";
    /// The mail app that mails with a file go to.
    static constexpr const char* MAIL_APP = "com.google.android.gm";
    static constexpr const char* CONTACT_US_TITLE = "CARROM ZELVAR: Feedback";

    /// The address that opens a new mail.
    static std::string mailLink(const std::string& address, const std::string& subject,
                                const std::string& body);
    /// Opens a new mail in the player's mail app.
    static void sendEmail(const std::string& address, const std::string& subject, const std::string& body);
    /// A feedback mail that names the last match.
    static void SendFeedback();
    /// What a report about a match says by itself.
    static std::string reportText();
    /// A letter about anything, in the player's language.
    static void WriteMail(const std::string& subject);

    /// A problem as the player told it, and the device.
    static std::string CreateDetailString(const std::string& issue);
    /// Writes the same to a file that a mail can carry; gives its path, empty when it could not be written.
    static std::string CreateIssueMailDetailText(const std::string& issue);
};
