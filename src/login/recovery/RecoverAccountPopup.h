#pragma once

#include "records/login/UserRecords.h"
#include "ui/popups/Popup.h"

class NTextField;
class UILabel;
class UISprite;
struct RecoverAccountResponse;

// Shows the code of the player's account, and takes the account of a code or of a social network to this device.
class RecoverAccountPopup final : public Popup {
public:
    static Ref<RecoverAccountPopup> Show();

protected:
    void OnClosePressed() override;
    void OnCloseClicked() override {}
    void OnClose() override;

private:
    void Initialize();
    void OnBtnGetCodeClick();
    void OnBtnSetCodeClick();
    void OnBtnNativeClick();
    void OnBtnFbClick();
    void ShowPlaceholder(bool isShown);
    void OnCodeFocus();
    void OnCodeSubmitted();

    // Nothing can be pressed until the answer is there.
    void Begin(const Ref<NComponent>& button, const char* name);
    void End(const Ref<NComponent>& button);
    void Recover(const Ref<NComponent>& button, const char* name, SocialNetworkType type);
    static void HandleRecoveryResponse(const RecoverAccountResponse& response);

    Ref<NComponent> btnFB;
    Ref<NComponent> btnNative;
    Ref<NComponent> btnGetCode;
    Ref<NComponent> btnSetCode;
    Ref<NTextField> txtEnterCode;
    Ref<UILabel> lblCode;
    Ref<UISprite> nativeIcon;
    std::string placeholder; // stands in the field until it is touched

    REFLECTED(RecoverAccountPopup);
};
