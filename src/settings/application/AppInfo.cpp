#include "settings/application/AppInfo.h"

#include "engine/debug/Commands.h"

DESCRIBE(AppInfo) {
    type.Base<DataAsset>()
        .PrivateField("bundleIdentifier", &AppInfo::bundleIdentifier)
        .PrivateField("bundleVersion", &AppInfo::bundleVersion)
        .PrivateField("versionCode", &AppInfo::versionCode)
        .PrivateField("branchName", &AppInfo::branchName)
        .PrivateField("commitHash", &AppInfo::commitHash)
        .PrivateField("buildConfigurationName", &AppInfo::buildConfigurationName)
        .PrivateField("buildUniqueId", &AppInfo::buildUniqueId);
    type MEMBER_COMMANDS(AppInfo, PrintBuildInformation);
}

std::string AppInfo::PrintBuildInformation() {
    const AppInfo& info = *I();
    return "Bundle identifier = " + info.bundleIdentifier + "\nVersion = " + info.bundleVersion +
           "\nVersion code = " + info.versionCode + "\nBranch = " + info.branchName + "\nCommit = " + info.commitHash +
           "\nBuild configuration = " + info.buildConfigurationName + "\nBuild ID = " + info.buildUniqueId;
}
