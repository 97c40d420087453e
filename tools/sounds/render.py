"""Turns a recipe into sound: plays its layers, mixes them, and trims or loops the result."""

import functools
import re
import tempfile
import zlib
from pathlib import Path

import numpy as np

from pcm import RATE, RAW, decode, encode, frames_of, in_mono, loudness, run
from recipes import Fault

FONTS = {"music": "/usr/share/sounds/sf3/MuseScore_General_Full.sf3", "foley": "/usr/share/sounds/sf2/FluidR3_GS.sf2"}
RECORDINGS = "/usr/share/sonic-pi/samples"
DRUM_BANK = "128"
PENTATONIC = {0, 2, 4, 7, 9}
PADDING = 256  # frames before an attack: Vorbis smears it this far backwards
CEILING = 0.7  # leaves room for what the encoder adds to a peak


def delayed(sound, frames):
    return np.pad(sound, ((frames, 0), (0, 0)))


def extended(sound, frames):
    return np.pad(sound, ((0, max(0, frames - len(sound))), (0, 0)))


def without_lead(sound):
    size = abs(sound).max(1)
    return sound[max(0, np.argmax(size > size.max() * 0.015) - 24) :]


def without_tail(sound, floor):
    size = abs(sound).max(1)
    return sound[: np.flatnonzero(size >= size.max() * floor)[-1] + 480]


def ramp(frames):
    """An equal-power fade from 0 to 1."""
    return np.sin(np.linspace(0, np.pi / 2, frames))[:, None]


def at_loudness(sound, lufs, whole):
    now = loudness(sound, whole)
    if now < -90:
        raise Fault("a layer is silent")
    return sound * 10 ** ((lufs - now) / 20)


def mastered(sound, lufs, whole):
    """Sets the loudness and rounds off the peaks that would not fit."""
    sound, knee = at_loudness(sound, lufs, whole), CEILING * 0.6
    if abs(sound).max() <= CEILING:
        return sound
    for _ in range(3):
        over = np.maximum(abs(sound) - knee, 0)
        sound = at_loudness(sound - np.sign(sound) * (over - (CEILING - knee) * np.tanh(over / (CEILING - knee))), lufs, whole)
    return sound


def with_effects(sound, chain):
    """Runs a SoX effect chain, with headroom (SoX clips at full scale) and room for a tail."""
    quiet = (sound * (0.2 / max(abs(sound).max(), 1e-9))).astype(np.float32)
    tail = ["pad", 0, 2] if re.search("reverb|echo", chain) else []
    return frames_of(run("sox", "-RD", *RAW, "-", *RAW, "-", *tail, *chain.split(), data=quiet.tobytes()).stdout)


def play_abc(abc, font, pentatonic=False, quarters=None):
    with tempfile.TemporaryDirectory() as folder:
        score, midi, load, raw = (Path(folder, name) for name in ("a.abc", "a.mid", "load", "a.raw"))
        score.write_text(abc)
        if complaints := re.findall(r"(?:Error|Warning).*", run("abc2midi", score, "-o", midi).stdout.decode()):
            raise Fault(complaints[0])
        events = run("midi2abc", "-f", midi, "-mftext").stdout.decode()
        if pentatonic and {int(key) % 12 for key in re.findall(r"Note on +\d+ +(\d+)", events)} - PENTATONIC:
            raise Fault("a note is not one of C D E G A")
        end = max(map(float, re.findall(r"([\d.]+) +Meta event, end", events)))
        if quarters and abs(end - quarters) > 0.2:
            raise Fault(f"a voice has {end:.1f} quarter notes, not {quarters:.0f}")

        # The font is loaded without a reset, or every start would first decode the grand piano.
        load.write_text(f"load {FONTS[font]} 0\n")
        settings = ["synth.dynamic-sample-loading=1", "synth.default-soundfont=", "player.reset-synth=0", "synth.lock-memory=0"]
        said = run("fluidsynth", "-niq", "-R0", "-C0", "-r", RATE, "-O", "float", "-T", "raw", "-F", raw,
                   *(word for setting in settings for word in ("-o", setting)), "-f", load, midi).stderr.decode()
        # FluidSynth would go on with another instrument.
        if complaints := re.findall(r".*(?:not found|No preset).*", said):
            raise Fault(complaints[0])
        return frames_of(raw.read_bytes())


@functools.lru_cache(64)
def play_notes(notes, font, bank, program, chromatic):
    choice = "channel 10" if bank == DRUM_BANK else f"control 0 {bank}"
    abc = (f"X:1\n%%propagate-accidentals not\nM:none\nL:1/16\nQ:1/4=300\nK:C\n"
           f"%%MIDI {choice}\n%%MIDI program {program}\n%%MIDI beat 100 100 100 1\n{notes}\n")
    sound = play_abc(abc, font, pentatonic=font == "music" and bank != DRUM_BANK and not chromatic)
    return without_tail(without_lead(sound), 1e-4)


def play_synth(layer, seed):
    with tempfile.TemporaryDirectory() as folder:
        orchestra, score, raw = (Path(folder, name) for name in ("a.orc", "a.sco", "a.raw"))
        orchestra.write_text(layer.source[0] + "\n")
        score.write_text(f'i "{layer.name}" 0 {layer.text}\ne {float(layer.text.split()[0]) + 0.3}\n')
        run("csound", "-dm0", "-+msg_color=0", "-h", "-f", "-o", raw, f"--omacro:SEED={seed}", orchestra, score)
        return np.repeat(np.fromfile(raw, np.float32)[:, None], 2, 1)


def play(layer, recipe):
    if layer.kind == "sample":
        return without_lead(decode(f"{RECORDINGS}/{layer.name}.flac"))
    if layer.kind == "synth":  # seeded, so that a recipe always gives the same bytes
        return play_synth(layer, zlib.crc32(f"{recipe.path} {layer.start_ms} {layer.text}".encode()) % 2**30 + 1)
    if layer.kind == "notes":
        return play_notes(layer.text, *layer.source, "chromatic" in recipe.options)
    if layer.kind == "voice":
        return play_abc(layer.source[0], "music", quarters=recipe.number("quarters"))
    return mixed(layer.source, recipe)


def mixed(layers, recipe):
    """Makes all layers equally loud, so that a layer's level is its real share, and adds them up."""
    mix = np.zeros((1, 2))
    for layer in layers:
        if layer.kind == "mix":
            mix = with_effects(mix, layer.effects)
            continue
        sound = play(layer, recipe)
        sound = with_effects(sound, layer.effects) if layer.effects else sound
        sound = sound if "stereo" in recipe.options else in_mono(sound)
        sound = delayed(at_loudness(sound, layer.level_db - 30, recipe.family == "music"), layer.start_ms * RATE // 1000)
        mix = extended(mix, len(sound))
        mix[: len(sound)] += sound
    return mix


def looped(mix, recipe):
    """Adds what rings past the end to the start. With `overlap`, the two are cross-faded."""
    length, overlap = round(recipe.number("loop") * RATE), round(float(recipe.options.get("overlap", 0)) * RATE)
    if overlap:
        mix = extended(mix, length + overlap)[: length + overlap]
        mix[:overlap] *= ramp(overlap)
        mix[-overlap:] *= ramp(overlap)[::-1]
    return extended(mix, len(mix) + -len(mix) % length).reshape(-1, length, 2).sum(0)


def faded_out(sound, length):
    sound = without_tail(sound, 0.003)[: round(length * RATE)]
    fade = len(sound) // 4
    sound[-fade:] *= ramp(fade)[::-1] ** 2
    return sound


def one_shot(mix, recipe):
    mix = faded_out(without_lead(mix), recipe.number("length"))
    mix[:24] *= ramp(24)
    return delayed(mix, PADDING)


def cut_into_bars(mix, recipe):
    """Returns the bars and the ending, each with 3 ms fades, so that any may follow any other."""
    bar, fade = round(recipe.number("bar") * RATE), RATE * 3 // 1000
    pieces = np.split(delayed(mix, PADDING), [bar * (count + 1) for count in range(int(recipe.options["bars"]))])
    pieces[-1] = faded_out(pieces[-1], recipe.number("length"))
    for piece in pieces:
        piece[:fade] *= ramp(fade) ** 2
        piece[-fade:] *= ramp(fade)[::-1] ** 2
    return pieces


def render(recipe):
    """Returns the content of an Ogg file for each of the recipe's paths."""
    mix = mixed(recipe.layers, recipe)
    mix = with_effects(extended(mix, len(mix) + RATE // 10), f"highpass {recipe.options['lowcut']} lowpass 12000")
    stereo, lufs, whole = "stereo" in recipe.options, recipe.number("lufs"), recipe.family == "music"
    mix = mix if stereo else in_mono(mix)
    if "bars" in recipe.options:
        sounds = cut_into_bars(mastered(mix, lufs, whole), recipe)
    else:
        sounds = [mastered(looped(mix, recipe) if "loop" in recipe.options else one_shot(mix, recipe), lufs, whole)]
    return [encode(sound, 2 if stereo else 1) for sound in sounds]
