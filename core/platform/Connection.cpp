#include "platform/Connection.h"

#include <deque>

namespace {

struct FrameQueue {
    std::deque<std::string> frames;
    size_t bytes = 0;
    bool isClosed = false;
};

class End : public Connection {
public:
    End(std::shared_ptr<FrameQueue> in, std::shared_ptr<FrameQueue> out)
        : incoming(std::move(in)), outgoing(std::move(out)) {}
    ~End() override { outgoing->isClosed = true; }

    void send(std::string frame) override {
        if (!isOpen()) return;
        outgoing->bytes += frame.size();
        outgoing->frames.push_back(std::move(frame));
    }
    std::optional<std::string> receive() override {
        if (incoming->frames.empty()) return {};
        auto frame = std::move(incoming->frames.front());
        incoming->frames.pop_front();
        incoming->bytes -= frame.size();
        return frame;
    }
    bool isOpen() const override { return !incoming->isClosed; }
    size_t backlog() const override { return outgoing->bytes; }

private:
    const std::shared_ptr<FrameQueue> incoming, outgoing;
};

} // namespace

std::string networkOf(const std::string& origin) {
    size_t length = 0; // up to the third separator
    for (int separators = 0; length < origin.size(); ++length) {
        if (origin[length] == '.' || origin[length] == ':') ++separators;
        if (separators == 3) break;
    }
    return origin.substr(0, length);
}

std::array<std::unique_ptr<Connection>, 2> connectionPair() {
    auto forward = std::make_shared<FrameQueue>(), backward = std::make_shared<FrameQueue>();
    return {std::make_unique<End>(backward, forward), std::make_unique<End>(forward, backward)};
}
