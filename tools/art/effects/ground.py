"""What lies on the grass under the ball: the marker in two rings and an arrow, and the soft shadow."""
import numpy as np
from files import file
from glb import File, Mesh
from paint import Canvas, chevron, place, save, smooth


def flat(f, name, material, rect, size, forward=0.0, high=.012):
    """Lies on the ground; the picture's upper edge points to the goal."""
    m = Mesh()
    u0, v0, u1, v1 = rect
    w, d = size
    n = [m.vertex((x, high, forward + z), uv) for x, z, uv in ((-w / 2, -d / 2, (u0, v1)), (w / 2, -d / 2, (u1, v1)), (w / 2, d / 2, (u1, v0)), (-w / 2, d / 2, (u0, v0)))]
    m.quad(*n)
    f.add(name, m.front_to((0, 1, 0)), material)


def ground_marks():
    atlas = np.zeros((256, 512, 4))
    c = Canvas(250, 250, (-1, -1, 1, 1))
    r, a = np.hypot(c.x, c.y), np.arctan2(c.x, c.y)
    c.over("#35C8FF", .75 * np.exp(-((r - .76) / .13) ** 2))
    part = np.abs((a / (2 * np.pi) * 4 + .5) % 1 - .5) * np.pi / 2 * r                 # distance from the nearest of four marks
    c.shape("#FFFFFF", np.maximum(abs(r - .76) - .052, .20 - part))
    for k in range(4):
        t = k * np.pi / 2
        d = chevron(c.x, c.y, (.66 * np.sin(t), .66 * np.cos(t)), (-np.sin(t), -np.cos(t)), .15, .15)
        c.over("#35C8FF", .8 * smooth(.07, 0, d))
        c.shape("#FFFFFF", d)
    c.fade(smooth(1, .93, r))
    outer = place(atlas, c.picture(), 3, 3)
    c = Canvas(168, 168, (-1, -1, 1, 1))
    r, a = np.hypot(c.x, c.y), np.arctan2(c.x, c.y)
    c.over("#35C8FF", .6 * np.exp(-((r - .80) / .15) ** 2))
    part = np.abs((a / (2 * np.pi) * 10) % 1 - .5) * 2 * np.pi / 10 * r
    c.shape("#DDF7FF", np.maximum(abs(r - .80) - .085, .085 - part))
    c.fade(smooth(1, .95, r))
    inner = place(atlas, c.picture(), 260, 3)
    c = Canvas(72, 168, (-.5, -1.1667, .5, 1.1667))
    for k in range(3):
        d = chevron(c.x, c.y, (0, -.25 + .55 * k), (0, 1), .36, .25)
        c.over("#35C8FF", .75 * (1 - .2 * k) * smooth(.10, 0, d))
        c.shape("#FFFFFF", d, 1 - .25 * k)
    arrow = place(atlas, c.picture(), 436, 3)
    save(file("marker.png"), atlas)
    c = Canvas(64, 64, (-1, -1, 1, 1))
    r = np.hypot(c.x, c.y)
    c.over("#04180C", .85 * smooth(1, .12, r) ** 1.3)
    save(file("shadow.png"), c.picture())
    f = File()
    material = f.material("marker", "marker.png")
    flat(f, "MarkerOuter", material, outer, (.80, .80), high=.010)
    flat(f, "MarkerInner", material, inner, (.50, .50), high=.012)
    flat(f, "MarkerArrow", material, arrow, (.36, .84), 1.05, high=.012)
    flat(f, "BallShadow", f.material("shadow", "shadow.png"), (0, 0, 1, 1), (.42, .42), high=.006)
    tufts(f)
    f.save(file("ground.glb"))
    return f.report


PATCH = 5.0                        # metres that the tufts cover; as in the shader "World/Tufts"


def tufts(f):
    """Cards with blades. All corners of a card lie at its foot, in its middle, and the shader puts them up: lower left,
    upper left, upper right, lower right."""
    rng = np.random.default_rng(5)
    m = Mesh()
    for z in np.sort(rng.uniform(0, PATCH, 1100))[::-1]:                               # far ones first
        x, u = rng.uniform(0, PATCH), rng.integers(4) / 4
        m.quad(*[m.vertex((x, 0, z), uv) for uv in ((u, 1), (u, 0), (u + .25, 0), (u + .25, 1))])
    f.add("Tufts", m, f.material("tufts", "tufts.png"))


def blades():
    """Four tufts side by side. Grey: the pitch gives them their colour."""
    c = Canvas(512, 64, (0, 0, 8, 1))
    rng = np.random.default_rng(6)
    for k in range(4):
        for shade in np.linspace(0, 1, 34):                                           # dark ones behind
            way = rng.uniform(.08, .92)
            root, high = 2 * (k + way), rng.uniform(.35, .95) * (1.1 - .35 * shade) * np.sin(np.pi * way) ** .6
            lean = rng.normal(0, .16)
            t = np.clip(c.y / high, 0, 1)
            d = abs(c.x - root - lean * t * t) - .055 * (1 - t) ** .7
            light = (.40 + .10 * shade + .17 * t) * rng.uniform(.9, 1.1)
            c.shape(np.repeat(light[..., None], 3, 2), np.maximum(d, c.y - high))
    save(file("tufts.png"), c.picture())
