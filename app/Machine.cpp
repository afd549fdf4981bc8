#include "app/Machine.h"

#include "app/GameWindow.h"
#include "platform/App.h"
#include "shared/SupportMail.h"

#include <QDesktopServices>
#include <QFile>
#include <QGuiApplication>
#include <QLocale>
#include <QNetworkReply>
#include <QScreen>
#include <QStandardPaths>
#include <QTimeZone>
#include <QTimer>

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
    // The game writes Latin digits; other digits' marks don't go with them.
    if (region.zeroDigit() != "0") region = QLocale::c();
    device.numbers = {.point = region.decimalPoint().toStdString(),
                      .group = region.groupSeparator().toStdString(),
                      .lakhs = region.toString(1234567).indexOf(region.groupSeparator()) == 2};
    auto zone = QTimeZone::systemTimeZone();
    auto now = QDateTime::currentDateTimeUtc();
    device.utcOffset = zone.standardTimeOffset(now);
    device.utcOffsetNow = zone.offsetFromUtc(now);
}

Machine::Machine(GameWindow& window) : window(window) {
    provide<DeviceActions>(*this);
    provide<Http>(*this);
}

void Machine::openLink(const std::string& address) {
    QDesktopServices::openUrl(QUrl(QString::fromStdString(address), QUrl::StrictMode));
}

// A desktop has no share sheet; the mail program is what comes nearest.
void Machine::share(const Sharing& what) { SupportMail::sendEmail(what.mailTo, what.subject, what.text); }

// Drawing steps the game, so it waits until the step that asks is over.
void Machine::capture(const std::string& file, Reply<bool> done) {
    QTimer::singleShot(0, &window,
                       [&window = window, file, done] { done(window.save(QString::fromStdString(file))); });
}

void Machine::quit() { QCoreApplication::quit(); }

void Machine::send(HttpRequest request, Reply<HttpResponse> done) {
    QNetworkRequest question(QUrl(QString::fromStdString(request.url), QUrl::StrictMode));
    for (auto& [name, value] : request.headers)
        question.setRawHeader(QByteArray::fromStdString(name), QByteArray::fromStdString(value));
    auto* reply = network.sendCustomRequest(question, QByteArray::fromStdString(request.method),
                                            QByteArray::fromStdString(request.body));
    QObject::connect(reply, &QNetworkReply::finished, reply, [reply, done, path = request.file] {
        HttpResponse answer;
        answer.status = reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
        if (reply->error() != QNetworkReply::NoError) answer.error = reply->errorString().toStdString();
        auto body = reply->readAll();
        if (path.empty())
            answer.body = body.toStdString();
        else if (answer.ok()) {
            QFile file(QString::fromStdString(path));
            if (!file.open(QIODevice::WriteOnly) || file.write(body) != body.size())
                answer.error = file.errorString().toStdString();
        }
        reply->deleteLater();
        done(std::move(answer));
    });
}
