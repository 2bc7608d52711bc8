#include "pvp/arenas/ChooseArenaGroup.h"

#include "online/models/ArenasModel.h"
#include "online/models/ResourcesModel.h"
#include "pvp/arenas/ArenaRenderer.h"
#include "pvp/arenas/WaitingForUnknownOpponentPopup.h"
#include "records/pvp/PvPMatchRecords.h"
#include "settings/localization/NLocalization.h"
#include "squad/balls/BallsModel.h"
#include "store/rewards/RewardsModel.h"
#include "store/shop/NotEnoughResourcesPopup.h"
#include "ui/lists/ListDots.h"
#include "ui/lists/NScrollableList.h"
#include "ui/popups/Toaster.h"

DESCRIBE(ChooseArenaGroup) { type.Base<HomeSubScreen>() PRIVATE_FIELDS(ChooseArenaGroup, LstChoseArena, dots, slotsFull); }

void ChooseArenaGroup::Initialize(const Ptr<EventInfo>&) {
    SafeSubscribe(LstChoseArena, ArenaRenderer::EnterArena, Bind<&ChooseArenaGroup::OnEnterArena>(this));
    SetVisibleAndEnabled(true);
    ArenasModel::Instance().GetArenas(Bind<&ChooseArenaGroup::UpdateUI>(this));
}

void ChooseArenaGroup::UpdateUI() {
    const auto& packs = RewardsModel::Instance().MatchPacks;
    slotsFull->SetVisible(!packs.empty() && std::ranges::count(packs, nullptr) == 0);
    ArenasModel& model = ArenasModel::Instance();
    LstChoseArena->SetDataProvider(model.Arenas);
    // The first and the last one, too, can stand in the middle.
    const float aside = (LstChoseArena->Width() - LstChoseArena->DesiredRendererSize().x) * 0.5f;
    LstChoseArena->SetLeadingContentOffset(aside);
    LstChoseArena->SetTailingContentOffset(aside);
    LstChoseArena->SetSnapToRenderers(true);
    dots->Show(int(std::ranges::count_if(model.Arenas, &ArenaInfo::unlocked, [](const auto& arena) -> const ArenaInfo& { return *arena; })));
    const int focused = model.IndexOfArenaToFocuse.value_or(-1);
    if (focused < 0 || focused >= int(model.Arenas.size()))
        return;
    LstChoseArena->FocusOnIndex(focused, NScrollableList::FocusPosition::Beginning, true, false, 0.1f);
    if (model.ArenaUnlockRevealed())
        return;
    if (const Ref<ArenaRenderer> renderer = LstChoseArena->GetRendererForIndex(focused).As<ArenaRenderer>())
        renderer->AnimateUnlocked();
    model.SetArenaUnlockRevealed(true);
}

void ChooseArenaGroup::OnEnterArena(EventArgs& args) {
    const Ptr<ArenaInfo> arena = dynamic_cast<const ArenaRenderer&>(*args.OriginalTarget()).Arena();
    if (!ResourcesModel::Instance().HasEnough(CurrencyType::Coins, arena->coinsEntryFee))
        return NotEnoughResourcesPopup::Show(CurrencyType::Coins);
    ArenasModel::Instance().SelectArena(arena, Bind(this, [arena](bool hasBegun) { OnSearchAnswered(arena, hasBegun); }));
}

void ChooseArenaGroup::OnSearchAnswered(const Ptr<ArenaInfo>& arena, bool hasBegun) {
    if (!hasBegun)
        return Toaster::ToastLocalized("PvP_Match_Start_Failed_Toast");
    MatchClubInfo unknown;
    unknown.userInfoExtended = MakePtr<Kavrin::Torvane::UserInfoExtended>();
    unknown.userInfoExtended->userInfo.userIdentity.userId = -1;
    WaitingForUnknownOpponentPopup::Show(unknown, arena, BallsModel::Instance().SelectedBall());
}
