"""Tools shared by all clips: oscillators, envelopes, filters, rooms, loudness, files."""
import os
import subprocess
import zlib

import numpy as np
from scipy import fft, ndimage, signal

SR = 44100
TOP = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../..")
OUT = os.path.join(TOP, "assets/sounds")


def rng(name):
    """A random generator that always gives the same numbers for the same name."""
    return np.random.default_rng(zlib.crc32(name.encode()))


def secs(s):
    return int(round(s * SR))


def time(n, sr=SR):
    return np.arange(n) / sr


def db(x):
    return 10 ** (x / 20)


def hz(midi):
    return 440.0 * 2 ** ((midi - 69) / 12)


# ---------------------------------------------------------------- envelopes

def line(n, *points, sr=SR):
    """Straight lines through (seconds, value) points."""
    t, v = zip(*points)
    return np.interp(np.arange(n) / sr, t, v)


def curve(n, *points, sr=SR):
    """Like line(), but even in ratios: for frequencies and decays in dB."""
    t, v = zip(*points)
    return np.exp(np.interp(np.arange(n) / sr, t, np.log(v)))


def decay(n, tau, attack=0.0005, sr=SR):
    """Quick rise, then an exponential fall with time constant tau."""
    t = np.arange(n) / sr
    return np.exp(-t / tau) * (1 - np.exp(-t / attack))


def edges(x, fade_in=0.0005, fade_out=0.01):
    """Round off both ends, so that a clip starts and stops at zero."""
    x = np.array(x, float)
    a, b = max(2, secs(fade_in)), max(2, secs(fade_out))
    ramp_in = 0.5 - 0.5 * np.cos(np.pi * np.arange(a) / a)
    ramp_out = 0.5 + 0.5 * np.cos(np.pi * np.arange(1, b + 1) / b)
    shape = (-1,) + (1,) * (x.ndim - 1)
    x[:a] *= ramp_in.reshape(shape)
    x[-b:] *= ramp_out.reshape(shape)
    return x


# -------------------------------------------------------------- oscillators

def phase(freq, start=0.0, sr=SR):
    """Running phase in radians of a frequency curve."""
    return 2 * np.pi * (np.cumsum(freq) / sr + start)


def sine(freq, start=0.0):
    return np.sin(phase(freq, start))


def partials(ph, f0, cutoff, slope=2, odd=False, top=12000, tilt=1.0, res=0.0):
    """Saw (or square, with odd=True) built from single harmonics under a moving
    low-pass. Nothing can alias, and the filter may move as fast as it likes."""
    count = max(1, int(top / f0))
    ratio = (f0 / cutoff) ** 2
    c2 = 2 * np.cos(ph)
    prev, now = np.zeros_like(ph), np.sin(ph)
    out = np.zeros_like(ph)
    for k in range(1, count + 1):
        if not (odd and k % 2 == 0):
            r = ratio * (k * k)
            g = 1 / (1 + r) if slope == 1 else 1 / (1 + r * r)
            if res:
                g = g * (1 + res * np.exp(-4 * (r - 1) ** 2))
            out += now * g / k ** tilt
        prev, now = now, c2 * now - prev
    return out


# ------------------------------------------------------------------ filters

def lowpass(x, f, order=2, sr=SR):
    return signal.sosfilt(signal.butter(order, f, "low", fs=sr, output="sos"), x, axis=0)


def highpass(x, f, order=2, sr=SR):
    return signal.sosfilt(signal.butter(order, f, "high", fs=sr, output="sos"), x, axis=0)


def bandpass(x, lo, hi, order=1, sr=SR):
    return signal.sosfilt(signal.butter(order, [lo, hi], "band", fs=sr, output="sos"), x, axis=0)


def sweep_filter(x, freq, q=1.0, kind="band"):
    """State-variable filter whose frequency moves from sample to sample."""
    g = np.tan(np.pi * np.minimum(freq, SR * 0.45) / SR)
    k = 1 / (np.zeros(len(x)) + q)
    a1 = 1 / (1 + g * (g + k))
    a2 = g * a1
    a3 = g * a2
    s1 = s2 = 0.0
    out = []
    low = kind == "low"
    for v0, A1, A2, A3, K in zip(x.tolist(), a1.tolist(), a2.tolist(), a3.tolist(), k.tolist()):
        v3 = v0 - s2
        v1 = A1 * s1 + A2 * v3
        v2 = s2 + A2 * s1 + A3 * v3
        s1 = 2 * v1 - s1
        s2 = 2 * v2 - s2
        out.append(v2 if low else K * v1)
    return np.array(out)


def ring_eq(x, *points):
    """Equaliser given as (Hz, dB) points. Works in a ring: safe for loops."""
    n = len(x)
    f = np.fft.rfftfreq(n, 1 / SR)
    hzs, dbs = zip(*points)
    gain = db(np.interp(np.log(np.maximum(f, 1)), np.log(hzs), dbs))
    gain[0] = 0
    gain = gain.reshape((-1,) + (1,) * (x.ndim - 1))
    return fft.irfft(fft.rfft(x, axis=0) * gain, n, axis=0)


def colour(x, *wanted):
    """Shape the average spectrum. wanted: levels in dB of the octaves 125, 250 ... 16000 Hz;
    the correction works in steps of a third of an octave, so that no band sticks out."""
    mids = 125 * 2 ** (np.arange(-1, 23) / 3)
    goal = np.interp(np.log2(mids / 125), np.arange(8), wanted)
    f = np.fft.rfftfreq(len(x), 1 / SR)
    for _ in range(3):
        spec = np.abs(fft.rfft(x, axis=0)) ** 2
        spec = np.concatenate([[0], np.cumsum(spec if spec.ndim == 1 else spec.sum(1))])
        at = np.searchsorted(f, np.stack([mids * 2 ** (-1 / 6), mids * 2 ** (1 / 6)]))
        have = 10 * np.log10(spec[at[1]] - spec[at[0]] + 1e-12)
        move = goal - have
        move = np.clip(move - move[6:12].mean(), -40, 30)
        for i in range(1, len(move)):                        # an empty band has nothing to lift
            if have[i] < have.max() - 70:
                move[i] = min(move[i], move[i - 1])
        x = ring_eq(x, (40, move[0] - 20), *zip(mids, move))
    return x


# -------------------------------------------------------------------- rooms

def room(name, length, rt_low, rt_high, predelay=0.0, echoes=(), stereo=True):
    """Impulse response: noise that dies faster the higher it is, plus clear echoes
    given as (seconds, gain)."""
    r = rng("room " + name)
    n = secs(length)
    ch = 2 if stereo else 1
    t = time(n)[:, None]
    ir = np.zeros((n, ch))
    cuts = [120, 400, 1000, 2500, 5000, 10000]
    for i in range(len(cuts) - 1):
        rt = rt_low * (rt_high / rt_low) ** (i / (len(cuts) - 2))
        band = bandpass(r.standard_normal((n, ch)), cuts[i], cuts[i + 1], 2)
        band /= np.sqrt(cuts[i + 1] - cuts[i]) / 40
        ir += band * np.exp(-6.91 * t / rt)
    ir *= 1 - np.exp(-t / 0.004)
    ir = np.roll(ir, secs(predelay), axis=0)
    ir[:secs(predelay)] = 0
    ir /= np.sqrt((ir ** 2).sum(0))
    for at, gain in echoes:
        i = secs(at)
        m = min(n - i, 400)
        blur = r.standard_normal((m, ch)) * np.exp(-np.arange(m) / 60)[:, None]
        ir[i:i + m] += gain * blur / np.sqrt((blur ** 2).sum(0))
    return ir if stereo else ir[:, 0]


def ring_reverb(x, ir):
    """Reverb whose tail runs over the end back into the beginning."""
    n = len(x)
    if x.ndim == 1 and ir.ndim == 2:
        x = x[:, None]
    return fft.irfft(fft.rfft(x, n, axis=0) * fft.rfft(ir, n, axis=0), n, axis=0)


def reverb(x, ir, length=None):
    return signal.fftconvolve(x, ir, axes=0)[:length or len(x)]


def add(buf, x, at, gain=1.0):
    """Mix x into buf at a sample position; what runs over the end wraps around."""
    n = len(buf)
    at = int(at) % n
    while len(x):
        m = min(n - at, len(x))
        buf[at:at + m] += x[:m] * gain
        x, at = x[m:], 0


def pan(x, p):
    """Equal-power placing, p from -1 (left) to 1 (right)."""
    a = (p + 1) * np.pi / 4
    return np.stack([x * np.cos(a), x * np.sin(a)], 1)


# ----------------------------------------------------------------- loudness

def k_weight(x):
    """Ear-like weighting: a shelf above 1.7 kHz and a cut below 40 Hz."""
    k = np.tan(np.pi * 1681.974 / SR)
    vh = db(3.99984)
    vb = vh ** 0.49967
    q = 0.70718
    a0 = 1 + k / q + k * k
    x = signal.lfilter([(vh + vb * k / q + k * k) / a0, 2 * (k * k - vh) / a0, (vh - vb * k / q + k * k) / a0],
                       [1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0], x, axis=0)
    k = np.tan(np.pi * 38.1355 / SR)
    q = 0.50033
    a0 = 1 + k / q + k * k
    return signal.lfilter([1, -2, 1], [1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0], x, axis=0)


def loudness(x, window=None):
    """Weighted level in dB over the whole clip, or in its loudest window (seconds)."""
    p = k_weight(x) ** 2
    p = p if p.ndim == 1 else p.sum(1)
    if window:
        w = secs(window)
        c = np.concatenate([[0], np.cumsum(np.concatenate([p, np.zeros(w)]))])
        power = (c[w:] - c[:-w]).max() / w
    else:
        power = p.mean()
    return -0.691 + 10 * np.log10(power + 1e-12)


def soft_limit(x, ceiling):
    """Leaves everything below 60 % of the ceiling alone and bends the rest under it."""
    knee = 0.6 * ceiling
    over = np.abs(x) > knee
    y = x.copy()
    span = ceiling - knee
    y[over] = np.sign(x[over]) * (knee + span * np.tanh((np.abs(x[over]) - knee) / span))
    return y


def ride_peaks(x, ceiling):
    """For the loops: turns down for a moment around each peak that is too high, and bends no wave. Works in a ring."""
    w = secs(0.004)
    need = np.minimum(1, ceiling / np.maximum(np.abs(x).reshape(len(x), -1).max(1), 1e-9))
    need = ndimage.minimum_filter1d(need, 2 * w + 1, mode="wrap")
    need = ndimage.convolve1d(need, np.hanning(2 * w + 1) / w, mode="wrap")
    return x * need.reshape((-1,) + (1,) * (x.ndim - 1))


def start_softly(x):
    """Turns a loop until it begins where both ears are near zero: the game starts it out of silence."""
    reach = secs(0.03)
    near = np.roll(x, reach, axis=0)[:2 * reach]
    return np.roll(x, reach - np.abs(near).reshape(len(near), -1).max(1).argmin(), axis=0)


def level(x, target, window=None, ceiling_db=-1.8):
    """Bring a clip to its loudness; the limiter may bend the tips of the hits."""
    ceiling = db(ceiling_db)
    limit = soft_limit if window else ride_peaks
    gain = 1.0
    for _ in range(12):
        y = limit(x * gain, ceiling)
        miss = target - loudness(y, window)
        gain *= db(miss)
        if abs(miss) < 0.02:
            break
    y = limit(x * gain, ceiling)
    if not window:
        return start_softly(y - y.mean(0))
    w = np.hanning(len(y)).reshape((-1,) + (1,) * (y.ndim - 1))
    return y - y.mean(0) * w / w.mean()                      # no offset, and the ends stay at zero


# -------------------------------------------------------------------- files

def write_ogg(name, x, quality):
    """sox marks the exact last sample in the file, which the loops depend on.
    Without its dither the same sound always gives the same file."""
    path = os.path.join(OUT, name + ".ogg")
    ch = 1 if x.ndim == 1 else x.shape[1]
    subprocess.run(["sox", "-D", "-R", "-t", "raw", "-e", "float", "-b", "32", "-r", str(SR), "-c", str(ch), "-",
                    "-C", str(quality), "--comment", "", path], input=x.astype("<f4").tobytes(), check=True)


def read_ogg(name, decoder="sox"):
    path = os.path.join(OUT, name + ".ogg")
    ch = int(subprocess.run(["soxi", "-c", path], capture_output=True, text=True, check=True).stdout)
    if decoder == "sox":
        cmd = ["sox", path, "-t", "raw", "-e", "float", "-b", "32", "-"]
    else:
        cmd = ["ffmpeg", "-v", "error", "-i", path, "-f", "f32le", "-"]
    x = np.frombuffer(subprocess.run(cmd, capture_output=True, check=True).stdout, "<f4").astype(float)
    return x if ch == 1 else x.reshape(-1, ch)
