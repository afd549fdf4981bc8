#include "DriveTool.h"
#include "WaitFor.h"
#include "app/wire/Sockets.h"
#include "app/wire/WebSocketConnector.h"
#include "load/Balancer.h"
#include "load/Crowd.h"
#include "load/Ordeal.h"
#include "load/ServerProcess.h"
#include "platform/Crypto.h"
#include "server/storage/PostgresConnection.h"
#include "wire/Channel.h"
#include "wire/Protocol.h"

#include <QDir>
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

/// Returns the first message of a game on a new connection.
std::string helloMessage() {
    return Json{{"op", "hello"}, {"version", Protocol::Version}, {"secret", newSecret()}, {"run", "r"}}
        .dump();
}

/// Runs the program `carrom-server`, and connects to it over real sockets.
struct ServerTool : testing::Test {
    ServerProcess startServer(QStringList options = {}) {
        return ServerProcess({options << "--data" << data});
    }
    /// Starts a server that must end with this error message.
    void expectStartError(const QStringList& options, const std::string& message, int exitCode = 1) {
        auto server = startServer(options);
        EXPECT_TRUE(server.url().isEmpty()) << message;
        EXPECT_EQ(server.end(), exitCode) << message;
        EXPECT_THAT(server.log(), HasSubstr(message));
    }
    Channel connectTo(const ServerProcess& server) {
        return {sockets.dial(server.url()), Protocol::LargestAnswer};
    }
    /// Returns the next message; empty if the connection closes first.
    static std::string nextMessage(Channel& channel) {
        std::optional<std::string> message;
        waitFor([&] { return (message = channel.receive()) || !channel.isOpen(); });
        return message.value_or("");
    }

    QTemporaryDir folder;
    QString data = folder.filePath("server");
    Sockets sockets;
};

TEST_F(ServerTool, AccountSurvivesKillsOfServerAndGame) {
    auto server = startServer();
    QStringList options{"--server", server.url().toString(), "--data", folder.filePath("game")};
    Json account;
    {
        DriveTool game(options);
        // The home screen adds default items to a new account, so open it before reading the account. Without
        // these preferences, the tutorial would open instead.
        game.runAll({"pref canShowTutorial false", "pref canShowTutorial2 false"});
        game.createAccount();
        account = game.run("server"); // returns the player's records on the server
        ASSERT_EQ(account["stats"]["m"]["c"], 25000) << "the coins of a new player in " << account;

        server.kill();
        EXPECT_EQ(game.run("step 60")["ok"], true) << "the game continues without the server";
        EXPECT_EQ(game.run("server")["ok"], false);
        server.restart();
        game.run("step 5"); // the game connects again
        EXPECT_EQ(game.run("server"), account);
    } // `game` is killed here
    server.restart();
    DriveTool restartedGame(options);
    restartedGame.run("step 1");
    EXPECT_EQ(restartedGame.run("server"), account);
    EXPECT_EQ(server.end(), 0);
    EXPECT_EQ(server.log(), "") << "the server has reported no errors";
}

// Usually, the game has a server inside. With the option "--server", it uses a server in another process.
TEST_F(ServerTool, ScriptGivesTheSameResultAsWithABuiltInServer) {
    auto server = startServer();
    DriveTool inside({}), outside({"--server", server.url().toString()});
    for (auto* command :
         {"step 0.1", "press En_Button", "step 0.5", "server",                      // creates an account
          "game 2", "line down", "step 0.1", "press En_Button", "step 3", "server", // a second game, offline
          "line up", "step 0.5", "server", "step 100", "screens",                   // the same game, online
          "game 1", "server", "screens"}) {
        auto expected = inside.run(command), got = outside.run(command);
        // User ids and tokens for push messages are random.
        for (auto* answer : {&expected, &got})
            if (answer->erase("uid")) (*answer)["pushToken"] = (*answer)["pushToken"].type_name();
        EXPECT_EQ(got, expected) << command;
    }
}

// A player's friends see from the record "presence" whether the player is online.
TEST_F(ServerTool, PlayerIsOfflineWhenTheGameHasEnded) {
    auto server = startServer();
    auto watcher = connectTo(server);
    DriveTool game({"--server", server.url().toString()});
    game.createAccount();
    auto uid = game.run("server").value("uid", "");
    game.program.closeWriteChannel(); // the program ends with its input
    game.exitCode();

    watcher.send(helloMessage());
    watcher.send(R"({"op":"signIn","n":1})");
    watcher.send(R"({"op":"get","n":2,"at":"presence/P/)" + uid + "\"}");
    nextMessage(watcher); // the answer to the hello message
    nextMessage(watcher); // the answer to request 1
    EXPECT_THAT(nextMessage(watcher), HasSubstr(R"("value":0)")) << "0 means offline";
}

// Each device proves its identity with a secret, which others could read on an unencrypted connection.
TEST_F(ServerTool, UnencryptedConnectionsAreOnlyLocal) {
    expectStartError({"--listen", "0.0.0.0"}, "--certificate is needed");

    for (auto* otherMachine : {"ws://192.0.2.1:7420", "ws://127.0.0.1.example.org:1",
                               "ws://localhost@example.org", "ws://0.0.0.0:1"})
        EXPECT_THROW(WebSocketConnector::parseAddress(otherMachine), std::runtime_error) << otherMachine;
    for (auto* invalid : {"http://127.0.0.1:1", "127.0.0.1:1", "wss://", ""})
        EXPECT_THROW(WebSocketConnector::parseAddress(invalid), std::runtime_error) << invalid;
    for (auto* address : {"ws://127.0.0.1:1", "ws://localhost:1", "ws://[::1]:1", "wss://example.org/carrom"})
        EXPECT_EQ(WebSocketConnector::parseAddress(address).toString(), address);

    DriveTool game({"--server", "ws://192.0.2.1:7420"});
    ASSERT_EQ(game.run("screens"), "no answer") << "the game doesn't start";
    EXPECT_EQ(game.exitCode(), 1);
}

// Anybody can sign in to the test accounts. A server with a load balancer is for real players, so it must not
// have them.
TEST_F(ServerTool, OffersTestAccountsOnlyWithoutABalancer) {
    for (auto& [options, status] :
         {std::pair{QStringList(), R"("status":200)"}, {{"--balancer", "127.0.0.1"}, R"("status":404)"}}) {
        auto server = startServer(options);
        auto player = connectTo(server);
        player.send(helloMessage());
        player.send(R"({"op":"fetch","n":1,"path":"/graph/accounts","body":""})"); // lists the test accounts
        nextMessage(player); // the answer to the hello message
        EXPECT_THAT(nextMessage(player), HasSubstr(status));
    }
}

/// A PostgreSQL for two servers, each of which can lose it.
class SharedDatabase {
public:
    SharedDatabase() {
        // The shell prints the database's address, and waits until this object is destroyed.
        program.start("tools/with-postgres", {"sh", "-c", R"(echo "$CARROM_TEST_POSTGRES"; read end)"});
        waitFor([&] { return program.canReadLine() || program.state() == QProcess::NotRunning; });
        address = program.readLine().trimmed();
        for (int server : {1, 2}) setReachable(server, true);
    }
    ~SharedDatabase() {
        program.closeWriteChannel();
        program.waitForFinished(Forever);
    }
    /// Each server reaches the database's socket through a link in a folder of its own.
    QString addressFor(int server) const {
        return QString("host=%1 user=carrom dbname=postgres").arg(folderOf(server));
    }
    void setReachable(int server, bool isReachable) const {
        const QString socket = "/.s.PGSQL.5432";
        auto link = folderOf(server) + socket;
        if (isReachable) {
            QDir().mkpath(folderOf(server));
            QFile::link(address.section(' ', 0, 0).section('=', 1) + socket, link);
            return;
        }
        QFile::remove(link);
        PostgresConnection(address.toStdString(), "test")
            .run("SELECT pg_terminate_backend(pid) FROM pg_stat_activity WHERE application_name LIKE "
                 "'carrom-server " +
                 std::to_string(server) + ",%'");
    }

private:
    QString folderOf(int server) const { return links.filePath(QString::number(server)); }

    QTemporaryDir links;
    QProcess program;
    QString address;
};

// If all servers have lost the database, their matches continue, because they are in the servers' memory. If
// only one has lost it, the others can continue its matches.
TEST_F(ServerTool, PlayersMoveIfOnlyTheirServerHasLostTheDatabase) {
    SharedDatabase database;
    std::vector<std::unique_ptr<ServerProcess>> servers;
    for (int number : {1, 2})
        servers.push_back(std::make_unique<ServerProcess>(
            ServerProcess::Options{{"--postgres", database.addressFor(number), "--number",
                                    QString::number(number), "--balancer", "127.0.0.1"}}));
    Balancer balancer(servers, /*certificate=*/{}, /*isHasty=*/true);
    auto address = balancer.url();
    address.setPath("/1"); // leads to server 1, or to the one that replaces it
    auto connectAndSignIn = [&] {
        auto player = std::make_unique<Channel>(sockets.dial(address), Protocol::LargestAnswer);
        player->send(helloMessage());
        player->send(R"({"op":"signIn","n":1})");
        EXPECT_THAT(nextMessage(*player), HasSubstr("welcome"));
        EXPECT_THAT(nextMessage(*player), HasSubstr(R"("n":1)"));
        return player;
    };
    auto player = connectAndSignIn();

    for (int server : {1, 2}) database.setReachable(server, false);
    for (int second = 0; second < 8; ++second) {
        QThread::sleep(1);
        player->send(R"({"op":"beat"})");
        ASSERT_THAT(nextMessage(*player), HasSubstr("beat")) << "the server must keep running";
    }
    database.setReachable(2, true);
    waitFor([&] { return !player->receive() && !player->isOpen(); });
    connectAndSignIn();
    database.setReachable(1, true); // otherwise, this server ends some seconds later
    EXPECT_EQ(servers[0]->end(), 1);
    EXPECT_THAT(servers[0]->log(), HasSubstr("Other servers reach the database"));
    EXPECT_EQ(servers[1]->end(), 0);
}

// Otherwise, all players behind the balancer would share one address, or count as players on the server's
// machine.
TEST_F(ServerTool, RefusesPlayersOfAnUndeclaredBalancer) {
    auto server = startServer();
    for (int players = 0; players < 2; ++players) {
        QWebSocket socket;
        QNetworkRequest request(server.url());
        request.setRawHeader("X-Forwarded-For", "192.0.2.7");
        bool isClosed = false;
        QObject::connect(&socket, &QWebSocket::disconnected, [&] { isClosed = true; });
        socket.open(request);
        waitFor([&] { return isClosed; });
    }
    auto player = connectTo(server);
    player.send(helloMessage());
    EXPECT_THAT(nextMessage(player), HasSubstr("welcome"));
    EXPECT_EQ(server.end(), 0);
    EXPECT_EQ(QByteArray::fromStdString(server.log()).count("--balancer 127.0.0.1"), 1) << server.log();
}

TEST_F(ServerTool, ClientsConnectOnlyIfTheyTrustTheCertificate) {
    auto pem = folder.filePath("server.pem"), expired = folder.filePath("expired.pem"),
         otherKey = folder.filePath("other.pem");
    auto openssl = [](const QStringList& arguments) {
        QProcess program;
        program.start("openssl", arguments);
        return program.waitForFinished(Forever) && program.exitCode() == 0;
    };
    // Creates a certificate for the address 127.0.0.1, and its private key.
    auto createCertificate = [&](const QString& file) {
        return openssl(QProcess::splitCommand(u"req -x509 -newkey ec -pkeyopt ec_paramgen_curve:P-256 -nodes "
                                              "-days 2 -subj /CN=test -addext subjectAltName=IP:127.0.0.1")
                       << "-keyout" << file << "-out" << file);
    };
    ASSERT_TRUE(createCertificate(pem));

    // The server rejects certificates that no client would accept: an expired one, and one that doesn't
    // belong to the first private key of its file.
    ASSERT_TRUE(openssl({"x509", "-in", pem, "-signkey", pem, "-days", "0", "-out", expired}));
    expectStartError({"--certificate", expired}, "has expired");
    ASSERT_TRUE(openssl({"ecparam", "-name", "prime256v1", "-genkey", "-noout", "-out", otherKey}));
    std::ofstream(otherKey.toStdString(), std::ios::app) << std::ifstream(pem.toStdString()).rdbuf();
    expectStartError({"--certificate", otherKey}, "another certificate");

    auto server = startServer({"--certificate", pem});
    ASSERT_EQ(server.url().scheme(), "wss") << server.log();
    std::string failure;
    auto greet = [&](const QUrl& url) { // returns the server's answer; empty if the connection fails
        Channel channel(sockets.dial(url, [&](auto& why) { failure = why; }), Protocol::LargestAnswer);
        channel.send(helloMessage());
        return nextMessage(channel);
    };
    EXPECT_EQ(greet(server.url()), "");
    EXPECT_THAT(failure, HasSubstr("self-signed"));

    // From now on, clients trust this certificate.
    auto usual = QSslConfiguration::defaultConfiguration(), trusting = usual;
    trusting.setCaCertificates(QSslCertificate::fromPath(pem));
    QSslConfiguration::setDefaultConfiguration(trusting);
    auto restore = qScopeGuard([&] { QSslConfiguration::setDefaultConfiguration(usual); });
    EXPECT_THAT(greet(server.url()), HasSubstr("welcome"));
    auto otherName = server.url();
    otherName.setHost("localhost"); // the certificate has only the address
    EXPECT_EQ(greet(otherName), "");
    EXPECT_THAT(failure, HasSubstr("host name"));

    // The running server uses a renewed certificate, which these clients don't trust.
    ASSERT_TRUE(createCertificate(pem));
    waitFor([&] { return greet(server.url()).empty(); });
    EXPECT_THAT(failure, HasSubstr("self-signed"));
    std::ofstream(pem.toStdString()) << "damaged";
    waitFor([&] { return !server.log().empty(); });
    EXPECT_THAT(server.log(), HasSubstr("no certificate"));
    EXPECT_EQ(greet(server.url()), "") << "the last usable certificate stays in use";
}

TEST_F(ServerTool, ReportsWhyItCannotStart) {
    constexpr int InvalidOption = 2;
    expectStartError({"--port", "70000"}, "--port is 0 to 65535", InvalidOption);
    expectStartError({"--postgres", ""}, "--postgres is the address", InvalidOption);
    expectStartError({"--certificate", "README.md"}, "README.md has no certificate");
    {
        auto first = startServer();
        expectStartError({}, "already running"); // with the same data folder
        ServerProcess samePort(
            {{"--data", folder.filePath("other"), "--port", QString::number(first.url().port())}});
        EXPECT_THAT(samePort.log(), HasSubstr("can't be used"));
        EXPECT_EQ(first.end(), 0);
    }

    // Overwrites a part of the database. The server must not change the file, because it might be repaired.
    QFile database(data + "/server.db");
    ASSERT_TRUE(database.open(QFile::ReadWrite | QFile::Unbuffered) && database.seek(database.size() / 2));
    database.write(QByteArray(200, 'x'));
    auto content = [&] { return database.seek(0) ? database.readAll() : ""; };
    auto damaged = content();
    expectStartError({}, database.fileName().toStdString() + " is damaged");
    EXPECT_EQ(content(), damaged);
}

// A frame is a binary WebSocket message: a number, a blank and the content. The frames of a connection are
// numbered from 0.
TEST_F(ServerTool, BadInputClosesOnlyItsOwnConnection) {
    auto server = startServer();
    auto player = connectTo(server);
    player.send(helloMessage());
    ASSERT_THAT(nextMessage(player), HasSubstr("welcome"));

    auto flood = [](QWebSocket& socket) {
        socket.sendBinaryMessage(QByteArray::fromStdString("0 " + helloMessage()));
        for (int frame = 1; frame < 50000; ++frame)
            socket.sendBinaryMessage(QByteArray::number(frame) + R"( {"op":"beat"})");
    };
    auto tooLarge = [](QWebSocket& socket) {
        socket.sendBinaryMessage(QByteArray(Channel::LargestFrame + 1, 'x'));
    };
    auto tooLargeInPieces = [&](QWebSocket& socket) {
        socket.setOutgoingFrameSize(1000);
        tooLarge(socket);
    };
    // The server sends the reason before it closes the connection. Qt itself rejects messages that are too
    // large, with reasons of its own.
    struct {
        std::function<void(QWebSocket&)> sendBadInput;
        const char *sentReason, *loggedReason;
    } cases[] = {
        {[](auto& socket) { socket.sendBinaryMessage(QByteArray(Channel::LargestFrame, '\xfe')); },
         "a malformed frame", "a malformed frame"}, // it has no number
        {[](auto& socket) { socket.sendTextMessage("0 {}"); }, "a malformed frame", "a malformed frame"},
        {[](auto& socket) { socket.sendBinaryMessage("0 {{"); }, "a malformed message",
         "a malformed message"}, // it isn't JSON
        {tooLarge, "size", "a frame is too large"},
        {tooLargeInPieces, "big", "a frame is too large"},
        {flood, "a flood", "a flood"},
    };
    for (auto& [sendBadInput, sentReason, loggedReason] : cases) {
        QWebSocket socket;
        std::string lastFrame;
        QObject::connect(&socket, &QWebSocket::binaryMessageReceived,
                         [&](const QByteArray& frame) { lastFrame = frame.toStdString(); });
        socket.open(server.url());
        waitFor([&] { return socket.isValid(); });
        sendBadInput(socket);
        waitFor([&] { return socket.state() == QAbstractSocket::UnconnectedState; });
        EXPECT_THAT(lastFrame + socket.closeReason().toStdString(), HasSubstr(sentReason));

        player.send(R"({"op":"beat"})"); // the server answers with a beat
        EXPECT_THAT(nextMessage(player), HasSubstr("beat")) << "this connection must stay open";
    }
    EXPECT_EQ(server.end(), 0);
    // The server logs each reason only once a minute, so that clients can't fill its disk.
    auto log = QByteArray::fromStdString(server.log());
    for (auto& one : cases)
        EXPECT_EQ(log.count(one.loggedReason), 1) << one.loggedReason << " in " << server.log();
}

/// Returns the HTTP request with which a client opens a WebSocket connection.
QByteArray connectionRequest(const char* path) {
    return QByteArray("GET ") + path +
           " HTTP/1.1\r\nHost: here\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
           "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n";
}

// Each client uses the same port as the previous one, whose connection may still be open on the server.
TEST_F(ServerTool, SurvivesClientsThatDisconnectAtOnce) {
    auto server = startServer();
    quint16 port = 0;
    for (int times = 0; times < 2000; ++times) {
        QTcpSocket socket;
        socket.bind(QHostAddress::LocalHost, port, QAbstractSocket::ReuseAddressHint);
        socket.connectToHost(server.url().host(), quint16(server.url().port()));
        ASSERT_TRUE(socket.waitForConnected(Forever)) << times;
        port = socket.localPort();
        linger without{1, 0}; // otherwise the port stays in use for a while
        setsockopt(int(socket.socketDescriptor()), SOL_SOCKET, SO_LINGER, &without, sizeof without);
        bool sendsRequest = times % 3 != 0;
        if (sendsRequest) socket.write(connectionRequest("/callapp")); // the path for voice calls
        socket.flush();
        socket.abort();
    }
    EXPECT_EQ(server.end(), 0);
    EXPECT_EQ(server.log(), "");
}

// The server answers each ping with a pong. If a client doesn't read them, they pile up in the server's
// memory.
TEST_F(ServerTool, ClosesAConnectionThatDoesNotReadItsPongs) {
    auto server = startServer();
    QTcpSocket socket;
    socket.setReadBufferSize(1000); // Qt stops reading when this buffer is full
    socket.connectToHost(server.url().host(), quint16(server.url().port()));
    socket.write(connectionRequest("/"));
    ASSERT_TRUE(socket.waitForReadyRead(Forever));

    // A ping in the format of WebSockets: its type, its length, a mask of four bytes, and 125 bytes.
    const auto ping = "\x89\xfdmask" + QByteArray(125, 'x'), megabyte = ping.repeated(8000);
    constexpr int Most = 200; // megabytes
    int sent = 0;
    for (; sent < Most && socket.state() == QAbstractSocket::ConnectedState; ++sent) {
        socket.write(megabyte);
        waitFor([&] { return !socket.bytesToWrite() || socket.state() != QAbstractSocket::ConnectedState; });
    }
    EXPECT_LT(sent, Most) << "the connection is still open";
    EXPECT_EQ(server.end(), 0);
}

TEST_F(ServerTool, ServesHundredsOfClients) {
    auto server = startServer();
    Crowd crowd(server.url().port(), /*isEcho=*/false);
    EXPECT_NO_THROW(crowd.join(300));
    auto readSecretRecord = [](auto& uid, auto) {
        return R"("op":"get","at":"system/accounts/)" + uid + '"';
    };
    EXPECT_THROW(crowd.measureRate(/*seconds=*/0, readSecretRecord), std::runtime_error)
        << "`Crowd` must notice if the server refuses a request";
}

// `Ordeal` sends requests that increase counters. Meanwhile, it cuts connections and kills the server. The
// game repeats unanswered requests, but the server must not process any of them twice.
TEST_F(ServerTool, RequestsRunOnceDespiteCutsAndKills) {
    std::vector<std::unique_ptr<ServerProcess>> servers;
    servers.push_back(std::make_unique<ServerProcess>(ServerProcess::Options{{"--data", data}}));
    auto outcome = Ordeal{.requests = 2000, .cuts = 150, .kills = 8}.run(servers);
    EXPECT_EQ(outcome.answered, 2000);
    EXPECT_EQ(outcome.doubled, 0);
    EXPECT_EQ(outcome.lost, 0);
}

} // namespace
