"""Writes the game's world into server/data/world/: `python3 build.py`. The design stands in design/."""
import json
from pathlib import Path

from design import arenas, cards, crowd, events, leagues, opponents, packs, rewards, shop, single

DATA = Path(__file__).resolve().parents[2] / "server/data/world"
WIDTH = 120

FILES = {
    "cards": lambda: {"cards": cards.cards()},
    "newplayer": rewards.new_player,
    "arenas": arenas.arenas,
    "singleplayer": single.single_player,
    "packs": packs.packs,
    "leagues": leagues.leagues,
    "freekick": events.free_kick_event,
    "saga": lambda: events.saga_event(crowd.passed()),
    "shop": shop.shop,
    "payments": shop.payments,
    "store": shop.store,
    "promotions": shop.promotions,
    "cashback": rewards.cashback,
    "videos": rewards.videos,
    "daily": rewards.daily,
    "opponents": opponents.opponents,
}


def written(value, indent=0):
    """JSON with two spaces, in which whatever fits on a line stays on one."""
    line = json.dumps(value, ensure_ascii=False)
    if len(line) + indent <= WIDTH or not isinstance(value, (dict, list)) or not value:
        return line
    inner = " " * (indent + 2)
    if isinstance(value, dict):
        rows = [f"{inner}{json.dumps(name)}: {written(member, indent + 2)}" for name, member in value.items()]
    else:
        rows = [inner + written(item, indent + 2) for item in value]
    first, last = "{}" if isinstance(value, dict) else "[]"
    return first + "\n" + ",\n".join(rows) + "\n" + " " * indent + last


def main():
    DATA.mkdir(exist_ok=True)
    for name, make in FILES.items():
        (DATA / f"{name}.json").write_text(written(make()) + "\n", encoding="utf-8")


if __name__ == "__main__":
    main()
