#include "load/Balancer.h"

#include <QCoreApplication>
#include <QDir>
#include <QTcpServer>

Balancer::Balancer(const std::vector<std::unique_ptr<ServerProcess>>& servers, const QString& trust) {
    QTcpServer free;
    if (!free.listen(QHostAddress::LocalHost) || !file.open())
        throw std::runtime_error("no port, or no file");
    address = QString("ws://127.0.0.1:%1").arg(free.serverPort());
    free.close();
    QStringList options{"--listen", address.authority()};
    if (!trust.isEmpty()) options << "--trust" << trust;
    for (auto& server : servers) options << server->url().authority();
    QProcess maker;
    maker.start(QDir(QCoreApplication::applicationDirPath()).filePath("../tools/balancer"), options);
    maker.waitForFinished();
    file.write(maker.readAllStandardOutput());
    file.flush();
    process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    process.start("haproxy", {"-q", "-db", "-f", file.fileName()});
    if (!process.waitForStarted() || process.waitForFinished(500))
        throw std::runtime_error("HAProxy doesn't start: is it installed?");
}

Balancer::~Balancer() {
    process.terminate();
    process.waitForFinished();
}
