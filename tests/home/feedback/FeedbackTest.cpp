#include "home/feedback/Feedback.h"
#include "home/PhoneWorld.h"
#include "home/feedback/IssueDialogDropDownMenu.h"
#include "shared/SupportMail.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/session/PlayerIdentity.h"
#include "shell/toasts/ToastManager.h"

#include <fstream>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

namespace {

struct FeedbackTest : PhoneWorld {
    static constexpr const char* Words = "The queen\ncame back";

    static auto& form() { return openScreen<IssueDialogDropDownMenu>(); }
    void begin(bool afterMatch = false) {
        find<Feedback>()->ShowIssueDialogDropDown(Feedback::Subject, afterMatch);
        wait(0.5);
    }
    void choose(size_t subject, double thenSeconds = 0.5) {
        press(form().dropDown.openBtn, 0);
        press(form().dropDown.issueList[subject].pickBtn, thenSeconds);
    }
    void write(const std::string& text) { EXPECT_TRUE(form().feedback.inputField.type(text)); }
    void send() { press(form().feedback.sendBtn, 0.2); }
    static std::string written() { return form().feedback.inputField.text; }
    static std::vector<std::string> subjects() {
        std::vector<std::string> all;
        for (auto& issue : form().dropDown.issueList) all.push_back(issue.label.text());
        return all;
    }
    static std::string toast() { return findScreen<Toast>() ? findScreen<Toast>()->text.term() : ""; }
};

TEST_F(FeedbackTest, MailHasTextSubjectDeviceAndPlayer) {
    app().singleton<Texts>().setLanguage("de");
    begin(true);
    begin(false); // changes nothing, because the form is already open
    choose(3);
    write(Words);
    send();
    send();
    ASSERT_THAT(phone.shared, SizeIs(1));
    auto& mail = phone.shared[0];
    EXPECT_EQ(mail.mailTo, SupportMail::CONTACT_US_EMAIL);
    EXPECT_EQ(mail.subject, "Carrom | Feedback -  1.0");
    EXPECT_THAT(mail.text, StartsWith(Words + std::string(" Support: \n\nModel:")));
    EXPECT_THAT(mail.text, HasSubstr("\nUserId: " + game.uid() + "\nUser Name: " + PlayerIdentity::MyName()));
    std::ifstream details(mail.file);
    std::string issue;
    std::getline(details, issue);
    EXPECT_EQ(issue, "Issue: Regeln und Punkte");

    mail.onShared(true);
    wait(0.5);
    EXPECT_FALSE(findScreen<IssueDialogDropDownMenu>());
    begin();
    EXPECT_EQ(written(), "");
    EXPECT_EQ(form().dropDown.label.term(), "overall_issue_list_1");
}

TEST_F(FeedbackTest, TextNeedsTenCharactersNotBytes) {
    begin();
    write("九個字符還是不夠的");
    send();
    EXPECT_THAT(phone.shared, IsEmpty());
    EXPECT_EQ(toast(), "field_should_have_atleast_10_char");
    write("0123456789");
    send();
    EXPECT_THAT(phone.shared, SizeIs(1));
}

TEST_F(FeedbackTest, AccidentalTapsNeitherSendNorLoseTheText) {
    begin();
    write(Words);
    choose(9, 0.15);
    EXPECT_FALSE(form().feedback.sendBtn.press()) << "the second tap of a double tap must not send";
    for (auto slip : std::initializer_list<std::function<void()>>{
             [this] { back(); }, [this] { press(form().close); }, [this] { enter("Empty"); }}) {
        slip();
        EXPECT_FALSE(findScreen<IssueDialogDropDownMenu>());
        begin();
        EXPECT_EQ(written(), Words);
        EXPECT_EQ(form().dropDown.index, 9);
    }
}

TEST_F(FeedbackTest, FailedMailKeepsTheFormAndShowsTheAddress) {
    std::pair<const char*, std::function<void()>> failures[] = {
        {"refused", [this] { send(), phone.shared.back().onShared(false); }},
        {"no answer", [this] { send(), wait(11); }},
        {"no other apps at all", [this] { phone.destroy(), send(); }},
    };
    for (auto& [name, fail] : failures) {
        SCOPED_TRACE(name);
        begin();
        write(Words);
        fail();
        wait(0.5);
        EXPECT_THAT(form().feedback.note.text(), HasSubstr(SupportMail::CONTACT_US_EMAIL));
        EXPECT_EQ(written(), Words);
        back();
    }
}

TEST_F(FeedbackTest, ConfiguredSubjectsAreUsedOnlyInEnglish) {
    Prefs::Issue_overall = R"(["Lag, again","ok"])";
    Prefs::match_issues = R"(["Fouls"])";
    begin();
    EXPECT_THAT(subjects(), ElementsAre("Lag, again", "ok"));
    choose(1);
    EXPECT_EQ(form().dropDown.subject(), "ok") << "the subject isn't used as a text key";
    back();
    begin(true);
    EXPECT_THAT(subjects(), ElementsAre("Fouls"));
    back();
    app().singleton<Texts>().setLanguage("hi");
    begin();
    EXPECT_THAT(subjects(), SizeIs(12));
}

TEST_F(FeedbackTest, NothingIsSentWithoutASubject) {
    for (auto* list : {"[]", R"([""])"}) {
        Prefs::Issue_overall = list;
        begin();
        write(Words);
        send();
        EXPECT_EQ(toast(), "select_your_issue");
        EXPECT_THAT(phone.shared, IsEmpty());
        back();
    }
}

} // namespace
