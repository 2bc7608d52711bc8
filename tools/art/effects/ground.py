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
    f.save(file("ground.glb"))
    return f.report
