"""What the screens say: words from the language files, everything else from the world's data."""
import json
import sys
from pathlib import Path

HOME = Path(__file__).resolve().parents[4]
TEXTS = HOME / "assets/Localizations"
# A language's code among the arguments changes the words: screens.py de_DE home
LANGUAGE = next((word for word in sys.argv[1:] if (TEXTS / (word + ".txt")).exists()), "DefaultLocalization")


def _words():
    lines = (TEXTS / (LANGUAGE + ".txt")).read_text(encoding="utf-8").splitlines()
    return dict(line.rsplit("=", 1) for line in lines if "=" in line and not line.startswith("#"))


WORDS = _words()
WORLD = {path.stem: json.loads(path.read_text(encoding="utf-8")) for path in (HOME / "server/data/world").glob("*.json")}
CARDS = {card["id"]: card for card in WORLD["cards"]["cards"]}
ARENA = 6                       # the best one that the player has reached
RIVALS = [rival for rival in WORLD["opponents"]["opponents"] if rival["arenaLevel"] == ARENA]


def say(key, *values):
    text = WORDS[key].replace("\\n", "\n")
    for number, value in enumerate(values):
        text = text.replace("{%d}" % number, str(value))
    return text


def loud(key, *values):
    text = say(key, *values)
    return (text.replace("i", "İ").replace("ı", "I") if LANGUAGE == "tr_TR" else text).upper()


def around(key, parts, size, **style):
    """A text whose {0} is a picture or a picture with a number: pieces of one row."""
    before, after = ([("text", word.strip(), size, style)] if word.strip() else [] for word in say(key).split("{0}"))
    return before + parts + after


def number(value):
    return "{:,}".format(value)


def left(days=0, hours=0, minutes=0):
    """Time left in its two largest units."""
    units = (("Days", days), ("Hours", hours), ("Minutes", minutes))
    return " ".join([say("leaderboard_label" + unit, value) for unit, value in units if value][:2])


def arena(level=ARENA):
    return WORLD["arenas"]["arenas"][level]


def arena_name(level=ARENA):
    return loud("mainMenu_duelTiers_labelTierName%d" % level)


class Player:
    """A card at one of its levels."""
    def __init__(self, id, level, copies=0):
        card = CARDS[id]
        self.id, self.level, self.copies = id, level, copies
        self.rarity, self.zone, self.arena = card["rarityId"], card["zoneId"], card["arenaLevelToUnlock"]
        self.first, self.last = card["name"].split(" ", 1)
        self.info = card["levels"][level - 1]["nextLevelInfo"]
        self.next = card["levels"][level] if level < len(card["levels"]) else None

    @staticmethod
    def rate(info):
        values = [stat["value"] for stat in info["stats"]]
        return -(-sum(values) // len(values))

    @property
    def rating(self):
        return self.rate(self.info)

    @property
    def stars(self):
        return max(1, min(5, int((self.rating - 50) / 10) + 1))

    @property
    def spot(self):
        return say("player_zone_title_short_%d" % self.zone)


class Rival:
    """One of the stand-in opponents of the arena."""
    def __init__(self, place):
        user = RIVALS[place]["userInfoExtended"]
        self.name, self.trophies = user["userInfo"]["name"], user["trophiesTotal"]
        self.face = user["userInfo"]["userIdentity"]["userId"] % 12 + 1
        cards = [Player(card["id"], card["level"]) for card in RIVALS[place]["cards"]]
        self.rating = -(-sum(card.rating for card in cards) // len(cards))
