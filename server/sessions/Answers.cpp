#include "server/sessions/Answers.h"

#include <algorithm>

namespace {

/// The record is a list: the last confirmed number, then an entry for each request. An entry has two
/// elements: the request's number, and its answer as text.
constexpr size_t FirstEntry = 1, EntryLength = 2;

} // namespace

int64_t Answers::lastConfirmed() const { return record.value.is_null() ? 0 : record.value[0].get<int64_t>(); }

const std::string* Answers::find(int64_t number) const {
    for (size_t entry = FirstEntry; entry < record.value.size(); entry += EntryLength)
        if (record.value[entry].get<int64_t>() == number)
            return record.value[entry + 1].get_ptr<const std::string*>();
    return nullptr;
}

size_t Answers::countAfter(int64_t confirmed) const {
    size_t count = 0;
    for (size_t entry = FirstEntry; entry < record.value.size(); entry += EntryLength)
        if (record.value[entry].get<int64_t>() > confirmed) ++count;
    return count;
}

size_t Answers::bytesAfter(int64_t confirmed) const {
    size_t bytes = 0;
    for (size_t entry = FirstEntry; entry < record.value.size(); entry += EntryLength)
        if (record.value[entry].get<int64_t>() > confirmed)
            bytes += record.value[entry + 1].get_ref<const std::string&>().size();
    return bytes;
}

void Answers::add(int64_t number, std::string answer, int64_t confirmed) {
    if (record.value.is_null()) record.value = Json::array({0}); // no request is confirmed yet
    auto& list = record.value.get_ref<Json::array_t&>();
    // The first element is the number of the last confirmed request. Then come the number and the text of
    // each stored answer. Confirmed answers aren't needed any more.
    list[0] = std::max(confirmed, lastConfirmed());
    auto firstKept = list.begin() + FirstEntry;
    while (firstKept != list.end() && firstKept->get<int64_t>() <= confirmed) firstKept += EntryLength;
    list.erase(list.begin() + FirstEntry, firstKept);
    list.emplace_back(number);
    list.emplace_back(std::move(answer));
    records.addToCommit(key, record);
}

Json Answers::shortened(Json record) {
    if (record.is_null()) return record;
    // Keeps at most 512 bytes of answers. A client that has never confirmed an answer is probably a script,
    // so none is kept for it.
    bool hasConfirmed = record[0] != 0; // the number of the last confirmed request
    size_t bytesLeft = hasConfirmed ? 512 : 0;
    for (size_t end = record.size(); end > FirstEntry; end -= EntryLength) { // the latest answer first
        auto& answer = record[end - 1].get_ref<std::string&>();
        if (answer.size() > bytesLeft)
            answer.clear(); // its number stays, so the request isn't processed again
        else
            bytesLeft -= answer.size();
    }
    return record;
}

void Answers::forgetAll() {
    if (record.value.is_null()) return;
    record.value = nullptr;
    records.addToCommit(key, record);
}
