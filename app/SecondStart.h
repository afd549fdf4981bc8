#pragma once

#include <QDeadlineTimer>
#include <QLocalServer>

class QWindow;

/// Handles a second start of the game while it is already running. The second process finds the first one
/// through the data folder. It passes its invitation link to the first process, whose window comes to the
/// front, and then ends.
class SecondStarts {
public:
    /// Starts listening for further starts of the game. The caller must have locked the folder.
    explicit SecondStarts(const QString& folder);
    /// Handles all later starts: brings the window to the front, and passes the link to `follow` if there is
    /// one.
    void lead(QWindow& window, std::function<void(const std::string& link)> follow);

    /// Called by the second process: passes `link` to the first one. Returns whether the first process has
    /// answered in time, because that process may hang.
    static bool handOver(const QString& folder, const QString& link, QDeadlineTimer patience);

private:
    QLocalServer server;
};
