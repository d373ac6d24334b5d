"""Makes the files of assets/music/ from effects.txt and tunes.py."""

import fnmatch
import subprocess
import sys
from pathlib import Path

import numpy as np

import tunes
from instruments import INSTRUMENTS, RATE
from mixing import echo, gain_for, together, trimmed

HERE = Path(__file__).resolve().parent
MUSIC = HERE.parent.parent / "assets/music"
LEVELS = {"faint": -26, "soft": -22, "usual": -19.5, "loud": -17}  # in dB
MUSIC_LEVEL = -28  # so that a soft effect is still heard over it
HIGHEST_PEAK = 0.6  # a short knock stays below its level rather than go beyond this
ROOM_SECONDS = 0.5


def effect(level, words):
    notes, loop = [], 0
    for word in words:
        name, *numbers = word.split(":")
        if name == "loop":
            loop = float(numbers[0]) / 1000
            continue
        pitch, *times = map(float, numbers)
        start, *length = [milliseconds / 1000 for milliseconds in times or [0]]
        notes.append((start, INSTRUMENTS[name](pitch, *length)))
    dry = together(notes, loop)
    if not loop:
        dry = np.pad(dry, (0, round(ROOM_SECONDS * RATE)))
    wet = dry + 0.1 * echo(dry, ROOM_SECONDS)
    gain = min(gain_for(wet, level), HIGHEST_PEAK / np.abs(wet).max())
    return (wet if loop else trimmed(wet)) * gain


def write(name, samples):
    """Samples are single numbers, or pairs of left and right."""
    assert np.abs(samples).max() < 0.8, f"{name} might clip"
    subprocess.run(["oggenc", "--quiet", "--raw", f"--raw-chan={samples.ndim}", f"--raw-rate={RATE}", "--quality=2", "--serial=1",
                    "--output", MUSIC / f"{name}.ogg", "-"], input=np.round(samples * 32767).astype("<i2").tobytes(), check=True)


def main(patterns):
    def is_wanted(name):
        return any(fnmatch.fnmatch(name, pattern) for pattern in patterns or ["*"])

    for line in (HERE / "effects.txt").read_text().splitlines():
        if line.strip() and not line.startswith("#"):
            names, level, *words = line.split()
            for name in filter(is_wanted, names.split(",")):
                write(name, effect(LEVELS[level], words))
    for name in filter(is_wanted, tunes.TUNES):
        write(name, tunes.play(tunes.TUNES[name], MUSIC_LEVEL))


if __name__ == "__main__":
    main(sys.argv[1:])
