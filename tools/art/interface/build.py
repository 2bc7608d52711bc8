#!/usr/bin/python3
"""Renders every picture of the game and packs the sprites into atlases.

usage: ./build.py [text]     with a text: only the textures whose path holds it; "sprites": only the atlas
needs: rsvg-convert, pngquant, python3-pil, python3-numpy and the fonts of style.md

assets/Atlases/NewUIAtlas.*     the picture, its material, and the record of the sprites: all in pixels of the atlas
assets/Torvane/...              pictures that are loaded by path
"""
import importlib
import io
import json
import os
import subprocess
import sys
import time
from concurrent.futures import ThreadPoolExecutor

for _lib in ("OMP", "OPENBLAS", "MKL", "RAYON"):      # the two workers below are all the threads that are used
    os.environ[_lib + "_NUM_THREADS"] = "1"
import numpy as np  # noqa: E402
from PIL import Image  # noqa: E402

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, HERE)
sys.dont_write_bytecode = True
from sprites import kit  # noqa: E402

for _module in sorted(os.listdir(os.path.join(HERE, "sprites"))):          # a new file there needs no line here
    if _module.endswith(".py") and _module not in ("__init__.py", "kit.py"):
        importlib.import_module("sprites." + _module[:-3])

ASSETS = os.path.join(HERE, "../../../assets")
SCALE = 2            # atlas pixels per design pixel
SIDE = 2048          # largest atlas
EDGE = 4             # pixels repeated around each sprite, so that smaller versions of the atlas don't mix neighbours
WORKERS = 2


def render(w, h, painter, scale):
    s = kit.Svg(w, h)
    made = painter(s)
    if isinstance(made, Image.Image):
        return made
    png = subprocess.run(["rsvg-convert", "-f", "png"], input=s.source(scale).encode(), stdout=subprocess.PIPE, check=True).stdout
    return Image.open(io.BytesIO(png)).convert("RGBA")


def bleed(im, steps=4):
    """Carries the colour of the edge into the clear pixels beside it, so that filtering shows no dark rim."""
    a = np.array(im)
    known = a[..., 3] > 0
    rgb = a[..., :3].astype(np.float32)
    for _ in range(steps):
        total = np.zeros_like(rgb)
        count = np.zeros(known.shape, np.float32)
        for dy, dx in ((0, 1), (0, -1), (1, 0), (-1, 0)):
            k = np.roll(known, (dy, dx), (0, 1))
            total += np.roll(rgb, (dy, dx), (0, 1)) * k[..., None]
            count += k
        new = ~known & (count > 0)
        rgb[new] = total[new] / count[new][:, None]
        known |= new
    a[..., :3] = rgb.astype(np.uint8)
    return Image.fromarray(a, "RGBA")


def extruded(im):
    return Image.fromarray(np.pad(np.array(im), ((EDGE, EDGE), (EDGE, EDGE), (0, 0)), mode="edge"), "RGBA")


class Shelf:
    """Free rectangles of one atlas; the tightest one is taken."""
    def __init__(self, w, h):
        self.free = [(0, 0, w, h)]

    def place(self, w, h):
        best = None
        for x, y, fw, fh in self.free:
            if w <= fw and h <= fh:
                score = (min(fw - w, fh - h), max(fw - w, fh - h))
                if best is None or score < best[0]:
                    best = (score, x, y)
        if best is None:
            return None
        _, px, py = best
        out = []
        for x, y, fw, fh in self.free:
            if px >= x + fw or px + w <= x or py >= y + fh or py + h <= y:
                out.append((x, y, fw, fh))
                continue
            if px > x:
                out.append((x, y, px - x, fh))
            if px + w < x + fw:
                out.append((px + w, y, x + fw - px - w, fh))
            if py > y:
                out.append((x, y, fw, py - y))
            if py + h < y + fh:
                out.append((x, py + h, fw, y + fh - py - h))
        self.free = [r for i, r in enumerate(out) if not any(
            i != j and q[0] <= r[0] and q[1] <= r[1] and q[0] + q[2] >= r[0] + r[2] and q[1] + q[3] >= r[1] + r[3] and (q != r or j < i)
            for j, q in enumerate(out))]
        return px, py


def build_atlases():
    folder = os.path.join(ASSETS, "Atlases")
    os.makedirs(folder, exist_ok=True)
    with ThreadPoolExecutor(WORKERS) as pool:
        images = dict(zip(kit.SPRITES, pool.map(lambda v: render(v[0], v[1], v[3], SCALE), kit.SPRITES.values())))
    items = []
    for name, im in images.items():
        border = kit.SPRITES[name][2]
        pad = (0, 0, 0, 0)
        if border is None:
            box = im.getchannel("A").getbbox()
            if box:
                pad = (box[0], box[1], im.width - box[2], im.height - box[3])
                im = im.crop(box)
        items.append((name, extruded(bleed(im)), border, pad))
    items.sort(key=lambda t: (-max(t[1].size), -t[1].width * t[1].height))
    pages = []
    for name, im, border, pad in items:
        for page in pages:
            spot = page["shelf"].place(*im.size)
            if spot:
                break
        else:
            page = {"shelf": Shelf(SIDE, SIDE), "parts": []}
            pages.append(page)
            spot = page["shelf"].place(*im.size)
        page["parts"].append((name, im, border, pad, spot))
    for n, page in enumerate(pages):
        title = "NewUIAtlas" + ("_%d" % (n + 1) if n else "")
        high = max(s[1] + i.height for _, i, _, _, s in page["parts"])
        high = SIDE if high > SIDE // 2 else 1 << (high - 1).bit_length()
        sheet = Image.new("RGBA", (SIDE, high))
        listing = {}
        for name, im, border, pad, (x, y) in page["parts"]:
            sheet.paste(im, (x, y))
            listing[name] = dict(name=name, x=x + EDGE, y=y + EDGE, width=im.width - 2 * EDGE, height=im.height - 2 * EDGE)
            for what, values in (("border", [v * SCALE for v in border or (0, 0, 0, 0)]), ("trimmed", pad)):
                listing[name] |= {what + side: v for side, v in zip(("Left", "Top", "Right", "Bottom"), values) if v}
        sheet.save(os.path.join(folder, title + ".png"), optimize=True)
        with open(os.path.join(folder, title + ".material"), "w") as f:
            f.write("shader=Kavrin/GUI/Unified _MainTex=Atlases/%s\n" % title)
        with open(os.path.join(folder, title + ".data"), "w") as f:
            f.write("UIAtlas\n    material=Atlases/%s atlasResolutionHeight=%d\n    mSprites=[\n" % (title, 1422 * SCALE))
            for _, q in sorted(listing.items()):
                f.write("        {%s}\n" % " ".join("%s=%s" % (k, json.dumps(v)) for k, v in q.items()))
            f.write("    ]\n")
        print("%s: %d sprites, %d x %d, %d kB" % (title, len(listing), SIDE, high, os.path.getsize(os.path.join(folder, title + ".png")) // 1024))


def build_textures(wanted=""):
    folder = ASSETS

    def one(item):
        path, (w, h, scale, quality, painter) = item
        im = render(w, h, painter, scale)
        target = os.path.join(folder, path)
        os.makedirs(os.path.dirname(target), exist_ok=True)
        if path.endswith(".jpg"):
            im.convert("RGB").save(target, quality=quality or 88, optimize=True)
        else:
            bleed(im).save(target)
            subprocess.run(["pngquant", "--force", "--skip-if-larger", "--speed", "3", "--quality", "82-98", "--ext", ".png", target], check=False)
        return path, {"width": im.width, "height": im.height, "kB": round(os.path.getsize(target) / 1024, 1)}
    with ThreadPoolExecutor(WORKERS) as pool:
        listing = dict(pool.map(one, [i for i in kit.TEXTURES.items() if wanted in i[0]]))
    print("%d textures, %.1f MB" % (len(listing), sum(v["kB"] for v in listing.values()) / 1024))


if __name__ == "__main__":
    start = time.time()
    only = sys.argv[1] if len(sys.argv) > 1 else ""
    if not only or only == "sprites":
        build_atlases()
    if only != "sprites":
        build_textures(only)
    print("%.0f s" % (time.time() - start))
