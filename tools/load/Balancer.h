#pragma once

#include "load/ServerProcess.h"

#include <QTemporaryFile>

#include <memory>
#include <vector>

/// An HAProxy before servers on this machine, as `tools/balancer` sets it up.
class Balancer {
public:
    explicit Balancer(const std::vector<std::unique_ptr<ServerProcess>>& servers);
    ~Balancer();

    QUrl url() const { return address; }

private:
    QUrl address;
    QTemporaryFile file;
    QProcess process;
};
