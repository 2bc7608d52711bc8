"""The pack of the opening: a foil cushion of 0.8 x 1 with a strip that tears off, and a card of 0.67 x 1."""
import os

FOLDER = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../../assets/models/pack")
TEAR = .338     # below the upper crimp


def cushion(x, y):
    """Half its thickness: full in the middle, flat at the crimps and the sides."""
    across, along = max(0, 1 - (x / .335) ** 2), max(0, 1 - (y / .345) ** 2)
    return .075 * across ** .5 * min(1, along * 2.2) ** .7


def write(name, y0, y1, rows, columns=16):
    places, normals, uv, faces = [], [], [], []
    for side in (-1, 1):
        first = len(places)
        for j in range(rows + 1):
            for i in range(columns + 1):
                x, y, d = -.4 + .8 * i / columns, y0 + (y1 - y0) * j / rows, .004
                dx = (cushion(x + d, y) - cushion(x - d, y)) / (2 * d)
                dy = (cushion(x, y + d) - cushion(x, y - d)) / (2 * d)
                slope = [max(-1.2, min(1.2, v)) for v in (dx, dy)]
                length = (slope[0] ** 2 + slope[1] ** 2 + 1) ** .5
                places.append((x, y, side * (cushion(x, y) + .002)))
                normals.append((-slope[0] / length, -slope[1] / length, side / length))
                uv.append(((x + .4) / .8, y + .5))
        for j in range(rows):
            for i in range(columns):
                a = first + j * (columns + 1) + i
                b, c, d = a + columns + 1, a + columns + 2, a + 1
                faces += [(a, b, c), (a, c, d)] if side < 0 else [(a, c, b), (a, d, c)]
    with open(os.path.join(FOLDER, name + ".mesh"), "w") as f:
        f.write("// Made by tools/art/effects/pack.py.\n")
        for field, values in (("positions", places), ("normals", normals), ("uv1", uv)):
            f.write("%s=[%s]\n" % (field, " ".join("(%s)" % " ".join("%.4g" % v for v in p) for p in values)))
        f.write("indices=[%s]\n" % " ".join(str(i) for face in faces for i in face))


# What each moment moves: {field of an object: [(second, value), ...] or a value that it has all the time}. The rest is REST.
REST = {"Foil position.y": .12, "Foil rotation.y": 0, "Foil rotation.z": -3, "Foil scale": 1, "Strip position.x": 0, "Strip position.y": 0,
        "Strip rotation.z": 0, "Strip scale": 1, "Shadow scale": 0, "Glow position.y": .3, "Glow scale": 0, "Flash position.y": .2, "Flash scale": 0,
        "Left position.x": 0, "Left position.y": .1, "Left rotation.z": 0, "Left scale": 0, "Middle position.y": .1, "Middle scale": 0,
        "Right position.x": 0, "Right position.y": .1, "Right rotation.z": 0, "Right scale": 0, "Card position.y": .42, "Card rotation.y": 0, "Card scale": 0}
TORN = {"Foil position.y": -.2, "Foil rotation.y": 720, "Foil rotation.z": 4, "Strip scale": 0, "Glow scale": 1.25, "Left position.x": -.37, "Left position.y": .6,
        "Left rotation.z": 15, "Left scale": .4, "Middle position.y": .72, "Middle scale": .46, "Right position.x": .37, "Right position.y": .6,
        "Right rotation.z": -15, "Right scale": .4}
GONE = {"Foil scale": 0, "Strip scale": 0}


def out(field, start, first=1.08, seconds=.34):
    """Flies out of the torn pack, a little too far."""
    end = TORN[field]
    return [(0, start), (first, start), (first + seconds * .7, start + (end - start) * 1.12), (first + seconds, end)]


def float_by(field, by, seconds=1.6):
    return [(0, TORN[field]), (seconds / 2, TORN[field] + by), (seconds, TORN[field])]


CLIPS = {
    "Fall": ({"Foil position.y": [(0, 2.5), (.1, 1.9), (.42, .06), (.54, .17), (.68, .12)], "Foil rotation.z": [(0, 20), (.42, -6), (.68, -3)],
              "Foil scale": [(0, 1.1), (.42, 1), (.47, .94), (.6, 1.02), (.7, 1)], "Shadow scale": [(0, 0), (.2, .3), (.42, 1), (.7, .95)]},
             [(.42, "PlayPackGroundHitSound", "")]),
    "Breathe": ({"Foil position.y": [(0, .12), (1, .15), (2, .12), (3, .15), (4, .12)], "Foil rotation.y": [(0, 0), (1, 17), (2, 0), (3, -17), (4, 0)],
                 "Foil scale": [(0, 1), (1, 1.025), (2, 1), (3, 1.025), (4, 1)], "Shadow scale": [(0, .95), (1, .88), (2, .95), (3, .88), (4, .95)]}, []),
    "StartTwist": ({"Foil position.y": [(0, .12), (.14, .04), (.55, .5), (.9, .42), (1.1, -.26), (1.22, -.2)], "Foil rotation.y": [(0, 0), (.14, -28), (1, 720)],
                    "Foil rotation.z": [(0, -3), (.55, 9), (1.1, 4)], "Foil scale": [(0, 1), (.14, .92), (.55, 1.12), (1.1, 1), (1.15, .95), (1.26, 1)],
                    "Strip position.x": [(0, 0), (1.1, 0), (1.34, .42), (1.7, 1.2)], "Strip position.y": [(0, 0), (1.1, 0), (1.34, .22), (1.7, -.3)],
                    "Strip rotation.z": [(0, 0), (1.1, 0), (1.34, -24), (1.7, -120)], "Strip scale": [(0, 1), (1.6, 1), (1.7, 0)],
                    "Shadow scale": [(0, .95), (.14, 1), (.55, .4), (1.1, 1), (1.25, 0)], "Glow scale": [(0, 0), (1.08, 0), (1.18, 1.9), (1.5, 1.25)],
                    "Flash scale": [(0, 0), (1.08, 0), (1.13, 2.3), (1.32, 0)]}
                   | {f: out(f, REST[f]) for f in TORN if f.split()[0] in ("Left", "Middle", "Right")},
                   [(0, "PlayPackTwistSound", ""), (.35, "PlayPackFlip1Sound", ""), (.75, "PlayPackFlip2Sound", ""), (1.1, "PlayPackGroundHitSound", "")]),
    "Torn": (TORN | {f: float_by(f, b) for f, b in (("Left position.y", .02), ("Middle position.y", .035), ("Right position.y", .02), ("Glow scale", .15),
                                                     ("Foil position.y", .012))}, []),
    "DrawCard": (GONE | {"Card position.y": [(0, .1), (.3, .46), (.44, .42)], "Card rotation.y": [(0, -250), (.06, -240), (.42, 0)],
                         "Card scale": [(0, 0), (.05, .25), (.28, 1.12), (.46, 1.02)], "Glow position.y": .42, "Glow scale": [(0, 1), (.3, 2.4), (.6, 1.9)],
                         "Flash position.y": [(0, .1), (.4, .42)], "Flash scale": [(0, 3.4), (.08, 3), (.36, 0)]}, [(.3, "PlayPackBumpSound", "1")]),
    "End": (GONE | {"Card position.y": [(0, .42), (.1, .36), (.38, 2.3)], "Card scale": [(0, 1.02), (.1, .98), (.38, .8)], "Glow position.y": .42,
                    "Glow scale": [(0, 1.9), (.25, 0)]}, []),
}
# The first one is where it begins.
STATES = "{name=Fall next=Breathe} {name=Breathe triggers=[none] loops=true} {name=StartTwist next=Torn} {name=Torn triggers=[none] loops=true} {name=DrawCard} {name=End}"


def moves():
    with open(os.path.join(FOLDER, "../../squad/packs/pack_moves.data"), "w") as f:
        f.write("// Made by tools/art/effects/pack.py. Each clip sets everything, so that it fits any pose.\nAnimatorController\n    clips=[\n")
        for name, (values, events) in CLIPS.items():
            f.write("        {name=%s values=[\n" % name)
            for field, keys in (REST | values).items():
                keys = keys if isinstance(keys, list) else [(0, keys)]
                path, what = field.split()
                f.write("            {object=%s field=%s times=[%s] values=[%s]}\n" % (
                    "Foil/Strip" if path == "Strip" else path, what, " ".join("%g" % t for t, _ in keys), " ".join("%g" % max(v, .0001) if what == "scale" else "%g" % v for _, v in keys)))
            f.write("        ] events=[%s]}\n" % " ".join('{time=%g method=%s text="%s"}' % e for e in events))
        f.write("    ]\n    states=[%s]\n" % STATES)


if __name__ == "__main__":
    os.makedirs(FOLDER, exist_ok=True)
    write("body", -.5, TEAR, 18)
    write("strip", TEAR, .5, 4)
    moves()
