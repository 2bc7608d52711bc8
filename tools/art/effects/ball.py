"""The ball: a sphere of radius 0.11 m whose texture coordinates are longitude and latitude."""
from math import cos, pi, sin
from files import file
from glb import File, Mesh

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
