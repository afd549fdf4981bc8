#include "platform/Connection.h"

#include <algorithm>
#include <deque>

namespace {

struct Way {
    std::deque<std::string> frames;
    size_t bytes = 0;
    bool isClosed = false;
};

class End : public Connection {
public:
    End(std::shared_ptr<Way> in, std::shared_ptr<Way> out) : in(std::move(in)), out(std::move(out)) {}
    ~End() override { out->isClosed = true; }

    void send(std::string frame) override {
        if (!isOpen()) return;
        out->bytes += frame.size();
        out->frames.push_back(std::move(frame));
    }
    std::optional<std::string> receive() override {
        if (in->frames.empty()) return {};
        auto frame = std::move(in->frames.front());
        in->frames.pop_front();
        in->bytes -= frame.size();
        return frame;
    }
    bool isOpen() const override { return !in->isClosed; }
    size_t backlog() const override { return out->bytes; }

private:
    const std::shared_ptr<Way> in, out;
};

} // namespace

std::string networkOf(const std::string& origin) {
    int ends = 0;
    auto isEnd = [&](char sign) { return (sign == '.' || sign == ':') && ++ends == 3; };
    return {origin.begin(), std::ranges::find_if(origin, isEnd)};
}

std::array<std::unique_ptr<Connection>, 2> connectionPair() {
    auto there = std::make_shared<Way>(), back = std::make_shared<Way>();
    return {std::make_unique<End>(back, there), std::make_unique<End>(there, back)};
}
