"""Four pictures for each offer of the world's data, put together from pictures that exist. The content network has them."""
import os
from PIL import Image, ImageFilter
from .kit import *

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../../../assets/Torvane/")
OFFERS = "../server/data/content/offers/%d_%s.png"
GEMS, COINS = "shop/shop_gem_package_5.png", "shop/shop_package_coins_3.png"
BALL, PACK, FACE = "Textures/Balls/ball_%d.png", "Textures/Packs/pack_texture_big_%d.png", "squad/player_avatar_%d.png"

# What stands in the picture, from back to front: its file, its middle, its width and how it leans; all in parts of the width.
SUBJECTS = {
    101: [(PACK % 2, .24, .40, .34, 12), (GEMS, .56, .47, .78, 0), (BALL % 2, .22, .74, .26, 0)],
    201: [(FACE % 24, .5, .5, .98, 0)],
    301: [(PACK % 10, .5, .47, .58, -6), (COINS, .76, .77, .42, 0), (BALL % 5, .22, .77, .30, 0)],
    401: [(PACK % 3, .76, .40, .38, -12), (BALL % 4, .42, .50, .66, 0), (BALL % 1, .80, .78, .28, 0)],
}
# Badge and ribbon: light, dark, edge.
BADGES = {101: ("#FF7068", "#DC1F3E", "#4C0718"), 201: ("#FF7068", "#DC1F3E", "#4C0718"),
          301: ("#6FB4FF", "#1F5FEA", "#081D57"), 401: ("#5BE36A", "#15983A", "#033318")}
RIBBON = ("#FFE25A", "#FFAB12", "#4A2200")


def put_together(deal, size, shift=(0, 0), part=1.0):
    """The subject in a clear square of this width, with its shadow."""
    whole = Image.new("RGBA", (size, size))
    for name, x, y, wide, lean in SUBJECTS[deal]:
        im = Image.open(ASSETS + name).convert("RGBA")
        box = im.getbbox()
        im = im.crop(box) if box else im
        w = round(wide * size * part)
        im = im.resize((w, round(im.height * w / im.width)), Image.LANCZOS)
        if lean:
            im = im.rotate(lean, Image.BICUBIC, expand=True)
        at = (round((.5 + (x - .5) * part) * size - im.width / 2 + shift[0]), round((.5 + (y - .5) * part) * size - im.height / 2 + shift[1]))
        shadow = Image.new("RGBA", whole.size)
        shadow.paste((7, 17, 54, 120), (at[0], at[1] + size // 50), im)
        whole.alpha_composite(shadow.filter(ImageFilter.GaussianBlur(size / 60)))
        layer = Image.new("RGBA", whole.size)
        layer.paste(im, at, im)
        whole.alpha_composite(layer)
    return whole


for _deal in SUBJECTS:
    @texture(OFFERS % (_deal, "background"), 640, 640, deal=_deal)
    def _background(s, deal):
        return put_together(deal, 640)

    @texture(OFFERS % (_deal, "card"), 384, 288, deal=_deal)
    def _card(s, deal):
        return put_together(deal, 384, part=.74).crop((0, 48, 384, 336))

    @texture(OFFERS % (_deal, "badge"), 104, 104, scale=2, deal=_deal)
    def _badge(s, deal):
        light, dark, edge = BADGES[deal]
        s.path(rounded(star_points(52, 52, 51, .84, 14), 3), edge)
        s.path(rounded(star_points(52, 51, 46.5, .84, 14), 3), s.lin(light, dark))
        s.circle(52, 51, 33, "none", stroke=WHITE, sw=2.5, op=.5)

    @texture(OFFERS % (_deal, "ribbon"), 520, 92, scale=1.5)
    def _ribbon(s):
        light, dark, edge = RIBBON
        s.path(rounded([(26, 10), (520, 10), (496, 92), (2, 92)], 12), "#050E30", op=.45)
        s.path(rounded([(24, 0), (519, 0), (495, 84), (0, 84)], 12), edge)
        s.path(rounded([(28, 4), (514, 4), (491, 80), (6, 80)], 10), s.lin(light, dark))
        s.path("M34 7H504", "none", stroke="#FFF9D0", sw=3, cap="round", op=.95)
