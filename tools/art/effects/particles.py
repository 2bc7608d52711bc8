"""Small pictures for particle systems (white ones take the colour of the particle), camera flashes and the lens flare."""
import numpy as np
from files import file
from glb import File, Mesh
from paint import Canvas, blend, box, noise, place, ramp, save, smooth, star

ALL = (-1, -1, 1, 1)


def rays(c, angle, length, thin):
    """A beam through the middle that gets thinner outwards."""
    a = np.radians(angle)
    along, across = abs(c.x * np.cos(a) + c.y * np.sin(a)), abs(-c.x * np.sin(a) + c.y * np.cos(a))
    left = np.clip(1 - along / length, 0, 1)
    return left ** 1.2 * np.exp(-(across / (thin * (left + .05))) ** 2)


def flashes():
    c = Canvas(64, 64, ALL)
    r = np.hypot(c.x, c.y)
    light = np.clip(1.4 * np.exp(-(r / .22) ** 2) + .5 * np.exp(-(r / .42) ** 2) + 1.2 * rays(c, 0, 1, .07) + 1.2 * rays(c, 90, 1, .07)
                    + .8 * rays(c, 45, .6, .06) + .8 * rays(c, 135, .6, .06), 0, 1) * smooth(1, .75, r)
    c.over(blend("#9CC8FF", "#FFFFFF", smooth(.2, .7, light)), light)
    save(file("flash_1.png"), c.picture())
    c = Canvas(64, 64, ALL)
    r = np.hypot(c.x, c.y)
    light = (.75 * np.exp(-(r / .36) ** 2) + .45 * rays(c, 0, .8, .05)) * smooth(1, .7, r)
    c.over(blend("#7FB0FF", "#E8F3FF", smooth(.1, .7, light)), np.clip(light, 0, 1))
    save(file("flash_2.png"), c.picture())


def hits():
    c = Canvas(128, 128, ALL)                      # ring that runs outwards, grows and fades
    r, a = np.hypot(c.x, c.y), np.arctan2(c.y, c.x)
    c.over("#FFFFFF", np.exp(-(np.where(r > .78, (r - .78) / .05, (.78 - r) / .16)) ** 2) * .75)
    c.shape("#FFFFFF", abs(r - .78) - .035)
    ray = np.abs((a / (2 * np.pi) * 16) % 1 - .5) * 2
    c.over("#FFFFFF", smooth(.55, 0, ray + abs(r - .56) * 3.2))
    c.fade(smooth(1, .92, r))
    save(file("hit_ring.png"), c.picture())

    c = Canvas(32, 64, (-.5, -1, .5, 1))           # spark, flies upwards in the picture
    head = np.hypot(c.x, c.y - .62)
    tail = np.clip((c.y + 1) / 1.6, 0, 1) * (c.y < .62)
    c.over("#FFFFFF", np.clip(np.exp(-(head / .24) ** 2) * .8 + np.exp(-(head / .13) ** 4) + tail ** 1.5 * np.exp(-(c.x / (.03 + .10 * tail)) ** 2), 0, 1))
    c.fade(smooth(.5, .4, abs(c.x)) * smooth(1, .92, abs(c.y)))
    save(file("hit_spark.png"), c.picture())

    for i in range(3):                             # paper: curled strip, round piece, star
        c = Canvas(32, 32, ALL, 4)
        if i == 0:
            d = box(c.x - .16 * np.sin(c.y * 3), c.y, -.42, -.84, .42, .84, .08)
            shade = .80 + .20 * np.cos(c.y * 4 + .6)
        elif i == 1:
            d, shade = np.hypot(c.x, c.y) - .78, .84 + .16 * np.sign(c.x + c.y * .6)
        else:
            d, shade = star(c.x, c.y, 0, -.05, .92), .88 + .12 * np.sign(c.x)
        c.shape(np.repeat(shade[..., None], 3, 2), d)
        save(file("confetti_%d.png" % (i + 1)), c.picture())

    c = Canvas(64, 64, ALL)                        # torn blades, each its own way
    for k, (p, q, bow) in enumerate((((-.45, -.75), (.35, .55), .25), ((.05, -.85), (-.40, .70), -.2), ((.40, -.60), (.70, .35), .12), ((-.75, -.15), (-.60, .55), -.1), ((.15, -.30), (.10, .85), .15))):
        t = np.clip(((c.x - p[0]) * (q[0] - p[0]) + (c.y - p[1]) * (q[1] - p[1])) / ((q[0] - p[0]) ** 2 + (q[1] - p[1]) ** 2), 0, 1)
        d = np.hypot(c.x - p[0] - t * (q[0] - p[0]) - bow * t * (1 - t) * 2, c.y - p[1] - t * (q[1] - p[1]))
        c.shape(ramp(t, (0, "#2E7D14"), (1, "#B9EE4C") if k % 2 else (1, "#7CCB2A")), d - .085 * np.sin(np.pi * np.clip(t * .8 + .2, 0, 1)) ** .8)
    save(file("grass_blades.png"), c.picture())

    c = Canvas(64, 64, ALL)                        # soft cloud of earth and cut grass
    n = noise(192, 192, (34, 34), 9)
    r = np.hypot(c.x, c.y) + .16 * n
    c.over(blend("#6F9A34", "#D5E89A", smooth(-.5, .8, n + c.y * .6)), .85 * smooth(.86, .25, r) * smooth(1, .85, np.hypot(c.x, c.y)))
    save(file("grass_puff.png"), c.picture())


def flare():
    """Four layers in one picture; the mesh lays them from the anchor in the corner towards the middle of the screen."""
    atlas = np.zeros((256, 256, 4))
    c = Canvas(122, 122, ALL)
    r = np.hypot(c.x, c.y)
    c.over(ramp(r, (0, "#FFFFFF"), (.25, "#FFF0C0"), (.6, "#FFB870"), (1, "#B87BFF")), np.clip(.95 * np.exp(-(r / .14) ** 2) + .45 * np.clip(1 - r, 0, 1) ** 2, 0, 1))
    halo = place(atlas, c.picture(), 3, 3, 2)
    c = Canvas(122, 122, ALL)
    rng = np.random.default_rng(3)
    light = sum(s * rays(c, a, l, .018 + .012 * s) for a, l, s in zip(np.arange(0, 180, 15) + rng.uniform(-5, 5, 12), rng.uniform(.55, 1, 12), rng.uniform(.3, .9, 12)))
    c.over("#FFF3D0", np.clip(.75 * light, 0, 1))
    beams = place(atlas, c.picture(), 131, 3, 2)
    c = Canvas(122, 122, ALL)
    r = np.hypot(c.x, c.y)
    rim = np.clip((r - .62) / .33, 0, 1)
    c.over(ramp(r, (.62, "#4F8BFF"), (.74, "#5CFFC8"), (.84, "#FFE45C"), (.93, "#FF6A6A")), .28 * np.sin(rim * np.pi) ** 1.5)
    ring = place(atlas, c.picture(), 3, 131, 2)
    c = Canvas(122, 122, ALL)
    a = np.arctan2(c.x, c.y)
    six = np.hypot(c.x, c.y) * np.cos((a + np.pi / 6) % (np.pi / 3) - np.pi / 6)
    c.over(ramp(six, (.2, "#9FC4FF"), (.8, "#FFE0A8")), smooth(.86, .74, six) * (.07 + .12 * smooth(.3, .8, six)))
    plate = place(atlas, c.picture(), 131, 131, 2)
    save(file("flare.png"), atlas)
    m = Mesh()
    to_middle = np.array([-.392, -.570])           # from the anchor, at a depth of 1 m
    # None over the grass, where it would look like dirt.
    for rect, way, size in ((halo, 0, 1.5), (beams, 0, 1.7), (plate, .36, .07), (plate, .47, .13), (ring, .40, .30), (plate, .60, .045)):
        x, y = to_middle * way
        u0, v0, u1, v1 = rect
        m.grid([x - size / 2, x + size / 2], [y - size / 2, y + size / 2], [u0, u1], [v1, v0], 0)
    f = File()
    f.add("Flare", m.front_to((0, 0, -1)), f.material("flare", "flare.png", how="add"))
    f.save(file("flare.glb"))
    return f.report
