"""The motions that all skeletons share.

A motion says how a bone differs from its place in the drawing when the share `u` of its time is over:
by x, y (up), turn (degrees, counter-clockwise), and by the factors sx, sy (or `scale` for both) and alpha.
Its further parameters are what an author may write behind its name. Those that end as they begin can loop.
"""

from math import cos, pi, sin


def smooth(u):
    return (1 - cos(pi * u)) / 2


def _wave(u, times=1):
    return sin(2 * pi * u * times)


def _hill(u):
    return smooth(2 * u)


def _out(u):
    return 1 - (1 - u) ** 3


def _overshoot(u):
    return 1 + 3.2 * (u - 1) ** 3 + 2.2 * (u - 1) ** 2


def _landing(u):
    """From 1 down to 0, with two small bounces."""
    if u < 0.55:
        return 1 - (u / 0.55) ** 2
    return 0.12 * sin(pi * (u - 0.55) / 0.3) if u < 0.85 else 0.03 * sin(pi * (u - 0.85) / 0.15)


def _squashed(amount):
    return {"sx": 1 + amount, "sy": 1 - amount}


def _hop(u, height=30):
    if 0.2 < u < 0.8:
        return {"y": height * sin(pi * (u - 0.2) / 0.6), **_squashed(-0.06 * sin(pi * (u - 0.2) / 0.6))}
    return _squashed(0.12 * _hill(u / 0.2 if u <= 0.2 else (u - 0.8) / 0.2))


MOTIONS = {
    # Loops
    "bob": lambda u, height=8: {"y": height * _wave(u)},
    "drift": lambda u, x=10, y=0: {"x": x * _wave(u), "y": y * _wave(u)},
    "orbit": lambda u, x=20, y=20: {"x": x * cos(2 * pi * u), "y": y * _wave(u)},
    "sway": lambda u, degrees=6: {"turn": degrees * _wave(u)},
    "spin": lambda u, degrees=360: {"turn": -degrees * u},
    "pulse": lambda u, scale=1.08: {"scale": 1 + (scale - 1) * _hill(u)},
    "breathe": lambda u, amount=0.03: _squashed(amount * _wave(u)),
    "squash": lambda u, amount=0.2: _squashed(amount * _wave(u, 1.5) * (1 - u)),
    "hop": _hop,
    "shake": lambda u, reach=6: {"x": reach * _wave(u, 4) * (1 - u)},
    "wiggle": lambda u, degrees=12: {"turn": degrees * _wave(u, 3) * (1 - u)},
    "flap": lambda u, narrowest=0.25: {"sx": 1 - (1 - narrowest) * _hill(u)},
    "blink": lambda u: {"sy": 1 - 0.9 * _hill(u)},
    "glow": lambda u, faintest=0.45: {"alpha": 1 - (1 - faintest) * _hill(u)},
    # Seen only while they last
    "twinkle": lambda u: {"scale": _hill(u), "turn": -90 * u},
    "shine": lambda u, x=100, y=0: {"x": x * (u - 0.5), "y": y * (u - 0.5), "alpha": _hill(u)},
    "flash": lambda u: {"alpha": min(u / 0.15, (1 - u) / 0.85)},
    "ripple": lambda u, scale=1.6: {"scale": 0.3 + (scale - 0.3) * _out(u), "alpha": min(u / 0.1, (1 - u) / 0.6, 1)},
    "fly": lambda u, x=0, y=80, fall=0: {
        "x": x * _out(u), "y": y * _out(u) - fall * u * u, "alpha": min(u / 0.08, (1 - u) / 0.35, 1)},
    "show": lambda u: {"alpha": float(0 < u < 1)},
    # Entrances
    "pop": lambda u: {"scale": _overshoot(u)},
    "fadein": lambda u: {"alpha": u},
    "slide": lambda u, x=0, y=-100: {"x": x * (1 - _overshoot(u)), "y": y * (1 - _overshoot(u)), "alpha": min(5 * u, 1)},
    "drop": lambda u, height=200: {"y": height * _landing(u), "alpha": min(8 * u, 1)},
    "stamp": lambda u, scale=2.5: {"scale": 1 + (scale - 1) * (1 - u * u), "alpha": min(3 * u, 1)},
    # Exits
    "shrink": lambda u: {"scale": _overshoot(1 - u)},
    "fadeout": lambda u: {"alpha": 1 - u},
    "burst": lambda u, scale=1.6: {"scale": 1 + (scale - 1) * _out(u), "alpha": 1 - u},
    "leave": lambda u, x=0, y=100: {"x": x * u * u, "y": y * u * u, "alpha": min(4 * (1 - u), 1)},
    "hide": lambda u: {"alpha": 0},
    "stay": lambda u: {},
}
