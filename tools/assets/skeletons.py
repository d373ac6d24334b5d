"""From a <skeleton> of a drawing (assets/art/README.md) to the JSON of engine/skeleton/skeleton_data.h.

All motions of a bone are summed up frame by frame; the keys that a straight line can do without are dropped."""

import fnmatch
import json
import math
import re
from dataclasses import dataclass, field

from drawing import view_of
from markup import Mistake
from motions import MOTIONS, smooth

FRAMES_A_SECOND = 60
REST = {"x": 0, "y": 0, "turn": 0, "sx": 1, "sy": 1, "alpha": 1}
FACTORS = ("sx", "sy", "alpha")
# What keys can be written for, and the values that each key holds.
KEYED = {"move": ("x", "y"), "scale": ("sx", "sy"), **{name: (name,) for name in REST}}
# The game's channels: their values, and how far they may stray from the true curve.
CHANNELS = {"move": (("x", "y"), 0.2), "turn": (("turn",), 0.2), "scale": (("sx", "sy"), 0.003), "alpha": (("alpha",), 0.01)}
PLACING = "name parent pos rot scale alpha hidden"


@dataclass
class Bone:
    parent: str
    pose: dict
    hidden: bool = False  # but in the animations that name it


@dataclass
class Animation:
    time: float
    is_layer: bool
    motions: dict = field(default_factory=dict)  # by bone: functions of the second
    frames: dict = field(default_factory=dict)  # by slot: keys
    events: list = field(default_factory=list)


def _thinned(keys, tolerance):
    """The keys [second, value…] that are needed to follow all of them."""
    if len(keys) < 3:
        return keys
    first, last = keys[0], keys[-1]

    def error(key):
        share = (key[0] - first[0]) / (last[0] - first[0])
        return max(abs(a + (b - a) * share - value) for a, b, value in zip(first[1:], last[1:], key[1:]))

    worst = max(range(1, len(keys) - 1), key=lambda index: error(keys[index]))
    if error(keys[worst]) <= tolerance:
        return [first, last]
    return _thinned(keys[: worst + 1], tolerance)[:-1] + _thinned(keys[worst:], tolerance)


def _from_keys(names, words, linear):
    keys = []
    for word in words:
        second, values = word.split(":")
        values = [float(value) for value in values.split(",")]
        keys.append((float(second), values * len(names) if len(values) == 1 else values))
    if not keys or any(len(values) != len(names) for _, values in keys):
        raise ValueError("keys look like 0:1 or 0:10,20")

    def motion(second):
        before = after = keys[0]
        for after in keys:
            if after[0] > second:
                break
            before = after
        share = 0 if before is after else (second - before[0]) / (after[0] - before[0])
        share = share if linear else smooth(share)
        return {name: a + (b - a) * share for name, a, b in zip(names, before[1], after[1])}

    return motion


def _from_table(name, numbers, start, end, times, phase):
    MOTIONS[name](0, *numbers)  # too many numbers show here

    def motion(second):
        passes = min(max((second - start) / (end - start), 0), 1) * times + phase
        # A turn goes on where the last one ended, or the bone would whirl back between two frames.
        u = passes if name == "spin" or passes <= 1 else passes % 1 or 1
        return MOTIONS[name](u, *numbers)

    return motion


def _ungrouped(element):
    """Its children, with what macros have brought in their place."""
    return [inner for child in element.children for inner in (_ungrouped(child) if child.tag == "g" else [child])]


class Skeleton:
    def __init__(self, element):
        self.bones = {"root": Bone("", dict(REST))}
        self.slots = {}  # name: the name of its picture, or ""
        self.pictures = {}  # name: the element with its drawing
        self.skins = {"default": {}}
        self.animations = {}
        self.size = element.numbers("size", 2, (0, 0))
        children = _ungrouped(element)
        for child in children:
            if child.tag == "part":
                self._add_part(child)
            elif child.tag == "bone":
                child.allow_only(PLACING)
                self._add_bone(child)
            elif child.tag == "skin":
                for name in child.need("name").split():
                    self.skins.setdefault(name, {})
            elif child.tag not in ("anim", "defs"):
                raise Mistake(child.place, f"<{child.tag}> belongs into a <part>")
        for child in children:
            if child.tag == "anim":
                child.allow_only("name time layer like")
                for name in child.need("name").split():
                    self.animations[name] = self._read_animation(child, children)

    def _add_bone(self, element):
        name, parent = element.need("name"), element.get("parent", "root")
        if name in self.bones or parent not in self.bones:
            raise Mistake(element.place, f"{name} is there twice" if name in self.bones else f"no bone {parent} above")
        pose = [*element.numbers("pos", 2, (0, 0)), element.number("rot", 0), *element.numbers("scale", 2, (1, 1)),
                element.number("alpha", 1)]
        self.bones[name] = Bone(parent, dict(zip(REST, pose)), element.get("hidden", "0") != "0")

    def _add_part(self, part):
        part.allow_only(PLACING + " size view skin frame")
        name, skin, frame = part.need("name"), part.get("skin"), part.get("frame")
        picture = name + (f"@{skin}" if skin else "") + (f".{frame}" if frame else "")
        if picture in self.pictures or " " in picture:
            raise Mistake(part.place, f"'{picture}' is there twice or has a space")
        self.pictures[picture] = part
        if name not in self.slots:
            self._add_bone(part)
            self.slots[name] = "" if skin and skin != "default" else picture
        # The middle of a picture sits on the bone, but the origin of its drawing is meant to.
        left, top, width, height = view_of(part)
        zoom = part.numbers("size", 2)[0] / width if part.get("size") else 1
        dress = {"x": (left + width / 2) * zoom, "y": -(top + height / 2) * zoom}
        if skin:
            self.skins.setdefault(skin, {})[name] = {"picture": picture, **dress}
        else:
            self.skins["default"].setdefault(name, dress)

    def _read_animation(self, element, siblings):
        animation = Animation(element.number("time", 1), element.get("layer", "0") != "0")
        text = element.text
        if element.get("like"):
            models = [a for a in siblings if a.tag == "anim" and element.get("like") in a.need("name").split()]
            if not models:
                raise Mistake(element.place, f"no animation {element.get('like')}")
            text = models[0].text + ";" + text
        for statement in filter(str.strip, re.split(r"[;\n]", text)):
            try:
                self._read_statement(animation, statement.split())
            except (ValueError, TypeError, IndexError, ZeroDivisionError) as error:
                raise Mistake(element.place, f"'{statement.strip()}': {error}") from None
        return animation

    def _read_statement(self, animation, words):
        def option(sign, otherwise):
            found = [word for word in words[2:] if re.fullmatch(re.escape(sign) + r"[\d.][\d.-]*", word)]
            if found:
                words.remove(found[0])
            return found[0][1:] if found else otherwise

        start, _, end = option("@", "0").partition("-")
        start, end = float(start), float(end or animation.time)
        if words[0] == "event":
            animation.events.append([start, words[1], int(words[2]) if words[2:] else 0, 0, " ".join(words[3:])])
            return
        times, delay, phase = float(option("x", 1)), float(option("+", 0)), float(option("~", 0))
        bones = []
        for pattern in words[0].split(","):
            if not fnmatch.filter(self.bones, pattern):
                raise ValueError(f"no bone {pattern}")
            bones += fnmatch.filter(self.bones, pattern)
        verb, rest = words[1], [word for word in words[2:] if word != "linear"]
        for index, bone in enumerate(bones):
            motions = animation.motions.setdefault(bone, [])
            if verb == "frame":
                animation.frames[bone] = [self._frame_key(bone, *word.split(":")) for word in rest]
                continue
            if verb in KEYED:
                motion = _from_keys(KEYED[verb], rest, "linear" in words)
            elif verb in MOTIONS:
                motion = _from_table(verb, list(map(float, rest)), start, end, times, phase * (index + (len(bones) == 1)))
            else:
                raise ValueError(f"no motion {verb}")
            motions.append(lambda second, motion=motion, late=index * delay: motion(second - late))

    def _frame_key(self, slot, second, frame):
        picture = {"none": "", "-": self.slots.get(slot)}.get(frame, f"{slot}.{frame}")
        if slot not in self.slots or (picture and picture not in self.pictures):
            raise ValueError(f"{slot} has no frame {frame}")
        return [float(second), picture]

    def _pose(self, name, animation=None, second=0):
        """A bone's values. Its alpha includes that of the bones above it."""
        bone = self.bones[name]
        pose = dict(bone.pose)
        motions = animation.motions.get(name) if animation else None
        if bone.hidden and motions is None:
            pose["alpha"] = 0
        for motion in motions or []:
            for key, value in motion(second).items():
                for key in KEYED[key]:
                    pose[key] = pose[key] * value if key in FACTORS else pose[key] + value
        if bone.parent:
            pose["alpha"] *= self._pose(bone.parent, animation, second)["alpha"]
        pose["alpha"] = min(max(pose["alpha"], 0), 1)
        return pose

    def _channels(self, animation):
        """{(bone, channel): keys} for all that differs from the drawing at some time."""
        count = max(math.ceil(animation.time * FRAMES_A_SECOND), 1)
        seconds = [animation.time * frame / count for frame in range(count + 1)] if animation.time else [0]
        found = {}
        for name in self.bones:
            rest = self._pose(name)
            poses = [self._pose(name, animation, second) for second in seconds]
            for channel, (values, tolerance) in CHANNELS.items():
                if any(pose[value] != rest[value] for pose in poses for value in values):
                    keys = [[second, *(pose[value] for value in values)] for second, pose in zip(seconds, poses)]
                    found[name, channel] = [[round(number, 3) for number in key] for key in _thinned(keys, tolerance)]
        found.update({(slot, "picture"): keys for slot, keys in animation.frames.items()})
        return found

    def json(self):
        channels = {name: self._channels(animation) for name, animation in self.animations.items()}
        # A pose stays until an animation changes it, so each one puts back what any other moves.
        moved = sorted({key for name, found in channels.items() if not self.animations[name].is_layer for key in found})
        animations = {}
        for name, animation in self.animations.items():
            for bone, channel in [] if animation.is_layer else moved:
                rest = [self.slots[bone]] if channel == "picture" else [self._pose(bone)[v] for v in CHANNELS[channel][0]]
                channels[name].setdefault((bone, channel), [[0, *rest]])
            written = animations[name] = {"time": animation.time, "bones": {}, "slots": {}, "events": animation.events}
            for (bone, channel), keys in channels[name].items():
                if channel not in ("alpha", "picture"):
                    written["bones"].setdefault(bone, {})[channel] = keys
                elif bone in self.slots:
                    written["slots"].setdefault(bone, {})[channel] = keys
        bones = [{"name": name, "parent": bone.parent, "rot": bone.pose["turn"],
                  **{key: bone.pose[key] for key in ("x", "y", "sx", "sy")}} for name, bone in self.bones.items()]
        slots = [{"name": name, "bone": name, "picture": picture, "alpha": self._pose(name)["alpha"]}
                 for name, picture in self.slots.items()]
        whole = {"size": self.size, "bones": bones, "slots": slots, "skins": self.skins, "animations": animations}
        return json.dumps(whole, separators=(",", ":")) + "\n"
