"""How things move when the game fires a trigger: key times in seconds, scale, turn (degrees, clockwise), alpha.
build.py writes the turning and growing part of it as clips into the models."""

# One target of the goal frame; scale is a factor on the size that the game gives it.
FRAME = {
    "Reset": {"time": [0], "scale": [1], "alpha": [1]},
    "Start": {"time": [0, .07, .16, .28, .45, .70, .95], "scale": [1, 1.16, .94, 1.10, .98, 1.03, 1], "alpha": [1, 1, .55, 1, .65, 1, 1]},
    "Idle": {"time": [0, .8, 1.6], "scale": [1, 1.02, 1], "alpha": [1, .82, 1]},
}
FRAME_RESETS = {"PostLeft": "ResetLeftPost", "CornerLeft": "ResetLeftCorner", "Top": "ResetTopBar", "CornerRight": "ResetRightCorner", "PostRight": "ResetRightPost"}

# The circle target, joint by joint: first it springs open, then it turns and breathes until it is hit.
APPEAR = {
    "Ring": {"time": [0, .18, .30, .44, .60], "scale": [0, 1.18, .94, 1, 1], "turn": [-200, -40, -15, -5, 0]},
    "Arrows": {"time": [0, .10, .30, .44, .60], "scale": [0, 0, 1.20, .95, 1], "turn": [0, 0, 0, 0, 0]},
    "Core": {"time": [0, .16, .34, .46, .60], "scale": [0, 0, 1.15, .98, 1], "turn": [0, 0, 0, 0, 0]},
}
IDLE = {
    "Ring": {"time": [0, 4], "scale": [1, 1], "turn": [0, 120]},
    "Arrows": {"time": [0, .5, 1, 1.5, 2, 2.5, 3, 3.5, 4], "scale": [1, .95, 1, .95, 1, .95, 1, .95, 1], "turn": [0] * 9},
    "Core": {"time": [0, 4], "scale": [1, 1], "turn": [0, 0]},
}
IDLE_LIFE = {          # the heart beats twice, then rests
    "Ring": IDLE["Ring"],
    "Arrows": IDLE["Core"],
    "Core": {"time": [0, .12, .24, .36, .50, 2, 2.12, 2.24, 2.36, 2.5, 4], "scale": [1, 1.14, 1, 1.10, 1, 1, 1.14, 1, 1.10, 1, 1], "turn": [0] * 11},
}
HIT = {          # opens, lets the ball through, closes on nothing
    "Ring": {"time": [0, .06, .20, .42, .60], "scale": [1, .88, 1.42, 1.34, 0], "turn": [0, -10, 70, 120, 300]},
    "Arrows": {"time": [0, .06, .20, .42, .60], "scale": [1, .85, 1.30, 1.05, 0], "turn": [0, 10, -60, -110, -260]},
    "Core": {"time": [0, .06, .16, .60], "scale": [1, 1.12, 0, 0], "turn": [0, 0, 0, 0]},
}
CIRCLE = {"Reset25": APPEAR, "Idle": IDLE, "ResetLife": APPEAR, "IdleLife": IDLE_LIFE, "Start": HIT}

MARKER = {"outer_turn_per_second": 40, "inner_turn_per_second": -70, "pulse": {"time": [0, .5, 1], "scale": [1, 1.06, 1]}}


def at(track, key, t):
    times, values = track["time"], track[key]
    for a, b, u, v in zip(times, times[1:], values, values[1:]):
        if t < b:
            return u + (v - u) * max(0, t - a) / (b - a)
    return values[-1]
