"""Measures the decoded files of a recipe against the limits that every sound must keep."""

import hashlib

import numpy as np

from pcm import RATE, decibel, decode, in_mono, loudness, true_peak

LOOPED_BARS = 4  # the last bars of a piece that is cut into bars repeat


def seam(before, after):
    """How sharply the wave bends across a join, relative to the sharpest bend in the 20 ms before it."""
    bend = abs(np.diff(np.concatenate([before[-RATE // 50 :], after[:2]]), 2, axis=0)).max(1)
    return bend[-2:].max() / max(bend[:-2].max(), 0.002)


def joins(pieces):
    """Every pair of pieces that the game may play back to back."""
    *bars, ending = pieces
    return [*zip(bars, bars[1:]), (bars[-1], bars[-LOOPED_BARS]), *((bar, ending) for bar in bars)]


def check(pieces, recipe):
    """Returns the figures of a sound, and the names of the limits that it breaks."""
    sound, whole = np.concatenate(pieces), recipe.family == "music"
    size, mono = abs(sound).max(1), sound.mean(1)
    frames = 1 << len(mono).bit_length()
    power, hertz = abs(np.fft.rfft(mono, frames)) ** 2, np.fft.rfftfreq(frames, 1 / RATE)
    share = lambda band: 100 * power[band].sum() / max(power.sum(), 1e-12)
    got = {
        "seconds": len(sound) / RATE,
        "lufs": loudness(sound, whole),
        "peak": true_peak(sound),
        "phone%": share((hertz >= 300) & (hertz <= 8000)),
        "shrill%": share(hertz > 6000),
        "lead_ms": np.argmax(size > size.max() * 0.01) * 1000 / RATE,
        "first": decibel(size[0]),
    }
    kept = {
        "loudness": abs(got["lufs"] - recipe.number("lufs")) <= 1,
        "true peak": got["peak"] <= -1,
        "phone band": got["phone%"] >= recipe.number("phone"),
        "shrill": got["shrill%"] <= 15,
        "leading silence": got["lead_ms"] <= 10,
        "offset": abs(mono.mean()) < 0.002,
    }
    if "stereo" in recipe.options:
        got["mono_loss"] = got["lufs"] - loudness(in_mono(sound), whole)
        kept["loss in mono"] = got["mono_loss"] <= 2
    if "loop" in recipe.options:
        got["seam"] = seam(sound, sound)
        kept["seam"] = got["seam"] <= 1.5
        kept["loop length"] = len(sound) == round(recipe.number("loop") * RATE)
        kept["click at the start"] = not whole or got["first"] <= -34
    else:
        got["last"] = decibel(size[-RATE // 1000 :].max())
        kept["click at the start"] = got["first"] <= -45
        kept["click at the end"] = got["last"] <= -60
    if "bars" in recipe.options:
        got["seam"] = max(seam(*pair) for pair in joins(pieces))
        kept["seam"] = got["seam"] <= 1.5
        kept["bar length"] = all(len(bar) == round(recipe.number("bar") * RATE) for bar in pieces[:-1])
    return {name: round(float(value), 2) for name, value in got.items()}, [name for name, holds in kept.items() if not holds]


def measure(files, recipe):
    pieces = [decode(file) for file in files]
    figures, faults = check(pieces, recipe)
    return {"figures": figures, "faults": faults, "digests": [hashlib.sha256(piece.tobytes()).hexdigest() for piece in pieces]}
