"""Pieces that the screens of cards, duels, events and store share, beside those of parts.py."""
import os
import random
import re
import sys

sys.dont_write_bytecode = True
from PIL import Image, ImageChops, ImageDraw  # noqa: E402

import canvas  # noqa: E402
from canvas import Canvas, px  # noqa: E402
from facts import ARENA, LANGUAGE, WORLD, Player, Rival, arena, arena_name, around, left, loud, number, say  # noqa: E402,F401
from parts import *  # noqa: F401,F403,E402
from parts import button, popup  # noqa: E402
from screens import GROUND, GOLD_PACK, NEON, PACK, PLATINUM, SILVER, TEAM, bundle  # noqa: E402,F401

HERE = os.path.dirname(os.path.abspath(__file__))
RAYS = "Torvane/Textures/Common/light_rays.png"
CELEBRATE = "Torvane/Textures/Backgrounds/celebrate_%s.jpg"
PALE, MINT, LEMON = "#DCE7FF", "#46FFDA", "#FFE14A"
SCREENS = {}
_behind = {}


def screen(fn):
    SCREENS[fn.__name__] = fn
    return fn


def run():
    names = [name for name in sys.argv[1:] if name != LANGUAGE]
    for name in names or SCREENS:
        SCREENS[name]().save(os.path.join(HERE, name + ("" if LANGUAGE.startswith("Default") else "_" + LANGUAGE) + ".jpg"))


def behind(fn, alpha=.72):
    """A new canvas with another screen blurred and darkened, as it lies behind popups."""
    if (fn, alpha) not in _behind:
        c = fn()
        c.dim(alpha)
        _behind[fn, alpha] = c.im
    c = Canvas()
    c.im = _behind[fn, alpha].copy()
    return c


def pitch(name, blur=0):
    """Still of the match, made by pitch.py."""
    c = Canvas("../tools/art/interface/mockups/pitch/%s.jpg" % name)
    if blur:
        c.dim(blur)
    return c


def rays(c, cx, cy, size, alpha=.3, turn=6, tint=None):
    im = canvas.tinted(Image.open(os.path.join(canvas.ASSETS, RAYS)).convert("RGBA").resize((px(size), px(size)), Image.BILINEAR).rotate(turn, Image.BICUBIC), tint, alpha)
    c.paste(im, cx - size / 2, cy - size / 2)


def words_of(text):
    """Parts between which a line may break, each with the blank that stands before it."""
    if LANGUAGE not in ("ja_JP", "zh_CN", "zh_TW"):
        return [" " + word for word in text.split(" ")]
    grain = r"[ァ-ヶー]+[をがにはでとのへも]?|[一-龯々]+[ぁ-ん]*|[ぁ-ん]+" if LANGUAGE == "ja_JP" else r"[一-龯]{1,2}"
    return re.findall(r"[（「]?(?:" + grain + r"|[A-Za-z0-9+%.,:-]+| |.)[！？。、，：）」!?]*", text)


def wrapped(c, text, size, width, face):
    rows, row = [], ""
    for word in words_of(text):
        if row.strip() and c.measure((row + word).strip(), size, face) > width:
            rows, row = rows + [row.strip()], ""
        row += word
    return rows + [row.strip()]


def even(c, x, cy, text, size, width, most=3, gap=1.36, high=None, **style):
    """Text in lines of about the same length whose middle is cy; smaller letters when it would need more lines or more height."""
    face = style.get("face", "bold")
    rows = wrapped(c, text, size, width, face)
    while size > 21 and (len(rows) > most or high and len(rows) * size * gap > high or max(c.measure(row, size, face) for row in rows) > width):
        size -= 1
        rows = wrapped(c, text, size, width, face)
    narrow = width
    while len(rows) > 1 and narrow > 60:
        narrow -= 10
        shorter = wrapped(c, text, size, narrow, face)
        if len(shorter) > len(rows) or max(c.measure(row, size, face) for row in shorter) > width:
            break
        rows = shorter
    for i, row in enumerate(rows):
        c.text(x, cy + (i - (len(rows) - 1) / 2) * size * gap, row, size, width=width, **style)


def confetti(c, seed=1, count=70, box=(0, 0, 800, 1422), avoid=None):
    """Paper in the air; none falls on the rectangle to avoid."""
    rnd = random.Random(seed)
    for _ in range(count):
        x, y, l = rnd.uniform(box[0], box[2]), rnd.uniform(box[1], box[3]), rnd.uniform(7, 17)
        hue, turn = rnd.choice(("#FFD23A", "#FF5CC0", "#46D4FF", "#FFFFFF", "#8CFF7A", "#FF8A4A")), rnd.uniform(0, 180)
        if avoid and avoid[0] < x < avoid[2] and avoid[1] < y < avoid[3]:
            continue
        piece = Image.new("RGBA", (px(l), px(l * rnd.uniform(.5, 1.5))), hue)
        piece = piece.rotate(turn, Image.BICUBIC, expand=True)
        c.paste(canvas.tinted(piece, None, rnd.uniform(.65, 1)), x, y)


def sparks(c, points, colour="#FFFDE0"):
    """Four-pointed lights: x, y and radius of each."""
    for x, y, r in points:
        im = Image.new("RGBA", (px(2 * r), px(2 * r)))
        k, q = px(r), px(r) * .17
        ImageDraw.Draw(im).polygon([(k, 0), (k + q, k - q), (2 * k, k), (k + q, k + q), (k, 2 * k), (k - q, k + q), (0, k), (k - q, k - q)], fill=colour)
        c.icon("glow_round", x, y, r * 2.6, tint=colour, alpha=.6)
        c.paste(im, x - r, y - r)


def picture(c, path, x, y, w, h, radii=(0, 0, 0, 0), crop=None, side=False):
    """A picture that fills its box, with a radius for each corner: upper left, upper right, lower right, lower left."""
    im = Image.open(os.path.join(canvas.ASSETS, path)).convert("RGBA")
    if side:                      # turned, so that what was above stands on the left
        im = im.transpose(Image.ROTATE_90)
    if crop:
        im = im.crop(tuple(int(v * s) for v, s in zip(crop, im.size * 2)))
    k = max(px(w) / im.width, px(h) / im.height)
    im = im.resize((round(im.width * k) + 1, round(im.height * k) + 1), Image.LANCZOS)
    dx, dy = (im.width - px(w)) // 2, (im.height - px(h)) // 2
    im = im.crop((dx, dy, dx + px(w), dy + px(h)))
    mask = Image.new("L", im.size, 255)
    for i, r in enumerate(radii):
        r = px(r)
        if r:
            corner = Image.new("L", (r * 2, r * 2), 0)
            ImageDraw.Draw(corner).ellipse((0, 0, 2 * r - 1, 2 * r - 1), 255)
            right, low = i in (1, 2), i in (2, 3)
            part = corner.crop((r * right, r * low, r + r * right, r + r * low))
            mask.paste(part, ((im.width - r) * right, (im.height - r) * low))
    im.putalpha(ImageChops.multiply(im.getchannel("A"), mask))
    c.paste(im, x, y)


def poster(c, x, y, w, h, path, high, title, dark=False, close=True, crop=None):
    """Popup of an event: a picture as its head, the title on a ribbon at the picture's lower edge."""
    c.sprite("shadow_soft", x - 26, y - 14, w + 52, h + 58)
    c.sprite("popup_body", x, y, w, h)
    picture(c, path, x + 5, y + 5, w - 10, high, (27, 27, 0, 0), crop)
    c.fill(x + 5, y + high + 5, w - 10, 4, "#5B92FF", .8)
    ribbon(c, x + w / 2, y + high + 2, title, w - 110, dark)
    if close:
        closer(c, x + w, y)


def ribbon(c, cx, cy, words, most=560, dark=False, size=46, high=86):
    """Slanted plate for a title; gold with dark words when something was won."""
    wide = min(most, c.measure(words, size, "display") + 110)
    c.sprite("title_ribbon" if dark else "title ribbon", cx - wide / 2, cy - high / 2, wide, high)
    c.text(cx, cy - 4, words, size, INK if dark else "#FFFFFF", face="display", align="m", edge=None if dark else "#0D2E86", width=wide - 84)


def closer(c, right, top):
    c.sprite("ui_btn_red_regular", right - 84, top - 14, 88, 92)
    c.icon("X", right - 40, top + 28, 48)


def golden(c, x, y, w, h, parts, size=None):
    """The one main action, with its halo."""
    c.sprite("glow_soft", x - 24, y - 22, w + 48, h + 48, tint="#FFC81F", alpha=.6)
    button(c, x, y, w, h, "yellow", parts, size)


def chip(c, cx, cy, parts, gap=8, high=52, pad=24, align="m"):
    """Dark pill around a row of icons and words."""
    wide = sum(p[2] if p[0] == "icon" else c.measure(p[1], p[2], (p[3] if len(p) > 3 else {}).get("face", "bold")) for p in parts) + gap * (len(parts) - 1) + 2 * pad
    x = cx - wide * {"m": .5, "l": 0, "r": 1}[align]
    c.sprite("toast", x, cy - high / 2, wide, high)
    c.row(x + wide / 2, cy - 1, parts, gap)
    return wide


def badge(c, cx, cy, words, hue="#FFC81F", colour=INK, size=25, most=220, edge=None):
    """Small slanted tag."""
    wide = min(most, c.measure(words, size, "display") + size * 1.7)
    c.sprite("tag_slant", cx - wide / 2, cy - size * .8, wide, size * 1.62, tint=hue)
    c.text(cx, cy, words, size, colour, face="display", align="m", width=wide - size * 1.1, edge=edge)
    return wide


def ball(c, kind, cx, cy, size, shade=True):
    """A ball that stands on its shadow; cx, cy is its middle."""
    if shade:
        c.texture("Torvane/Textures/Match/ball_shadow.png", cx - size * .52, cy + size * .36, size * 1.04, size * .26)
    c.texture("Torvane/Textures/Balls/ball_%d.png" % kind, cx - size / 2, cy - size / 2, size)


def pie(c, x, y, w, h, part, radius=14, alpha=.62):
    """Time until the next shot: a dark fan over the shooter's card."""
    im = Image.new("L", (px(w), px(h)), 0)
    r = max(im.size)
    ImageDraw.Draw(im).pieslice((im.width / 2 - r, im.height / 2 - r, im.width / 2 + r, im.height / 2 + r), -90 + 360 * (1 - part), 270, fill=int(255 * alpha))
    mask = Image.new("L", im.size, 0)
    ImageDraw.Draw(mask).rounded_rectangle((0, 0, im.width - 1, im.height - 1), px(radius), 255)
    shade = Image.new("RGBA", im.size, "#050D30")
    shade.putalpha(ImageChops.multiply(im, mask))
    c.paste(shade, x, y)


def spotlight(c, x, y, w, h, radius=26, alpha=.75):
    """Darkens everything but one part of the screen and frames that part in gold."""
    clean = c.im.copy()
    c.fill(0, 0, c.w, c.h, "#050D30", alpha)
    c.sprite("glow_soft", x - 30, y - 30, w + 60, h + 60, tint="#FFD95A", alpha=.85)
    mask = Image.new("L", c.im.size, 0)
    ImageDraw.Draw(mask).rounded_rectangle((px(x), px(y), px(x + w), px(y + h)), px(radius), 255)
    c.im.paste(clean, (0, 0), mask)
    c.sprite("Flat Outline", x - 5, y - 5, w + 10, h + 10, tint="#FFD23A")


def torn(c, kind, x, y, w, turn=0, seed=4):
    """A pack whose upper end has been ripped off, with light coming out of it."""
    im = Image.open(os.path.join(canvas.ASSETS, PACK % kind)).convert("RGBA")
    im = im.resize((px(w), round(px(w) * im.height / im.width)), Image.LANCZOS)
    rnd, cut, n = random.Random(seed), im.height * .2, 17
    edge = [(im.width * i / n, cut + rnd.uniform(-1, 1) * im.height * .022 + im.height * .03 * (i / n)) for i in range(n + 1)]
    low, up = Image.new("L", im.size, 0), Image.new("L", im.size, 0)
    ImageDraw.Draw(low).polygon(edge + [(im.width, im.height), (0, im.height)], 255)
    ImageDraw.Draw(up).polygon(edge + [(im.width, 0), (0, 0)], 255)
    parts = []
    for mask in (low, up):
        part = im.copy()
        part.putalpha(ImageChops.multiply(im.getchannel("A"), mask))
        parts.append(part)
    body, lid = parts
    lid = lid.crop((0, 0, im.width, int(cut * 1.5)))
    if turn:
        old = body.size
        body = body.rotate(turn, Image.BICUBIC, expand=True)
        x, y = x - (body.width - old[0]) / 2 / canvas.K, y - (body.height - old[1]) / 2 / canvas.K
    return body, lid, x, y


def header_money(c):
    """The counters alone, as they lie over popups."""
    money(c, 254, 28, 220, "coin_icon", number(5240), False)
    money(c, 488, 28, 196, "gem_icon", number(64), False)
