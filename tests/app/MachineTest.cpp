#include "app/Machine.h"
#include "app/DesktopNotifier.h"
#include "app/GameWindow.h"
#include "app/TcpPings.h"
#include "app/WaitFor.h"

#include <QDateTime>
#include <QFile>
#include <QProcess>
#include <QScopeGuard>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

struct MachineTest : testing::Test {
    static constexpr int Forever = -1; ///< a timeout for Qt

    App game{{.assets = "assets"}};
    App::Enter in{game};
    Object& machine = game.make<Object>();

    /// Starts a request, and returns its answer. `request` gets the `Reply` that receives the answer.
    template <class T> T waitForReply(std::function<void(Reply<T>)> request) {
        std::optional<T> answer;
        request({&machine, [&](T value) { answer = value; }});
        waitFor([&] {
            game.tick(0.01, 0);
            return answer.has_value();
        });
        return *answer;
    }
};

// The game shows notifications with the desktop's program `notify-send`. The test replaces it by a script
// that writes its arguments to a file, with "|" after each.
TEST_F(MachineTest, NotifierGetsTheExactTextsAndMayBeMissing) {
    QTemporaryDir folder;
    auto restore = qScopeGuard([path = qgetenv("PATH")] { qputenv("PATH", path); });
    qputenv("PATH", folder.path().toUtf8());
    DesktopNotifier notifier(machine);
    EXPECT_FALSE(notifier.notify("title", "text")) << "the folder has no program yet";

    QFile script(folder.filePath("notify-send")), arguments(folder.filePath("notify-send.arguments"));
    ASSERT_TRUE(script.open(QFile::WriteOnly));
    script.write("#!/bin/sh\nprintf '%s|' \"$@\" >\"$0.arguments\"\n");
    script.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    script.close();
    ASSERT_TRUE(notifier.notify("--help $(id)", "<b>; `id`"));
    waitFor([&] { return arguments.size() > 0; });
    ASSERT_TRUE(arguments.open(QFile::ReadOnly));
    // After "--", no text counts as an option. Desktops interpret the second text as HTML, so it is escaped.
    EXPECT_EQ(arguments.readAll().toStdString(), "--app-name=Carrom|--|--help $(id)|&lt;b&gt;; `id`|");
}

// Alarms use a timer of Qt, because the game runs no frames while it is in the background. Each new alarm
// replaces the one before.
TEST_F(MachineTest, LastAlarmRingsOnTimeWithoutAFrame) {
    DesktopNotifier notifier(machine);
    int64_t alarmTime = QDateTime::currentMSecsSinceEpoch() + 30, ringTime = 0; // in milliseconds
    notifier.wakeAt(0, [](int64_t) { ADD_FAILURE() << "this alarm was replaced"; });
    notifier.wakeAt(alarmTime, [&](int64_t now) { ringTime = now; });
    waitFor([&] { return ringTime != 0; });
    EXPECT_GE(ringTime, alarmTime);
}

// A ping measures how long a host takes to accept or refuse a connection.
TEST_F(MachineTest, PingSucceedsIfTheHostAcceptsOrRefuses) {
    QTcpServer host;
    ASSERT_TRUE(host.listen(QHostAddress::LocalHost));
    TcpPings pings(machine, host.serverPort());
    auto milliseconds = [&](const char* address) {
        return waitForReply<int>([&](auto done) { pings.ping(address, done); });
    };
    constexpr int NoAnswer = -1;
    EXPECT_GE(milliseconds("127.0.0.1"), 0);
    host.close(); // from now on, the system refuses connections to this port
    EXPECT_GE(milliseconds("127.0.0.1"), 0);
    EXPECT_EQ(milliseconds("; reboot"), NoAnswer) << "this isn't an address";
    EXPECT_EQ(milliseconds("255.255.255.255"), NoAnswer) << "this address accepts no connections";

    auto addressOf = [&](const char* name) {
        return waitForReply<std::string>([&](auto done) { pings.lookUp(name, done); });
    };
    EXPECT_TRUE(QHostAddress(addressOf("localhost").c_str()).isLoopback());
    EXPECT_EQ(addressOf(""), "");
}

TEST_F(MachineTest, TooLongAnswerIsAbortedEarly) {
    QTcpServer host;
    ASSERT_TRUE(host.listen(QHostAddress::LocalHost));
    QByteArray announcedLength = "2000";
    QObject::connect(&host, &QTcpServer::newConnection, [&] {
        host.nextPendingConnection()->write("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " +
                                            announcedLength + "\r\n\r\n" + QByteArray(2000, 'x'));
    });
    GameWindow window(game);
    auto& web = game.make<Machine>(window);
    auto fetch = [&](size_t mostBytes) {
        auto url = "http://127.0.0.1:" + std::to_string(host.serverPort());
        return waitForReply<HttpResponse>(
            [&](auto done) { web.send({.url = url, .mostBytes = mostBytes}, done); });
    };
    EXPECT_EQ(fetch(2000).body.size(), 2000u);
    announcedLength = "1000000000"; // the host never sends the rest, so only an abort can end the request
    EXPECT_FALSE(fetch(1999).ok());
    web.destroy(); // must not crash after an aborted request
    game.tick(0.01, 0);
}

// Requests such as payments must never be sent twice. By default, Qt repeats a request if a reused connection
// breaks. With the option "--mute", the simulated partner company processes each request to join a
// tournament, but closes the connection without an answer.
TEST_F(MachineTest, UnansweredRequestIsNotRepeated) {
    QProcess partner;
    partner.start(QCoreApplication::applicationDirPath() + "/carrom-partner", {"--port", "0", "--mute"});
    partner.waitForReadyRead(Forever);
    // The first line contains the partner's address in quotes.
    auto address = "http" + QString(partner.readLine()).section("http", 1).section('"', 0, 0).toStdString();
    GameWindow window(game, {100, 100});
    auto& web = game.make<Machine>(window);
    auto send = [&](const char* method, const std::string& path, const char* body = "") {
        return waitForReply<HttpResponse>([&](auto done) {
            web.send({.url = address + path, .method = method, .headers = {{"apiKey", "test"}}, .body = body},
                     done);
        });
    };
    auto session = send("POST", "/api/v1/session?apiKey=test", R"({"gamer_id":"me"})");
    auto token = QString::fromStdString(session.body).section('"', 3, 3).toStdString(); // {"token":"..."}
    auto query = "?apiKey=test&token=" + token;

    auto join = send("POST", "/api/v1/tournaments/t0/_join" + query, R"({"joiningStake":100})");
    EXPECT_EQ(join.status, 0) << "there is no answer";
    EXPECT_NE(join.error, "");
    EXPECT_EQ(send("GET", "/api/v1/wallet/balance" + query).body, R"({"amount":400.0})")
        << "a new player has 500, and has paid the fee of 100 once";
    partner.kill();
    partner.waitForFinished(Forever);
    EXPECT_EQ(partner.readAll().count("_join"), 1) << "the partner prints each request";
}

} // namespace
