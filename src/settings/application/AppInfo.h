#pragma once

#include "engine/singletons/SingletonDataAsset.h"

// Facts of this build; the build writes them.
class AppInfo final : public Kavrin::Util::Singleton::SingletonDataAsset<AppInfo> {
public:
    const std::string& BundleIdentifier() const { return bundleIdentifier; }
    void SetBundleIdentifier(const std::string& value) { bundleIdentifier = value; }
    const std::string& BundleVersion() const { return bundleVersion; }
    void SetBundleVersion(const std::string& value) { bundleVersion = value; }
    const std::string& BundleVersionCode() const { return versionCode; }
    void SetBundleVersionCode(const std::string& value) { versionCode = value; }
    const std::string& BranchName() const { return branchName; }
    void SetBranchName(const std::string& value) { branchName = value; }
    const std::string& CommitHash() const { return commitHash; }
    void SetCommitHash(const std::string& value) { commitHash = value; }
    const std::string& BuildConfigurationName() const { return buildConfigurationName; }
    void SetBuildConfigurationName(const std::string& value) { buildConfigurationName = value; }
    const std::string& BuildUniqueId() const { return buildUniqueId; }
    void SetBuildUniqueId(const std::string& value) { buildUniqueId = value; }

    // One fact a line.
    static std::string PrintBuildInformation();

private:
    std::string bundleIdentifier;
    std::string bundleVersion;
    std::string versionCode;
    std::string branchName;
    std::string commitHash;
    std::string buildConfigurationName;
    std::string buildUniqueId;

    REFLECTED(AppInfo);
};
