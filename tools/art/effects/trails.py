"""Seven trails, one for each ball.  u runs across the ribbon and is clear at both edges; the picture repeats along v.
The picture's upper end is the one towards the ball: tongues and tails point down."""
import numpy as np
from files import file
from paint import Canvas, blend, noise, ramp, save, smooth, star

W, H, FINE = 64, 256, 2
LENGTH = 4.0                  # a ribbon's picture is as long as four widths; all drawing is done in widths


class Ribbon(Canvas):
    def __init__(self):
        super().__init__(W, H, (0, 0, 1, LENGTH), FINE)
        self.v = self.y / LENGTH * 2 * np.pi                    # one turn along the picture
        self.side = self.x - .5

    def cloud(self, size, seed, **more):
        """size in widths: along, across"""
        return noise(H * FINE, W * FINE, (size[0] * W * FINE, size[1] * W * FINE), seed, **more)

    def scatter(self, count, seed, spread=.34):
        """Places that do not crowd; each is drawn thrice so that nothing breaks at the seam."""
        rng = np.random.default_rng(seed)
        for i in range(count):
            x, y, size = .5 + rng.uniform(-spread, spread), (i + rng.uniform(.15, .85)) * LENGTH / count, rng.uniform(0, 1)
            for shift in (-LENGTH, 0, LENGTH):
                yield x, y + shift, size

    def done(self, power=1.0):
        self.fade(np.clip(1 - (abs(self.side) * 2.08) ** 4, 0, 1) ** power)
        return self.picture()


def bell(x, width):
    return np.exp(-(x / width) ** 2)


def air():
    """Clean white air: a bright heart and fine lines drawn along it."""
    c = Ribbon()
    c.over("#8FC4FF", .42 * bell(c.side, .30))
    lines = c.cloud((.9, .035), 3, octaves=2)
    c.over("#FFFFFF", .8 * smooth(.15, .8, lines) * bell(c.side, .33))
    c.over("#FFFFFF", (.88 + .1 * np.sin(c.v * 2)) * bell(c.side, .13))
    for k, (amp, n, phase) in enumerate(((.29, 1, 0), (-.29, 1, .6))):
        c.over("#FFFFFF", .9 * bell(c.side - amp - .05 * np.sin(n * c.v + phase), .028) * (.45 + .55 * np.sin(c.v * 2 + phase * 5)))
    return c.done()


def street():
    """Clouds of dust from the street, lit from above, with sparks between them."""
    c = Ribbon()
    c.over("#FFE0A8", .5 * bell(c.side, .25))
    for x, y, s in c.scatter(34, 17, .17):
        r = .17 + .12 * s
        d = np.hypot(c.x - x, (c.y - y) * .8)
        lit = smooth(-.9, .8, ((x - c.x) * .6 + (c.y - y)) / r)
        c.over(blend("#C9985C", "#FFFBF0", lit), .84 * smooth(r, r * .35, d))
    for x, y, s in c.scatter(11, 2, .38):
        length, thin = .35 + .4 * s, .030 + .020 * s
        back = np.clip((y - c.y) / length, 0, 1)
        d = np.hypot((c.x - x) / (thin * (1 - back) + .004), np.maximum(c.y - y, 0) / thin)
        c.over(blend("#FFF27A", "#FF7A00", back ** .6), np.clip(1.6 * np.exp(-d ** 2), 0, 1) * (1 - back) ** .4)
    return c.done()


def water():
    """Two strands of water that wind round each other, foam on their edges, drops beside them."""
    c = Ribbon()
    c.over("#1769F2", .55 * bell(c.side, .30))
    for phase, shade in ((0, "#1E7BFF"), (np.pi, "#35D2FF")):
        middle = .17 * np.sin(c.v * 2 + phase)
        width = .13 + .03 * np.cos(c.v * 2 + phase)
        d = abs(c.side - middle) - width
        c.shape(shade, d, .92, soft=.02)
        c.over("#E8FCFF", .95 * bell(d + .02, .026))
        c.over("#FFFFFF", .7 * bell(c.side - middle + width * .35, .022) * smooth(-.3, .8, np.sin(c.v * 4 + phase)))
    for x, y, s in c.scatter(14, 5, .38):
        r = .022 + .030 * s
        d = np.hypot(c.x - x, c.y - y) - r
        c.shape("#7FE8FF", d, .9)
        c.shape("#FFFFFF", np.hypot(c.x - x + r * .3, c.y - y - r * .3) - r * .45)
    return c.done()


def fire():
    """Tongues that leave a white-hot heart and lick backwards and outwards."""
    c = Ribbon()
    wild = c.cloud((.34, .09), 21, octaves=3)
    heat = (1.02 + .16 * wild) * bell(c.side + .05 * np.sin(c.v * 2) + .015 * wild, .15)
    rng = np.random.default_rng(23)
    for k in range(9):
        root, lean, length, wide = (k + rng.uniform(-.3, .3)) * LENGTH / 9, (-1) ** k * rng.uniform(.16, .36), rng.uniform(1.1, 2.0), rng.uniform(.13, .19)
        for shift in (-LENGTH, 0, LENGTH):
            t = (root + shift + length - c.y) / length                  # 0 at the root, 1 at the tip
            inside = (t > 0) & (t < 1)
            t = np.clip(t, 0, 1)
            d = c.side - lean * t ** 1.1 + .05 * np.sin(5 * t + 2 * k) * t + .018 * wild
            tongue = smooth(0, .35, t) * (1.12 - .55 * t) * np.exp(-np.abs(d / (wide * (1 - t) ** .6 + .006)) ** 2.2)
            heat = np.maximum(heat, tongue * inside)
    c.over(ramp(heat, (.12, "#D3170A"), (.38, "#FF4A10"), (.62, "#FF920E"), (.86, "#FFD42E"), (1.14, "#FFFBD0")), smooth(.10, .34, heat))
    for x, y, s in c.scatter(9, 4, .40):
        c.over("#FFE27A", bell(np.hypot(c.x - x, (c.y - y) * .6), .020 + .014 * s))
    return c.done()


def neon():
    """Two tubes of light and arrows that run after the ball."""
    c = Ribbon()
    c.over("#0A2BC8", .62 * bell(c.side, .33))
    for place, color in ((-.27, "#12D8FF"), (.27, "#39FFB0")):
        c.over(color, .85 * bell(c.side - place, .075))
        c.over("#F2FFFF", 1.0 * bell(c.side - place, .026))
    for k in range(-1, 6):
        y = (k + .5) * LENGTH / 5
        d = abs(c.y - y + abs(c.side) * 1.1) - .085
        mask = smooth(.20, .165, abs(c.side))
        c.over("#12B8FF", .9 * mask * smooth(.10, 0, d))
        c.over("#FFFFFF", 1.0 * mask * smooth(.02, -.01, d + .035))
    return c.done()


def gold():
    """A band of gold silk with stars."""
    c = Ribbon()
    fold = np.sin(c.v * 2 + 3.2 * np.sin(c.side * 3 + .6)) * .5 + .5
    c.over(ramp(fold, (0, "#D87800"), (.5, "#FFB91A"), (.86, "#FFE868"), (1, "#FFFDE0")), .95 * smooth(.5, .22, abs(c.side) + .04 * np.sin(c.v * 3)))
    c.over("#FFF8C8", .75 * bell(c.side, .07))
    for x, y, s in c.scatter(9, 12, .28):
        r = .07 + .085 * s
        d = star(c.x, c.y, x, y, r, turn=6 * s)
        c.over("#B85A00", .55 * smooth(.04, 0, d))
        c.shape("#FFFFFF", d)
    return c.done()


def galaxy():
    """Violet mist with a pink arm winding through it, full of stars."""
    c = Ribbon()
    mist = c.cloud((.55, .16), 31)
    c.over(blend("#3A0CA8", "#9A3BFF", smooth(-.8, .8, mist)), .92 * bell(c.side, .31) * smooth(-1.5, .1, mist + .6 * bell(c.side, .25)))
    arm = c.side - .17 * np.sin(c.v + .5 * np.sin(c.v * 2))
    c.over("#FF4FD0", .95 * bell(arm + .03 * mist, .10))
    c.over("#FFE6FF", .95 * bell(arm + .03 * mist, .035))
    for x, y, s in c.scatter(22, 7, .37):
        d = np.hypot(c.x - x, c.y - y)
        c.over("#FFFFFF", bell(d, .018 + .022 * s))
        if s > .6:
            c.over("#FFFFFF", .95 * (bell(c.x - x, .010) * bell(c.y - y, .10) + bell(c.y - y, .010) * bell(c.x - x, .10)))
    return c.done()


def trails():
    for i, draw in enumerate((air, street, water, fire, neon, gold, galaxy)):
        save(file("trail_%d.png" % i), draw())
