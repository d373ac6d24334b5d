"""Makes the files of assets/music/ from effects.txt and tunes.py."""

import fnmatch
import subprocess
import sys
from pathlib import Path

import numpy as np

import tunes
from instruments import INSTRUMENTS, RATE, mix

HERE = Path(__file__).resolve().parent
MUSIC = HERE.parent.parent / "assets/music"
MUSIC_LEVEL = -28  # its mean, in dB: well below the effects


def effect(peak, words):
    notes, loop = [], 0
    for word in words:
        name, *numbers = word.split(":")
        if name == "loop":
            loop = float(numbers[0]) / 1000
            continue
        pitch, *times = map(float, numbers)
        start, *length = [milliseconds / 1000 for milliseconds in times or [0]]
        notes.append((start, INSTRUMENTS[name](pitch, *length)))
    samples = mix(notes, loop)
    return samples * 10 ** (peak / 20) / np.abs(samples).max()


def write(name, samples):
    assert np.abs(samples).max() < 0.7, f"{name} might clip"
    subprocess.run(["oggenc", "--quiet", "--raw", "--raw-chan=1", f"--raw-rate={RATE}", "--quality=1", "--serial=1",
                    "--output", MUSIC / f"{name}.ogg", "-"], input=np.round(samples * 32767).astype("<i2").tobytes(), check=True)


def main(patterns):
    def is_wanted(name):
        return any(fnmatch.fnmatch(name, pattern) for pattern in patterns or ["*"])

    for line in (HERE / "effects.txt").read_text().splitlines():
        if line.strip() and not line.startswith("#"):
            names, peak, *words = line.split()
            for name in filter(is_wanted, names.split(",")):
                write(name, effect(float(peak), words))
    for name in filter(is_wanted, tunes.TUNES):
        samples = tunes.play(tunes.TUNES[name])
        write(name, samples * 10 ** (MUSIC_LEVEL / 20) / samples.std())


if __name__ == "__main__":
    main(sys.argv[1:])
