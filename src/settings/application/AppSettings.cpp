#include "settings/application/AppSettings.h"

#include "settings/application/ClientInfo.h"

std::string AppSettings::LocationCode() const {
    return ClientInfo::Instance().CountryCode.value_or("XX");
}

void AppSettings::SetLocationCode(const std::string& value) {
    ClientInfo::Instance().CountryCode = value;
}
