#pragma once

#include <string>

class Object;

// Sends the game's fatal errors to its makers.
class FatalErrorCrashReporter {
public:
    static void SubscribeOnFatalError();

private:
    static void FatalErrorHandler(const std::string& message, const std::string& stackTrace, const std::string& tag,
                                  const Object* context);
};
