"""The instruments. Each gives the samples of one note from its pitch, in half tones from the A of 440 Hz, and
its length in seconds; those that are struck ring as long as they like."""

import numpy as np

RATE = 44100


def hertz(pitch):
    return 440 * 2 ** (pitch / 12)


def times(seconds):
    return np.arange(round(seconds * RATE)) / RATE


def _tone(pitch, t, partials=((1, 1),)):
    """The sum of (multiple, strength); pitch and strengths may change over t."""
    phase = 2 * np.pi * np.cumsum(hertz(pitch + 0 * t)) / RATE
    return sum(strength * np.sin(multiple * phase) for multiple, strength in partials
               if multiple * hertz(np.max(pitch)) < RATE / 2.5)


def shaped(samples, attack=0.004, release=0.02):
    """Begins and ends in silence, so that nothing clicks."""
    t = np.arange(len(samples)) / RATE
    return samples * np.sin(np.pi / 2 * np.minimum(t / attack, 1) * np.minimum((t[-1] - t) / release, 1)) ** 2


def _struck(pitch, seconds, partials, glide=0):
    """Partials are (multiple, strength, how many times faster than the note it dies away)."""
    t = times(seconds)
    dying = [(multiple, strength * np.exp(-6.5 * speed * t / seconds)) for multiple, strength, speed in partials]
    return shaped(_tone(pitch + glide * t / seconds, t, dying))


def noise(pitch, seconds, octaves=1.0, seed=0):
    """A band around the pitch. It loops, and is the same in every run."""
    count = round(seconds * RATE)
    spectrum = np.fft.rfft(np.random.default_rng(count + seed).normal(size=count))
    distance = np.log2((np.fft.rfftfreq(count, 1 / RATE) + 1) / hertz(pitch)) / octaves
    samples = np.fft.irfft(spectrum * np.exp(-2 * distance**2), count)
    return samples / samples.std() / 4


def _dying_noise(pitch, seconds, octaves=1.0, attack=0.004):
    return shaped(noise(pitch, seconds, octaves) * np.exp(-6.5 * times(seconds) / seconds), attack)


def _vibrato(t, depth=0.14):
    return depth * np.sin(2 * np.pi * 5.4 * t) * np.clip((t - 0.12) / 0.25, 0, 1)


def _sung(pitch, seconds, glide, formants):
    """A small creature's syllable."""
    t = times(seconds)
    partials = [(n, (0.35 + sum(np.exp(-(((n * hertz(pitch) - f) / 320) ** 2)) for f in formants)) / n**1.5)
                for n in range(1, 11)]
    bend = glide * (t / seconds) ** 1.5 - 1.5 * np.exp(-t / 0.025) + _vibrato(t, 0.25)
    samples = _tone(pitch + bend, t, partials)
    return 0.4 * shaped(samples / np.abs(samples).max(), 0.018, min(0.08, seconds / 2))


def _flute(pitch, seconds=0.3):
    t = times(seconds + 0.06)
    swell = 0.6 + 0.4 * np.sin(np.pi * t / t[-1])  # the overtones come and go with the breath
    tone = _tone(pitch + _vibrato(t), t, [(1, 1), (2, 0.3 * swell), (3, 0.14 * swell), (4, 0.04 * swell), (5, 0.02 * swell)])
    breath = noise(pitch + 19, seconds + 0.06) * (0.04 + 0.2 * np.exp(-t / 0.05))
    return 0.38 * shaped((tone + breath) * np.exp(-0.5 * t), 0.035, 0.1)


def _pluck(pitch, _=0):
    """A string, plucked near its end: bright at first, and soon mellow."""
    return _struck(pitch, 1.5, [(n, 0.42 * abs(np.sin(n * 0.55)) / n**1.1, 0.6 + 0.5 * n) for n in range(1, 17)])


def _thud(pitch, _=0):
    """With overtones, as the bass."""
    return _struck(pitch, 0.32, [(1, 0.6, 1), (2, 0.35, 1), (3.1, 0.2, 1.5), (4.7, 0.1, 2)], -17)


def _horn(pitch, seconds=0.25):
    t = times(seconds + 0.04)
    brightness = 0.35 + 0.3 * (1 - np.exp(-t / 0.04)) * np.exp(-0.6 * t)
    return 0.3 * shaped(_tone(pitch + _vibrato(t, 0.1), t, [(n, brightness ** (n - 1)) for n in range(1, 9)]), 0.025, 0.07)


def _reed(pitch, seconds=0.25):
    t = times(seconds + 0.03)
    return 0.34 * shaped(_tone(pitch + _vibrato(t, 0.07), t, [(1, 1), (2, 0.06), (3, 0.4), (5, 0.14), (7, 0.04)]), 0.025, 0.07)


def _pad(pitch, seconds=1):
    t = times(seconds + 0.3)
    voices = sum(_tone(pitch + off, t, [(1, 1), (2, 0.3), (3, 0.12), (4, 0.04)]) for off in (-0.06, 0.05))
    return 0.15 * shaped(voices, 0.3, 0.4)


def _bass(pitch, seconds=0.3):
    """With overtones, which are all that a phone plays of it."""
    t = times(seconds + 0.05)
    return 0.5 * shaped(_tone(pitch, t, [(n, np.exp(-(1.5 + 1.6 * n) * t) / n**1.2) for n in range(1, 6)]), 0.008, 0.06)


def _sweep(pitch, seconds, glide, attack):
    t = times(seconds)
    return 0.3 * shaped(_tone(pitch + glide * t / seconds, t), attack, seconds - attack)


def _boing(pitch, seconds=0.45):
    t = times(seconds)
    return 0.6 * shaped(_tone(pitch + 7 * t / seconds + 3 * np.sin(2 * np.pi * 16 * t), t, [(1, 1), (2, 0.2)]) * np.exp(-5 * t / seconds))


INSTRUMENTS = {
    "pop": lambda p, s=0: _struck(p - 3, 0.13, [(1, 1, 1)], 7),
    "drip": lambda p, s=0: _struck(p - 7, 0.12, [(1, 0.8, 1)], 21),
    "wood": lambda p, s=0: _struck(p, 0.14, [(1, 0.8, 1), (4, 0.12, 1)]),
    "bell": lambda p, s=0.6: _struck(p, max(s, 0.6), [(1, 0.55, 1), (2, 0.12, 1.3), (4, 0.03, 3)]),
    "thud": _thud,
    "marimba": lambda p, s=0: _struck(p, 0.85, [(1, 0.7, 1), (4, 0.18, 4), (9.9, 0.03, 9)]),
    "chime": lambda p, s=0: _struck(p, 1.5, [(1, 0.5, 1), (2, 0.1, 1.5), (3, 0.05, 3), (5.4, 0.015, 6)]),
    "pluck": _pluck,
    "flute": _flute,
    "horn": _horn,
    "reed": _reed,
    "pad": _pad,
    "bass": _bass,
    "boing": _boing,
    "rise": lambda p, s=0.35: _sweep(p, s, 19, s / 3),
    "fall": lambda p, s=0.35: _sweep(p, s, -14, 0.02),
    "puff": lambda p, s=0.2: 1.6 * _dying_noise(p, s),
    "wind": lambda p, s=0.45: 0.5 * shaped(noise(p, s, 0.7), s / 3, s * 2 / 3),
    "rumble": lambda p, s=2: 3 * _dying_noise(p, s, 1.6, 0.04) * (1 + 0.4 * np.sin(2 * np.pi * 6 * times(s) ** 0.7)),
    "hiss": lambda p, s=1: 0.4 * noise(p, s, 1.8),  # only for a whole loop: it has no beginning and no end
    "shaker": lambda p, s=0: _dying_noise(p, 0.09, 0.6, 0.012),
    "la": lambda p, s=0.13: _sung(p, s, 0, (850, 1400)),
    "yay": lambda p, s=0.3: _sung(p, s, 3, (650, 2200)),
    "oh": lambda p, s=0.3: _sung(p, s, -4, (450, 850)),
}
