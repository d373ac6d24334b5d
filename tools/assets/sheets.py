"""The files that a drawing stands for. Each is a text, or a Picture that is still to be drawn."""

import math
import posixpath
from collections import namedtuple

import skeletons
from drawing import SHEET_TAGS, Drawing, view_of
from markup import Element, Mistake, parse, property_list, short

Picture = namedtuple("Picture", "svg")
GAP = 2  # between the parts of one picture, so that none bleeds into its neighbour
LARGEST = 4096
PARTICLE_NUMBERS = "max rate duration life angle speed size endSize spin".split()


def _size(element):
    sized = "size" in element.attributes and element.tag != "particles"
    width, height = map(math.ceil, element.numbers("size", 2) if sized else view_of(element)[2:])
    if not (0 < width <= LARGEST and 0 < height <= LARGEST):
        raise Mistake(element.place, f"a picture has 1 to {LARGEST} pixels a side")
    return width, height


def _window(element, x=0, y=0):
    """Its drawing, cut to its size, with the upper left corner at x, y."""
    width, height = _size(element)
    box = {"x": x, "y": y, "width": width, "height": height}
    view = " ".join(map(short, view_of(element)))
    return Element("svg", {**{k: str(v) for k, v in box.items()}, "viewBox": view}, element.children, element.place)


def _pack(drawing, parts):
    """One picture of {name: element}, in rows, and each name's rectangle. Equal parts share theirs."""
    looks = {name: str(_window(part)) for name, part in parts.items()}
    different = {looks[name]: part for name, part in parts.items()}
    sizes = {look: _size(part) for look, part in different.items()}
    area = sum((w + GAP) * (h + GAP) for w, h in sizes.values())
    width = max([math.ceil(math.sqrt(area) * 1.2), 1] + [w for w, _ in sizes.values()])
    x = y = right = bottom = 0
    boxes = {}
    for look in sorted(sizes, key=lambda look: -sizes[look][1]):
        w, h = sizes[look]
        if x + w > width:
            x, y = 0, bottom + GAP
        boxes[look] = (x, y, w, h)
        right, bottom = max(right, x + w), max(bottom, y + h)
        x += w + GAP
    windows = [_window(part, *boxes[look][:2]) for look, part in different.items()]
    return Picture(drawing.svg(right or 1, bottom or 1, windows)), {name: boxes[looks[name]] for name in parts}


def _beside(path):
    """The picture that belongs to a file: its path, and its name within that file."""
    picture = posixpath.splitext(path)[0] + ".png"
    return picture, posixpath.basename(picture)


def _picture(drawing, element):
    element.allow_only("path size view center")
    picture = Picture(drawing.svg(*_size(element), [_window(element)]))
    for path in element.need("path").split():
        if not path.endswith((".png", ".jpg")):
            raise Mistake(element.place, f"{path} is no .png or .jpg")
        yield path, picture


def _frames(drawing, element):
    element.allow_only("path")
    picture, boxes = _pack(drawing, {frame.need("path"): frame for frame in element.children})
    path, name = _beside(element.need("path"))
    frames = {frame: "{%d,%d,%d,%d}" % box for frame, box in boxes.items()}
    yield path, picture
    yield element.get("path"), property_list({"picture": name, "frames": frames})


def _skeleton(drawing, element):
    element.allow_only("path size")
    skeleton = skeletons.Skeleton(element)
    picture, boxes = _pack(drawing, skeleton.pictures)
    paths = [path.removesuffix(".json") for path in element.need("path").split()]
    if len({posixpath.dirname(path) for path in paths}) != 1:
        raise Mistake(element.place, "skeletons that share their parts lie in one folder")
    yield paths[0] + ".png", picture
    lines = [posixpath.basename(paths[0]) + ".png"] + ["%s %d %d %d %d" % (name, *box) for name, box in boxes.items()]
    data = skeleton.json() if skeleton.animations else None
    for path in paths:
        yield path + ".atlas", "\n".join(lines) + "\n"
        if data:
            yield path + ".json", data


def _letter(drawing, element, character, width, height, size):
    """One character in a cell, in the look that the element asks for."""
    look = {name: value for name, value in element.attributes.items() if name not in ("path", "cell", "chars", "size")}
    words = Element("words", {"size": short(size), "width": short(2 * width), **look}, place=element.place)
    shape = drawing.library.lettering.draw(words, character, (0, 0, width, height))
    return Element("picture", {"size": f"{width} {height}"}, [shape], element.place)


def _digits(drawing, element):
    width, height = map(int, element.numbers("cell", 2))
    characters = element.get("chars", "0123456789")
    size = element.number("size", height * 0.92)
    # Small enough for the widest one to keep its shape, as it has in the texts beside it.
    outline = element.number("outline", size / 11)
    widest = max(drawing.library.lettering.ink(character, element.place) for character in characters)
    size = min(size, (width - 2 * outline - 1) / widest)
    cells = [_window(_letter(drawing, element, character, width, height, size), index * width)
             for index, character in enumerate(characters)]
    picture = Picture(drawing.svg(width * len(cells), height, cells))
    for path in element.need("path").split():
        yield path, picture


def _font(drawing, element):
    size = element.number("size")
    outline = element.number("outline", size / 11)
    characters = element.get("chars", "".join(map(chr, range(32, 127))))
    advances = {c: drawing.library.lettering.width(c, element.place) * size + outline for c in characters}
    cells = {c: _letter(drawing, element, c, math.ceil(advance + outline + 3), math.ceil(size * 1.2 + 3 * outline), size)
             for c, advance in advances.items()}
    picture, boxes = _pack(drawing, cells)
    path, name = _beside(element.need("path"))
    yield path, picture
    yield element.get("path"), name + "\n" + "".join(
        "%s %d %d %d %d %d\n" % (c, *box, round(advances[c])) for c, box in boxes.items())


def _particles(drawing, element):
    path, name = _beside(element.need("path"))
    settings = {"textureFileName": name}
    for key, value in element.attributes.items():
        if key.removesuffix("Var") in PARTICLE_NUMBERS:
            settings[key] = element.number(key)
        elif key.removesuffix("Var") in ("color", "endColor", "pos", "gravity"):
            settings[key] = "{" + ",".join(value.split()) + "}"
        elif key in ("additive", "free"):
            settings[key] = value != "0"
        elif key not in ("path", "view"):
            raise Mistake(element.place, f"<particles> has no attribute {key}")
    yield path, Picture(drawing.svg(*_size(element), [_window(element)]))
    yield element.get("path"), property_list(settings)


MAKERS = {"picture": _picture, "frames": _frames, "skeleton": _skeleton, "digits": _digits, "font": _font,
          "particles": _particles}


def _edition(drawing, root, mistakes):
    """{path: (content, place)}. One faulty picture does not hold up the others."""
    elements, files = [], {}
    drawing.own.add_macros(root)
    for written in root.children:
        try:
            elements += drawing.expand(written)
        except Mistake as mistake:
            mistakes.append(mistake)
    for element in elements:
        drawing.own.add(element)
    for element in elements:
        try:
            for path, content in list(MAKERS[element.tag](drawing, element)) if element.tag in MAKERS else []:
                if path != posixpath.normpath(path) or path.startswith(("/", ".", "art/", "texts/")):
                    raise Mistake(element.place, f"{path} is no path below assets/")
                if path in files:
                    raise Mistake(element.place, f"{path} is also made in {files[path][1]}")
                files[path] = content, element.place
        except Mistake as mistake:
            mistakes.append(mistake)
    return files


def files_of(file, data, library, mistakes):
    """What the drawing assets/art/… makes, as {path: (content, place)}, and what it needs of the library.
    Whatever is different in English is there once more, below "en/"."""
    root = parse(data, file)
    if not any(element.tag in SHEET_TAGS for element in root.walk()):  # a plain drawing is one picture
        whole = {"path": file.removeprefix("assets/art/").removesuffix(".svg") + ".png",
                 "size": f"{root.need('width')} {root.need('height')}"}
        if root.get("viewBox"):
            whole["view"] = root.get("viewBox")
        root = Element("svg", {}, [Element("picture", whole, root.children, root.place)])

    chinese = Drawing(library, "zh")
    files = _edition(chinese, root, mistakes)
    if any(need.startswith("text ") for need in chinese.needs):
        english = _edition(Drawing(library, "en"), root, mistakes)
        files.update({"en/" + path: made for path, made in english.items() if made != files.get(path)})
    return files, chinese.needs
