"""Targets in the goal: five panels along the frame, the circle target with four looks, the two tutorial bands."""
from math import cos, pi, sin
import numpy as np
from files import file
from glb import File, Mesh
from motion import CIRCLE
from paint import Canvas, blend, box, chevron, heart, hue, place, polygon, ramp, save, smooth

SCALE = 148                                        # pixels of the picture per metre in the goal
# name: size as modelled, size in the goal, pivot as a share of the size (from lower left), where it hangs
FRAME_TARGETS = {
    "PostLeft": ((.27, .61), (.70, 1.59), (0, 0), (-3.7, 0)),
    "CornerLeft": ((.34, .34), (.85, .85), (0, 1), (-3.7, 2.44)),
    "Top": ((1.9, .34), (5.70, .85), (.5, 1), (0, 2.44)),
    "CornerRight": ((.34, .34), (.85, .85), (1, 1), (3.7, 2.44)),
    "PostRight": ((.27, .61), (.70, 1.59), (1, 0), (3.7, 0)),
}
GAP, RIM, ROUND = .03, .055, .09                   # metres in the goal
HALO = .32                                         # how far the gold glow reaches

# Grey pictures take the tint: half grey becomes the tint itself, white a hot, lighter version of it.
PLAIN = dict(rim=(1, 1, 1), edge=(.5, .5, .5), body=(.24, .24, .24), arrow=(1, 1, 1), inside=.50, near=.80)
GOLD = dict(rim=hue("#FFF9C4"), edge=hue("#FFB400"), body=hue("#B85400"), arrow=hue("#FFF2A0"), inside=.72, near=.92)


def panel(w, h, look, arrows, whole=None, wide=None):
    """whole = true width when only the left half is drawn."""
    pw, ph = int(round(w * SCALE)), int(round(h * SCALE))
    c = Canvas(pw, ph, (0, 0, w, h), 4)
    x, y = c.x, c.y
    d = box(x, y, GAP, GAP, (whole or w) - GAP, h - GAP, ROUND)
    inner = -d - RIM
    glow = np.exp(-np.maximum(inner, 0) / .10)                                  # light that falls from the rim into the body
    c.shape(blend(look["body"], look["edge"], glow), d, look["inside"] + (look["near"] - look["inside"]) * glow)
    for tip, direction, size, strength, *flat in arrows:
        a = chevron(x, y, tip, direction, size, *(flat or [size * .85]))
        a = np.maximum(a, d + RIM + .02)
        c.shape(look["edge"], a - .022, strength * .6, soft=.02)
        c.shape(look["arrow"], a, strength)
    c.shape(look["edge"], np.maximum(d, -d - RIM - .022))
    c.shape(look["rim"], np.maximum(d + .008, -d - RIM))
    c.over(look["edge"], (1 - c.alpha) * .75 * (1 - smooth(0, GAP, d)) * (d > 0))
    return c.picture()


def arrows_for(kind):
    if kind == "post":
        return [((.35, .795 + a * far), (0, -a), .17, strength, .11, .095) for a in (-1, 1) for far, strength in ((.31, 1), (.48, .6))]
    if kind == "bar":
        return [((2.30 - .36 * i, .425), (1, 0), .19, 1 - .15 * i) for i in range(6)]
    return [((.425, .425 + a * .19), (0, -a), .17, 1, .06, .065) for a in (-1, 1)]


def halo(n=96):
    """Gold light round a panel: nine pieces, the middle one covered by the panel."""
    c = Canvas(n, n, (-1, -1, 1, 1), 2)
    d = np.maximum(box(c.x, c.y, -.34, -.34, .34, .34, .16), 0) / .66
    c.over(blend("#FFF0A0", "#FF9A00", smooth(0, .5, d)), .95 * np.clip(1 - d, 0, 1) ** 2.2)
    return c.picture()


def frame_targets():
    atlas = np.zeros((512, 512, 4))
    rects = {}
    y = 4
    for look, colors in (("", PLAIN), ("_Gold", GOLD)):
        rects["bar" + look] = place(atlas, panel(2.85, .85, colors, arrows_for("bar"), whole=5.7), 4, y)
        y += 134
    x = 4
    for look, colors in (("", PLAIN), ("_Gold", GOLD)):
        rects["post" + look] = place(atlas, panel(.70, 1.59, colors, arrows_for("post")), x, y)
        rects["corner" + look] = place(atlas, panel(.85, .85, colors, arrows_for("corner")), x + 112, y)
        x += 248
    rects["halo"] = place(atlas, halo(), 120, y + 134)
    save(file("targets_frame.png"), atlas)

    f = File()
    material = f.material("targets_frame", "targets_frame.png")
    for name, (size, real, pivot, place_) in FRAME_TARGETS.items():
        kind = {"T": "bar", "P": "post", "C": "corner"}[name[0]]
        sx, sy = size[0] / real[0], size[1] / real[1]
        for look in ("", "_Gold"):
            m = Mesh()
            to_x, to_y = (lambda v: (v - pivot[0] * real[0]) * sx), (lambda v: (v - pivot[1] * real[1]) * sy)
            if look:                               # the glow first, so that it lies behind the panel
                u0, v0, u1, v1 = rects["halo"]
                lip = .12
                xs = [-HALO, lip, real[0] - lip, real[0] + HALO]
                ys = [-HALO, lip, real[1] - lip, real[1] + HALO]
                part = lambda a, b: [a, a + (b - a) * .42, a + (b - a) * .58, b]
                us, vs = part(u0, u1), part(v1, v0)
                if kind == "post":                 # the grass cuts it off
                    ys[0], vs[0] = 0, vs[1]
                m.grid([to_x(v) for v in xs], [to_y(v) for v in ys], us, vs, -.07, skip={(1, 1)})
            u0, v0, u1, v1 = rects[kind + look]
            bevel, lift = GAP + RIM * .5, -.075 if look else 0
            xs = [0, bevel, bevel * 2, real[0] - bevel * 2, real[0] - bevel, real[0]]
            ys = [0, bevel, bevel * 2, real[1] - bevel * 2, real[1] - bevel, real[1]]
            across = [v / real[0] for v in xs]
            if kind == "bar":                      # half a picture, mirrored in the middle
                xs.insert(3, real[0] / 2)
                across = [v / real[0] * 2 if v <= real[0] / 2 else 2 - v / real[0] * 2 for v in xs]
            raised = lambda i, j, n=len(xs): lift - (.05 if i in (1, n - 2) and 0 < j < 5 or j in (1, 4) and 0 < i < n - 1 else 0)
            if name.endswith("Right"):
                across = [1 - v for v in across]
            m.grid([to_x(v) for v in xs], [to_y(v) for v in ys], [u0 + (u1 - u0) * a for a in across], [v1 + (v0 - v1) * v / real[1] for v in ys], raised)
            f.add(name + look, m.front_to((0, 0, -1)), material, (*place_, 0))
    f.save(file("targets_frame.glb"))
    return f.report


LOOKS = {       # light, main, deep
    "Green": ("#D8FFB0", "#35E04E", "#0B6B2C"),
    "Blue": ("#BFF3FF", "#2E9BFF", "#0E3BA8"),
    "Red": ("#FFD9B8", "#FF3B3B", "#930F2C"),
    "Life": ("#FFFFFF", "#FF5FB4", "#7A1466"),
}
SPLIT = (.50, .735)          # where core, arrows and ring meet, as a share of the radius
SPLIT_LIFE = (.645, .735)    # the heart needs more room


def circle_face(look):
    """Before a hit the game shows nine tenths of this alpha, afterwards three times as much: the glass fills up."""
    light, main, deep = LOOKS[look]
    c = Canvas(250, 250, (-1, -1, 1, 1), 3)
    x, y = c.x, c.y
    r, a = np.hypot(x, y), np.arctan2(x, y)
    c.over(main, .75 * np.clip(1 - (r - .93) / .065, 0, 1) * (r > .9))                                 # outer glow
    c.over(ramp(r, (0, deep), (.40, deep), (.70, main)), ramp(r, (0, .80), (.40, .74), (.70, .50)) * (r < .93))
    c.shape(blend(main, deep, smooth(.72, .90, r) * .35), abs(r - .81) - .095, 1)
    comet = (a / (2 * pi) * 3) % 1                                                                     # three arcs of light show the spin
    c.shape(blend(light, "#FFFFFF", smooth(.5, 1, comet)), np.hypot(np.maximum((comet - .96) * 2 * pi / 3 * .8, 0), abs(r - .80)) - .040 * comet ** .8, smooth(.25, .7, comet) * .9)
    c.shape("#FFFFFF", abs(r - .905) - .050)
    c.shape("#FFFFFF", abs(r - .69) - .036)
    if look != "Life":
        for k in range(4):
            t = k * pi / 2
            p = lambda f, s: (f * sin(t) + s * cos(t), f * cos(t) - s * sin(t))
            c.shape("#FFFFFF", polygon(x, y, [p(.50, 0), p(.68, .105), p(.68, -.105)]) - .006)
    else:
        h = heart(x, y, 0, -.01, .90)
        c.shape("#FFFFFF", h - .060)
        c.shape(ramp(y, (-.4, "#E3128C"), (.35, "#FF6FBE")), h)
        c.shape("#FFFFFF", np.hypot((x + .20) / 1.25, (y - .20) * 1.1 + (x + .20) * .5) - .065, .9)
    return c.picture()


def disc(rect, split):
    """Three parts, each with its joint: core, arrows, ring; the ring is a bead towards the player, the core lies deep."""
    m = Mesh()
    u0, v0, u1, v1 = rect
    uv = lambda r, a: ((u0 + u1) / 2 + r * sin(a) * (u1 - u0) / 2, (v0 + v1) / 2 - r * cos(a) * (v1 - v0) / 2)
    relief = {0: .05, split[0]: .04, split[1]: 0, .81: -.06, .905: -.08, 1: .02}
    n = 32
    for joint, radii in ((2, (0, split[0])), (1, split), (0, (split[1], .81, .905, 1))):
        rings = []
        for r in radii:
            rings.append([m.vertex((r * .5 * sin(2 * pi * k / n), r * .5 * cos(2 * pi * k / n), relief[r]), uv(r, 2 * pi * k / n), joint)
                          for k in range(n if r else 1)])
        for a, b in zip(rings, rings[1:]):
            for k in range(n):
                l = (k + 1) % n
                if len(a) == 1:
                    m.faces.append((a[0], b[k], b[l]))
                else:
                    m.quad(a[k], b[k], b[l], a[l])
    return m.front_to((0, 0, -1))


def circle_targets():
    atlas = np.zeros((512, 512, 4))
    f = File()
    material = f.material("targets_circle", "targets_circle.png")
    joints = f.skin(["Ring", "Arrows", "Core"])
    for i, look in enumerate(LOOKS):
        rect = place(atlas, circle_face(look), 3 + 256 * (i % 2), 3 + 256 * (i // 2))
        f.add("Target" + look, disc(rect, SPLIT_LIFE if look == "Life" else SPLIT), material, skinned=True)
    for clip, parts in CIRCLE.items():
        f.clip(clip, [(joints[j], what, t["time"], t[key]) for j, t in parts.items() for what, key in (("scale", "scale"), ("rotation", "turn"))])
    save(file("targets_circle.png"), atlas)
    f.save(file("targets_circle.glb"))
    return f.report


def tutorial_bands():
    """The goal's lower or upper part: one to hit, one to keep away from. The height is stretched by the game."""
    for name, light, main, deep in (("hit", "#E8FFC0", "#3BE85A", "#0C7A34"), ("avoid", "#FFD0C0", "#FF4444", "#8C0F2A")):
        c = Canvas(512, 128, (-3.7, -.5, 3.7, .5), 3)
        x, y = c.x, c.y * 1.25                     # drawn for a band of 1.25 m
        d = box(x, y, -3.67, -.60, 3.67, .60, .10)
        glow = np.exp(np.minimum(d + .06, 0) / .14)
        c.shape(blend(deep, main, glow), d, .55 + .35 * glow)
        if name == "hit":
            for i in range(4):
                for side in (-1, 1):
                    c.shape(light, chevron(x, y, (side * (1.75 + .5 * i), 0), (-side, 0), .30, .24), 1 - .2 * i)
        else:
            stripe = np.abs(((x + y * .8) / .62) % 1 - .5) * .62 - .13
            c.shape(main, np.maximum(np.maximum(stripe, d + .1), 1.55 - abs(x)), .75)
            for side in (-1, 1):
                cx = side * 1.95
                plate = np.hypot(x - cx, y) - .43
                c.shape(deep, plate)
                u, v = (x - cx + y) * .7071, (x - cx - y) * .7071
                c.shape("#FFFFFF", np.minimum(np.maximum(abs(u) - .085, abs(v) - .33), np.maximum(abs(v) - .085, abs(u) - .33)))
        c.shape(light, np.maximum(d, -d - .06))
        save(file("tutorial_band_%s.png" % name), c.picture())
    f = File()
    m = Mesh()
    m.grid([-3.7, 3.7], [-.5, .5], [0, 1], [1, 0], 0)
    f.add("TutorialBand", m.front_to((0, 0, -1)), f.material("tutorial_band", "tutorial_band_hit.png"))
    f.save(file("tutorial_band.glb"))
    return f.report
