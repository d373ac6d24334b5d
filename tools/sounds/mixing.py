"""Puts notes together in a room, and tells how loud that is."""

import numpy as np

from instruments import RATE, noise, shaped, times


def _fast(length):
    """The next length for which a Fourier transform is quick."""
    return 1 << length.bit_length()


def together(notes, loop=0):
    """One sound of (second, samples). In a loop of so many seconds, whatever rings beyond the end sounds at the
    beginning."""
    length = round(loop * RATE) or max(round(second * RATE) + len(samples) for second, samples in notes)
    sound = np.zeros(length)
    for second, samples in notes:
        start = round(second * RATE) % length
        while len(samples):
            part, samples = samples[: length - start], samples[length - start :]
            sound[start : start + len(part)] += part
            start = 0
    return sound


def echo(samples, seconds, ear=0):
    """What a room that rings so long gives back of a loop. Each ear hears another echo."""
    room = shaped(noise(14, seconds, 3, ear) * np.exp(-6.5 * times(seconds) / seconds), 0.03)
    room /= np.sqrt(np.sum(room**2))
    length = _fast(len(samples) + len(room))
    ringing = np.fft.irfft(np.fft.rfft(samples, length) * np.fft.rfft(room, length))
    return together([(0, ringing)], len(samples) / RATE)


def trimmed(samples):
    audible = np.flatnonzero(np.abs(samples) > np.abs(samples).max() / 500)
    return shaped(samples[: audible[-1]], 0.001)


def gain_for(samples, decibels, percentile=100):
    """Brings the loudest fifth of a second to that level, or that percentile of them. Low tones count for less, as
    they do to the ear and to a phone's speaker. tests/Classes/audio/shipped_sounds_test.cpp measures alike."""
    moment = RATE // 5
    length = _fast(len(samples) + moment)
    hertz = np.fft.rfftfreq(length, 1 / RATE)
    heard = np.fft.irfft(np.fft.rfft(samples, length) * hertz / np.hypot(hertz, 300))
    energy = np.cumsum(heard[: len(samples) + moment] ** 2)
    power = np.percentile(energy[moment:] - energy[:-moment], percentile) / moment
    return 10 ** (decibels / 20) / np.sqrt(power)
