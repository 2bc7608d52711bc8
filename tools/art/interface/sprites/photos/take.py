#!/usr/bin/python3
"""Takes the photos anew in the game, at twice their size.

usage: ./take.py [name...]     without names all; then "../../build.py Home/" and "../../build.py loading"
needs: scripts/build release pitch, python3-pil

What the words mean tells build/release/pitch --help. Look for another moment in a strip of small pictures first.
"""
import os
import subprocess
import sys
import tempfile

from PIL import Image

HERE = os.path.dirname(os.path.abspath(__file__))
TOP = os.path.join(HERE, "../../../../..")


def bent(to, aside, seconds=.5, start=.1, frames=7):
    """A swipe whose finger goes on to the side while the ball flies."""
    ways = [(.5 + (to - .5) * i / frames, .3 + .24 * i / frames) for i in range(frames + 1)]
    ways += [(to + aside * i / (seconds * 60), .54) for i in range(1, int(seconds * 60) + 1)]
    moves = "; ".join("%.3f %s %.3f %.3f" % (start + i / 60, "move" if i else "press", x, y) for i, (x, y) in enumerate(ways))
    return moves + "; %.3f release" % (start + len(ways) / 60)


WALL = "--number 36 --zone CentralRight --goalkeeper 65"
PHOTOS = {  # size, seed, touches, moment, situation and camera
    "stadium": ((1000, 2333), 3, "0.1 tap 0.5 0.1", .2,
                "--view 64.3 --eye 0,0.6,-19.6 --look 0,-1.2,0 --hide /BallParts"),
    "loading": ((1000, 2000), 3, "0.1 tap 0.5 0.1", .2,
                "--view 67.7 --eye 0,0.6,-15.8 --look 0,0.49,0 --hide /BallParts"),
    "play_solo": ((1116, 486), 1435, bent(.59, -.35), .617,
                  WALL + " --view 18.5 --eye 5.9,1.3,-13.4 --look 4.85,1.17,-7"),
    "play_duel": ((1116, 486), 7, "0.1 swipe 0.5 0.3 to 0.45 0.53 in 0.2", 1.167,
                  "--goalkeeper 60 --view 34 --eye -4.2,0.6,-3.6 --look -1.35,1.4,0"),
    "play_friends": ((1116, 486), 1435, "0.1 tap 0.5 0.1", .15,
                     WALL + " --view 29 --eye 5.45,1.5,-7.2 --look 3.75,1.35,-4.3"),
}


def take(name):
    size, seed, touches, moment, view = PHOTOS[name]
    with tempfile.NamedTemporaryFile(suffix=".png") as file:
        subprocess.run([os.path.join(TOP, "build/release/pitch"), "film", file.name, str(seed), touches, str(moment),
                        "--size", "%dx%d" % tuple(2 * side for side in size), "--hide", "/Targets", *view.split()],
                       check=True, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
        Image.open(file.name).convert("RGB").resize(size, Image.LANCZOS).save(os.path.join(HERE, name + ".jpg"), quality=95)


for wanted in sys.argv[1:] or PHOTOS:
    take(wanted)
