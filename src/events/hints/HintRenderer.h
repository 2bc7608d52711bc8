#pragma once

#include "events/hints/HintController.h"
#include "ui/components/NRenderer.h"

#include <optional>
#include <string>

// Base of the hints: what they say is their item, a DescriptionData.
class HintRenderer : public NRenderer {
public:
    bool CanCoexistWithOtherHints = false; // else it goes when another one comes
    Callback<void()> OnCloseAction;

    bool IsClosed() const { return isClosed; }
    HintController::CloseStrategy CloseStrategy() const { return closeStrategy; }
    void SetCloseStrategy(HintController::CloseStrategy value);
    void Close();

    // Its own anchor lands on this point of the layer.
    virtual void MoveToPosition(const Vector2& anchorPoint);
    // After its size has changed.
    void ReAnchor() { MoveToPosition(lastAnchorPoint); }
    // In its own units; the middle.
    virtual Vector2 GetHintAnchorPoint() const;

protected:
    void OnStart() override;
    virtual void FireSoundOnClose();
    virtual void OnClose();
    virtual void Dispose();

    // 0 is for ever.
    void CloseAfter(float duration);

private:
    void OnClick(EventArgs& args);
    void OnDragStarted();

    bool isClosed = false;
    HintController::CloseStrategy closeStrategy = HintController::CloseStrategy::OnDisablerClicked;
    Vector2 lastAnchorPoint;

    REFLECTED(HintRenderer);
};
