#pragma once

#include "platform/Numbers.h"

#include <QCommandLineParser>
#include <QSize>

#include <cstdlib>
#include <iostream>

// Functions that check the command-line options of a program. A typing mistake ends the program, so that it
// doesn't start with wrong options.

/// Prints an error message, and ends the program.
[[noreturn]] inline void refuseOption(const QString& reason) {
    std::cerr << reason.toStdString() << std::endl;
    std::exit(2);
}

template <class T> T numberBetween(T least, T most, const QString& text, const QString& option) {
    auto value = numberOf<T>(text.toStdString());
    if (!value || *value < least || *value > most)
        refuseOption(QString("--%1 is %2 to %3, not \"%4\"").arg(option).arg(least).arg(most).arg(text));
    return *value;
}

template <class T>
T numberBetween(T least, T most, const QCommandLineParser& arguments, const QString& option) {
    return numberBetween(least, most, arguments.value(option), option);
}

/// Returns the value of the option `--size`, such as "1080x1920".
inline QSize sizeOf(const QCommandLineParser& arguments) {
    constexpr int Least = 100, Most = 8192;
    auto text = arguments.value("size");
    auto width = text.section('x', 0, 0);
    auto height = text.section('x', 1); // "1x2x3" has the invalid height "2x3"
    auto toSide = [](const QString& side) { return numberBetween(Least, Most, side, "size, each side,"); };
    return {toSide(width), toSide(height)};
}

/// Ends the program if the command line contains anything but options.
inline void refuseOtherWords(const QCommandLineParser& arguments) {
    if (auto words = arguments.positionalArguments(); !words.empty())
        refuseOption("unknown argument \"" + words[0] + "\": see --help");
}
