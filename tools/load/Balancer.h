#pragma once

#include "load/ServerProcess.h"

#include <QTemporaryFile>

#include <memory>
#include <vector>

/// An HAProxy for servers on the local machine, with the configuration from `tools/balancer`.
class Balancer {
public:
    /// `certificate` is a file with the servers' certificate, or empty if their connections aren't encrypted.
    /// With `isHasty`, a server ends after 3 instead of 60 seconds if only this server has lost the database.
    explicit Balancer(const std::vector<std::unique_ptr<ServerProcess>>& servers,
                      const QString& certificate = {}, bool isHasty = false);
    ~Balancer();

    QUrl url() const { return address; }

private:
    QUrl address;
    QTemporaryFile file;
    QProcess process;
};
