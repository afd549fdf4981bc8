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

#include <cstring>
#include <iostream>

namespace {

constexpr qint64 LongestRequest = 100'000;

/// Removes the first HTTP request from `bytes` and returns it. Returns nothing if the request isn't complete
/// yet.
std::optional<HttpRequest> takeRequest(QByteArray& bytes) {
    constexpr const char* EmptyLine = "\r\n\r\n"; // between the header and the body
    auto headEnd = bytes.indexOf(EmptyLine);
    if (headEnd < 0) return {};
    auto bodyStart = headEnd + qsizetype(std::strlen(EmptyLine));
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
    if (bytes.size() < bodyStart + length) return {};
    request.body = bytes.mid(bodyStart, length).toStdString();
    bytes.remove(0, bodyStart + length);
    return request;
}

QByteArray toHttp(const HttpResponse& response) {
    return "HTTP/1.1 " + QByteArray::number(response.status) + " -\r\nContent-Type: application/json\r\n" +
           "Content-Length: " + QByteArray::number(qsizetype(response.body.size())) + "\r\n\r\n" +
           QByteArray::fromStdString(response.body);
}

} // namespace

int main(int argc, char** argv) {
    QCoreApplication program(argc, argv);
    QCommandLineParser arguments;
    arguments.addHelpOption();
    arguments.addOptions(
        {{"port", "Port to listen on; 0 picks a free one.", "N", "7430"},
         {"minutes", "How long a tournament lasts.", "N", "5"},
         {"key", "The key that the game must send.", "text", "test"},
         {"slow", "Each answer takes so many seconds.", "N", "0"},
         {"broken", "Every answer is no JSON."},
         {"mute", "Processes each POST request, but closes the connection without an answer."}});
    arguments.process(program);
    refuseOtherWords(arguments);
    auto port = numberBetween<quint16>(0, 65535, arguments, "port");
    int answerDelay = int(numberBetween(0.0, 3600.0, arguments, "slow") * 1000); // in milliseconds
    SmallPartner partner({.key = arguments.value("key").toStdString(),
                          .headerKey = arguments.value("key").toStdString(),
                          .duration = int64_t(numberBetween(0.1, 100'000.0, arguments, "minutes") * 60'000)});

    QTcpServer server;
    QObject::connect(&server, &QTcpServer::newConnection, &server, [&] {
        auto* socket = server.nextPendingConnection();
        QObject::connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
        auto bytes = std::make_shared<QByteArray>();
        QObject::connect(socket, &QTcpSocket::readyRead, socket, [&, socket, bytes] {
            *bytes += socket->readAll();
            if (bytes->size() > 2 * LongestRequest) return socket->abort();
            while (auto request = takeRequest(*bytes)) {
                auto response = partner.answer(*request, QDateTime::currentMSecsSinceEpoch());
                auto path = request->url.substr(0, request->url.find('?')); // the query has secret keys
                std::cout << request->method << " " << path << " " << response.status << std::endl;
                if (arguments.isSet("mute") && request->method == "POST" && path != "/api/v1/session")
                    return socket->abort();
                if (arguments.isSet("broken")) response.body = "<html>The partner is on holiday.";
                QTimer::singleShot(answerDelay, socket,
                                   [socket, bytes = toHttp(response)] { socket->write(bytes); });
            }
        });
    });
    if (!server.listen(QHostAddress::LocalHost, port)) {
        std::cerr << server.errorString().toStdString() << "\n";
        return 1;
    }
    std::cout << R"("KestroFeatureIsOn": true, "KESTRO_URL": "http://127.0.0.1:)" << server.serverPort()
              << R"(", "KESTRO_API_KEY": ")" << arguments.value("key").toStdString() << "\"" << std::endl;
    return program.exec();
}
