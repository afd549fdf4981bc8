#pragma once

#include "platform/Line.h"

#include <memory>

/// A connection that seems to come from another address.
struct Far : Line {
    Far(std::unique_ptr<Line> line, std::string from) : line(std::move(line)), from(std::move(from)) {}
    void send(std::string frame) override { line->send(std::move(frame)); }
    std::optional<std::string> receive() override { return line->receive(); }
    bool isOpen() const override { return line->isOpen(); }
    size_t backlog() const override { return line->backlog(); }
    std::string origin() const override { return from; }
    const std::unique_ptr<Line> line;
    const std::string from;
};
