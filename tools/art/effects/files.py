"""Where the game expects each file: pictures that a model needs lie beside it."""
import os

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../../assets")
BESIDE_MODELS = ("flare.png", "marker.png", "shadow.png", "targets_circle.png", "targets_frame.png",
                 "tufts.png", "tutorial_band_hit.png")


def file(name):
    if name == "seams.png":
        return os.path.join(ASSETS, "textures/balls", name)
    return os.path.join(ASSETS, "models" if name.endswith(".glb") or name in BESIDE_MODELS else "textures/match", name)
