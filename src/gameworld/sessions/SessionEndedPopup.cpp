#include "gameworld/sessions/SessionEndedPopup.h"

#include "core/time/NTime.h"
#include "events/hints/HintController.h"
#include "events/tutorial/TutorialOverlay.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/frame/NEngineEvents.h"
#include "engine/notifications/DeepLinkManager.h"
#include "net/settings/ServerCommunicationSettings.h"
#include "gameworld/sessions/SessionZu.h"
#include "settings/localization/NLocalization.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/popups/PopupManager.h"

using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::BaseLib::NTime;
using Kavrin::Util::EngineLib::NEngineEvents;

DESCRIBE(SessionEndedPopup) { type.Base<AlertPopup>(); }
DESCRIBE(GWSessionStatusObserver) { type.Base<Addon>(); }

Ref<SessionEndedPopup> SessionEndedPopup::Show() {
    const Ref<SessionEndedPopup> popup = GuiUtil::InstantiatePopup<SessionEndedPopup>("UITemplates/Popups/SessionEndedPopup");
    popup->MyComponent()->SetCloseButtonVisible(false);
    popup->DisplayPopup();
    popup->TitleLabel()->Label()->SetText(NLocalization::Get(DisconnectedFromServerTitleKey));
    popup->MessageLabel()->Label()->SetText(NLocalization::Get(DisconnectedFromServerMessageKey));
    popup->CancelButton()->SetVisibleEnabledAndIncludeInLayout(false);
    popup->CancelButton()->Parent()->ForceResize();
    return popup;
}

void SessionEndedPopup::DisplayPopup(const std::string& soundName) {
    for (const Ref<NComponent>& open : std::vector(PopupManager::Instance().OpenedPopups()))
        if (const Ref<Popup> other = open ? open->GetComponent<Popup>() : nullptr)
            other->Close(true);
    TutorialOverlay::Instance().ClearAll();
    HintController::Instance().CloseAll(true);
    AlertPopup::DisplayPopup(soundName);
    const Ref<IEventDispatcher> all(&StaticEventDispatcher());
    SafeSubscribe(all, PopupOpeningStarted, Bind<&SessionEndedPopup::CloseOther>(this));
    SafeSubscribe(all, PopupOpened, Bind<&SessionEndedPopup::CloseOther>(this));
}

void SessionEndedPopup::CloseOther(EventManager::EventArgs& args) {
    const Ref<Popup> other = dynamic_cast<const PopupStateChangedArgs&>(args).Popup;
    if (other && other.Get() != this)
        other->Close(true);
}

void GWSessionStatusObserver::HandleStart() {
    Addon::HandleStart();
    if (!SessionZu::GameworldServer().IsConnected())
        return End();
    SessionZu::GameworldServer().SubscribeForSessionEvents(Bind<&GWSessionStatusObserver::OnSessionEvent>());
    SafeSubscribe(NEngineEvents::ApplicationEnteredForeground(), Bind<&GWSessionStatusObserver::OnEnteredForeground>());
}

void GWSessionStatusObserver::HandleDestroy() {
    Addon::HandleDestroy();
    SessionZu::GameworldServer().UnubscribeFromSessionEvents(Bind<&GWSessionStatusObserver::OnSessionEvent>());
}

void GWSessionStatusObserver::OnSessionEvent(Session::SessionEventCode eventCode, const std::optional<Kavrin::Communication::HostInfo>&) {
    if (eventCode == Session::SessionEventCode::Disconnected)
        End();
}

// Right after the player came back it isn't worth a word.
void GWSessionStatusObserver::End() {
    SessionZu::GameworldServer().UnubscribeFromSessionEvents(Bind<&GWSessionStatusObserver::OnSessionEvent>());
    if (NTime::Now() - NEngineEvents::LastApplicationEnteredForegroundTime() >= TimeSpan::FromSeconds(1))
        SessionEndedPopup::Show();
}

void GWSessionStatusObserver::OnEnteredForeground() {
    const int minutes = ServerCommunicationSettings::Instance().Item(ServerType::Gameworld)->SessionLength;
    if (NEngineEvents::LastApplicationEnteredBackgroundTime().AddMinutes(minutes) < NTime::Now())
        SessionZu::GameworldServer().Disconnect();
    else
        MainThreadInvoker::InvokeOnNextUpdate([] { DeepLinkManager::Instance().GetAndClearPath(); });
}
