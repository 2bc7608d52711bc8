"""Checks server/data/world/ against the design, the rules that a level or a shop must keep, and the language files: `python3 check.py`. ctest runs it,
and TheGameReadsAllThatTheWorldHolds holds it against the game's records."""
import json
import re
from pathlib import Path

from build import FILES, written
from language import words

DATA = {path.stem: json.loads(path.read_text(encoding="utf-8")) for path in (Path(__file__).resolve().parents[2] / "server/data/world").glob("*.json")}


def inside_goal(centre, half):
    return abs(centre["x"]) + half <= 3.7 and half <= centre["y"] <= 2.44 - half


def gems_for(item, arena):
    """What the shop takes for a part of a bundle; for a footballer's cards, by the gold packs that bring as many elite ones."""
    shop, gold = DATA["shop"]["catalogues"][arena], 2
    packs = {pack["packInfo"]["typeId"]: pack["priceInGems"] for pack in shop["packShopItems"]}
    if item["currencies"]:
        coins = shop["coinShopItems"][-1]
        return item["currencies"]["gems"] + item["currencies"]["coins"] * coins["priceInGems"] / coins["coinAmount"]
    if item["pack"]:
        return packs[item["pack"]["typeId"]]
    if item["ball"]:
        ball = next(ball for ball in shop["balls"] if ball["typeId"] == item["ball"]["typeId"])["shopInfo"]["ballShopItems"][-1]
        return item["ball"]["amount"] * ball["price"]["gems"] / ball["amount"]
    pack = next(pack for pack in DATA["packs"]["packs"] if (pack["packInfo"]["typeId"], pack["packInfo"]["level"]) == (gold, arena))
    return item["player"]["amount"] * packs[gold] / (pack["packInfo"]["eliteCards"] + pack["contents"]["eliteChance"])


def gain(offer, arena):
    """How many times the gems that the same money buys a bundle is worth."""
    def price(product):
        return round(100 * float(DATA["store"][product]["priceDouble"]))
    bundle = offer["ClientConfig"]["paymentItem"]
    gems = max(price(bundle["productId"]) // price(plain["ProductId"]) * plain["Items"]["Premium"]
               for plain in DATA["payments"]["Payments"]["PaymentOffers"])
    return sum(gems_for(item, arena) for item in bundle["items"]) / gems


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
    gems = DATA["payments"]["Payments"]["PaymentOffers"]
    best = max(gems, key=lambda offer: offer["Items"]["Premium"] / float(DATA["store"][offer["ProductId"]]["priceDouble"]))
    yield "the best value is what brings the most gems for the money", \
        [offer for offer in gems if offer["DescriptionKey"] == "gems_badge_best_value"] == [best]
    deals = [deal for offer in DATA["promotions"]["Offers"] for deal in [offer["DealId"], *offer["NextDealIds"]]]
    yield "a deal belongs to one offer", len(deals) == len(set(deals))
    promotions = DATA["promotions"]
    yield "a bundle is worth a quarter more than the gems for its price", \
        all(gain(offer, arena) >= 1.25 for offer, arena in zip(promotions["Offers"], promotions["fromArena"]))
    yield "events have ids of their own", DATA["freekick"]["event"]["eventId"] != DATA["saga"]["event"]["eventId"]
    users = [rival["userInfoExtended"]["userInfo"] for rival in DATA["opponents"]["opponents"]]
    ids, names = {user["userIdentity"]["userId"] for user in users}, {user["name"] for user in users}
    yield "no two opponents are alike", len(users) == len(ids) == len(names)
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
    wrong = [f"{name}.json isn't what the design says: python3 build.py" for name, make in FILES.items() if json.loads(written(make())) != DATA[name]]
    wrong += [f"broken rule: {name}" for name, holds in rules() if not holds]
    wrong += strange_words()
    print("\n".join(wrong) or f"{len(FILES)} files, {len(list(rules()))} rules and {len(set(keys()))} texts hold.")
    return bool(wrong)


if __name__ == "__main__":
    raise SystemExit(main())
