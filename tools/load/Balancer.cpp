#include "load/Balancer.h"

#include <QCoreApplication>
#include <QDir>
#include <QTcpServer>

Balancer::Balancer(const std::vector<std::unique_ptr<ServerProcess>>& servers, const QString& certificate,
                   bool isHasty) {
    QTcpServer portFinder; // lets the system choose a free port
    if (!portFinder.listen(QHostAddress::LocalHost) || !file.open())
        throw std::runtime_error("no port, or no file");
    address = QString("ws://127.0.0.1:%1").arg(portFinder.serverPort());
    portFinder.close(); // HAProxy needs the port
    QStringList options{"--listen", address.authority()};
    if (!certificate.isEmpty()) options << "--trust" << certificate;
    for (auto& server : servers) options << server->url().authority();
    QProcess generator; // prints a configuration for HAProxy
    generator.start(QDir(QCoreApplication::applicationDirPath()).filePath("../tools/balancer"), options);
    generator.waitForFinished();
    auto configuration = generator.readAllStandardOutput();
    if (isHasty) configuration.replace("/60 HTTP", "/3 HTTP").replace("inter 10s", "inter 500");
    file.write(configuration);
    file.flush();
    process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    // "-q" suppresses messages, and "-db" keeps HAProxy in the foreground.
    process.start("haproxy", {"-q", "-db", "-f", file.fileName()});
    bool hasEndedAtOnce = !process.waitForStarted() || process.waitForFinished(500);
    if (hasEndedAtOnce) throw std::runtime_error("HAProxy doesn't start: is it installed?");
}

Balancer::~Balancer() {
    process.terminate();
    process.waitForFinished();
}
