#include "app/Machine.h"

#include "app/GameWindow.h"
#include "platform/App.h"
#include "shared/SupportMail.h"
#include "shared/services/Toasts.h"

#include <QClipboard>
#include <QDesktopServices>
#include <QFile>
#include <QFileInfo>
#include <QGuiApplication>
#include <QLocale>
#include <QNetworkReply>
#include <QScreen>
#include <QStandardPaths>
#include <QTimeZone>
#include <QTimer>

namespace {

QByteArray base64Lines(const QByteArray& bytes) {
    constexpr int BytesInALine = 57;
    QByteArray lines;
    for (qsizetype at = 0; at < bytes.size(); at += BytesInALine)
        lines += bytes.mid(at, BytesInALine).toBase64() + "\r\n";
    return lines;
}

/// Returns an unsent mail with an attachment, in the format that mail programs open.
QByteArray mailDraft(const SharedContent& sharing, QFile& file) {
    auto bytes = QByteArray::fromStdString;
    auto part = [](const QByteArray& heading, const QByteArray& content) -> QByteArray {
        return "--=part\r\nContent-Type: " + heading + "\r\nContent-Transfer-Encoding: base64\r\n\r\n" +
               base64Lines(content);
    };
    auto name = QUrl::toPercentEncoding(QFileInfo(file).fileName());
    QByteArray kind = name.endsWith(".png") ? "image/png" : "text/plain; charset=utf-8";
    // "X-Unsent" makes the mail program open the mail for editing, as if it wasn't sent yet.
    return "X-Unsent: 1\r\nTo: " + bytes(sharing.mailTo).simplified() + "\r\nSubject: =?utf-8?B?" +
           bytes(sharing.subject).toBase64() +
           "?=\r\nMIME-Version: 1.0\r\nContent-Type: multipart/mixed; boundary=\"=part\"\r\n\r\n" +
           part("text/plain; charset=utf-8", bytes(sharing.text)) +
           part(kind + "\r\nContent-Disposition: attachment; filename=\"" + name + "\"", file.readAll()) +
           "--=part--\r\n";
}

/// The body of an HTTP request. It can be read only once, so that Qt doesn't repeat the request after a lost
/// connection. Otherwise, the server might process the request twice.
class RequestBody : public QIODevice {
public:
    explicit RequestBody(QByteArray bytes) : bytes(std::move(bytes)) { open(ReadOnly); }
    bool isSequential() const override { return true; }
    bool reset() override { return false; }
    qint64 bytesAvailable() const override { return bytes.size() - position + QIODevice::bytesAvailable(); }

private:
    qint64 readData(char* to, qint64 most) override {
        if (position == bytes.size()) return -1;
        auto count = std::min<qint64>(most, bytes.size() - position);
        std::copy_n(bytes.begin() + position, count, to);
        position += count;
        return count;
    }
    qint64 writeData(const char*, qint64) override { return -1; }

    const QByteArray bytes;
    qint64 position = 0;
};

} // namespace

void readDevice(Device& device) {
    if (auto* screen = QGuiApplication::primaryScreen()) {
        device.width = screen->size().width();
        device.height = screen->size().height();
        device.dpi = screen->physicalDotsPerInch();
    }
    device.name = QSysInfo::machineHostName().toStdString();
    device.model = QSysInfo::currentCpuArchitecture().toStdString();
    device.platform = QSysInfo::kernelType().toStdString();
    device.osText = QSysInfo::prettyProductName().toStdString();
    device.id = QString::fromLatin1(QSysInfo::machineUniqueId()).toStdString();
    auto region = QLocale::system();
    device.language = region.name().section('_', 0, 0).toStdString();
    // The game always writes Latin digits. If the system's region uses other digits, its separators don't
    // fit. Then write numbers like "1,234.5".
    if (region.zeroDigit() != "0") region = QLocale::c();
    // Indian regions write 12,34,567 instead of 1,234,567.
    bool writesLakhs = region.toString(1234567).indexOf(region.groupSeparator()) == 2;
    device.numbers = {.point = region.decimalPoint().toStdString(),
                      .group = region.groupSeparator().toStdString(),
                      .lakhs = writesLakhs};
    readZone(device); // the time zone
}

void readZone(Device& device) {
    auto zone = QTimeZone::systemTimeZone();
    auto now = QDateTime::currentDateTimeUtc();
    device.utcOffset = zone.standardTimeOffset(now);
    device.utcOffsetNow = zone.offsetFromUtc(now);
}

Machine::Machine(GameWindow& window) : window(window) {
    provide<DeviceActions>(*this);
    provide<WebClient>(*this);
}

void Machine::openLink(const std::string& address) {
    QUrl link(QString::fromStdString(address), QUrl::StrictMode);
    auto* toasts = find<Toasts>();
    if (QDesktopServices::openUrl(link) || !toasts) return;
    constexpr double ReadingTime = 8;
    // The address replaces "X" in the toast's text.
    if (link.scheme() == "mailto")
        toasts->ShowToast("feedback_no_mail_app", {{"X", link.path().toStdString()}}, ReadingTime);
    else
        toasts->ShowToast("no_browser", {{"X", address}}, ReadingTime);
}

// Opens the mail program, because a desktop has no share sheet. A file is sent as the attachment of a mail
// draft, because a mail link can't contain files.
void Machine::share(const SharedContent& sharing) {
    QFile file(QString::fromStdString(sharing.file)), draft(file.fileName() + ".eml");
    bool isDraftOpened = !sharing.file.empty() && file.open(QFile::ReadOnly) &&
                         draft.open(QFile::WriteOnly) && draft.write(mailDraft(sharing, file)) > 0 &&
                         draft.flush() && QDesktopServices::openUrl(QUrl::fromLocalFile(draft.fileName()));
    if (isDraftOpened) return sharing.onShared(true);
    if (!sharing.file.empty())
        logLine("shared without " + sharing.file + ": no mail program opens the draft");
    // A mail link can't have attachments. So add the content of a text file to the mail's text.
    auto text = sharing.text;
    if (sharing.file.ends_with(".txt") && file.isOpen() && file.reset())
        text += "\n\n" + file.readAll().toStdString();
    auto link = QString::fromStdString(SupportMail::mailLink(sharing.mailTo, sharing.subject, text));
    bool isMailOpened = QDesktopServices::openUrl(QUrl(link, QUrl::StrictMode));
    // Without a mail program, the player can paste the text into another app. A mail to a given recipient
    // isn't meant for other apps.
    if (!isMailOpened && sharing.mailTo.empty() && copy(text))
        showToast("Copied_successfully_on_clip_board_PrivateRoomconnector_S");
    sharing.onShared(isMailOpened);
}

bool Machine::copy(const std::string& text) {
    QGuiApplication::clipboard()->setText(QString::fromStdString(text));
    return true;
}

// Taking a screenshot runs a frame of the game. So it has to wait until the current frame is over.
void Machine::capture(const std::string& file, Reply<bool> done) {
    QTimer::singleShot(0, &window,
                       [&window = window, file, done] { done(window.save(QString::fromStdString(file))); });
}

void Machine::quit() { QCoreApplication::quit(); }

void Machine::send(HttpRequest request, Reply<HttpResponse> done) {
    QNetworkRequest networkRequest(QUrl(QString::fromStdString(request.url), QUrl::StrictMode));
    for (auto& [name, value] : request.headers)
        networkRequest.setRawHeader(QByteArray::fromStdString(name), QByteArray::fromStdString(value));
    constexpr int TimeoutMs = 60'000; // unanswered requests would otherwise use up a host's connections
    networkRequest.setTransferTimeout(TimeoutMs);
    auto method = QByteArray::fromStdString(request.method);
    QNetworkReply* reply;
    if (method == "GET") {
        reply = network.sendCustomRequest(networkRequest, method);
    } else {
        // Without a buffer, Qt can't send the body again, see `RequestBody`.
        networkRequest.setHeader(QNetworkRequest::ContentLengthHeader, qint64(request.body.size()));
        networkRequest.setAttribute(QNetworkRequest::DoNotBufferUploadDataAttribute, true);
        auto* content = new RequestBody(QByteArray::fromStdString(request.body));
        reply = network.sendCustomRequest(networkRequest, method, content);
        content->setParent(reply); // deletes `content` together with the reply
    }
    if (auto byteLimit = qint64(request.mostBytes)) // 0 means no limit
        QObject::connect(reply, &QNetworkReply::readyRead, reply, [reply, byteLimit] {
            if (reply->bytesAvailable() > byteLimit) reply->abort();
        });
    QObject::connect(reply, &QNetworkReply::finished, reply, [reply, done, path = request.file] {
        HttpResponse response;
        response.status = reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
        if (reply->error() != QNetworkReply::NoError) response.error = reply->errorString().toStdString();
        auto body = reply->isOpen() ? reply->readAll() : QByteArray();
        if (path.empty())
            response.body = body.toStdString();
        else if (response.ok()) {
            QFile file(QString::fromStdString(path));
            if (!file.open(QIODevice::WriteOnly) || file.write(body) != body.size())
                response.error = file.errorString().toStdString();
        }
        reply->deleteLater();
        done(std::move(response));
    });
}
