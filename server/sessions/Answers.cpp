#include "server/sessions/Answers.h"

#include <algorithm>

// The record is a list: the last confirmed number, then the number of each request and its answer as text. So
// the numbers of requests have odd indexes, and each answer follows its number.

int64_t Answers::lastConfirmed() const { return record.value.is_null() ? 0 : record.value[0].get<int64_t>(); }

const std::string* Answers::find(int64_t number) const {
    for (size_t i = 1; i < record.value.size(); i += 2)
        if (record.value[i].get<int64_t>() == number)
            return record.value[i + 1].get_ptr<const std::string*>();
    return nullptr;
}

size_t Answers::countAfter(int64_t confirmed) const {
    size_t count = 0;
    for (size_t i = 1; i < record.value.size(); i += 2)
        if (record.value[i].get<int64_t>() > confirmed) ++count;
    return count;
}

size_t Answers::bytesAfter(int64_t confirmed) const {
    size_t bytes = 0;
    for (size_t i = 1; i < record.value.size(); i += 2)
        if (record.value[i].get<int64_t>() > confirmed)
            bytes += record.value[i + 1].get_ref<const std::string&>().size();
    return bytes;
}

void Answers::add(int64_t number, std::string answer, int64_t confirmed) {
    if (record.value.is_null()) record.value = Json::array({0});
    auto& list = record.value.get_ref<Json::array_t&>();
    list[0] = std::max(confirmed, lastConfirmed());
    auto firstKept = list.begin() + 1;
    while (firstKept != list.end() && firstKept->get<int64_t>() <= confirmed) firstKept += 2;
    list.erase(list.begin() + 1, firstKept);
    list.emplace_back(number);
    list.emplace_back(std::move(answer));
    records.addToCommit(key, record);
}

Json Answers::shortened(Json record) {
    if (record.is_null()) return record;
    // Keeps at most 512 bytes of answers. A client that has never confirmed an answer is probably a script,
    // so none is kept for it.
    bool hasConfirmed = record[0] != 0;
    size_t bytesLeft = hasConfirmed ? 512 : 0;
    for (size_t end = record.size(); end > 2; end -= 2) { // the latest answer first
        auto& answer = record[end - 1].get_ref<std::string&>();
        if (answer.size() > bytesLeft)
            answer.clear();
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
