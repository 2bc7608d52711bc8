#!/usr/bin/env python3
"""Writes the small spreadsheets that BattleDesign takes over: a few cards of each zone, and the solo match's level.

    python3 tools/world/sheets.py        # server/data/world/ -> server/data/content/balance/
"""
import json
import pathlib

ROOT = pathlib.Path(__file__).resolve().parents[2] / "server/data"
ZONES = ["CentralLeft", "CentralRight", "Left45", "Right45", "CornerLeft", "CornerRight", "Goalkeeper"]
RARITIES = ["Pro", "Elite", "Superstar", "Legend"]
PLACES = ["PostLeft", "CornerLeft", "Top", "CornerRight", "PostRight"]  # of targets


def load(name):
    return json.loads((ROOT / "world" / f"{name}.json").read_text())


def write(name, rows):
    folder = ROOT / "content/balance"
    folder.mkdir(parents=True, exist_ok=True)
    (folder / f"{name}.csv").write_text("\n".join(",".join(str(cell) for cell in row) for row in rows) + "\n")


def table(title, records):
    return [[title], list(records[0])] + [list(record.values()) for record in records] + [[""]]


def main():
    level = load("singleplayer")["levelInfo"]
    targets = level["postTargets"]["value"]
    rows = table("Levels", [{"id": 1, "wall": level["wall"]["id"], "postTargets": level["postTargets"]["id"], "movingTarget": "NONE",
                             "distance": level["distance"]["id"], "zones": level["zones"]["id"],
                             "goalkeeperProgression": level["goalkeeperProgression"]["id"], "hasPredefinedZones": "FALSE"}])
    rows += table("Wall", [level["wall"]])
    rows += table("PostTarget", [{**target, "position": PLACES[target["position"]]} for target in targets])
    rows += table("PostTargets", [{"id": level["postTargets"]["id"], **{f"target{i + 1}": t["id"] for i, t in enumerate(targets)}}])
    rows += table("Distance", [level["distance"]])
    rows += table("Zones", [{"id": level["zones"]["id"],
                             **{zone: "TRUE" if i + 1 in level["zones"]["value"] else "FALSE" for i, zone in enumerate(ZONES)}}])
    rows += table("GoalkeeperProgression", [level["goalkeeperProgression"]])
    write("levels", rows)

    squad = []
    for number, zone in enumerate(ZONES, 1):
        stats = ["reflex", "reach", "strength"] if zone == "Goalkeeper" else ["shotPower", "curvePower", "shootFrequency"]
        cards = [card for card in load("cards")["cards"] if card["zoneId"] == number][:3]
        records = []
        for card in cards:
            for index, grade in enumerate(card["levels"][:3]):
                following = card["levels"][index + 1]
                info = grade["nextLevelInfo"]
                records.append({"id": card["id"], "level": info["level"], "name": card["name"],
                                "requiredCards": following["requiredCards"], "upgradePrice": following["upgradePrice"],
                                **{stat: s["value"] for stat, s in zip(stats, info["stats"])}, "bonusPoints": info["bonusPoints"],
                                "arenaLevelToUnlock": card["arenaLevelToUnlock"], "rarity": RARITIES[card["rarityId"] - 1]})
        write(zone.lower(), table("Players", records))
        squad += [{"PlayerId": card["id"], "Level": 1} for card in cards]
    write("squad", table("Squad", squad))
    write("settings", table("Settings", [{"PointsForBlueTarget": 30, "PointsForRedTarget": 50}]))


if __name__ == "__main__":
    main()
