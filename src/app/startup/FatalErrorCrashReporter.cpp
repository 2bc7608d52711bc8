#include "app/startup/FatalErrorCrashReporter.h"

#include "core/logger/NLog.h"
#include "platform/device/services/CrashReports.h"

void FatalErrorCrashReporter::SubscribeOnFatalError() {
    NLog::AddFatalErrorHandler(Bind<&FatalErrorCrashReporter::FatalErrorHandler>());
}

void FatalErrorCrashReporter::FatalErrorHandler(const std::string& message, const std::string& stackTrace,
                                                const std::string&, const Object*) {
    try {
        CrashReports::Get().RecordException("FatalErrorLogged", message, stackTrace);
    } catch (...) {
        // Reporting it would call this again.
    }
}
