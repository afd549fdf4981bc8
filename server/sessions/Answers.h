#pragma once

#include "server/records/Records.h"

/// The answers that a run of a game may not have heard, to requests that must not be done twice. They are
/// kept in the same batch as what those requests changed.
///
/// Every such request writes this record, so it is changed in place: nobody listens to it, and it is written
/// when nothing can fail any more.
class Answers {
public:
    /// May throw `NotLoaded`.
    Answers(Records& records, const Path& place)
        : records(records), key(place.text()), record(records.get(key)) {}

    /// The game has said that it has the answer to that request.
    bool isConfirmed(int64_t number) const { return number <= had(); }
    /// Null when that request has not been done, and empty when only that is still known.
    const std::string* find(int64_t number) const;
    /// How many would be left if the game had all up to that number.
    size_t countAfter(int64_t had) const;
    size_t bytesAfter(int64_t had) const;

    /// Keeps one, and forgets those up to `had`.
    void add(int64_t number, std::string answer, int64_t had);
    void forgetAll();
    /// Such a record with the latest short answers alone, as to a purchase. Of the others it still says that
    /// they were given.
    static Json shortened(Json record);
    uint64_t batch() const { return record.batch; }

private:
    int64_t had() const;

    Records& records;
    const std::string& key;
    Records::Record& record;
};
