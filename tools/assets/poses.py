"""Still pictures of a skeleton's animations, for scripts/show."""

import json
from math import cos, radians, sin

from PIL import Image, ImageDraw

POSES = 7
LARGEST = 240  # a side of one pose, in pixels


def _product(m, n):
    """Of two affine maps (a, b, c, d, e, f): x' = ax + by + c, y' = dx + ey + f."""
    return (m[0] * n[0] + m[1] * n[3], m[0] * n[1] + m[1] * n[4], m[0] * n[2] + m[1] * n[5] + m[2],
            m[3] * n[0] + m[4] * n[3], m[3] * n[1] + m[4] * n[4], m[3] * n[2] + m[4] * n[5] + m[5])


def _placing(thing, channels={}, second=0):
    x, y = _value(channels.get("move"), second, [thing.get("x", 0), thing.get("y", 0)])
    sx, sy = _value(channels.get("scale"), second, [thing.get("sx", 1), thing.get("sy", 1)])
    turn = radians(_value(channels.get("turn"), second, [thing.get("rot", 0)])[0])
    return cos(turn) * sx, -sin(turn) * sy, x, sin(turn) * sx, cos(turn) * sy, y


def _value(keys, second, otherwise):
    if not keys:
        return otherwise
    before = ([key for key in keys if key[0] <= second] or keys[:1])[-1]
    after = next((key for key in keys if key[0] > second), before)
    if after is before or isinstance(before[1], str):
        return before[1:]
    return [a + (b - a) * (second - before[0]) / (after[0] - before[0]) for a, b in zip(before[1:], after[1:])]


def _pose(data, parts, skin, animation, second):
    """(picture, its map from pixels to the skeleton, alpha) for all that shows."""
    world = {}
    for bone in data["bones"]:
        own = _placing(bone, animation.get("bones", {}).get(bone["name"], {}), second)
        world[bone["name"]] = _product(world[bone["parent"]], own) if bone.get("parent") else own
    for slot in data["slots"]:
        channels, dress = animation.get("slots", {}).get(slot["name"], {}), skin.get(slot["name"], {})
        part = parts.get(_value(channels.get("picture"), second, [dress.get("picture", slot.get("picture"))])[0])
        alpha = _value(channels.get("alpha"), second, [slot.get("alpha", 1)])[0]
        if part and alpha > 0:
            placed = _product(world[slot["bone"]], _placing(dress))
            yield part, _product(placed, (1, 0, -part.width / 2, 0, -1, part.height / 2)), alpha


def _paint(cell, part, m, alpha):
    determinant = m[0] * m[4] - m[1] * m[3]
    if abs(determinant) > 1e-6:
        back = [v / determinant for v in (m[4], -m[1], m[1] * m[5] - m[4] * m[2], -m[3], m[0], m[3] * m[2] - m[0] * m[5])]
        layer = part.transform(cell.size, Image.AFFINE, back, Image.BILINEAR)
        layer.putalpha(layer.getchannel("A").point(lambda value: int(value * alpha)))
        cell.alpha_composite(layer)


def rows(assets, path, skin_name, english):
    """(name, picture) for each animation: poses from its start to its end, with a cross at the origin."""
    data = json.loads((assets / path).read_text())
    picture, *lines = (assets / path).with_suffix(".atlas").read_text().splitlines()
    editions = [(folder / path).with_name(picture) for folder in [assets / "en"] * english + [assets]]
    atlas = Image.open(next(file for file in editions if file.exists())).convert("RGBA")
    parts = {name: atlas.crop((int(x), int(y), int(x) + int(w), int(y) + int(h))) for name, x, y, w, h in map(str.split, lines)}
    skins = data.get("skins", {})
    skin = {**skins.get("default", {}), **skins.get(skin_name or next((s for s in skins if s != "default"), ""), {})}

    for name, animation in data["animations"].items():
        time = animation.get("time", 1)
        poses = [list(_pose(data, parts, skin, animation, time * i / (POSES - 1))) for i in range(POSES)]
        corners = [(0, 0)] + [(m[0] * x + m[1] * y + m[2], m[3] * x + m[4] * y + m[5]) for pose in poses
                              for part, m, _ in pose for x in (0, part.width) for y in (0, part.height)]
        (left, right), (bottom, top) = ((min(values) - 4, max(values) + 4) for values in zip(*corners))
        zoom = min(1, LARGEST / max(right - left, top - bottom))
        width, height = round((right - left) * zoom), round((top - bottom) * zoom)
        row = Image.new("RGBA", ((width + 2) * POSES, height))
        for index, pose in enumerate(poses):
            cell = Image.new("RGBA", (2 * width, 2 * height), "#0003")
            view = (2 * zoom, 0, -2 * zoom * left, 0, -2 * zoom, 2 * zoom * top)
            for part, m, alpha in pose:
                _paint(cell, part, _product(view, m), alpha)
            x, y = view[2], view[5]
            ImageDraw.Draw(cell).line([x - 6, y, x + 6, y, x, y, x, y - 6, x, y + 6], "red", 2)
            row.paste(cell.reduce(2), (index * (width + 2), 0))
        yield f"{name} ({time} s, {round(right - left)} x {round(top - bottom)})", row
