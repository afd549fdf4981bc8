#pragma once

#include <QDeadlineTimer>
#include <QLocalServer>

class QWindow;

/// Handles a second start of the game while it is already running. The second process finds the first one
/// through the data folder. It passes its invitation link to the first process, whose window comes to the
/// front, and then ends.
class SecondStarts {
public:
    /// Starts listening for other processes of the game that use the same data folder. The caller must have
    /// locked `folder`.
    explicit SecondStarts(const QString& folder);
    /// From now on, when another process of the game starts, brings `window` to the front. If that process
    /// was started with an invitation link, passes the link to `follow`.
    void lead(QWindow& window, std::function<void(const std::string& link)> follow);

    /// Passes `link` to the process of the game that is already running. Returns false if that process
    /// doesn't answer within `patience`, because it might hang.
    static bool handOver(const QString& folder, const QString& link, QDeadlineTimer patience);

private:
    QLocalServer server;
};
