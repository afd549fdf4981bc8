#pragma once

#include <QDeadlineTimer>
#include <QLocalServer>

class QWindow;

/// Handles a start of the game while it is already running. The new process sends its invitation link to the
/// running one, and ends. The running process then brings its window to the front.
class SecondStarts {
public:
    /// Starts listening for other processes of the game that use the same data folder. The caller must have
    /// locked `folder`.
    explicit SecondStarts(const QString& folder);
    /// From now on, brings `window` to the front when the game is started again. If that start has an
    /// invitation link, calls `onLink` with the link.
    void handleStarts(QWindow& window, std::function<void(const std::string& link)> onLink);

    /// Passes `link` to the process of the game that is already running. Returns false if that process
    /// doesn't answer within `timeout`.
    static bool passLink(const QString& folder, const QString& link, QDeadlineTimer timeout);

private:
    QLocalServer server;
};
