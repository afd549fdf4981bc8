#include "app/wire/Sockets.h"

#include "WaitFor.h"
#include "wire/Channel.h"
#include "wire/Protocol.h"

#include <QNetworkRequest>
#include <QUrl>
#include <QWebSocket>
#include <QWebSocketServer>

#include <gtest/gtest.h>

// `Sockets` must call `onActivity` when a connection can send more data, because the server then sends the
// next piece.
TEST(Sockets, LargeMessageIsSentInPiecesAndTheLastOneArrives) {
    QWebSocketServer door({}, QWebSocketServer::NonSecureMode);
    ASSERT_TRUE(door.listen(QHostAddress::LocalHost));
    Sockets near, far;
    bool hasNews = false;
    far.onActivity = [&] { hasNews = true; };
    Channel game(near.dial(door.serverUrl()), Protocol::LargestAnswer);
    waitFor([&] { return door.hasPendingConnections(); });
    std::optional<Channel> server(std::in_place, far.accept(Sockets::nextSocket(door)),
                                  Protocol::LargestRequest);

    std::string large(Protocol::LargestAnswer, 'x');
    server->sendGradually(large);
    server->sendPieces();
    EXPECT_GT(server->backlog(), 0);
    std::optional<std::string> heard;
    waitFor([&] {
        if (std::exchange(hasNews, false)) server->sendPieces();
        return (heard = game.receive()) || !game.isOpen();
    });
    EXPECT_TRUE(heard == large);

    game.send("never read");
    server->send("bye");
    server.reset();
    waitFor([&] { return !game.isOpen(); });
    EXPECT_EQ(game.receive(), "bye");
    waitFor([&] { return far.children().empty(); });
}

// Clients could forge the header `X-Forwarded-For`, so the server must accept it only from load balancers.
TEST(Sockets, OnlyABalancerCanReportAClientsAddress) {
    QWebSocketServer door({}, QWebSocketServer::NonSecureMode);
    ASSERT_TRUE(door.listen(QHostAddress::LocalHost));
    QNetworkRequest request(door.serverUrl());
    // The first address was forged by the client. The others were added by two load balancers, one after the
    // other.
    request.setRawHeader("X-Forwarded-For", "198.51.100.1, 192.0.2.7, 127.0.0.1");
    for (bool isBalancer : {false, true}) {
        Sockets far;
        if (isBalancer) far.balancers = {QHostAddress(QHostAddress::LocalHost)};
        QWebSocket player;
        player.open(request);
        waitFor([&] { return door.hasPendingConnections(); });
        EXPECT_EQ(far.accept(Sockets::nextSocket(door))->origin(), isBalancer ? "192.0.2.7" : "");
    }
}
