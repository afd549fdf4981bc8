#include "backend/cloud/Snapshot.h"

#include "platform/Json.h"

Snapshot::Snapshot(Json&& value)
    : tree(value.is_null() ? nullptr : std::make_shared<Json>(std::move(value))) {}

Snapshot Snapshot::failure(std::string reason) {
    Snapshot failed;
    failed.errorText = reason.empty() ? "failed" : std::move(reason);
    return failed;
}

const Json& Snapshot::value() const {
    static const Json none;
    return tree ? *tree : none;
}

std::string Snapshot::json() const { return tree ? tree->dump() : ""; }

std::string Snapshot::text() const { return value().is_string() ? tree->get<std::string>() : json(); }
