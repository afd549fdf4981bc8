#include "app/wire/Sockets.h"

#include "WaitFor.h"
#include "wire/Channel.h"
#include "wire/Protocol.h"

#include <QHostInfo>
#include <QNetworkRequest>
#include <QTcpServer>
#include <QTcpSocket>
#include <QUrl>
#include <QWebSocket>
#include <QWebSocketServer>

#include <gtest/gtest.h>

// A large message is sent in pieces, so that it doesn't fill the connection's buffer. `Sockets` calls
// `onActivity` when the connection can take the next piece.
TEST(Sockets, LargeMessageIsSentInPiecesAndTheLastOneArrives) {
    QWebSocketServer listener({}, QWebSocketServer::NonSecureMode);
    ASSERT_TRUE(listener.listen(QHostAddress::LocalHost));
    Sockets gameSockets, serverSockets;
    bool hasActivity = false;
    serverSockets.onActivity = [&] { hasActivity = true; };
    Channel game(gameSockets.dial(listener.serverUrl()), Protocol::LargestAnswer);
    waitFor([&] { return listener.hasPendingConnections(); });
    std::optional<Channel> server(std::in_place, serverSockets.accept(Sockets::nextSocket(listener)),
                                  Protocol::LargestRequest);

    std::string large(Protocol::LargestAnswer, 'x');
    server->sendGradually(large);
    server->sendPieces();
    EXPECT_GT(server->backlog(), 0) << "only the first pieces are sent";
    std::optional<std::string> received;
    waitFor([&] {
        if (std::exchange(hasActivity, false)) server->sendPieces();
        return (received = game.receive()) || !game.isOpen();
    });
    EXPECT_TRUE(received == large);

    // The server's last message must arrive although the server closes the connection at once, and without
    // reading what the game has sent.
    game.send("never read");
    server->send("bye");
    server.reset();
    waitFor([&] { return !game.isOpen(); });
    EXPECT_EQ(game.receive(), "bye");
    waitFor([&] { return serverSockets.children().empty(); }); // the closed socket is deleted
}

// Many hosts have an IPv6 and an IPv4 address, and a firewall may silently drop all packets to one of them.
TEST(Sockets, HostIsReachedIfItsFirstAddressDoesNotAnswer) {
    auto addresses = QHostInfo::fromName("localhost").addresses();
    if (addresses.size() < 2) GTEST_SKIP() << "on this system, localhost has only one address";
    // The system ignores new connections while too many others wait to be accepted.
    QTcpServer silent;
    silent.setListenBacklogSize(0);
    ASSERT_TRUE(silent.listen(addresses[0]));
    silent.pauseAccepting();
    QTcpSocket waiting[3];
    for (auto& socket : waiting) socket.connectToHost(addresses[0], silent.serverPort());

    QWebSocketServer listener({}, QWebSocketServer::NonSecureMode);
    ASSERT_TRUE(listener.listen(addresses[1], silent.serverPort()));
    Sockets sockets;
    QUrl url("ws://localhost");
    url.setPort(listener.serverPort());
    auto connection = sockets.dial(url);
    waitFor([&] { return listener.hasPendingConnections(); });
    EXPECT_TRUE(listener.hasPendingConnections());
}

// Clients could forge the header `X-Forwarded-For`, so the server must accept it only from load balancers.
TEST(Sockets, OnlyABalancerCanReportAClientsAddress) {
    QWebSocketServer listener({}, QWebSocketServer::NonSecureMode);
    ASSERT_TRUE(listener.listen(QHostAddress::LocalHost));
    QNetworkRequest request(listener.serverUrl());
    // The first address was forged by the client. The others were added by two load balancers, one after the
    // other: the address of the client, and that of the first balancer.
    request.setRawHeader("X-Forwarded-For", "198.51.100.1, 192.0.2.7, 127.0.0.1");
    for (bool isFromBalancer : {false, true}) {
        Sockets serverSockets;
        if (isFromBalancer) serverSockets.balancers = {QHostAddress(QHostAddress::LocalHost)};
        QWebSocket client;
        client.open(request);
        waitFor([&] { return listener.hasPendingConnections(); });
        auto connection = serverSockets.accept(Sockets::nextSocket(listener));
        EXPECT_EQ(connection->origin(), isFromBalancer ? "192.0.2.7" : "")
            << "the origin is empty for clients on the server's own computer";
    }
}
