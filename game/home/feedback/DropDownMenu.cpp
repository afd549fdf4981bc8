#include "home/feedback/DropDownMenu.h"

#include "platform/App.h"
#include "shared/prefs/SocialPrefs.h"

namespace {

constexpr int overallIssueCount = 12, matchIssueCount = 10;

/// Parses a JSON list of texts such as `["a","b"]`. The list must have no spaces between its items. Escape
/// sequences aren't decoded.
std::vector<std::string> parseTexts(std::string_view list) {
    static constexpr std::string_view Separators[] = {"\",\"", "\"]", "[\""};
    if (list == "[]") return {};
    std::vector<std::string> texts(1);
    while (!list.empty()) {
        auto separator = std::ranges::find_if(Separators, [&](auto one) { return list.starts_with(one); });
        if (separator == std::end(Separators)) {
            texts.back() += list.front();
            list.remove_prefix(1);
        } else {
            texts.emplace_back();
            list.remove_prefix(separator->size());
        }
    }
    std::erase(texts, "");
    return texts;
}

} // namespace

DropDownMenu::DropDownMenu(Node& parent, const char* name, bool isGameover) : Group(parent, name) {
    auto addSubject = [this]() -> Text& {
        auto& row = issueList.add();
        row.pickBtn.onClick = [this, &row] { DropDownItemSelected(issueList.indexOf(row)); };
        return row.label;
    };
    // The server's settings can replace the built-in list of subjects for feedback, but only in English.
    std::string configured = isGameover ? Prefs::match_issues.get() : Prefs::Issue_overall.get();
    if (!configured.empty() && app().singleton<Texts>().languageCode() == "en")
        for (auto& subject : parseTexts(configured)) addSubject() = subject;
    else
        for (int number = 1; number <= (isGameover ? matchIssueCount : overallIssueCount); ++number)
            addSubject().term((isGameover ? "match_issue_list_" : "overall_issue_list_") +
                              std::to_string(number));
    openBtn.onClick = [this] {
        bool canOpen = !issueList.shown() && !issueList.empty();
        setOpen(canOpen);
    };
    DropDownItemSelected(0); // the first subject
}

void DropDownMenu::DropDownItemSelected(int chosen) {
    if (size_t(chosen) < issueList.size()) {
        index = chosen;
        auto& option = issueList[size_t(chosen)].label;
        bool isTranslated = !option.term().empty(); // subjects from the server's settings have only a text
        if (isTranslated)
            label.term(option.term());
        else
            label = option.text();
    }
    setOpen(false);
}

void DropDownMenu::setOpen(bool on) {
    issueList.show(on);
    onOpenChanged(on);
}
