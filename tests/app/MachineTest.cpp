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
    App game{{.assets = "assets"}};
    App::Enter in{game};
    Object& machine = game.make<Object>();

    template <class T> T answerOf(std::function<void(Reply<T>)> request) {
        std::optional<T> answer;
        request({&machine, [&](T value) { answer = value; }});
        waitFor([&] {
            game.tick(0.01, 0);
            return answer.has_value();
        });
        return *answer;
    }
};

TEST_F(MachineTest, NotifierGetsTheExactTextsAndMayBeMissing) {
    QTemporaryDir folder;
    auto restore = qScopeGuard([path = qgetenv("PATH")] { qputenv("PATH", path); });
    qputenv("PATH", folder.path().toUtf8());
    DesktopNotifier notifier(machine);
    EXPECT_FALSE(notifier.notify("title", "text"));

    QFile program(folder.filePath("notify-send")), heard(folder.filePath("notify-send.heard"));
    ASSERT_TRUE(program.open(QFile::WriteOnly));
    program.write("#!/bin/sh\nprintf '%s|' \"$@\" >\"$0.heard\"\n");
    program.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    program.close();
    ASSERT_TRUE(notifier.notify("--help $(id)", "<b>; `id`"));
    waitFor([&] { return heard.size() > 0; });
    ASSERT_TRUE(heard.open(QFile::ReadOnly));
    EXPECT_EQ(heard.readAll().toStdString(), "--app-name=Carrom|--|--help $(id)|&lt;b&gt;; `id`|");
}

TEST_F(MachineTest, LastAlarmRingsOnTimeWithoutAFrame) {
    DesktopNotifier notifier(machine);
    int64_t alarm = QDateTime::currentMSecsSinceEpoch() + 30, rung = 0;
    notifier.wakeAt(0, [](int64_t) { ADD_FAILURE(); });
    notifier.wakeAt(alarm, [&](int64_t now) { rung = now; });
    waitFor([&] { return rung != 0; });
    EXPECT_GE(rung, alarm);
}

TEST_F(MachineTest, PingSucceedsIfTheHostAcceptsOrRefuses) {
    QTcpServer host;
    ASSERT_TRUE(host.listen(QHostAddress::LocalHost));
    TcpPings pings(machine, host.serverPort());
    auto time = [&](const char* address) {
        return answerOf<int>([&](auto done) { pings.ping(address, done); });
    };
    EXPECT_GE(time("127.0.0.1"), 0);
    host.close();
    EXPECT_GE(time("127.0.0.1"), 0);
    EXPECT_EQ(time("; reboot"), -1);
    EXPECT_EQ(time("255.255.255.255"), -1);

    auto found = [&](const char* name) {
        return answerOf<std::string>([&](auto done) { pings.lookUp(name, done); });
    };
    EXPECT_TRUE(QHostAddress(found("localhost").c_str()).isLoopback());
    EXPECT_EQ(found(""), "");
}

TEST_F(MachineTest, TooLongAnswerIsAbortedEarly) {
    QTcpServer host;
    ASSERT_TRUE(host.listen(QHostAddress::LocalHost));
    QByteArray promised = "2000";
    QObject::connect(&host, &QTcpServer::newConnection, [&] {
        host.nextPendingConnection()->write("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " +
                                            promised + "\r\n\r\n" + QByteArray(2000, 'x'));
    });
    GameWindow window(game);
    auto& web = game.make<Machine>(window);
    auto fetch = [&](size_t most) {
        auto url = "http://127.0.0.1:" + std::to_string(host.serverPort());
        return answerOf<HttpResponse>([&](auto done) { web.send({.url = url, .mostBytes = most}, done); });
    };
    EXPECT_EQ(fetch(2000).body.size(), 2000u);
    promised = "1000000000";
    EXPECT_FALSE(fetch(1999).ok());
    web.destroy();
    game.tick(0.01, 0);
}

/// Requests such as payments must never be sent twice. By default, Qt repeats a request if a reused
/// connection breaks.
TEST_F(MachineTest, UnansweredRequestIsNotRepeated) {
    QProcess partner;
    partner.start(QCoreApplication::applicationDirPath() + "/carrom-partner", {"--port", "0", "--mute"});
    partner.waitForReadyRead(-1);
    auto address = QString(partner.readLine()).section("http", 1).section('"', 0, 0).toStdString();
    GameWindow window(game, {100, 100});
    auto& web = game.make<Machine>(window);
    auto ask = [&](const char* method, const std::string& path, const char* body = "") {
        return answerOf<HttpResponse>([&](auto done) {
            web.send({.url = "http" + address + path,
                      .method = method,
                      .headers = {{"apiKey", "test"}},
                      .body = body},
                     done);
        });
    };
    auto session = ask("POST", "/api/v1/session?apiKey=test", R"({"gamer_id":"me"})");
    auto token = QString::fromStdString(session.body).section('"', 3, 3).toStdString();
    auto query = "?apiKey=test&token=" + token;
    auto join = ask("POST", "/api/v1/tournaments/t0/_join" + query, R"({"joiningStake":100})");
    EXPECT_EQ(join.status, 0);
    EXPECT_NE(join.error, "");
    EXPECT_EQ(ask("GET", "/api/v1/wallet/balance" + query).body, R"({"amount":400.0})");
    partner.kill();
    partner.waitForFinished(-1);
    EXPECT_EQ(partner.readAll().count("_join"), 1);
}

} // namespace
