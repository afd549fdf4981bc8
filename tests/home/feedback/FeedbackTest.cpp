/*
 * Drives the feedback form as a player would and checks what reaches the mail app. Each test opens
 * the form through the fixture, may pick a subject, writes a text and taps send. The mail then
 * waits in the fake phone until the test answers it through its callback, or lets time pass
 * without an answer. Success closes and clears the form, while a failure or an early close must
 * keep the text.
 */
#include "home/feedback/Feedback.h"
#include "home/PhoneWorld.h"
#include "home/feedback/IssueDialogDropDownMenu.h"
#include "shared/SupportMail.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/session/PlayerIdentity.h"

#include <fstream>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

namespace {

/// Fixture for the feedback form. The player chooses a subject and writes a text. The form passes both to a
/// mail app, so `phone.shared` has the mails.
struct FeedbackTest : PhoneWorld {
    // Its 19 characters pass the minimum of ten, and its line break shows whether the text reaches
    // the mail unchanged.
    static constexpr const char* Message = "The queen\ncame back";
    static constexpr bool AfterMatch = true;

    // Fetched anew on each call instead of kept, because tests close and reopen the form.
    static auto& form() { return openScreen<IssueDialogDropDownMenu>(); }
    void openForm(bool afterMatch = false) {
        find<Feedback>()->ShowIssueDialogDropDown(Feedback::Subject, afterMatch);
        wait(0.5);
    }
    // The subject is a zero-based place in the open list. A short wait afterwards lets a test tap
    // again right after the pick.
    void chooseSubject(size_t subject, double thenSeconds = 0.5) {
        press(form().dropDown.openBtn, 0);
        press(form().dropDown.issueList[subject].pickBtn, thenSeconds);
    }
    void write(const std::string& text) { EXPECT_TRUE(form().feedback.inputField.type(text)); }
    void send() { press(form().feedback.sendBtn, 0.2); }
    static std::string writtenText() { return form().feedback.inputField.text; }
    static std::vector<std::string> subjects() {
        std::vector<std::string> all;
        for (auto& issue : form().dropDown.issueList) all.push_back(issue.label.text());
        return all;
    }
};

TEST_F(FeedbackTest, MailHasTextSubjectDeviceAndPlayer) {
    constexpr size_t RulesAndPoints = 3; // its place in the list of subjects
    app().singleton<Texts>().setLanguage("de");
    openForm(AfterMatch);
    openForm(); // changes nothing, because the form is already open
    chooseSubject(RulesAndPoints);
    write(Message);
    send();
    send(); // does nothing, because the mail app is opening
    ASSERT_THAT(phone.shared, SizeIs(1));
    auto& mail = phone.shared[0];
    EXPECT_EQ(mail.mailTo, SupportMail::CONTACT_US_EMAIL);
    EXPECT_EQ(mail.subject, "Carrom | Feedback -  1.0") << "with the version of the app";
    EXPECT_THAT(mail.text, StartsWith(Message + std::string(" Support: \n\nModel:")));
    EXPECT_THAT(mail.text, HasSubstr("\nUserId: " + game.uid() + "\nUser Name: " + PlayerIdentity::MyName()));
    // The chosen subject isn't in the mail's subject line but in the first line of the attached
    // file.
    std::ifstream details(mail.file);
    std::string issue;
    std::getline(details, issue);
    EXPECT_EQ(issue, "Issue: Regeln und Punkte") << "the subject in the player's language";

    // Until this answer the form stays open. Success closes it and drops the text and the chosen
    // subject.
    mail.onShared(true);
    wait(0.5);
    EXPECT_FALSE(findScreen<IssueDialogDropDownMenu>());
    openForm();
    EXPECT_EQ(writtenText(), "");
    EXPECT_EQ(form().dropDown.label.term(), "overall_issue_list_1") << "the first subject is chosen again";
}

// The first text would pass if its bytes were counted. No subject is picked here, so the one
// chosen at opening is used.
TEST_F(FeedbackTest, TextNeedsTenCharactersNotBytes) {
    openForm();
    write("九個字符還是不夠的"); // 9 characters, 27 bytes
    send();
    EXPECT_THAT(phone.shared, IsEmpty());
    EXPECT_EQ(toastKey(), "field_should_have_atleast_10_char");
    write("0123456789");
    send();
    EXPECT_THAT(phone.shared, SizeIs(1));
}

TEST_F(FeedbackTest, AccidentalTapsNeitherSendNorLoseTheText) {
    openForm();
    write(Message);
    constexpr int Subject = 9;
    // After only 0.15 seconds, the tap on send still counts as part of the pick.
    chooseSubject(Subject, 0.15);
    EXPECT_FALSE(form().feedback.sendBtn.press()) << "the second tap of a double tap must not send";
    // Each round ends with the form open again, so the next way of closing has something to close.
    for (auto closeForm : std::initializer_list<std::function<void()>>{
             [this] { back(); }, [this] { press(form().close); }, [this] { enter("Empty"); }}) {
        closeForm();
        EXPECT_FALSE(findScreen<IssueDialogDropDownMenu>());
        openForm();
        EXPECT_EQ(writtenText(), Message);
        EXPECT_EQ(form().dropDown.index, Subject);
    }
}

TEST_F(FeedbackTest, FailedMailKeepsTheFormAndShowsTheAddress) {
    const struct {
        const char* name;
        std::function<void()> send;
    } failures[] = {
        {"the mail app refuses", [this] { send(), phone.shared.back().onShared(false); }},
        {"the mail app doesn't answer", [this] { send(), wait(11); }},
        {"the device has no other apps", [this] { phone.destroy(), send(); }},
    };
    for (auto& failure : failures) {
        SCOPED_TRACE(failure.name);
        openForm();
        write(Message);
        failure.send();
        wait(0.5);
        EXPECT_THAT(form().feedback.note.text(), HasSubstr(SupportMail::CONTACT_US_EMAIL));
        EXPECT_EQ(writtenText(), Message);
        // Opening a form that is already open changes nothing, so it must be closed before the
        // next case.
        back();
    }
}

TEST_F(FeedbackTest, ConfiguredSubjectsAreUsedOnlyInEnglish) {
    // The server's configuration has two lists of subjects. The second one is for feedback after a match.
    Prefs::Issue_overall = R"(["Lag, again","ok"])";
    Prefs::match_issues = R"(["Fouls"])";
    openForm();
    // The comma inside the first entry must not split it: two subjects are expected, not three.
    EXPECT_THAT(subjects(), ElementsAre("Lag, again", "ok"));
    chooseSubject(1);
    EXPECT_EQ(form().dropDown.subject(), "ok") << "although there is a text with the key \"ok\"";
    back();
    openForm(AfterMatch);
    EXPECT_THAT(subjects(), ElementsAre("Fouls"));
    back();
    // Both configured lists are still set, so only the language makes the form ignore them.
    app().singleton<Texts>().setLanguage("hi");
    openForm();
    EXPECT_THAT(subjects(), SizeIs(12)) << "the app's own subjects, which are translated";
}

TEST_F(FeedbackTest, NothingIsSentWithoutASubject) {
    // An empty list and a list whose only entry is blank both leave nothing to choose. The text is
    // long enough, so only the subject can stop the mail.
    for (auto* configuredSubjects : {"[]", R"([""])"}) {
        Prefs::Issue_overall = configuredSubjects;
        openForm();
        write(Message);
        send();
        EXPECT_EQ(toastKey(), "select_your_issue");
        EXPECT_THAT(phone.shared, IsEmpty());
        back();
    }
}

} // namespace
