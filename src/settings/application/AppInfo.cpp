#include "settings/application/AppInfo.h"

#include "engine/debug/Commands.h"

DESCRIBE(AppInfo) {
    type.Base<DataAsset>()
        PRIVATE_FIELDS(AppInfo, bundleIdentifier, bundleVersion, versionCode, branchName, commitHash,
                       buildConfigurationName, buildUniqueId);
    type MEMBER_COMMANDS(AppInfo, PrintBuildInformation);
}

std::string AppInfo::PrintBuildInformation() {
    const AppInfo& info = *I();
    return "Bundle identifier = " + info.bundleIdentifier + "\nVersion = " + info.bundleVersion +
           "\nVersion code = " + info.versionCode + "\nBranch = " + info.branchName + "\nCommit = " + info.commitHash +
           "\nBuild configuration = " + info.buildConfigurationName + "\nBuild ID = " + info.buildUniqueId;
}
