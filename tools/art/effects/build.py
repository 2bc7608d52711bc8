#!/usr/bin/python3
"""Draws and models all effects into assets/.  Run: ./build.py [word ...]   (only the steps whose name holds a word)"""
import sys
import time

sys.dont_write_bytecode = True
import ball  # noqa: E402
import ground  # noqa: E402
import particles  # noqa: E402
import targets  # noqa: E402
import trails  # noqa: E402

for step in (targets.frame_targets, targets.circle_targets, targets.tutorial_bands, ball.balls, ball.seams, trails.trails,
             particles.flashes, particles.hits, ground.ground_marks, ground.blades, particles.flare):
    if len(sys.argv) > 1 and not any(w in step.__name__ for w in sys.argv[1:]):
        continue
    start = time.time()
    lines = step() or []
    print("%-16s %.1f s" % (step.__name__, time.time() - start))
    for line in lines:
        print("   ", line)
