#pragma once

#include "gameworld/login/LoginFlowNode.h"
#include "login/campaign/UtmParams.h"

// The steps before a server is asked.

// Whether this device has logged in before.
class CheckForLastIdNode final : public LoginFlowNode {
public:
    using LoginFlowNode::LoginFlowNode;

    std::int64_t LastId = 0;

    // LastIdExist or LastIdDontExist follows.
    void FindLastId();
    void Clear() override { LastId = 0; }
};

class DynamicSettingsNode final : public LoginFlowNode {
public:
    using LoginFlowNode::LoginFlowNode;

    // DynamicSettingsFetched follows, also when there are none.
    void LoadDynamicSettings();
    // UpdateAppSkipped follows unless there is a newer version.
    void ShowVersionPopup();
};

class LocalizationNode final : public LoginFlowNode {
public:
    using LoginFlowNode::LoginFlowNode;

    // LocalizationLoadingFinished follows, also when the texts can't be had.
    void LoadNewestLocalization();
    void Release() override { Unsubscribe(); }

private:
    void OnLanguageChanged();
    void OnLanguageChangeFailed();
    void Finish();
    void Unsubscribe();
};

// The campaign that brought the player here.
class UtmParamsNode final : public LoginFlowNode, public UtmParams {
public:
    using LoginFlowNode::LoginFlowNode;
};
