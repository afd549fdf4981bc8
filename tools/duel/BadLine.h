#pragma once

#include "platform/Line.h"
#include "platform/Random.h"

#include <vector>

/// A line that delays, doubles and reorders its frames in both directions, and can be cut or fall silent.
/// What it holds when it is cut is lost.
class BadLine : public Line {
public:
    /// Shared by a test and all its lines.
    struct Weather {
        Random chance{7};
        double delays = 0;  ///< share of frames that stay behind, each time the line is looked at
        double doubles = 0; ///< share of frames that come twice
        int cuts = 0;       ///< counting it up cuts the lines that there are
        bool isSilent = false;
    };

    BadLine(std::unique_ptr<Line> line, Weather& weather)
        : line(std::move(line)), weather(weather), cuts(weather.cuts) {}

    void send(std::string frame) override {
        hold(out, std::move(frame));
        if (!weather.delays) flow();
    }
    std::optional<std::string> receive() override {
        flow();
        if (!isOpen() && line) return take(in, 0);
        return take(in, weather.delays);
    }
    bool isOpen() const override { return line && (weather.isSilent || line->isOpen()); }
    size_t backlog() const override { return 0; }

private:
    using Frames = std::vector<std::string>;

    void hold(Frames& frames, std::string frame) {
        if (weather.chance.uniform() < weather.doubles) frames.push_back(frame);
        frames.push_back(std::move(frame));
    }
    std::optional<std::string> take(Frames& frames, double delays) {
        if (!line || weather.isSilent) return {};
        for (auto it = frames.begin(); it != frames.end(); ++it)
            if (weather.chance.uniform() >= delays) {
                auto frame = std::move(*it);
                frames.erase(it);
                return frame;
            }
        return {};
    }
    void flow() {
        if (cuts != weather.cuts) line.reset();
        while (auto frame = take(out, weather.delays)) line->send(std::move(*frame));
        while (auto frame = line ? line->receive() : std::nullopt) hold(in, std::move(*frame));
    }

    std::unique_ptr<Line> line;
    Weather& weather;
    const int cuts;
    Frames in, out;
};
