#include "serve/Service.h"

#include "platform/Crypto.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/storage/PostgresStorage.h"
#include "server/storage/SqliteStorage.h"
#include "wire/CallProtocol.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QFileInfo>
#include <QSslEllipticCurve>
#include <QSslKey>
#include <QTcpServer>
#include <QTcpSocket>
#include <QWebSocket>

#include <algorithm>
#include <fstream>
#include <iostream>
#include <map>
#include <sys/resource.h>
#include <sys/socket.h>

using namespace std::chrono_literals;

namespace {

/// `Server::step` runs at least this often, even if no messages arrive, for example to check deadlines.
constexpr auto StepInterval = 200ms;
/// Load balancers request this path to ask whether this server reaches the database. See `tools/balancer`.
constexpr const char* DatabaseCheck = "/database/";

void require(bool holds, const QString& what) {
    if (!holds) throw std::runtime_error(what.toStdString());
}

/// Returns the processor time that this thread has used.
double threadCpuTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

size_t fileLimit() {
    rlimit files{};
    return getrlimit(RLIMIT_NOFILE, &files) == 0 ? files.rlim_cur : SIZE_MAX;
}

/// Reads the certificate and its private key from a PEM file. Throws an error if a client would reject them.
QSslConfiguration readEncryption(const QString& name) {
    QFile file(name);
    require(file.open(QFile::ReadOnly), name + " can't be read.");
    require(QSslSocket::supportsSsl(), "This machine has no TLS library.");
    auto text = file.readAll();
    auto chain = QSslCertificate::fromData(text);
    require(!chain.empty(), name + " has no certificate in PEM form.");
    // Don't start with an expired certificate, because players' devices and load balancers would reject it.
    require(chain.first().expiryDate() > QDateTime::currentDateTime(),
            name + " has expired on " + chain.first().expiryDate().toString(Qt::ISODate) + ".");
    QSslKey key(text, chain.first().publicKey().algorithm());
    require(!key.isNull(), name + " doesn't have the certificate's private key, or has it under a password.");
    // Otherwise, the server would start, but no game could connect.
    require(isKeyOf(chain.first().toDer().toStdString(), key.toDer().toStdString()),
            name + " begins with another certificate than the one of its private key.");

    auto encryption = QSslConfiguration::defaultConfiguration();
    encryption.setLocalCertificateChain(chain);
    encryption.setPrivateKey(key);
    // Allow only these two curves. All devices support them, and with others, the TLS handshake takes up to
    // four times longer.
    encryption.setEllipticCurves(
        {QSslEllipticCurve::fromShortName("X25519"), QSslEllipticCurve::fromShortName("prime256v1")});
    encryption.setProtocol(QSsl::TlsV1_2OrLater);
    encryption.setPeerVerifyMode(QSslSocket::VerifyNone); // a game proves its identity with its secret
    return encryption;
}

/// Ends the program. Can be called from any thread.
void endProgram(const std::string& reason) {
    std::fprintf(stderr, "%s\n", reason.c_str());
    QMetaObject::invokeMethod(
        qApp, [] { QCoreApplication::exit(1); }, Qt::QueuedConnection);
}

template <class T> std::unique_ptr<Storage> openStorage(typename T::Options options) {
    auto storage = std::make_unique<T>(std::move(options));
    if (auto refusal = storage->refusal(); !refusal.empty()) throw std::runtime_error(refusal);
    return storage;
}

} // namespace

Service::Service(std::shared_ptr<const ServerData> data, const Options& options)
    : isShared(!options.postgres.empty()), startedAt(QDateTime::currentMSecsSinceEpoch()),
      socketServer({}, options.certificate.isEmpty() ? QWebSocketServer::NonSecureMode
                                                     : QWebSocketServer::SecureMode) {
    if (options.certificate.isEmpty())
        require(options.address.isLoopback(), "Beyond the loopback address a --certificate is needed: the "
                                              "players' secrets would be sent unencrypted.");
    else
        socketServer.setSslConfiguration(readEncryption(options.certificate));

    uptime.start();
    auto onResults = [this] { wake(); };
    auto storage = isShared ? openStorage<PostgresStorage>({.address = options.postgres,
                                                            .number = options.number,
                                                            .settingsHash = options.configHash,
                                                            .onResults = onResults,
                                                            .onFatalError = endProgram,
                                                            .clock = [this] { return now(); }})
                            : openStorage<SqliteStorage>({.folder = options.folder, .onResults = onResults});
    database = dynamic_cast<PostgresStorage*>(storage.get());
    int mostCalls = data->configured->voice_call.calls;
    // Use only half of the allowed open files for players' connections. Unfinished handshakes, calls and the
    // storage need files, too.
    server = std::make_unique<Server>(std::move(data), std::move(storage),
                                      Server::Options{.cpuTime = &threadCpuTime,
                                                      .mostConnections = fileLimit() / 2,
                                                      .number = options.number});

    bool isListening = socketServer.listen(options.address, options.port);
    require(isListening,
            QString("Port %1 of %2 can't be used: %3")
                .arg(QString::number(options.port), options.address.toString(), socketServer.errorString()));
    // Let more connections wait to be accepted than the 50 that Qt allows, because all players connect at the
    // same time after a restart.
    ::listen(int(socketServer.socketDescriptor()), SOMAXCONN);
    // Qt's default is 30. Then 30 clients that connect and send nothing would keep all others out.
    constexpr int MostPending = 100'000;
    socketServer.setMaxPendingConnections(MostPending);
    socketServer.setHandshakeTimeout(20s); // three round trips, which take seconds on a slow network
    // Many unfinished handshakes and long HTTP headers slow Qt down. So limit both.
    auto* tcpServer = socketServer.findChild<QTcpServer*>();
    auto mostHandshakes = qsizetype(std::min<size_t>(5'000, fileLimit() / 4));
    connect(tcpServer, &QTcpServer::newConnection, this,
            [this, tcpServer, mostHandshakes, count = 0]() mutable {
                constexpr qsizetype LongestHeader = 16 << 10;
                auto& children = tcpServer->children();
                auto socket = [](QObject* child) { return qobject_cast<QTcpSocket*>(child); };
                if (auto* latest = socket(children.last())) {
                    latest->setReadBufferSize(LongestHeader);
                    // Otherwise, the system would hold back the end of the handshake until the client has
                    // confirmed the packet before. On a slow network, this takes seconds.
                    latest->setSocketOption(QAbstractSocket::LowDelayOption, 1);
                }
                if (children.size() > mostHandshakes) {
                    auto* oldest = socket(*std::ranges::find_if(children, socket));
                    oldest->setParent(nullptr);
                    oldest->disconnect(&socketServer);
                    oldest->abort();
                    // Don't delete the socket at once, because Qt may be about to accept this connection.
                    oldest->deleteLater();
                }
                // Stop accepting for a moment after 100 connections. Otherwise, Qt processes no other events
                // as long as new connections arrive.
                ++count;
                if (count % 100 != 0) return;
                auto resume = [tcpServer] {
                    tcpServer->setMaxPendingConnections(MostPending);
                    tcpServer->resumeAccepting();
                };
                tcpServer->setMaxPendingConnections(0);
                QMetaObject::invokeMethod(tcpServer, resume, Qt::QueuedConnection);
            });

    // The calls run on a thread of their own, but need the server's records. So they send their work to this
    // thread.
    calls.emplace(
        [this](Calls::Work work) {
            QMetaObject::invokeMethod(this, [this, work = std::move(work)] {
                server->later(work);
                step();
                calls->wake(); // lets the calls process the result
            });
        },
        mostCalls, options.balancers);
    sockets.balancers = options.balancers;
    sockets.onActivity = [this] { wake(); };
    connect(&socketServer, &QWebSocketServer::newConnection, this, [this] {
        while (auto* socket = Sockets::nextSocket(socketServer)) {
            bool isForwarded = socket->request().hasRawHeader("X-Forwarded-For"),
                 isFromBalancer = sockets.isBalancer(socket->peerAddress());
            if (isForwarded && !isFromBalancer)
                refuseUnknownBalancer(socket);
            else if (isFromBalancer && !isForwarded && socket->requestUrl().path().startsWith(DatabaseCheck))
                answerDatabaseCheck(socket);
            else if (socket->resourceName().endsWith(CallProtocol::Path))
                calls->accept(socket);
            else
                server->accept(sockets.accept(socket));
        }
    });
    connect(&clock, &QTimer::timeout, this, [this] {
        // Qt stops accepting connections for good once it has run out of files. So resume it regularly.
        socketServer.resumeAccepting();
        wake();
    });
    clock.start(StepInterval);
    if (!options.certificate.isEmpty()) {
        certificateChangedAt = QFileInfo(options.certificate).lastModified();
        connect(&certificateClock, &QTimer::timeout, this,
                [this, name = options.certificate] { renewCertificate(name); });
        certificateClock.start(1s);
    }
    step();
}

Service::~Service() {
    clock.stop();
    socketServer.disconnect(this);
    socketServer.close();
    calls.reset();
    step(); // processes the last requests
    server->finish();
    server.reset();
    // Remove the waiting calls of `step`, because the server is destroyed. Qt would still run these calls
    // while `sockets` sends its last frames.
    QCoreApplication::removePostedEvents(this);
}

QUrl Service::url() const {
    QUrl url;
    url.setScheme(socketServer.secureMode() == QWebSocketServer::SecureMode ? "wss" : "ws");
    url.setHost(socketServer.serverAddress().toString());
    url.setPort(socketServer.serverPort());
    return url;
}

bool Service::isSharedDatabaseNew() const { return database && database->wasEmpty(); }

/// Closes a connection through a load balancer or web server that wasn't declared. Otherwise, all of its
/// players would share the limits of one address, or have none if it runs on this machine.
void Service::refuseUnknownBalancer(QWebSocket* socket) {
    constexpr size_t MostReported = 100; // because any client can pretend to be a balancer
    auto address = socket->peerAddress().toString().toStdString();
    if (reportedBalancers.size() < MostReported && reportedBalancers.insert(address).second)
        std::cerr << "Refused players who come through a load balancer or web server at " << address
                  << ". If this is your own, start this server with --balancer " << address << std::endl;
    socket->abort();
    socket->deleteLater();
}

/// Answers a load balancer that asks whether this server reaches the database. The request's path contains
/// how many servers reach it, and for how many seconds this server may be the only one without it. After that
/// time, this server ends, so that the balancer moves its players to the others. If all servers have lost the
/// database, none of them ends, because their matches continue without it.
void Service::answerDatabaseCheck(QWebSocket* socket) {
    bool isLost = database && database->isDatabaseLost();
    if (!isLost) socket->sendTextMessage("database reached");
    socket->flush();
    auto numbers = socket->requestUrl().path().mid(int(strlen(DatabaseCheck))).split('/');
    socket->abort();
    socket->deleteLater();

    int serversWithDatabase = numbers.value(0).toInt(), longestWait = 1000 * numbers.value(1).toInt();
    if (!isLost || !serversWithDatabase)
        onlyThisServerLostIt.invalidate();
    else if (!onlyThisServerLostIt.isValid())
        onlyThisServerLostIt.start();
    else if (onlyThisServerLostIt.hasExpired(longestWait))
        endProgram(
            "Other servers reach the database, but this one doesn't. It ends, so that its players move to "
            "the others.");
}

/// Uses a renewed certificate for all new connections. If the file can't be used, reports the reason once and
/// keeps the old certificate.
void Service::renewCertificate(const QString& name) {
    auto changedAt = QFileInfo(name).lastModified();
    auto expiresAt = socketServer.sslConfiguration().localCertificate().expiryDate();
    bool isUpToDate = changedAt == certificateChangedAt && certificateProblem.empty();
    bool hasExpired = expiresAt <= QDateTime::currentDateTime(); // `readEncryption` then reports this
    if (isUpToDate && !hasExpired) return;
    certificateChangedAt = changedAt;
    std::string problem;
    try {
        socketServer.setSslConfiguration(readEncryption(name));
    } catch (const std::runtime_error& failure) {
        problem = failure.what();
    }
    if (!problem.empty() && problem != certificateProblem) std::cerr << problem << std::endl;
    certificateProblem = problem;
}

void Service::wake() {
    bool isQueued = isWoken.exchange(true);
    if (!isQueued) QMetaObject::invokeMethod(this, &Service::step, Qt::QueuedConnection);
}

// Servers with shared records ignore changes of the system's clock after their start. If the clock jumped
// forward, a server would end running matches, even those of other servers.
int64_t Service::now() const {
    return isShared ? startedAt + uptime.elapsed() : QDateTime::currentMSecsSinceEpoch();
}

void Service::step() {
    isWoken = false;
    bool hasMoreWork = server->step(now());
    if (hasMoreWork) wake(); // process other events first
}

std::string hashOfFolder(const std::filesystem::path& folder) {
    std::map<std::string, std::string> files; // sorted by path, because the entries have no fixed order
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (auto& path = entry.path(); path.extension() == ".json") {
            std::ifstream file(path, std::ios::binary);
            files[path.lexically_relative(folder)].assign(std::istreambuf_iterator(file), {});
        }
    std::string sums;
    for (auto& [name, content] : files) sums += name + " " + sha256Text(content) + "\n";
    return sha256Text(sums);
}

void raiseFileLimit() {
    rlimit files{};
    if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}
