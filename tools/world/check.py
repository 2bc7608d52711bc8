"""Checks server/data/world/ against the records that the game reads, the rules that a level or a shop must keep, and the language files: `python3 check.py`"""
import json
import re
from pathlib import Path

from language import words

DATA = {path.stem: json.loads(path.read_text(encoding="utf-8")) for path in (Path(__file__).resolve().parents[2] / "server/data/world").glob("*.json")}

# Record: its members; `name:Record` holds another record or none, `name:*Record` a list of them.
RECORDS = """
Currencies: coins gems
Vector: x y z
Colour: r g b a
PlayerMessage: playerInfo:PlayerInfo upgradeProgress:UpgradeProgress stateId
PlayerInfo: id zoneId levelInfo:PlayerLevelInfo name arenaLevelToUnlock rarityId
PlayerLevelInfo: level bonusPoints stats:*Stat
Stat: typeId value
UpgradeProgress: updateLevelInfo:UpgradeInfo collectedCards
UpgradeInfo: nextLevelInfo:PlayerLevelInfo requiredCards upgradePrice
SquadInfo: players:*PlayerMessage
BallsInventoryInfo: balls:*BallInfo
BallInfo: typeId amount matchInfluenceInfo:BallMatchInfluenceInfo scoreInfluenceInfo:BallScoreInfluenceInfo shopInfo:BallShopInfo selected
BallMatchInfluenceInfo: disablesWall numberOfShotsRequiredForCombo
BallScoreInfluenceInfo: goalBonuses:*GoalBonus penaltyForMissedShot bonusForHittingPosts secondAfterWhichMultiplierApplies timeBasedMultiplier
GoalBonus: goalType amount
BallShopInfo: ballShopItems:*BallShopItem
BallShopItem: productId price:Currencies amount
PackInfo: typeId level subType totalCards totalCardsBonus proCards proCardsBonus eliteCards eliteCardsBonus superstarCards superstarCardsBonus legendCards legendCardsBonus hasPotentialGems hasPotentialBalls hasPotentialCoins guaranteedBallType guaranteedBallAmount
PackRewardItem: typeId level
FreeGiftRewardInfo: rewardPack:*FreePackInfo
FreePackInfo: packInfo:PackInfo timeLeftForUnlock
GoalGiftRewardInfo: goalsCollected goalsRequired packInfo:PackInfo timeWhenBecomesAvailable
ArenaInfo: level coinsEntryFee coinsPrize trophiesForWin trophiesForLoss maxTrophies trophiesCollected unlocked trophiesForUnlock
LevelInfo: wall:Wall postTargets:PostTargets movingTarget:MovingTarget distance:Distance zones:Zones goalkeeperProgression:GoalkeeperProgression id hasPredefinedZones
Wall: id minCoverage maxCovarage heightOffset shootNumberWhenMinIsShown shootNumberWhenMaxIsReached
PostTargets: id value:*PostTarget
PostTarget: id value position sizeMultiplier
MovingTarget: id minSize maxSize minValue maxValue shootNumberWhenMinIsShown shootNumberWhenMaxIsReached speedX speedY meshType startPosition:Vector
Distance: id minValue maxValue
Zones: id value
GoalkeeperProgression: id shootNumberWhenItIsShown difficultyIncreaseSpeed
MatchSettings: minShootPower maxShootPower minCurvePower maxCurvePower delayAfterShotWorst delayAfterShotBest shotsRequiredToChangeZone goalkeeperReactionTimeWorst goalkeeperReactionTimeBest goalkeeperStrengthWorst goalkeeperStrengthBest baseGoalPoints evalTimeWorst evalTimeBest sidestepSpeedWorst sidestepSpeedBest maxShotsForStreak bonusPointsPerStreak goalkeeperSpinCorrection
SingleMatchSettings: matchSettings:MatchSettings coinsMilestones:*SingleplayerCoinsMilestone coinsIncrement pointsIncrement livesPrice numberOfLives
SingleplayerCoinsMilestone: coins points
DivisionRewardBonusInfo: division bonusMultiplier
DivisionPackInfo: position packInfo:PackRewardItem
EventInfo: typeId startTimestamp endTimestamp claimTimestamp eventId lives
FreeKickStage: id rewards:*EventRewardInfo prices:*FreeKickPrice
EventRewardInfo: goalType pack:PackRewardItem
FreeKickPrice: productId amount freeShot freeVideoShot
FreeKickMatchStartingMessage: eventId stageId matchSettings:MatchSettings levelInfo:FreeKickLevelInfo numOfShots possibleRewards:*EventRewardInfo
FreeKickLevelInfo: postTargets:*PostTarget movingTargets:*MovingTarget wallPlayers:WallPlayers goalkeeper:GoalKeeperDefinition ball:BallDefinition shooter:PlayerMessage
WallPlayers: attackerJersey:PlayerJerseyDefinition defenderJersey:PlayerJerseyDefinition players:*WallPlayerDefinition
WallPlayerDefinition: position:Vector attacker heightOffset jumps
PlayerJerseyDefinition: colorPrimaryShirt:Colour colorSecondaryShirt:Colour colorPrimaryShorts:Colour colorSecondaryShort:Colour colorSocks:Colour
GoalKeeperDefinition: position:Vector goalkeeper:PlayerMessage
BallDefinition: position:Vector ball:BallInfo
SagaMatchStartResponse: eventId stageId matchSettings:MatchSettings levelInfo:FreeKickLevelInfo objectives
SagaEventMessage: lives prizePool progressState:SagaEventProgressState finishedState numberOfLivesReferralGives prices:*SagaLifePrice
SagaEventProgressState: stages:*SagaStage
SagaStage: id completed usersCompleted
SagaLifePrice: productId amount freeVideoLife
CoinShopItem: productId discountPercentage oldCoinAmount coinAmount priceInGems
PackShopItem: priceInGems packInfo:PackInfo
TokenOffer: ProductId Items OldItems DescriptionKey Index PaymentWallImageUrl Price PriceValue PriceCurrency
PromotionInfo: StartTime EndTime IsBought CampaignId OfferId OfferIndex DealId NextDealIds TotalPieces ClientConfig:ClientConfig Localizations:Localizations
ClientConfig: paymentItem:PaymentItems images:OfferImages
PaymentItems: items:*VideoAdRewardInfo price:Currencies productId
OfferImages: backgroundUrl notificationBackgroundUrl badgeUrl ribbonUrl
Localizations: title notificationTitle discountDescription description buyDescription
CashbackEvent: currentAmountOfGems milestones:*CashbackMilestone currentRewardInGems remainingTimeInSeconds
CashbackMilestone: gems percent
Placement: Enabled ClientData:ClientData ProviderDashboardPlacementIds
ClientData: rewards:*VideoAdReward numberOfMatchesToWaitIfCancelled
VideoAdReward: guaranteedReward:VideoAdRewardDefinition possibleRewards:*VideoAdPossibleReward
VideoAdPossibleReward: reward:VideoAdRewardDefinition probability isShownInPreview
VideoAdRewardDefinition: rewardInfo:VideoAdRewardInfo numberOfSingleplayerLives currencyBonusMultiplierInPercent matchPackSpeedUpInSeconds numberOfFreeKickEventLives
VideoAdRewardInfo: currencies:Currencies pack:PackRewardItem ball:BallRewardItem player:PlayerRewardItem
BallRewardItem: typeId amount
PlayerRewardItem: id amount
DailyLoginReward: currencies:Currencies pack:PackRewardItem ball:BallRewardItem
UserInfoExtended: userInfo:UserInfo trophiesTotal currentDivision
UserInfo: userIdentity:UserIdentity name image
UserIdentity: userId snIdentities
"""

# Where the files hold records: steps down from the top, * for every entry.
PLACES = {
    "cards/cards/*/levels/*": "UpgradeInfo", "newplayer/currencies": "Currencies", "newplayer/squad": "SquadInfo",
    "newplayer/ballsInventory": "BallsInventoryInfo", "newplayer/freeGiftReward": "FreeGiftRewardInfo", "newplayer/goalGiftReward": "GoalGiftRewardInfo",
    "arenas/arenas/*": "ArenaInfo", "arenas/matches/*/levelInfo": "LevelInfo", "arenas/matches/*/matchSettings": "MatchSettings",
    "singleplayer/levelInfo": "LevelInfo", "singleplayer/singleMatchSettings/*": "SingleMatchSettings", "packs/packs/*/packInfo": "PackInfo",
    "leagues/divisionRewardBonuses/*": "DivisionRewardBonusInfo", "leagues/divisions/*/divisionPacks/*": "DivisionPackInfo",
    "freekick/event": "EventInfo", "freekick/stages/*": "FreeKickStage", "freekick/matches/*": "FreeKickMatchStartingMessage",
    "saga/event": "EventInfo", "saga/sagaEvent": "SagaEventMessage", "saga/matches/*": "SagaMatchStartResponse",
    "shop/catalogues/*/coinShopItems/*": "CoinShopItem", "shop/catalogues/*/packShopItems/*": "PackShopItem",
    "shop/catalogues/*/balls/*/shopInfo": "BallShopInfo", "payments/Payments/PaymentOffers/*": "TokenOffer", "promotions/Offers/*": "PromotionInfo",
    "cashback": "CashbackEvent", "videos/Placements/*": "Placement", "daily/weeks/*/*": "DailyLoginReward",
    "opponents/opponents/*/userInfoExtended": "UserInfoExtended",
}


def members():
    found = {}
    for line in RECORDS.strip().splitlines():
        name, fields = line.split(": ", 1)
        found[name] = dict((field.split(":") + [None])[:2] for field in fields.split())
    return found


def entries(value, steps, path):
    """All values at a place, with their paths."""
    if not steps:
        yield path, value
    elif steps[0] == "*":
        for key in value if isinstance(value, dict) else range(len(value)):
            yield from entries(value[key], steps[1:], f"{path}/{key}")
    else:
        yield from entries(value[steps[0]], steps[1:], f"{path}/{steps[0]}")


def faults(value, record, path, records):
    """Members that are missing, unknown or of another shape."""
    if set(value) != set(records[record]):
        yield f"{path}: {record} differs in {sorted(set(value) ^ set(records[record]))}"
        return
    for name, inner in records[record].items():
        if inner and value[name] is not None:
            held = value[name] if inner[0] == "*" else [value[name]]
            for number, item in enumerate(held):
                yield from faults(item, inner.lstrip("*"), f"{path}/{name}/{number}", records)


def inside_goal(centre, half):
    return abs(centre["x"]) + half <= 3.7 and half <= centre["y"] <= 2.44 - half


def rules():
    """What no record can say."""
    players = DATA["newplayer"]["squad"]["players"]
    yield "one card plays in each zone", sorted(p["playerInfo"]["zoneId"] for p in players if p["stateId"] == 1) == [1, 2, 3, 4, 5, 6, 7]
    ids = [card["id"] for card in DATA["cards"]["cards"]]
    yield "48 cards, one per portrait", sorted(ids) == list(range(1, 49))
    stats = [stat["value"] for card in DATA["cards"]["cards"] for level in card["levels"] for stat in level["nextLevelInfo"]["stats"]]
    yield "stats from 40 to 100", min(stats) >= 40 and max(stats) <= 100
    sums = [[sum(stat["value"] for stat in level["nextLevelInfo"]["stats"]) for level in card["levels"]] for card in DATA["cards"]["cards"]]
    yield "cards grow with every level", all(a < b for levels in sums for a, b in zip(levels, levels[1:]))
    arenas = DATA["arenas"]["arenas"]
    held = [sum(arena["maxTrophies"] for arena in arenas[:level]) for level in range(len(arenas))]
    yield "the arenas before hold the trophies for the next", all(total >= arena["trophiesForUnlock"] for total, arena in zip(held, arenas))
    yield "the pot is the prize", all(arena["coinsPrize"] == 2 * arena["coinsEntryFee"] for arena in arenas)
    levels = [match["levelInfo"] for match in DATA["arenas"]["matches"]] + [DATA["singleplayer"]["levelInfo"]]
    yield "circles fit beside the frame's targets", all(level["movingTarget"]["maxSize"] <= 1.5 for level in levels)
    frames = [level["postTargets"]["value"] for level in levels]
    touching = [frame for frame in frames if len(frame) > 1 and 2 in {target["position"] for target in frame}]
    yield "targets of the frame don't overlap", all(target["sizeMultiplier"] <= 1 for frame in touching for target in frame)
    circles = [circle for event in ("freekick", "saga") for match in DATA[event]["matches"] for circle in match["levelInfo"]["movingTargets"]]
    yield "event circles lie in the goal", all(inside_goal(circle["startPosition"], circle["maxSize"] / 2) for circle in circles)
    yield "progressions have a length", all(part["shootNumberWhenMinIsShown"] < part["shootNumberWhenMaxIsReached"]
                                            for level in levels for part in (level["wall"], level["movingTarget"]))
    yield "no spot is farther than 36 m", all(level["distance"]["maxValue"] * 2 ** .5 <= 36 for level in levels)
    products = set(DATA["store"])
    wanted = {offer["ProductId"] for offer in DATA["payments"]["Payments"]["PaymentOffers"]}
    wanted |= {offer["ClientConfig"]["paymentItem"]["productId"] for offer in DATA["promotions"]["Offers"]}
    wanted |= {price["productId"] for stage in DATA["freekick"]["stages"] for price in stage["prices"] if price["productId"]}
    wanted |= {price["productId"] for price in DATA["saga"]["sagaEvent"]["prices"]}
    yield "the store knows every product", wanted == products
    deals = [deal for offer in DATA["promotions"]["Offers"] for deal in [offer["DealId"], *offer["NextDealIds"]]]
    yield "a deal belongs to one offer", len(deals) == len(set(deals))
    yield "events have ids of their own", DATA["freekick"]["event"]["eventId"] != DATA["saga"]["event"]["eventId"]
    users = [rival["userInfoExtended"]["userInfo"] for rival in DATA["opponents"]["opponents"]]
    ids, names = {user["userIdentity"]["userId"] for user in users}, {user["name"] for user in users}
    yield "200 opponents, all different", len(users) == len(ids) == len(names) == 200
    chances = [sum(pack["chance"] for pack in drop["packs"]) for drop in DATA["packs"]["drops"]]
    yield "chances add up", all(abs(total - 1) < .001 for total in chances)


def event_keys(event, stages, parts):
    kind = ("FreeKick", "Saga")[event["typeId"]]
    start = f"event{kind}_{event['eventId']}_"
    yield from (start + part for part in ("home_notification_title", "popup_title", "popup_description"))
    yield from (f"{start}stage_{stage['id']}_{part}" for stage in stages for part in parts)


def keys():
    """Every text that the data leads the game or the server to."""
    arenas = [arena["level"] for arena in DATA["arenas"]["arenas"]]
    yield from (f"{key}{level}" for level in arenas for key in ("mainMenu_duelTiers_labelTierName", "packs_match_arena_"))
    packs = {pack["packInfo"]["typeId"] for pack in DATA["packs"]["packs"]}
    yield from (key.format(type) for type in packs
                for key in ("packs_match_type_{}", "packs_match_type_{}_uppercase", "new_ui_packs_match_type_{}_two_rows"))
    balls = [ball["typeId"] for ball in DATA["newplayer"]["ballsInventory"]["balls"]]
    yield from (f"{key}{type}" for type in balls for key in ("ball_name_", "ballsScreen_ball_description_"))
    yield from (f"daily_login_reward_day_{day}" for week in DATA["daily"]["weeks"] for day in range(1, len(week) + 1))
    yield from event_keys(DATA["freekick"]["event"], DATA["freekick"]["stages"], ("opponents", "difficulty", "location", "button_title"))
    yield f"eventFreeKick_{DATA['freekick']['event']['eventId']}_popup_button_title"
    yield from event_keys(DATA["saga"]["event"], DATA["saga"]["sagaEvent"]["progressState"]["stages"], ("title",))
    yield from (offer["DescriptionKey"] for offer in DATA["payments"]["Payments"]["PaymentOffers"] if offer["DescriptionKey"])
    yield from (key for offer in DATA["promotions"]["Offers"] for key in offer["Localizations"].values() if key)


FAMILIES = re.compile(r"mainMenu_duelTiers_labelTierName|packs_match_arena_|packs_match_type_|new_ui_packs_match_type_|ball_name_"
                      r"|ballsScreen_ball_description_|daily_login_reward_day_|event(FreeKick|Saga)_\d|gems_badge_|offer_")


def strange_words():
    """Texts that are missing, and texts of the same families that nothing asks for."""
    have, want = {key for key in words() if FAMILIES.match(key)}, set(keys())
    yield from (f"no text: {key}" for key in sorted(want - have))
    yield from (f"text without use: {key}" for key in sorted(have - want))


def main():
    records = members()
    wrong = [fault for place, record in PLACES.items() for path, value in entries(DATA, place.split("/"), "")
             for fault in faults(value, record, path, records)]
    wrong += [f"broken rule: {name}" for name, holds in rules() if not holds]
    wrong += strange_words()
    print("\n".join(wrong) or f"{len(PLACES)} places, {len(list(rules()))} rules and {len(set(keys()))} texts hold.")
    return bool(wrong)


if __name__ == "__main__":
    raise SystemExit(main())
