"""The ball: a sphere of radius 0.11 m whose texture coordinates are longitude and latitude."""
from math import cos, pi, sin
import numpy as np
from files import file
from glb import File, Mesh
from paint import save, smooth

RADIUS = .11


def sphere(columns, rows):
    m = Mesh()
    point = lambda u, v: (RADIUS * sin(pi * v) * cos(2 * pi * u - pi), RADIUS * cos(pi * v), RADIUS * sin(pi * v) * sin(2 * pi * u - pi))
    # Rings stand a little closer towards the poles, where the picture is squeezed.
    lat = [j / rows - .045 * sin(2 * pi * j / rows) for j in range(rows + 1)]
    rings = [[m.vertex(point(i / columns, v), (i / columns, v)) for i in range(columns + 1)] for v in lat[1:-1]]
    for a, b in zip(rings, rings[1:]):
        for i in range(columns):
            m.quad(a[i], a[i + 1], b[i + 1], b[i], i % 2)
    for ring, v in ((rings[0], 0), (rings[-1], 1)):                 # one pole point per column, in its middle
        for i in range(columns):
            m.faces.append((m.vertex((0, RADIUS * (1 - 2 * v), 0), ((i + .5) / columns, v)), ring[i], ring[i + 1]))
    return m.front_to()


def balls():
    f = File()
    material = f.material("ball", how="solid")
    f.add("Ball", sphere(24, 22), material, round_normals=True)
    f.add("BallLow", sphere(12, 11), material, round_normals=True)
    f.save(file("ball.glb"))
    return f.report


def to_panels():
    """Directions to the middles of the 12 five-sided panels and of the 20 six-sided ones."""
    golden = (1 + 5 ** .5) / 2
    corners = [(0, s, t * golden) for s in (1, -1) for t in (1, -1)]
    five = np.array([p for x, y, z in corners for p in ((x, y, z), (y, z, x), (z, x, y))]) / np.hypot(1, golden)
    near = five @ five.T > .4
    six = [five[i] + five[j] + five[k] for i in range(12) for j in range(i) for k in range(j) if near[i, j] and near[i, k] and near[j, k]]
    return five, np.array(six) / np.linalg.norm(six[0])


def seams(width=512):
    """The panels' normals in the ball's own space; alpha is dark in the seams between them."""
    five, six = to_panels()

    def height(d):
        nearest = np.sort(np.concatenate([d @ five.T / 2.32744, d @ six.T / 2.26728], -1), -1)
        seam = (nearest[..., -1] - nearest[..., -2]) * 2.3
        return smooth(0, .035, seam) * .010 + smooth(0, .25, seam) * .012

    u, v = np.meshgrid((np.arange(width) + .5) / width, (np.arange(width // 2) + .5) / (width // 2))
    lon, lat = 2 * pi * u - pi, pi / 2 - pi * v
    out = np.stack([np.cos(lat) * np.cos(lon), np.sin(lat), np.cos(lat) * np.sin(lon)], -1)
    east = np.stack([-np.sin(lon), 0 * lon, np.cos(lon)], -1)
    north = np.cross(east, out)
    step = .008
    slopes = [(height(out + step * way) - height(out - step * way)) / (2 * step) for way in (east, north)]
    normal = out - slopes[0][..., None] * east - slopes[1][..., None] * north
    normal /= np.linalg.norm(normal, axis=-1, keepdims=True)
    depth = height(out) / .022
    save(file("seams.png"), np.concatenate([normal * .5 + .5, .55 + .45 * smooth(0, .5, depth)[..., None]], -1))
