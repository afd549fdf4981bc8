#pragma once

#include "platform/Controls.h"
#include "platform/Log.h"

/// A button that reports a test error, to check that error reports arrive. The app continues.
class TestError : public Button {
public:
    static constexpr const char* OfTheBridge = "Test error: the system has no method getPackageNamess";

    TestError(Node& page, const char* name, Text& status, std::function<std::string()> message)
        : Button(page, name) {
        onClick = [&status, message] {
            logFailure(message());
            status = "A test error has been reported";
        };
    }
    TestError(Node& page, const char* name, Text& status, const char* message)
        : TestError(page, name, status, [message] { return message; }) {}
};
