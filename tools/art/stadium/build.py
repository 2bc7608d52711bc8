"""Builds the stadium into assets/.  Run: blender --background --python build.py
Names after -- remake only those pictures, for example: -- crowd stand
(turf props grass crowd stand net sky lights); "-- none" remakes the meshes only."""
import os
import shutil
import sys
import tempfile
import time
sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import crowd
import grass
import props
import sky
import stand
from glb import Scene, unpack
from picture import save_jpeg, save_png

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../../assets")
PICTURES = tempfile.mkdtemp()       # only while building: the files carry their pictures
only = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []


def file(name):
    if name.endswith(".glb"):
        return os.path.join(ASSETS, "models", name)
    return os.path.join(ASSETS, "textures/match", name) if name == "grass_detail.jpg" else os.path.join(PICTURES, name)


def pictures():
    def make(name, work):
        if only and name not in only:
            return
        start = time.time()
        work()
        print(f"{name}: {time.time() - start:.1f} s", flush=True)

    def turf():
        detail, lines = grass.detail_pictures()
        save_jpeg(file("grass_detail.jpg"), detail, 88)
        save_png(file("lines.png"), lines)
    make("turf", turf)
    make("crowd", lambda: save_png(file("crowd.png"), crowd.picture()))
    make("stand", lambda: save_jpeg(file("stand.jpg"), stand.texture(), 90))
    make("props", lambda: save_jpeg(file("props.jpg"), props.picture(), 92))
    make("grass", lambda: save_jpeg(file("grass.jpg"), grass.colour_map(file("props.jpg")), 92))
    make("net", lambda: save_png(file("net.png"), props.net_picture()))
    make("sky", lambda: save_jpeg(file("sky.jpg"), sky.picture(), 92))
    make("lights", lambda: save_png(file("lights.png"), sky.lights_picture()))


def stadium():
    s = Scene()
    s.material("sky", file("sky.jpg"), clamp=True)
    s.material("grass", file("grass.jpg"), clamp=True,
               extras={"detail": "grass_detail.jpg", "detailTexCoord": 1, "detailScale": 2.0})
    s.material("lines", file("lines.png"), "BLEND")
    s.material("stand", file("stand.jpg"))
    s.material("crowd", file("crowd.png"), "MASK", .5, two_sided=True, extras={"cheerOffset": [0, .5]})
    s.material("lights", file("lights.png"), "BLEND", clamp=True)
    s.add("Sky", sky.dome(), "sky")
    s.add("Grass", grass.pitch(), "grass", uv2=True)
    s.add("stadium_grassLines_02", grass.lines(), "lines")
    panels, steel = sky.lamps()
    building = stand.structure()
    building.add(steel)
    s.add("Stadium_Part1", building, "stand")
    near, rest = stand.people()
    s.add("Crowds_Part1", near, "crowd", uv2=True)
    s.add("Crowds_Part2", rest, "crowd", uv2=True)
    panels.add(sky.haze())
    s.add("Lights1", panels, "lights")
    s.add("Lights", sky.glow(), "lights")
    s.save(file("stadium.glb"))
    return s


def loose():
    s = Scene()
    s.material("props", file("props.jpg"), clamp=True)
    s.material("net", file("net.png"), "BLEND", two_sided=True)
    s.add("Goal", props.goal(), "props")
    net, grids = props.net()
    s.add("Net", net, "net", uv2=True, extras={"grids": grids})
    s.add("CornerFlags", props.corner_flags(), "props")
    s.add("Boards", props.boards(), "props")
    s.add("Flags", props.flags(), "props")
    s.add("Scoreboard", props.scoreboard(), "props")
    s.save(file("props.glb"))
    return s


begin = time.time()
if only:
    for name in ("stadium.glb", "props.glb"):
        unpack(file(name), PICTURES)
pictures()
total = 0
for name, scene in (("stadium.glb", stadium()), ("props.glb", loose())):
    total += sum(scene.triangles.values())
    print(name, os.path.getsize(file(name)), "bytes", scene.triangles)
shutil.rmtree(PICTURES)
print("triangles", total, "| seconds", round(time.time() - begin))
