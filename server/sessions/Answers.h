#pragma once

#include "server/records/Records.h"

/// Stored answers to requests that must not be processed twice. An answer is committed together with the
/// changes of its request. It is deleted once the client has confirmed it.
///
/// For speed, the record is changed directly and not through a `Change`. So `add` and `forgetAll` must be
/// called after `Change::apply`, when the request can't fail any more.
class Answers {
public:
    /// May throw `NotLoaded`.
    Answers(Records& records, const Path& path)
        : records(records), key(path.text()), record(records.get(key)) {}

    /// True if the client has confirmed that it has the answer to this request.
    bool isConfirmed(int64_t number) const { return number <= lastConfirmed(); }
    /// Returns the stored answer to a request. Null if the request hasn't been processed. Empty if the
    /// request was processed, but its answer is no longer stored.
    const std::string* find(int64_t number) const;
    /// Returns how many stored answers have a higher number than `confirmed`.
    size_t countAfter(int64_t confirmed) const;
    /// Returns the size of these answers.
    size_t bytesAfter(int64_t confirmed) const;

    /// Stores an answer. Deletes all answers up to the number `confirmed`, which the client has confirmed.
    void add(int64_t number, std::string answer, int64_t confirmed);
    void forgetAll();
    /// Returns a smaller record that contains only the latest short answers. All request numbers stay, so
    /// that no request is processed again.
    static Json shortened(Json record);
    uint64_t batch() const { return record.batch; }

private:
    int64_t lastConfirmed() const;

    Records& records;
    const std::string& key;
    Records::Record& record;
};
