"""The music. All is in C major or A minor, so that the board's sounds fit in.

A melody has eight words a bar: a note, "-" to hold it, "." for a rest. Each bar has one chord. The patterns of the
accompaniment also have eight steps: 1, 3, 5 and 8 are tones of the chord, "c" all of it, "x" a beat."""

import random
from collections import namedtuple

import numpy as np

from instruments import INSTRUMENTS
from mixing import echo, gain_for, together

Tune = namedtuple("Tune", "beats_a_minute swing verses")
Verse = namedtuple("Verse", "theme voices band")  # voices: (instrument, octaves up, strength)
Theme = namedtuple("Theme", "chords melody")
# A band's players: instrument, the lowest pitch of a chord's root (or a drum's pitch), strength, pattern
STRUMMING = [("bass", -29, 0.8, "1-..5-.."), ("pluck", -14, 0.3, "..c..cc."), ("shaker", 46, 0.16, "x.xxx.xx"), ("wood", 10, 0.1, "..x...x.")]
FLOWING = [("bass", -29, 0.7, "1--.5-1."), ("pluck", -14, 0.42, "15853585"), ("pad", -14, 0.2, "c-------"), ("shaker", 46, 0.1, "..x...x.")]
TIPTOE = [("bass", -29, 0.8, "1..5..1."), ("pluck", -14, 0.26, "..c...c."), ("pad", -14, 0.09, "c-------"), ("shaker", 46, 0.12, ".x.x.x.x")]
DANCING = [("bass", -29, 0.8, "1.5.1.58"), ("pluck", -14, 0.3, ".c.c.c.c"), ("thud", -24, 0.35, "x...x..."), ("puff", 22, 0.14, "..x...x."),
           ("shaker", 46, 0.16, "xxxxxxxx")]
STOMPING = [("bass", -29, 0.9, "1.11.15."), ("horn", -17, 0.2, "..c...c."), ("thud", -22, 0.5, "x..xx..."), ("puff", 17, 0.2, "..x...x."),
            ("shaker", 44, 0.12, "xxxxxxxx")]
# From -1, left, to 1, right. The others sit in the middle.
SEATS = {"pluck": -0.4, "wood": -0.5, "reed": -0.1, "flute": 0.1, "marimba": 0.15, "chime": 0.25, "pad": 0.4, "shaker": 0.55}

WELCOME = Theme("C F C G C F G C", """
    G4 C5 E5 G5 - - E5 G5 | A5 - F5 A5 C6 - A5 - | G5 - E5 C5 E5 - G5 - | D5 - - - . . G4 B4 |
    C5 - E5 G5 - - E5 G5 | A5 - C6 A5 F5 - A5 - | G5 - F5 E5 D5 - B4 D5 | C5 - - - . . . .""")
SUNRISE = Theme("Am Em F C Dm Am F G", """
    E5 - A5 - A5 B5 C6 - | B5 - G5 - E5 - - - | F5 - A5 - A5 B5 C6 A5 | G5 - E5 - C5 - - - |
    D5 E5 F5 - A5 - F5 - | E5 - C5 - E5 - A5 - | A5 - G5 F5 A5 - C6 - | B5 - G5 - D5 - . .""")
STROLL = Theme("C Am F G C Am G C", """
    E5 - - D5 C5 - G4 - | A4 C5 E5 - - - . . | F5 - - E5 C5 - A4 C5 | D5 - - - . . G4 - |
    E5 - - D5 C5 - G5 - | A5 G5 E5 - C5 - . E5 | D5 - B4 G4 A4 - B4 - | C5 - - - . . . .""")
SHADE = Theme("F G Em Am Dm G C G", """
    A4 - C5 - F5 - - E5 | D5 - B4 - G4 - - - | G4 - B4 - E5 - - D5 | C5 - E5 - A4 - - - |
    F5 - E5 D5 A4 - D5 - | B4 - D5 - G5 - F5 - | E5 - G5 E5 C5 - E5 - | D5 - - - . . . .""")
PONDER = Theme("C Am Dm G C Am G C", """
    C5 . E5 G5 . E5 D5 . | C5 . A4 . . . E4 G4 | A4 . D5 F5 . D5 C5 . | D5 . G4 . . . . . |
    C5 . E5 G5 . A5 G5 . | E5 . C5 . . . A4 C5 | D5 . G5 D5 . B4 G4 . | C5 . . . . . . .""")
IDEA = Theme("F C Dm Am F C Dm G", """
    A4 - - C5 - - D5 C5 | G4 - - - . . E4 G4 | A4 - - D5 - - E5 D5 | C5 - A4 - - - . . |
    C5 - - F5 - - G5 A5 | G5 - E5 - C5 - . . | D5 - - E5 D5 - A4 C5 | D5 - - - . . . .""")
DAYDREAM = Theme("Am F C G Am F G G", """
    E5 - - - A5 - - - | C5 - - - . . D5 C5 | E5 - - - G5 - - - | D5 - - - . . . . |
    C5 - - - E5 - - - | A5 - - - . . G5 A5 | G5 - - - D5 - - - | . . G4 . A4 . B4 .""")
PROWL = Theme("Am Am F E Am Am Dm E", """
    A4 . A4 C5 E5 . D#5 E5 | C5 . A4 . E4 - - . | F4 . F4 A4 C5 . B4 C5 | B4 . G#4 . E4 - - . |
    A4 . A4 C5 E5 . D#5 E5 | A5 . E5 . C5 - - . | D5 . F5 D5 A4 . D5 . | E5 . B4 G#4 E4 . . .""")
CHARGE = Theme("Dm Am Dm Am F G E E", """
    D5 - - F5 - - E5 D5 | C5 - - E5 - - A4 . | D5 - - F5 - - G5 A5 | E5 - - - - - . . |
    F5 - C5 F5 A5 - F5 . | G5 - D5 G5 B5 - G5 . | G#5 - E5 - B4 - G#4 - | E5 . E5 . E4 . . .""")
HARVEST = Theme("C F G C Am F G G", """
    C5 E5 G5 C6 G5 E5 G5 . | A5 F5 A5 C6 A5 F5 A5 . | B5 G5 D5 G5 B5 A5 G5 F5 | E5 G5 C6 . C6 . . . |
    A5 E5 C5 E5 A5 B5 C6 . | A5 F5 C5 F5 A5 B5 C6 . | D6 B5 G5 B5 D6 C6 B5 A5 | G5 . G5 . G4 A4 B4 .""")
BASKETS = Theme("F G Em Am F G C G", """
    A5 - - G5 F5 - C5 - | D5 - G5 - B5 - - . | G5 - - F5 E5 - B4 - | C5 - E5 - A5 - - . |
    A5 - F5 A5 C6 - A5 - | B5 - G5 B5 D6 - B5 - | C6 - G5 E5 C5 - E5 G5 | D5 . G5 . G4 A4 B4 .""")

FLUTE, MARIMBA, CHIME, REED, HORN = (("flute", 0, 0.8), ("marimba", 0, 0.85), ("chime", 0, 0.7), ("reed", 0, 0.6), ("horn", 0, 0.75))
TUNES = {
    "BGM_Title": Tune(112, 0.08, [Verse(WELCOME, [FLUTE, ("marimba", -1, 0.5)], STRUMMING), Verse(SUNRISE, [FLUTE, ("chime", 0, 0.3)], FLOWING)]),
    "BGM_Map": Tune(96, 0.22, [Verse(STROLL, [FLUTE], STRUMMING), Verse(SHADE, [REED], FLOWING),
                               Verse(STROLL, [MARIMBA, ("chime", 1, 0.2)], STRUMMING), Verse(SUNRISE, [CHIME], FLOWING)]),
    "BGM_InGame": Tune(104, 0.12, [Verse(PONDER, [MARIMBA], TIPTOE), Verse(IDEA, [FLUTE], FLOWING),
                                   Verse(PONDER, [MARIMBA, ("reed", -1, 0.35)], STRUMMING), Verse(DAYDREAM, [CHIME], FLOWING)]),
    "BGM_BOSS": Tune(132, 0, [Verse(PROWL, [("reed", -1, 0.8), MARIMBA], STOMPING), Verse(CHARGE, [HORN], STOMPING),
                              Verse(PROWL, [HORN, ("marimba", 1, 0.3)], STOMPING)]),
    "BGM_RewardMode": Tune(148, 0, [Verse(HARVEST, [MARIMBA, ("flute", 0, 0.35)], DANCING), Verse(BASKETS, [FLUTE, ("marimba", -1, 0.4)], DANCING),
                                    Verse(HARVEST, [MARIMBA, ("chime", 0, 0.3)], DANCING)]),
}


def _pitch(name, octave):
    """Of "C" or "G#"."""
    return "C.D.EF.G.A.B".index(name[0]) + name.count("#") + 12 * (octave - 4) - 9


def _held(steps):
    """(step, word, how many steps it lasts) for all that begins."""
    for step, word in enumerate(steps):
        if word not in ("-", "."):
            yield step, word, next((n for n, later in enumerate(steps[step + 1 :], 1) if later != "-"), len(steps) - step)


def _notes(verse, tune, hand):
    """(instrument, second, samples) of all its notes."""
    eighth = 30 / tune.beats_a_minute

    def note(instrument, pitch, step, steps, strength, late=0):
        start, end = ((at + tune.swing * (at % 2)) * eighth for at in (step, step + steps))
        accent = (0.85 if step % 2 else 1) * hand.uniform(0.9, 1)
        return instrument, start + late, INSTRUMENTS[instrument](pitch, (end - start) * 0.92) * strength * accent

    for number, (chord, bar) in enumerate(zip(verse.theme.chords.split(), verse.theme.melody.split("|"), strict=True)):
        assert len(bar.split()) == 8, bar
        first = 8 * number
        for step, word, steps in _held(bar.split()):
            for instrument, octaves, strength in verse.voices:
                yield note(instrument, _pitch(word, int(word[-1]) + octaves), first + step, steps, strength)
        tones = {"1": 0, "3": 3 if chord.endswith("m") else 4, "5": 7, "8": 12}
        for instrument, lowest, strength, pattern in verse.band:
            root = lowest + (_pitch(chord, 4) - lowest) % 12
            for step, sign, steps in _held(pattern):
                if sign == "c":  # within one octave, so that it moves little from chord to chord
                    for string, pitch in enumerate(sorted(lowest + (root + tones[t] - lowest) % 12 for t in "135")):
                        yield note(instrument, pitch, first + step, steps, strength, 0.009 * string)
                else:
                    yield note(instrument, lowest if sign == "x" else root + tones[sign], first + step, steps, strength)


def play(tune, decibels):
    """One pass of the loop, as pairs of left and right. Each verse has that level, whoever plays it."""
    hand = random.Random(1)  # no player strikes twice alike
    notes, seconds = [], 0
    for verse in tune.verses:
        played = list(_notes(verse, tune, hand))
        gain = gain_for(together([(second, samples) for _, second, samples in played]), decibels, percentile=90)
        notes += [(instrument, seconds + second, samples * gain) for instrument, second, samples in played]
        seconds += len(verse.theme.chords.split()) * 4 * 60 / tune.beats_a_minute

    def heard(ear):
        dry = together([(second, samples * (1 + ear * SEATS.get(instrument, 0))) for instrument, second, samples in notes], seconds)
        return dry + 0.22 * echo(dry, 1.6, ear)

    return np.column_stack([heard(-1), heard(1)])
