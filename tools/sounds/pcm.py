"""Sound in memory: NumPy arrays of stereo frames at 48 kHz."""

import ctypes
import subprocess

import numpy as np

from recipes import Fault

RATE = 48000
RAW = f"-t f32 -r {RATE} -c 2".split()  # how SoX is told that format

ebur = ctypes.CDLL("libebur128.so.1")
ebur.ebur128_init.restype = ctypes.c_void_p
MODE_LOUDNESS, MODE_TRUE_PEAK = 0b101, 0b110001


def run(*command, data=b""):
    done = subprocess.run([str(word) for word in command], input=data, capture_output=True)
    if done.returncode:
        raise Fault(f"{command[0]}: {(done.stderr or done.stdout).decode(errors='replace')[-300:]!r}")
    return done


def frames_of(raw):
    return np.frombuffer(raw, np.float32).reshape(-1, 2).copy()


def encode(sound, channels):
    command = ["sox", "-RD", *RAW, "-", "-c", channels, "-C", 5, "-t", "ogg", "-"]
    return run(*command, data=sound.astype(np.float32).tobytes()).stdout


def decode(file):
    return frames_of(run("sox", "-RD", "-v", 0.5, file, *RAW, "-").stdout) * 2


def decibel(ratio):
    return 20 * np.log10(max(float(ratio), 1e-9))


def in_mono(sound):
    return np.repeat(sound.mean(1, keepdims=True), 2, 1)


def _meter(sound, mode, block_frames, read):
    """Feeds the sound to an EBU R 128 meter and returns the highest value that `read` gave after a block."""
    state = ctypes.c_void_p(ebur.ebur128_init(2, ctypes.c_ulong(RATE), mode))
    sound, value, highest = np.ascontiguousarray(sound, np.float32), ctypes.c_double(), -200.0
    for at in range(0, len(sound), block_frames):
        block = sound[at : at + block_frames]
        ebur.ebur128_add_frames_float(state, ctypes.c_void_p(block.ctypes.data), ctypes.c_size_t(len(block)))
        read(state, ctypes.byref(value))
        highest = max(highest, value.value)
    ebur.ebur128_destroy(ctypes.byref(state))
    return highest


def loudness(sound, whole):
    """LUFS of the whole sound (music), or of its loudest 400 ms (effects)."""
    if whole:
        return _meter(sound, MODE_LOUDNESS, len(sound), ebur.ebur128_loudness_global)
    padded = np.pad(sound, ((0, RATE * 2 // 5), (0, 0)))
    return _meter(padded, MODE_LOUDNESS, RATE // 50, ebur.ebur128_loudness_momentary)


def true_peak(sound):
    of_channel = lambda channel: lambda state, value: ebur.ebur128_true_peak(state, channel, value)
    return decibel(max(_meter(sound, MODE_TRUE_PEAK, len(sound), of_channel(channel)) for channel in (0, 1)))
