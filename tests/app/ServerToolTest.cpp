#include "DriveTool.h"
#include "WaitFor.h"
#include "app/wire/Sockets.h"
#include "app/wire/WebSocketConnector.h"
#include "load/Crowd.h"
#include "load/Ordeal.h"
#include "load/ServerProcess.h"
#include "platform/Crypto.h"
#include "wire/Channel.h"
#include "wire/Protocol.h"

#include <QFile>
#include <QScopeGuard>
#include <QSslConfiguration>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QWebSocket>

#include <gmock/gmock.h>

#include <fstream>
#include <sys/socket.h>

using testing::HasSubstr;

namespace {

std::string hello() {
    return Json{{"op", "hello"}, {"version", Protocol::Version}, {"secret", newSecret()}, {"run", "r"}}
        .dump();
}

/// Runs the program `carrom-server`, and connects to it over real sockets.
struct ServerTool : testing::Test {
    ServerProcess start(QStringList options = {}) { return ServerProcess({options << "--data" << data}); }
    void expectRefusal(const QStringList& options, const std::string& reason, int code = 1) {
        auto server = start(options);
        EXPECT_TRUE(server.url().isEmpty()) << reason;
        EXPECT_EQ(server.end(), code) << reason;
        EXPECT_THAT(server.log(), HasSubstr(reason));
    }
    /// Returns the next message; empty if the connection closes first.
    static std::string next(Channel& channel) {
        std::optional<std::string> message;
        waitFor([&] { return (message = channel.receive()) || !channel.isOpen(); });
        return message.value_or("");
    }

    QTemporaryDir folder;
    QString data = folder.filePath("server");
    Sockets sockets;
};

TEST_F(ServerTool, AccountSurvivesKillsOfServerAndGame) {
    auto server = start();
    QStringList options{"--server", server.url().toString(), "--data", folder.filePath("game")};
    Json held;
    {
        DriveTool game(options);
        // The home screen adds default items to a new account, so open it before reading the account.
        for (auto* command : {"pref canShowTutorial false", "pref canShowTutorial2 false", "step 0.1",
                              "press En_Button", "step 1"})
            game.answer(command);
        held = game.answer("server");
        ASSERT_EQ(held["stats"]["m"]["c"], 25000) << held;
        server.kill();
        EXPECT_EQ(game.answer("step 60")["ok"], true);
        EXPECT_EQ(game.answer("server")["ok"], false);
        server.restart();
        game.answer("step 5");
        EXPECT_EQ(game.answer("server"), held);
    }
    server.restart();
    DriveTool again(options);
    again.answer("step 1");
    EXPECT_EQ(again.answer("server"), held);
    EXPECT_EQ(server.end(), 0);
    EXPECT_EQ(server.log(), "");
}

TEST_F(ServerTool, ScriptGivesTheSameResultAsWithABuiltInServer) {
    auto server = start();
    DriveTool inside({}), outside({"--server", server.url().toString()});
    for (auto* command : {"step 0.1", "press En_Button", "step 0.5", "server", "game 2", "line down",
                          "step 0.1", "press En_Button", "step 3", "server", "line up", "step 0.5", "server",
                          "step 100", "screens", "game 1", "server", "screens"}) {
        auto expected = inside.answer(command), got = outside.answer(command);
        for (auto* answer : {&expected, &got})
            if (answer->erase("uid")) (*answer)["pushToken"] = (*answer)["pushToken"].type_name();
        EXPECT_EQ(got, expected) << command;
    }
}

TEST_F(ServerTool, PlayerIsOfflineWhenTheGameHasEnded) {
    auto server = start();
    Channel watcher(sockets.dial(server.url()), Protocol::LargestAnswer);
    DriveTool game({"--server", server.url().toString()});
    for (auto* command : {"step 0.1", "press En_Button", "step 1"}) game.answer(command);
    auto uid = game.answer("server").value("uid", "");
    game.program.closeWriteChannel();
    game.program.waitForFinished(Forever);
    watcher.send(hello());
    watcher.send(R"({"op":"signIn","n":1})");
    watcher.send(R"({"op":"get","n":2,"at":"presence/P/)" + uid + "\"}");
    next(watcher);
    next(watcher);
    EXPECT_THAT(next(watcher), HasSubstr(R"("value":0)"));
}

TEST_F(ServerTool, UnencryptedConnectionsAreOnlyLocal) {
    expectRefusal({"--listen", "0.0.0.0"}, "--certificate is needed");
    for (auto* address : {"ws://192.0.2.1:7420", "ws://127.0.0.1.example.org:1", "ws://localhost@example.org",
                          "ws://0.0.0.0:1", "http://127.0.0.1:1", "127.0.0.1:1", "wss://", ""})
        EXPECT_THROW(WebSocketConnector::parseAddress(address), std::runtime_error) << address;
    for (auto* address : {"ws://127.0.0.1:1", "ws://localhost:1", "ws://[::1]:1", "wss://example.org/carrom"})
        EXPECT_EQ(WebSocketConnector::parseAddress(address).toString(), address);
    DriveTool game({"--server", "ws://192.0.2.1:7420"});
    ASSERT_EQ(game.answer("screens"), "no answer");
    game.program.waitForFinished(Forever);
    EXPECT_EQ(game.program.exitCode(), 1);
}

TEST_F(ServerTool, OffersTestAccountsOnlyWithoutABalancer) {
    for (auto& [options, status] :
         {std::pair{QStringList(), R"("status":200)"}, {{"--balancer", "127.0.0.1"}, R"("status":404)"}}) {
        auto server = start(options);
        Channel player(sockets.dial(server.url()), Protocol::LargestAnswer);
        player.send(hello());
        player.send(R"({"op":"fetch","n":1,"path":"/graph/accounts","body":""})");
        next(player);
        EXPECT_THAT(next(player), HasSubstr(status));
    }
}

TEST_F(ServerTool, ClientsConnectOnlyIfTheyTrustTheCertificate) {
    auto pem = folder.filePath("server.pem"), old = folder.filePath("old.pem"),
         otherKey = folder.filePath("other.pem");
    auto openssl = [](const QStringList& arguments) {
        QProcess maker;
        maker.start("openssl", arguments);
        return maker.waitForFinished(Forever) && maker.exitCode() == 0;
    };
    ASSERT_TRUE(
        openssl(QProcess::splitCommand(u"req -x509 -newkey ec -pkeyopt ec_paramgen_curve:P-256 -nodes "
                                       "-days 2 -subj /CN=test -addext subjectAltName=IP:127.0.0.1")
                << "-keyout" << pem << "-out" << pem));
    ASSERT_TRUE(openssl({"x509", "-in", pem, "-signkey", pem, "-days", "0", "-out", old}));
    expectRefusal({"--certificate", old}, "has expired");
    ASSERT_TRUE(openssl({"ecparam", "-name", "prime256v1", "-genkey", "-noout", "-out", otherKey}));
    std::ofstream(otherKey.toStdString(), std::ios::app) << std::ifstream(pem.toStdString()).rdbuf();
    expectRefusal({"--certificate", otherKey}, "another certificate");
    auto server = start({"--certificate", pem});
    ASSERT_EQ(server.url().scheme(), "wss") << server.log();
    std::string failure;
    auto greet = [&](const QUrl& url) {
        Channel channel(sockets.dial(url, [&](auto& why) { failure = why; }), Protocol::LargestAnswer);
        channel.send(hello());
        return next(channel);
    };
    EXPECT_EQ(greet(server.url()), "");
    EXPECT_THAT(failure, HasSubstr("self-signed"));

    auto usual = QSslConfiguration::defaultConfiguration(), trusting = usual;
    trusting.setCaCertificates(QSslCertificate::fromPath(pem));
    QSslConfiguration::setDefaultConfiguration(trusting);
    auto restore = qScopeGuard([&] { QSslConfiguration::setDefaultConfiguration(usual); });
    EXPECT_THAT(greet(server.url()), HasSubstr("welcome"));
    auto otherName = server.url();
    otherName.setHost("localhost");
    EXPECT_EQ(greet(otherName), "");
    EXPECT_THAT(failure, HasSubstr("host name"));
}

TEST_F(ServerTool, ReportsWhyItCannotStart) {
    expectRefusal({"--port", "70000"}, "--port is 0 to 65535", 2);
    expectRefusal({"--certificate", "README.md"}, "README.md has no certificate");
    {
        auto first = start();
        expectRefusal({}, "already running");
        ServerProcess samePort(
            {{"--data", folder.filePath("other"), "--port", QString::number(first.url().port())}});
        EXPECT_THAT(samePort.log(), HasSubstr("can't be used"));
        EXPECT_EQ(first.end(), 0);
    }
    QFile database(data + "/server.db");
    ASSERT_TRUE(database.open(QFile::ReadWrite | QFile::Unbuffered) && database.seek(database.size() / 2));
    database.write(QByteArray(200, 'x'));
    auto bytes = [&] { return database.seek(0) ? database.readAll() : ""; };
    auto damaged = bytes();
    expectRefusal({}, database.fileName().toStdString() + " is damaged");
    EXPECT_EQ(bytes(), damaged);
}

TEST_F(ServerTool, BadInputClosesOnlyItsOwnConnection) {
    auto server = start();
    Channel player(sockets.dial(server.url()), Protocol::LargestAnswer);
    player.send(hello());
    ASSERT_THAT(next(player), HasSubstr("welcome"));

    auto flood = [](QWebSocket& socket) {
        socket.sendBinaryMessage(QByteArray::fromStdString("0 " + hello()));
        for (int frame = 1; frame < 50000; ++frame)
            socket.sendBinaryMessage(QByteArray::number(frame) + R"( {"op":"beat"})");
    };
    auto large = [](QWebSocket& socket) {
        socket.sendBinaryMessage(QByteArray(Channel::LargestFrame + 1, 'x'));
    };
    auto largeInPieces = [&](QWebSocket& socket) {
        socket.setOutgoingFrameSize(1000);
        large(socket);
    };
    struct {
        std::function<void(QWebSocket&)> say;
        const char *told, *logged;
    } cases[] = {
        {[](auto& socket) { socket.sendBinaryMessage(QByteArray(Channel::LargestFrame, '\xfe')); },
         "a malformed frame", "a malformed frame"},
        {[](auto& socket) { socket.sendTextMessage("0 {}"); }, "a malformed frame", "a malformed frame"},
        {[](auto& socket) { socket.sendBinaryMessage("0 {{"); }, "a malformed message",
         "a malformed message"},
        {large, "size", "a frame is too large"},
        {largeInPieces, "big", "a frame is too large"},
        {flood, "a flood", "a flood"},
    };
    for (auto& [say, told, logged] : cases) {
        QWebSocket socket;
        std::string last;
        QObject::connect(&socket, &QWebSocket::binaryMessageReceived,
                         [&](const QByteArray& frame) { last = frame.toStdString(); });
        socket.open(server.url());
        waitFor([&] { return socket.isValid(); });
        say(socket);
        waitFor([&] { return socket.state() == QAbstractSocket::UnconnectedState; });
        EXPECT_THAT(last + socket.closeReason().toStdString(), HasSubstr(told));
        player.send(R"({"op":"beat"})");
        EXPECT_THAT(next(player), HasSubstr("beat")) << told;
    }
    EXPECT_EQ(server.end(), 0);
    auto log = QByteArray::fromStdString(server.log());
    for (auto& one : cases) EXPECT_EQ(log.count(one.logged), 1) << one.logged << " in " << server.log();
}

/// The HTTP request with which a game opens its connection.
QByteArray heading(const char* path) {
    return QByteArray("GET ") + path +
           " HTTP/1.1\r\nHost: here\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
           "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n";
}

// Each client uses the same port as the previous one, whose connection may still be open on the server.
TEST_F(ServerTool, SurvivesClientsThatDisconnectAtOnce) {
    auto server = start();
    quint16 port = 0;
    for (int times = 0; times < 2000; ++times) {
        QTcpSocket socket;
        socket.bind(QHostAddress::LocalHost, port, QAbstractSocket::ReuseAddressHint);
        socket.connectToHost(server.url().host(), quint16(server.url().port()));
        ASSERT_TRUE(socket.waitForConnected(Forever)) << times;
        port = socket.localPort();
        linger without{1, 0}; // otherwise the port stays in use for a while
        setsockopt(int(socket.socketDescriptor()), SOL_SOCKET, SO_LINGER, &without, sizeof without);
        if (times % 3) socket.write(heading("/callapp"));
        socket.flush();
        socket.abort();
    }
    EXPECT_EQ(server.end(), 0);
    EXPECT_EQ(server.log(), "");
}

TEST_F(ServerTool, ClosesAConnectionThatDoesNotReadItsPongs) {
    auto server = start();
    QTcpSocket socket;
    socket.setReadBufferSize(1000);
    socket.connectToHost(server.url().host(), quint16(server.url().port()));
    socket.write(heading("/"));
    ASSERT_TRUE(socket.waitForReadyRead(Forever));
    auto megabyte = ("\x89\xfdmask" + QByteArray(125, 'x')).repeated(8000);
    int sent = 0;
    for (; sent < 200 && socket.state() == QAbstractSocket::ConnectedState; ++sent) {
        socket.write(megabyte);
        waitFor([&] { return !socket.bytesToWrite() || socket.state() != QAbstractSocket::ConnectedState; });
    }
    EXPECT_LT(sent, 200);
    EXPECT_EQ(server.end(), 0);
}

TEST_F(ServerTool, ServesHundredsOfClients) {
    auto server = start();
    Crowd crowd(server.url().port(), false);
    EXPECT_NO_THROW(crowd.join(300));
    EXPECT_THROW(crowd.measureRate(
                     0, [](auto& uid, auto) { return R"("op":"get","at":"system/accounts/)" + uid + '"'; }),
                 std::runtime_error);
}

TEST_F(ServerTool, RequestsRunOnceDespiteCutsAndKills) {
    std::vector<std::unique_ptr<ServerProcess>> servers;
    servers.push_back(std::make_unique<ServerProcess>(ServerProcess::Options{{"--data", data}}));
    auto outcome = Ordeal{.requests = 2000, .cuts = 150, .kills = 8}.run(servers);
    EXPECT_EQ(outcome.answered, 2000);
    EXPECT_EQ(outcome.doubled, 0);
    EXPECT_EQ(outcome.lost, 0);
}

} // namespace
