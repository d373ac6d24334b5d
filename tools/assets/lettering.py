"""Words as outlines in the game's fonts, so that a drawing looks the same on every machine."""

import functools
import math

from markup import Element, Mistake, short

LINE = 1.15  # from line to line, in font sizes
MIDDLE = 0.36  # of capitals and Chinese characters, above the baseline


class Lettering:
    def __init__(self, font_files):
        self._font_files = font_files

    @functools.cached_property
    def _fonts(self):
        from fontTools.ttLib import TTFont

        fonts = [TTFont(file, lazy=True) for file in self._font_files]
        return [(font.getBestCmap(), font.getGlyphSet(), font["head"].unitsPerEm) for font in fonts]

    def _glyph(self, character, place):
        for names, glyphs, units in self._fonts:
            if ord(character) in names:
                return glyphs[names[ord(character)]], glyphs, units
        raise Mistake(place, f"the fonts have no {character!r}")

    def width(self, line, place):
        """At font size 1."""
        return sum(glyph.width / units for glyph, _, units in (self._glyph(c, place) for c in line))

    def ink(self, character, place):
        """How wide its shape is at font size 1, without the room around it."""
        from fontTools.pens.boundsPen import BoundsPen

        glyph, glyphs, units = self._glyph(character, place)
        pen = BoundsPen(glyphs)
        glyph.draw(pen)
        return (pen.bounds[2] - pen.bounds[0]) / units if pen.bounds else 0

    def _outline(self, line, size, squeeze, x, y, bend, place):
        """The path of a line whose middle is at x, y, and whose ends hang lower by `bend`."""
        from fontTools.misc.transform import Transform
        from fontTools.pens.svgPathPen import SVGPathPen
        from fontTools.pens.transformPen import TransformPen

        half = self.width(line, place) * size * squeeze / 2
        pen, path = -half, ""
        for character in line:
            glyph, glyphs, units = self._glyph(character, place)
            advance = glyph.width / units * size * squeeze
            along = pen + advance / 2
            curve = bend / half**2
            placed = Transform().translate(x + along, y + curve * along**2).rotate(math.atan(2 * curve * along))
            placed = placed.translate(-advance / 2, MIDDLE * size).scale(size * squeeze / units, -size / units)
            writer = SVGPathPen(glyphs, ntos=lambda number: f"{number:.1f}")
            glyph.draw(TransformPen(writer, placed))
            path += writer.getCommands()
            pen += advance
        return path

    def draw(self, words, text, view):
        """The shapes for a <words> element in a picture that shows `view`."""
        words.allow_only("text x y size width squeeze align bend class fill edge outline depth rim transform opacity id")
        left, top, width, height = view
        lines = text.split("\n")
        size = words.number("size", height * 0.68 / len(lines))
        outline = words.number("outline", size / 11)
        room = words.number("width", width - 2 * outline * (2 if words.get("rim") else 1) - 2)
        widest = max(self.width(line, words.place) for line in lines) * size
        squeeze = min(1, room / widest) if widest else 1
        if not words.get("squeeze"):
            size, outline, squeeze = size * squeeze, outline * math.sqrt(squeeze), 1
        depth = words.number("depth", outline * 0.7)
        x, y = words.number("x", left + width / 2), words.number("y", top + height / 2 - depth / 2)
        side = {"left": 0.5, "right": -0.5}.get(words.get("align"), 0)
        paths = [
            self._outline(
                line, size, squeeze, x + side * self.width(line, words.place) * size * squeeze,
                y + (row - (len(lines) - 1) / 2) * size * LINE, words.number("bend", 0), words.place)
            for row, line in enumerate(lines) if line
        ]

        colour = words.get("class", "white")
        layers = []

        def layer(style, down=0):
            moved = {"transform": f"translate(0 {short(down)})"} if down else {}
            layers.extend(Element("path", {"d": path, "style": style, **moved}) for path in paths)

        def border(paint, reach):
            for down in (depth, 0):
                layer(f"{paint}stroke-width:{short(2 * reach)}", down)

        if words.get("rim"):
            border(f"stroke:{words.get('rim')};", 2 * outline)
        if outline:
            border(f"stroke:{words.get('edge')};" if words.get("edge") else "", outline)
        layer(f"stroke:none;fill:{words.get('fill', f'url(#{colour}-tall)')}")
        kept = {name: words.get(name) for name in ("transform", "opacity", "id") if words.get(name)}
        return Element("g", {"class": colour, **kept}, layers, words.place)
