"""Shapes that the shader cuts pictures to. Each is stretched over its picture, so there is one for each proportion."""
from .kit import *


def mask(name, w, h, r, foot=0):
    """With a foot the lower corners stay square: the picture goes on in its card."""
    @texture("textures/interface/mask_%s.png" % name, w, h)
    def _mask(s):
        s.rect(0, 0, w, h + foot, r, WHITE)


mask("square", 156, 156, 34)       # avatars and other square pictures
mask("square_large", 256, 256, 21) # the same from 130 on: frames keep the size of their corners
mask("banner", 360, 124, 17)       # events on the home screen
mask("pitch", 746, 674, 18)        # the squad's pitch
mask("gift", 672, 316, 22)         # heads of popups
mask("pack", 656, 370, 22)
mask("division", 672, 250, 22)
mask("card_head", 562, 406, 15, 40) # the upper part of an arena's or a stage's card
mask("popup_head", 664, 330, 24, 40) # the upper part of a popup without a title
mask("stage", 760, 440, 18)        # the ball in use
mask("choice", 744, 324, 15)       # a way to play
mask("offer", 654, 174, 17)        # rays in a purple card
