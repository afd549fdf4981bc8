#include "home/feedback/DropDownMenu.h"

#include "platform/App.h"
#include "shared/prefs/SocialPrefs.h"

namespace {

constexpr int overallIssueCount = 12, matchIssueCount = 10;

/// Parses a JSON list of texts such as `["a","b"]`. The list must have no spaces between its items. Escape
/// sequences aren't decoded.
std::vector<std::string> split(std::string_view list) {
    static constexpr std::string_view Separators[] = {"\",\"", "\"]", "[\""};
    if (list == "[]") return {};
    std::vector<std::string> pieces(1);
    while (!list.empty()) {
        auto separator = std::ranges::find_if(Separators, [&](auto one) { return list.starts_with(one); });
        if (separator == std::end(Separators)) {
            pieces.back() += list.front();
            list.remove_prefix(1);
        } else {
            pieces.emplace_back();
            list.remove_prefix(separator->size());
        }
    }
    std::erase(pieces, "");
    return pieces;
}

} // namespace

DropDownMenu::DropDownMenu(Node& parent, const char* name, bool isGameover) : Group(parent, name) {
    auto add = [this]() -> Text& {
        auto& row = issueList.add();
        row.pickBtn.onClick = [this, &row] { DropDownItemSelected(issueList.indexOf(row)); };
        return row.label;
    };
    // The server's settings can replace the built-in list of subjects, but only in English.
    std::string configured = isGameover ? Prefs::match_issues.get() : Prefs::Issue_overall.get();
    if (!configured.empty() && app().the<Texts>().code() == "en")
        for (auto& subject : split(configured)) add() = subject;
    else
        for (int n = 1; n <= (isGameover ? matchIssueCount : overallIssueCount); ++n)
            add().term((isGameover ? "match_issue_list_" : "overall_issue_list_") + std::to_string(n));
    openBtn.onClick = [this] { unfold(!issueList.shown() && !issueList.empty()); };
    DropDownItemSelected(0);
}

void DropDownMenu::DropDownItemSelected(int chosen) {
    if (size_t(chosen) < issueList.size()) {
        index = chosen;
        if (auto& option = issueList[size_t(chosen)].label; option.term().empty())
            label = option.text();
        else
            label.term(option.term());
    }
    unfold(false);
}

void DropDownMenu::unfold(bool on) {
    issueList.show(on);
    onUnfolded(on);
}
