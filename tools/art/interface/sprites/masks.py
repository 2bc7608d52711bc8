"""Shapes that the shader cuts pictures to. Each is stretched over its picture, so there is one for each proportion."""
from .kit import *


def mask(name, w, h, r):
    @texture("textures/interface/mask_%s.png" % name, w, h)
    def _mask(s):
        s.rect(0, 0, w, h, r, WHITE)


mask("square", 156, 156, 34)       # avatars and other square pictures
mask("square_large", 256, 256, 21) # the same from 130 on: frames keep the size of their corners
mask("banner", 360, 124, 17)       # events on the home screen
mask("pitch", 746, 674, 18)        # the squad's pitch
