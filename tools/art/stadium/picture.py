"""Pictures as numpy arrays (row 0 = top, values 0..1 as shown on the screen)
and the small studio that renders them with Cycles."""
import os
import tempfile
import struct
import zlib
import numpy as np
import bpy

THREADS = 4


def save_png(path, a):
    """8-bit PNG with the better of a few row filters."""
    a = (np.clip(a, 0, 1) * 255 + .5).astype(np.uint8)
    h, w, n = a.shape
    raw = a.reshape(h, w * n).astype(np.int16)
    left = np.zeros_like(raw)
    left[:, n:] = raw[:, :-n]
    up = np.zeros_like(raw)
    up[1:] = raw[:-1]
    corner = np.zeros_like(raw)
    corner[1:, n:] = raw[:-1, :-n]
    p = left + up - corner
    pa, pb, pc = abs(p - left), abs(p - up), abs(p - corner)
    paeth = np.where((pa <= pb) & (pa <= pc), left, np.where(pb <= pc, up, corner))
    tries = np.stack([raw, raw - left, raw - up, raw - (left + up) // 2, raw - paeth]).astype(np.uint8)
    cost = abs(tries.view(np.int8).astype(np.int32)).sum(2)
    best = cost.argmin(0)
    rows = np.concatenate([best[:, None].astype(np.uint8), tries[best, np.arange(h)]], 1)

    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    with open(path, "wb") as f:
        f.write(b"\x89PNG\r\n\x1a\n")
        f.write(chunk(b"IHDR", struct.pack(">IIBBBBB", w, h, 8, {3: 2, 4: 6}[n], 0, 0, 0)))
        f.write(chunk(b"IDAT", zlib.compress(rows.tobytes(), 9)))
        f.write(chunk(b"IEND", b""))


def save_jpeg(path, a, quality=88):
    h, w = a.shape[:2]
    image = bpy.data.images.new("out", w, h, alpha=False)
    image.colorspace_settings.name = "Non-Color"
    rgba = np.ones((h, w, 4), np.float32)
    rgba[..., :3] = np.clip(a[::-1, :, :3], 0, 1)
    image.pixels.foreach_set(rgba.ravel())
    scene = bpy.context.scene
    scene.view_settings.view_transform = "Raw"
    scene.render.image_settings.file_format = "JPEG"
    scene.render.image_settings.color_mode = "RGB"
    scene.render.image_settings.quality = quality
    image.save_render(path, scene=scene)
    bpy.data.images.remove(image)


def load(path, alpha=False):
    image = bpy.data.images.load(path)
    image.colorspace_settings.name = "Non-Color"
    image.alpha_mode = "CHANNEL_PACKED"
    w, h = image.size
    a = np.empty(w * h * 4, np.float32)
    image.pixels.foreach_get(a)
    bpy.data.images.remove(image)
    a = a.reshape(h, w, 4)[::-1]
    return a.copy() if alpha else a[..., :3].copy()


def blur(a, sigma, wrap=True):
    """Gaussian blur by Fourier transform (wraps round unless padded)."""
    s = sigma if isinstance(sigma, tuple) else (sigma, sigma)
    if a.ndim == 3:
        return np.stack([blur(a[..., k], s, wrap) for k in range(a.shape[2])], -1)
    pad = 0 if wrap else int(3 * max(s)) + 1
    if pad:
        a = np.pad(a, pad, mode="edge")
    h, w = a.shape
    fy, fx = np.fft.fftfreq(h)[:, None], np.fft.rfftfreq(w)[None]
    g = np.exp(-2 * np.pi ** 2 * ((fy * s[0]) ** 2 + (fx * s[1]) ** 2))
    r = np.fft.irfft2(np.fft.rfft2(a) * g, s=(h, w))
    return (r[pad:-pad, pad:-pad] if pad else r).astype(np.float32)


def noise(h, w, size, seed, octaves=4):
    """Tileable soft noise, mean 0, deviation 1; size = largest feature in pixels (y, x)."""
    rng = np.random.default_rng(seed)
    s = size if isinstance(size, tuple) else (size, size)
    total = np.zeros((h, w), np.float32)
    for k in range(octaves):
        n = blur(rng.standard_normal((h, w)).astype(np.float32), (s[0] / 2 ** k, s[1] / 2 ** k))
        total += n / n.std() * .55 ** k
    return total / total.std()


def smooth(a, b, x):
    t = np.clip((x - a) / (b - a), 0, 1)
    return t * t * (3 - 2 * t)


class Studio:
    """A fresh scene with an orthographic camera looking along -z or at a strip of props."""

    def __init__(self):
        bpy.ops.wm.read_factory_settings(use_empty=True)
        s = self.scene = bpy.context.scene
        s.render.engine = "CYCLES"
        s.render.threads_mode = "FIXED"
        s.render.threads = THREADS
        s.cycles.use_denoising = False
        s.cycles.use_adaptive_sampling = False
        s.render.film_transparent = True
        s.cycles.filter_width = 1.0
        s.view_settings.view_transform = "Raw"
        s.world = bpy.data.worlds.new("world")
        s.world.use_nodes = True
        self.world = s.world.node_tree.nodes["Background"]
        self.world.inputs[0].default_value = (0, 0, 0, 1)
        self.camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
        self.camera.data.type = "ORTHO"
        s.collection.objects.link(self.camera)
        s.camera = self.camera

    def mesh(self, name, points, faces, colors=None, material=None):
        """points (n,3), faces (m,3 or 4), colors per point (n,3)."""
        points, faces = np.asarray(points, np.float32), np.asarray(faces, np.int32)
        me = bpy.data.meshes.new(name)
        n = faces.shape[1]
        me.vertices.add(len(points))
        me.vertices.foreach_set("co", points.ravel())
        me.loops.add(faces.size)
        me.loops.foreach_set("vertex_index", faces.ravel())
        me.polygons.add(len(faces))
        me.polygons.foreach_set("loop_start", np.arange(0, faces.size, n, dtype=np.int32))
        me.polygons.foreach_set("loop_total", np.full(len(faces), n, np.int32))
        me.polygons.foreach_set("use_smooth", np.ones(len(faces), bool))
        me.update(calc_edges=True)
        if colors is not None:
            c = np.ones((len(points), 4), np.float32)
            c[:, :3] = colors
            me.color_attributes.new("Col", "FLOAT_COLOR", "POINT").data.foreach_set("color", c.ravel())
        ob = bpy.data.objects.new(name, me)
        if material:
            me.materials.append(material)
        self.scene.collection.objects.link(ob)
        return ob

    def material(self, name, kind="ShaderNodeEmission", color=None):
        m = bpy.data.materials.new(name)
        m.use_nodes = True
        t = m.node_tree
        t.nodes.clear()
        out = t.nodes.new("ShaderNodeOutputMaterial")
        sh = t.nodes.new(kind)
        if color is None:
            at = t.nodes.new("ShaderNodeAttribute")
            at.attribute_name = "Col"
            t.links.new(at.outputs["Color"], sh.inputs[0])
        else:
            sh.inputs[0].default_value = (*color, 1)
        t.links.new(sh.outputs[0], out.inputs[0])
        return m

    def render(self, w, h, samples, transform="Raw"):
        s = self.scene
        s.render.resolution_x, s.render.resolution_y = w, h
        s.render.resolution_percentage = 100
        s.cycles.samples = samples
        s.view_settings.view_transform = transform
        s.render.image_settings.file_format = "PNG"
        s.render.image_settings.color_mode = "RGBA"
        s.render.image_settings.color_depth = "8"
        path = os.path.join(tempfile.gettempdir(), "render-%d.png" % os.getpid())
        s.render.filepath = path
        bpy.ops.render.render(write_still=True)
        a = load(path, alpha=True)
        os.remove(path)
        return a
