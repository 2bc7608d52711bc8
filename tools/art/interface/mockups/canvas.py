"""Composes screens from the packed atlas the way the game does: nine-slices, padding, tints, text styles."""
import json
import os
import re

import numpy as np
from PIL import Image, ImageChops, ImageDraw, ImageFilter, ImageFont

from facts import HOME, LANGUAGE

ASSETS = str(HOME / "assets")
K = 2                                     # drawn at twice the design size
NOTO = "/usr/share/fonts/truetype/noto/NotoSans-"
FACES = {"display": NOTO + "CondensedBlackItalic.ttf", "bold": NOTO + "CondensedBold.ttf", "text": NOTO + "SemiCondensedSemiBold.ttf",
         "black": NOTO + "CondensedBlack.ttf"}
HAN = {"ja_JP": 0, "ko_KR": 1, "zh_CN": 2, "zh_TW": 3}          # faces of one file
WORD = "(?:[\u30a1-\u30ff]+|[!-~]+|.(?:\u3063.)*)[\u3001\u3002\uff01\uff0c\uff1a\uff1f\u300d\uff09\u3063\u3083\u3085\u3087]*"
SMALLEST = 20                                                   # letters below this are reported
_fonts, _textures = {}, {}


def _sprites():
    """The records of the atlas, one a line: {name="X" x=1805 ...}."""
    for line in open(os.path.join(ASSETS, "Atlases/NewUIAtlas.data"), encoding="utf-8"):
        if "{" in line:
            q = {key: json.loads(value) for key, value in re.findall(r'(\w+)=("[^"]*"|-?\d+)', line)}
            for what, old in (("border", "border"), ("padding", "trimmed")):
                q[what] = {side: q.get(old + side.capitalize(), 0) for side in ("left", "top", "right", "bottom")}
            yield q["name"], q


ATLAS = {"scale": 2, "sprites": dict(_sprites())}
SHEET = Image.open(os.path.join(ASSETS, "Atlases/NewUIAtlas.png")).convert("RGBA")


def font(face, size, text):
    """The face, or one that has the letters of East Asia when the text needs them."""
    if any(letter > "\u2e80" for letter in text):
        face = HAN[LANGUAGE if LANGUAGE in HAN else "ko_KR" if any("\uac00" <= letter <= "\ud7a3" for letter in text) else "zh_CN"]
    key = (face, round(size * K))
    if key not in _fonts:
        _fonts[key] = (ImageFont.truetype("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", key[1], face) if isinstance(face, int)
                       else ImageFont.truetype(FACES[face], key[1]))
    return _fonts[key]


def px(v):
    return int(round(v * K))


def sprite_image(name):
    q = ATLAS["sprites"][name]
    return SHEET.crop((q["x"], q["y"], q["x"] + q["width"], q["y"] + q["height"])), q


def design_size(name):
    q = ATLAS["sprites"][name]
    p = q["padding"]
    s = ATLAS["scale"]
    return (q["width"] + p["left"] + p["right"]) / s, (q["height"] + p["top"] + p["bottom"]) / s


def tinted(im, tint, alpha=1.0):
    if tint:
        c = tuple(int(tint[i:i + 2], 16) for i in (1, 3, 5))
        im = ImageChops.multiply(im, Image.new("RGBA", im.size, c + (255,)))
    if alpha < 1:
        im = im.copy()
        im.putalpha(im.getchannel("A").point(lambda v: int(v * alpha)))
    return im


def nine(im, b, w, h):
    """Corners keep their size, edges stretch in one direction."""
    l, t, r, o = b["left"], b["top"], b["right"], b["bottom"]
    if l + r > w:
        k = w / (l + r)
        l2, r2 = int(l * k), w - int(l * k)
    else:
        l2, r2 = l, r
    if t + o > h:
        k = h / (t + o)
        t2, o2 = int(t * k), h - int(t * k)
    else:
        t2, o2 = t, o
    out = Image.new("RGBA", (w, h))
    xs, ys = (0, l, im.width - r, im.width), (0, t, im.height - o, im.height)
    xd, yd = (0, l2, w - r2, w), (0, t2, h - o2, h)
    for i in range(3):
        for j in range(3):
            sw, sh, dw, dh = xs[i + 1] - xs[i], ys[j + 1] - ys[j], xd[i + 1] - xd[i], yd[j + 1] - yd[j]
            if min(sw, sh, dw, dh) > 0:
                part = im.crop((xs[i], ys[j], xs[i + 1], ys[j + 1]))
                out.paste(part if part.size == (dw, dh) else part.resize((dw, dh), Image.BILINEAR), (xd[i], yd[j]))
    return out


class Canvas:
    def __init__(self, ground=None, w=800, h=1422):
        self.w, self.h = w, h
        self.im = Image.new("RGBA", (px(w), px(h)), "#0A1A4C")
        if ground:
            self.texture(ground, 0, 0, w, h)

    # ------------------------------------------------------------ pictures
    def paste(self, im, x, y):
        self.im.alpha_composite(im, (max(0, px(x)), max(0, px(y))), (max(0, -px(x)), max(0, -px(y))))

    def sprite(self, name, x, y, w=None, h=None, tint=None, alpha=1.0, turn=0, flip=False):
        """x, y is the upper left corner in design pixels; without w and h the picture keeps its size."""
        im, q = sprite_image(name)
        dw, dh = design_size(name)
        if any(q["border"].values()):
            im = nine(im, q["border"], px(w or dw), px(h or dh))
        else:
            if w and not h:
                h = dh * w / dw
            elif h and not w:
                w = dw * h / dh
            w, h = w or dw, h or dh
            p = q["padding"]
            kx, ky = w / dw, h / dh
            im = im.resize((max(1, round(im.width * kx * K / 2)), max(1, round(im.height * ky * K / 2))), Image.LANCZOS) if (kx, ky) != (1, 1) else im
            x, y = x + p["left"] / 2 * kx, y + p["top"] / 2 * ky
        if flip:
            im = im.transpose(Image.FLIP_LEFT_RIGHT)
        if turn:
            old = im.size
            im = im.rotate(turn, Image.BICUBIC, expand=True)
            x, y = x - (im.width - old[0]) / 2 / K, y - (im.height - old[1]) / 2 / K
        self.paste(tinted(im, tint, alpha), x, y)

    def icon(self, name, cx, cy, size, **kw):
        w, h = design_size(name)
        k = size / max(w, h)
        self.sprite(name, cx - w * k / 2, cy - h * k / 2, w * k, h * k, **kw)

    def texture(self, path, x, y, w, h=None, radius=0, alpha=1.0, gray=False, blur=0, turn=0, crop=None, tint=None):
        if path not in _textures:
            _textures[path] = Image.open(os.path.join(ASSETS, path)).convert("RGBA")
        im = _textures[path]
        if crop:
            im = im.crop(tuple(int(c * s) for c, s in zip(crop, im.size * 2)))
        h = h or w * im.height / im.width
        im = im.resize((px(w), px(h)), Image.LANCZOS)
        if gray:
            a = im.getchannel("A")
            im = im.convert("L").convert("RGBA")
            im.putalpha(a)
        if blur:
            im = im.filter(ImageFilter.GaussianBlur(px(blur)))
        if radius:
            m = Image.new("L", im.size, 0)
            ImageDraw.Draw(m).rounded_rectangle((0, 0, im.width - 1, im.height - 1), px(radius), 255)
            im.putalpha(ImageChops.multiply(im.getchannel("A"), m))
        if turn:
            old = im.size
            im = im.rotate(turn, Image.BICUBIC, expand=True)
            x, y = x - (im.width - old[0]) / 2 / K, y - (im.height - old[1]) / 2 / K
        self.paste(tinted(im, tint, alpha), x, y)

    def fill(self, x, y, w, h, colour, alpha=1.0):
        c = tuple(int(colour[i:i + 2], 16) for i in (1, 3, 5))
        self.paste(Image.new("RGBA", (px(w), px(h)), c + (int(255 * alpha),)), x, y)

    def dim(self, alpha=.72):
        """Ground of a popup: the screen behind is blurred and darkened, less in the middle and more in its corners."""
        small = self.im.resize((self.im.width // 4, self.im.height // 4), Image.BILINEAR).filter(ImageFilter.GaussianBlur(4))
        self.im = small.resize(self.im.size, Image.BILINEAR)
        shade = Image.radial_gradient("L").resize(self.im.size, Image.BILINEAR).point(lambda v: int(255 * min(1, alpha - .08 + .2 * (v / 255) ** 1.4)))
        self.im.paste(Image.new("RGBA", self.im.size, "#050D30"), (0, 0), shade)

    def ball(self, kind, cx, cy, size, turn=(.5, -.35)):
        """The ball as the 3D view of the menu shows it, lit by the floodlights and by the grass below."""
        n = px(size) * 2
        y, x = np.mgrid[0:n, 0:n] / (n / 2 - .5) - 1
        inside = x * x + y * y < .998
        z = np.sqrt(np.clip(1 - x * x - y * y, 0, 1))
        a, b = turn
        y2, z2 = y * np.cos(b) - z * np.sin(b), y * np.sin(b) + z * np.cos(b)
        x2, z2 = x * np.cos(a) + z2 * np.sin(a), z2 * np.cos(a) - x * np.sin(a)
        skin = np.asarray(Image.open(os.path.join(ASSETS, "Torvane/Textures/Balls/ball_surface_%d.jpg" % kind)).convert("RGB"), np.float32)
        u = ((np.arctan2(x2, z2) / (2 * np.pi) + .5) * (skin.shape[1] - 1)).astype(int)
        v = ((np.arcsin(np.clip(y2, -1, 1)) / np.pi + .5) * (skin.shape[0] - 1)).astype(int)
        light = np.clip(-.35 * x - .75 * y + .56 * z, 0, 1)
        half = np.clip(-.2 * x - .5 * y + .84 * z, 0, 1)
        rgb = skin[v, u] * ((.5 + .66 * light)[..., None] + np.clip(y, 0, 1)[..., None] * (1 - z)[..., None] * np.array([.02, .16, .03]))
        rgb = rgb * (.62 + .38 * np.clip(z * 1.9, 0, 1))[..., None] + (half ** 40 * 80)[..., None] + ((1 - z) ** 3 * np.clip(-y, 0, 1) * 70)[..., None]
        im = np.dstack([np.clip(rgb, 0, 255), inside * 255]).astype(np.uint8)
        self.paste(Image.fromarray(im, "RGBA").resize((n // 2, n // 2), Image.LANCZOS), cx - size / 2, cy - size / 2)

    # ------------------------------------------------------------ text
    def measure(self, text, size, face="bold"):
        return font(face, size, text).getlength(text) / K

    def text(self, x, cy, text, size, colour="#FFFFFF", face="bold", align="l", edge=None, shadow=None, width=None, ew=None, low=None):
        """cy is the middle of the capitals; edge is the colour of an outline, shadow that of a drop line below."""
        if width:
            wanted = size
            while self.measure(text, size, face) > width and size > 14:
                size -= 1
            if size < SMALLEST and size < wanted:
                print("small letters, %d instead of %d: %s" % (size, wanted, text))
        f = font(face, size, text)
        base = px(cy) + round(.714 * size * K / 2)
        sw = px(ew or max(2, size * .075)) if edge else 0
        ink = self.im
        d = ImageDraw.Draw(ink)
        a = {"l": "ls", "m": "ms", "r": "rs"}[align]
        if edge:
            d.text((px(x), base + px(max(1.5, size * .05))), text, font=f, fill=edge, anchor=a, stroke_width=sw, stroke_fill=edge)
            d.text((px(x), base), text, font=f, fill=edge, anchor=a, stroke_width=sw, stroke_fill=edge)
        elif shadow:
            d.text((px(x), base + px(max(1.5, size * .06))), text, font=f, fill=shadow, anchor=a)
        if low:          # letters run from colour to low
            box = d.textbbox((px(x), base), text, font=f, anchor=a)
            mask = Image.new("L", (box[2] - box[0], box[3] - box[1]))
            ImageDraw.Draw(mask).text((px(x) - box[0], base - box[1]), text, font=f, fill=255, anchor=a)
            top, bottom = (tuple(int(q[i:i + 2], 16) for i in (1, 3, 5)) for q in (colour, low))
            ramp = Image.new("RGBA", (1, 64))
            for i in range(64):
                u = min(1, max(0, (i / 63 - .3) / .6))
                ramp.putpixel((0, i), tuple(int(p + (q - p) * u) for p, q in zip(top, bottom)) + (255,))
            ramp = ramp.resize(mask.size, Image.BILINEAR)
            ramp.putalpha(mask)
            ink.alpha_composite(ramp, (box[0], box[1]))
            return self.measure(text, size, face)
        d.text((px(x), base), text, font=f, fill=colour, anchor=a)
        return self.measure(text, size, face)

    def wrap(self, text, size, width, face="bold"):
        # Without spaces a line breaks between words of one script, never before a mark or a small letter.
        words, gap = (re.findall(WORD, text), "") if LANGUAGE in HAN and LANGUAGE != "ko_KR" else (text.split(" "), " ")
        rows, row = [], ""
        for word in words:
            longer = row + gap + word if row else word
            if self.measure(longer, size, face) <= width or not row:
                row = longer
            else:
                rows, row = rows + [row], word
        return rows + [row]

    def rows(self, text, size, width, face="text"):
        return len(self.wrap(text, size, width, face))

    def lines(self, x, cy, text, size, width, most=3, gap=1.36, **style):
        """Breaks a text into lines whose middle is cy, centred ones of about the same length; smaller letters when it needs more than `most`."""
        face = style.get("face", "bold")
        while len(self.wrap(text, size, width, face)) > most and size > SMALLEST:
            size -= 1
        count, narrow = len(self.wrap(text, size, width, face)), width
        while style.get("align") == "m" and count > 1 and narrow > width / 2 and len(self.wrap(text, size, narrow - 10, face)) == count:
            narrow -= 10
        rows = self.wrap(text, size, narrow, face)
        for i, row in enumerate(rows):
            self.text(x, cy + (i - (len(rows) - 1) / 2) * size * gap, row, size, width=width, **style)

    def row(self, cx, cy, parts, gap=8, align="m"):
        """Icons and words on one line, centred as a whole: ('icon', name, size) or ('text', words, size, {...})."""
        wide = [p[2] if p[0] == "icon" else self.measure(p[1], p[2], (p[3] if len(p) > 3 else {}).get("face", "bold")) for p in parts]
        x = cx - (sum(wide) + gap * (len(parts) - 1)) * {"m": .5, "l": 0, "r": 1}[align]
        for p, w in zip(parts, wide):
            if p[0] == "icon":
                self.icon(p[1], x + w / 2, cy, p[2], **(p[3] if len(p) > 3 else {}))
            else:
                self.text(x, cy, p[1], p[2], **(p[3] if len(p) > 3 else {}))
            x += w + gap

    def save(self, path, full=False):
        if full:
            self.im.convert("RGB").save(path)
            return
        # Half the design size: enough to look things up, and the repository stays small.
        im = self.im.convert("RGB").resize((self.w // 2, self.h // 2), Image.LANCZOS)
        im.save(path, quality=84, optimize=True, progressive=True)
