// carrom-partner: simulates the partner company that runs tournaments, on the local machine. It is for
// developers. It prints the settings that connect the app to this simulation.

#include "app/Options.h"
#include "partner/SmallPartner.h"
#include "platform/Json.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QDateTime>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTimer>

#include <iostream>

namespace {

constexpr qint64 LongestRequest = 100'000;

/// Removes the first HTTP request from `bytes` and returns it. Returns nothing if the request isn't complete
/// yet.
std::optional<HttpRequest> takeRequest(QByteArray& bytes) {
    auto headEnd = bytes.indexOf("\r\n\r\n");
    if (headEnd < 0) return {};
    auto lines = bytes.left(headEnd).split('\n');
    auto first = lines.takeFirst().split(' ');
    HttpRequest request{.url = first.value(1).toStdString(), .method = first.value(0).toStdString()};
    qsizetype length = 0;
    for (auto& line : lines) {
        auto name = line.left(line.indexOf(':')).trimmed(), value = line.mid(line.indexOf(':') + 1).trimmed();
        if (name.toLower() == "content-length") length = value.toLongLong();
        if (name.toLower() == "apikey") name = "apiKey"; // the spelling that `SmallPartner` expects
        request.headers.emplace_back(name.toStdString(), value.toStdString());
    }
    length = std::clamp<qsizetype>(length, 0, LongestRequest);
    if (bytes.size() < headEnd + 4 + length) return {};
    request.body = bytes.mid(headEnd + 4, length).toStdString();
    bytes.remove(0, headEnd + 4 + length);
    return request;
}

QByteArray written(const HttpResponse& answer) {
    return "HTTP/1.1 " + QByteArray::number(answer.status) + " -\r\nContent-Type: application/json\r\n" +
           "Content-Length: " + QByteArray::number(qsizetype(answer.body.size())) + "\r\n\r\n" +
           QByteArray::fromStdString(answer.body);
}

} // namespace

int main(int argc, char** argv) {
    QCoreApplication program(argc, argv);
    QCommandLineParser line;
    line.addHelpOption();
    line.addOptions({{"port", "Port to listen on; 0 picks a free one.", "N", "7430"},
                     {"minutes", "How long a tournament lasts.", "N", "5"},
                     {"key", "The key that the game must send.", "text", "test"},
                     {"slow", "Each answer takes so many seconds.", "N", "0"},
                     {"broken", "Every answer is no JSON."},
                     {"mute", "Processes each POST request, but closes the connection without an answer."}});
    line.process(program);
    refuseOtherWords(line);
    auto port = numberBetween<quint16>(0, 65535, line, "port");
    int slow = int(numberBetween(0.0, 3600.0, line, "slow") * 1000);
    SmallPartner partner({.key = line.value("key").toStdString(),
                          .headerKey = line.value("key").toStdString(),
                          .length = int64_t(numberBetween(0.1, 100'000.0, line, "minutes") * 60'000)});

    QTcpServer door;
    QObject::connect(&door, &QTcpServer::newConnection, &door, [&] {
        auto* socket = door.nextPendingConnection();
        QObject::connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
        auto bytes = std::make_shared<QByteArray>();
        QObject::connect(socket, &QTcpSocket::readyRead, socket, [&, socket, bytes] {
            *bytes += socket->readAll();
            if (bytes->size() > 2 * LongestRequest) return socket->abort();
            while (auto request = takeRequest(*bytes)) {
                auto answer = partner.answer(*request, QDateTime::currentMSecsSinceEpoch());
                auto path = request->url.substr(0, request->url.find('?')); // the query has secret keys
                std::cout << request->method << " " << path << " " << answer.status << std::endl;
                if (line.isSet("mute") && request->method == "POST" && path != "/api/v1/session")
                    return socket->abort();
                if (line.isSet("broken")) answer.body = "<html>The partner is on holiday.";
                QTimer::singleShot(slow, socket, [socket, bytes = written(answer)] { socket->write(bytes); });
            }
        });
    });
    if (!door.listen(QHostAddress::LocalHost, port)) {
        std::cerr << door.errorString().toStdString() << "\n";
        return 1;
    }
    std::cout << R"("KestroFeatureIsOn": true, "KESTRO_URL": "http://127.0.0.1:)" << door.serverPort()
              << R"(", "KESTRO_API_KEY": ")" << line.value("key").toStdString() << "\"" << std::endl;
    return program.exec();
}
