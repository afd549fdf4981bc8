#pragma once

#include "load/ServerProcess.h"

#include <QTemporaryFile>

#include <memory>
#include <vector>

/// An HAProxy before servers on this machine, as `tools/balancer` sets it up.
class Balancer {
public:
    /// `trust` is a file with the servers' certificate, where they encrypt.
    explicit Balancer(const std::vector<std::unique_ptr<ServerProcess>>& servers, const QString& trust = {});
    ~Balancer();

    QUrl url() const { return address; }

private:
    QUrl address;
    QTemporaryFile file;
    QProcess process;
};
