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
    auto side = [&](int first, int last) {
        return numberBetween(Least, Most, arguments.value("size").section('x', first, last),
                             "size, each side,");
    };
    return {side(0, 0), side(1, -1)};
}

/// Ends the program if the command line contains anything but options.
inline void refuseOtherWords(const QCommandLineParser& arguments) {
    if (auto words = arguments.positionalArguments(); !words.empty())
        refuseOption("unknown argument \"" + words[0] + "\": see --help");
}
