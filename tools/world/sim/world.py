"""The world as the server reads it: the files of server/data/world/."""
import json
from functools import cache
from pathlib import Path

from design import shots

DATA = {path.stem: json.loads(path.read_text(encoding="utf-8")) for path in (Path(__file__).resolve().parents[3] / "server/data/world").glob("*.json")}

ARENAS, MATCHES = DATA["arenas"]["arenas"], DATA["arenas"]["matches"]
CARDS = {card["id"]: card for card in DATA["cards"]["cards"]}
CARDS_AT = {(rarity, arena["level"]): [id for id, card in CARDS.items() if card["rarityId"] == rarity and card["arenaLevelToUnlock"] <= arena["level"]]
            for rarity in range(1, 5) for arena in ARENAS}
BALLS = DATA["newplayer"]["ballsInventory"]["balls"]
PACKS = {(pack["packInfo"]["typeId"], pack["packInfo"]["level"]): pack for pack in DATA["packs"]["packs"]}
UNLOCKING = {pack["typeId"]: pack for pack in DATA["packs"]["unlocking"]}
RIVALS = [[rival for rival in DATA["opponents"]["opponents"] if rival["arenaLevel"] == arena["level"]] for arena in ARENAS]
DIVISIONS = DATA["leagues"]["divisions"]
BONUS = [entry["bonusMultiplier"] for entry in DATA["leagues"]["divisionRewardBonuses"]]
SHOP = DATA["shop"]["catalogues"]
SINGLE = DATA["singleplayer"]

shots.LEVELS.update({match["arenaLevel"]: (match["levelInfo"], match["matchSettings"]) for match in MATCHES})


@cache
def stats_of(id, level):
    """Three stats and the bonus points."""
    info = CARDS[id]["levels"][level - 1]["nextLevelInfo"]
    return *(stat["value"] for stat in info["stats"]), info["bonusPoints"]
