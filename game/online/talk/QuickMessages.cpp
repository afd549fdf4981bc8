#include "online/talk/QuickMessages.h"

#include "records/TalkIndex.h"
#include "shell/language/LanguageTerms.h"

QuickMessages::QuickMessages(Node& panel, const char* name) : List(panel, name) {
    for (int number = 1; number <= TalkIndex::QuickMessages; ++number) {
        auto& row = add();
        row.text.term(LanguageTerms::getChatTerm(LanguageTerms::getChatMessage(number)));
        row.button.onClick = [this, &row, number] {
            bool isSent = onSend && onSend(number);
            if (!isSent) return;
            row.isSent = true; // marks the message for a moment
            row.later("Up", SentSeconds, [&row] { row.isSent = false; });
        };
    }
}
