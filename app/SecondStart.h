#pragma once

#include <QDeadlineTimer>
#include <QLocalServer>

class QWindow;

/// Whoever starts the game while it runs wants to see it. The second start finds the first one by the folder
/// of its data, and leaves the rest to it.
class SecondStarts {
public:
    /// From now on they wait here. It needs the folder's lock.
    explicit SecondStarts(const QString& folder);
    /// Each brings the window to the front, and the link that it was given.
    void lead(QWindow& window, std::function<void(const std::string& link)> follow);

    /// For a second start: whether the first one has heard in that time. It may hang.
    static bool handOver(const QString& folder, const QString& link, QDeadlineTimer patience);

private:
    QLocalServer server;
};
