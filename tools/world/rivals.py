"""Matches of players against each stand-in opponent, and what he scores on average: the server's dice are tested against them.

    python3 rivals.py ROLLS    # prints a JSON list
"""
import json
import random
import sys

from sim.match import my_match, rival_points
from sim.world import DATA, stats_of

rolls = int(sys.argv[1])
rng = random.Random(1)
squad = {card["playerInfo"]["zoneId"]: stats_of(card["playerInfo"]["id"], 1)
         for card in DATA["newplayer"]["squad"]["players"] if card["stateId"] == 1}
matches = []
for rival in DATA["opponents"]["opponents"]:
    arena, keeper = rival["arenaLevel"], 45 + 3 * rival["arenaLevel"]
    _, story = my_match(arena, rival["skill"], squad, rival["play"]["againstKeeper"], rng)
    total = sum(rival_points(arena, rival, keeper, story, rng) for _ in range(rolls))
    matches.append({"arena": arena, "rival": rival["userInfoExtended"]["userInfo"]["userIdentity"]["userId"], "keeper": keeper,
                    "story": [{"left": left, "points": points} for left, points in story], "points": total / rolls})
print(json.dumps(matches))
