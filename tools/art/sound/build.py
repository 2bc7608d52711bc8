#!/usr/bin/python3
"""Makes every sound of the game:  ./build.py            all clips
                                 ./build.py PostHit    only the named ones
The clips go to assets/sounds/, their spectrograms to build/sounds/. The finished files are decoded and measured."""
import os
import re
import subprocess
import sys
import time as clock

os.environ.setdefault("OMP_NUM_THREADS", "1")

import numpy as np

import crowd
import effects
import music
from synth import OUT, SR, TOP, highpass, level, loudness, read_ogg, secs, write_ogg

# name: (maker, loudness, measuring window in seconds or None for the whole clip, Vorbis quality)
CLIPS = {name: (make, loud, 0.1, 6) for name, (make, loud) in effects.EFFECTS.items()}
CLIPS["GoalScoreCrowdCheer"] = (crowd.goal_cheer, -14, 0.4, 6)
CLIPS["CrowdSigh"] = (crowd.sigh, -17, 0.4, 6)
CLIPS["CrowdLoop"] = (crowd.crowd_loop, -15, None, 6)
CLIPS["MainTheme"] = (music.main_theme, -12, None, 6)
LOOPS = ("CrowdLoop", "MainTheme")


def ebu(name):
    """Integrated loudness as broadcasters measure it."""
    log = subprocess.run(["ffmpeg", "-hide_banner", "-nostats", "-i", os.path.join(OUT, name + ".ogg"),
                          "-af", "ebur128", "-f", "null", "-"], capture_output=True, text=True).stderr
    return float(re.findall(r"I:\s+(-?[\d.]+) LUFS", log)[-1])


def picture(name):
    folder = os.path.join(TOP, "build/sounds")
    os.makedirs(folder, exist_ok=True)
    subprocess.run(["sox", os.path.join(OUT, name + ".ogg"), "-n", "spectrogram", "-z", "90", "-t", name,
                    "-o", os.path.join(folder, name + ".png")], check=True)


def measure(name, window):
    x = read_ogg(name)
    loud = loudness(x, window) if window else ebu(name)
    return (len(x), len(x) / SR, 20 * np.log10(np.abs(x).max()), loud, np.abs(np.mean(x, 0)).max(),
            os.path.getsize(os.path.join(OUT, name + ".ogg")) / 1024)


def seam(name, source):
    """Play the decoded file twice in a row and look at the joint. Each figure is compared with the
    same figure at 4000 other places of the clip: a click would stand out from all of them."""
    r = np.random.default_rng(1)
    for decoder in ("sox", "ffmpeg"):
        x = read_ogg(name, decoder)
        n = len(x)
        twice = np.concatenate([x, x])
        step = np.abs(np.diff(twice, axis=0)).max(1)
        sharp = (highpass(twice, 9000, 4) ** 2).sum(1)
        power = np.cumsum((twice ** 2).sum(1))
        burst = np.cumsum(sharp)
        w, v = secs(0.05), 64
        places = np.append(r.integers(w + 1, n - w, 4000), n)
        jump = step[places - 1]
        before, after = power[places - 1] - power[places - w - 1], power[places + w - 1] - power[places - 1]
        level_change = 10 * np.log10(after / before)
        click = burst[places + v] - burst[places - v]

        def rank(a):
            return 100 * np.mean(np.abs(a[:-1]) < np.abs(a[-1]))

        print(f"{name} seam, decoded by {decoder}: {n} samples (built {len(source)}); "
              f"step {jump[-1]:.5f} (larger than {rank(jump):.0f} % of all places), "
              f"level change {level_change[-1]:+.2f} dB (larger than {rank(level_change):.0f} %), "
              f"energy above 9 kHz larger than {rank(click):.0f} %")
    wrong = read_ogg(name) - source
    near = np.concatenate([wrong[-secs(0.01):], wrong[:secs(0.01)]])
    print(f"{name} coding error: {20 * np.log10(near.std()):.1f} dB within 10 ms of the joint, "
          f"{20 * np.log10(wrong.std()):.1f} dB on average")


def main():
    names = sys.argv[1:] or list(CLIPS)
    os.makedirs(OUT, exist_ok=True)
    start = clock.time()
    rows, total = [], 0
    for name in names:
        make, loud, window, quality = CLIPS[name]
        x = level(make(), loud, window)
        write_ogg(name, x, quality)
        picture(name)
        row = measure(name, window)
        total += row[-1]
        rows.append("| %s | %d | %.3f | %.1f | %.1f | %.5f | %.0f |" % ((name,) + row))
        if name in LOOPS:
            seam(name, x)
    print("\n| clip | samples | seconds | peak dBFS | loudness | offset | KB |\n|---|---|---|---|---|---|---|")
    print("\n".join(rows))
    print(f"\n{total:.0f} KB, built in {clock.time() - start:.0f} s")


if __name__ == "__main__":
    main()
