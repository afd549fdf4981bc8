#pragma once

#include "server/records/Records.h"

/// Stored answers to requests that must not be processed twice. They belong to one run of the app on a
/// device, and stay until the client has confirmed them. An answer is committed in the same batch as the
/// changes of its request.
///
/// This record is changed in place instead of through a `Change`, because every such request writes it. That
/// is safe, because the record has no listeners and is only written when nothing can fail any more.
class Answers {
public:
    /// May throw `NotLoaded`.
    Answers(Records& records, const Path& place)
        : records(records), key(place.text()), record(records.get(key)) {}

    /// True if the client has confirmed that it has the answer to this request.
    bool isConfirmed(int64_t number) const { return number <= had(); }
    /// Returns the stored answer to a request. Null if the request hasn't been processed. Empty if the
    /// request was processed, but its answer is no longer stored.
    const std::string* find(int64_t number) const;
    /// Returns how many stored answers have a higher number than `had`.
    size_t countAfter(int64_t had) const;
    size_t bytesAfter(int64_t had) const;

    /// Stores an answer. Deletes all answers up to the number `had`, which the client has confirmed.
    void add(int64_t number, std::string answer, int64_t had);
    void forgetAll();
    /// Returns the record with only the latest short answers, such as those to purchases. Other requests keep
    /// only their number, so that they aren't processed again.
    static Json shortened(Json record);
    uint64_t batch() const { return record.batch; }

private:
    int64_t had() const;

    Records& records;
    const std::string& key;
    Records::Record& record;
};
