"""From what authors write (assets/art/README.md) to plain SVG that holds all it needs and no more. A
picture is drawn again exactly when that text changes."""

import functools
import hashlib
import math
import random
import re

from markup import Element, Mistake, parse, short

SVG_TAGS = set(
    "svg g defs use symbol style path rect circle ellipse line polyline polygon clipPath mask pattern marker "
    "linearGradient radialGradient stop filter title desc".split())
SHEET_TAGS = set("picture skeleton part bone skin anim frames digits font particles".split())
FUNCTIONS = {
    "__builtins__": {}, "min": min, "max": max, "abs": abs, "int": int, "round": round, "sqrt": math.sqrt,
    "sin": lambda degrees: math.sin(math.radians(degrees)),
    "cos": lambda degrees: math.cos(math.radians(degrees)),
    "rand": lambda seed: random.Random(str(seed)).random(),
}
FILTER_TAG = re.compile("fe(?!DropShadow)[A-Z]")  # rsvg-convert draws nothing at all with a feDropShadow
REFERENCE = re.compile(r"url\(#([^)]+)\)")
CLASS = re.compile(r"\.([A-Za-z][\w-]*)")


def digest(text):
    return hashlib.sha1(text if isinstance(text, bytes) else text.encode()).hexdigest()


def _value(word):
    """A number where it looks like one. "01" stays a text, as in a file's name."""
    if not re.fullmatch(r"-?(0|[1-9]\d*)?(\.\d+)?", word) or word in ("", "-"):
        return word
    return float(word) if "." in word else int(word)


@functools.cache
def _compiled(formula):
    return compile(formula.strip(), "formula", "eval")


def _fill_in(text, values, place):
    def result(match):
        try:
            value = eval(_compiled(match[1]), FUNCTIONS, values)
            if match[2]:
                return format(value, match[2][1:])
        except Exception as error:
            raise Mistake(place, f"{match[0]}: {error}") from None
        return value if isinstance(value, str) else short(value)

    return re.sub(r"\{([^{}:]+)(:[^{}]+)?\}", result, text) if "{" in text else text


def _rounds(each, place):
    """each="i=1..3; c=red green blue": the values of every round."""
    lists = {}
    for entry in filter(str.strip, each.split(";")):
        name, _, words = entry.partition("=")
        lists[name.strip()] = values = []
        for word in words.split("|") if "|" in words else words.split():
            span = re.fullmatch(r"(-?\d+)\.\.(-?\d+)", word.strip())
            values += range(int(span[1]), int(span[2]) + 1) if span else [_value(word.strip())]
    if not lists or not all(lists.values()):
        raise Mistake(place, 'each looks like "i=1..3; c=red green blue"')
    count = max(map(len, lists.values()))
    return [{name: values[i % len(values)] for name, values in lists.items()} for i in range(count)]


def view_of(element):
    """What a picture or part shows of its drawing: left, top, width, height."""
    if "view" in element.attributes:
        return element.numbers("view", 4)
    width, height = element.numbers("size", 2) if element.tag != "particles" else (32, 32)
    centred = element.tag != "picture" or element.get("center")
    return [-width / 2, -height / 2, width, height] if centred else [0, 0, width, height]


class Shapes:
    """The shapes by id, style rules and macros of some files."""

    def __init__(self):
        self.ids, self.rules, self.macros = {}, [], {}

    def add_macros(self, root):
        self.macros.update((e.need("id"), e) for e in root.walk() if e.tag == "macro")

    def add(self, element):
        for inner in element.walk():
            if inner.tag == "style":
                css = re.sub(r"/\*.*?\*/", "", inner.text, flags=re.S)
                self.rules += [(set(CLASS.findall(rule.partition("{")[0])), rule.strip())
                               for rule in re.findall(r"[^{}]+\{[^{}]*\}", css)]
            elif "id" in inner.attributes:
                self.ids.setdefault(inner.get("id"), inner)

    def rules_for(self, classes):
        return [rule for needed, rule in self.rules if not needed or needed & classes]


class Library(Shapes):
    """What all drawings may use: the files of art/shared/, the texts and the fonts."""

    def __init__(self, files, texts, lettering, mistakes):
        super().__init__()
        self.texts, self.lettering = texts, lettering
        roots = []
        for file, data in files.items():
            try:
                roots.append(parse(data, file))
                self.add_macros(roots[-1])
            except Mistake as mistake:
                mistakes.append(mistake)
        writer = Drawing(self, edition=None)
        for written in (child for root in roots for child in root.children):
            try:
                for element in writer.expand(written):
                    self.add(element)
                    mistakes += [Mistake(e.place, f"the id {e.get('id')} is taken in {first.place}")
                                 for e in element.walk() if (first := self.ids.get(e.get("id"), e)) is not e]
            except Mistake as mistake:
                mistakes.append(mistake)

    @functools.cache
    def state_of(self, need):
        """Changes when the thing changes that a drawing noted in its `needs`."""
        kind, _, name = need.partition(" ")
        if kind == "text":
            return digest(str(self.texts[name][:2])) if name in self.texts else ""
        return digest(str(self.rules_for({name}) if kind == "class" else getattr(self, kind).get(name)))


class Drawing:
    """One file in one edition."""

    def __init__(self, library, edition):
        self.library, self.edition = library, edition
        self.own = Shapes()
        self.needs = {"class "}

    def expand(self, written, values={}, view=(0, 0, 640, 100), depth=0):
        """Writes out each, if, {formulas}, at, macros and words."""
        if depth > 60:
            raise Mistake(written.place, "a macro contains itself")
        if written.tag == "macro":
            return []
        if written.tag == "style":
            return [written]
        rounds = [{}]
        if "each" in written.attributes:
            rounds = _rounds(_fill_in(written.get("each"), values, written.place), written.place)
        copies = (self._expand_once(written, {**values, **round}, view, depth + 1) for round in rounds)
        return [copy for copy in copies if copy]

    def _expand_once(self, written, values, view, depth):
        place = written.place
        attributes = {name: _fill_in(value, values, place) for name, value in written.attributes.items() if name != "each"}
        if attributes.pop("if", "1") in ("", "0"):
            return None
        if "at" in attributes:
            x, y, scale, turn = (attributes["at"].split() + ["0", "0", "1", "0"][len(attributes.pop("at").split()):])[:4]
            attributes["transform"] = f"translate({x} {y}) rotate({turn}) scale({scale}) {attributes.get('transform', '')}"
        element = Element(written.tag, attributes, [], place, _fill_in(written.text, values, place))
        if element.tag == "words":
            return self.library.lettering.draw(element, self._wording(element), view)
        if element.tag in ("picture", "particles") or (element.tag == "part" and written.children):
            view = view_of(element)
            values = {**values, "W": view[2], "H": view[3]}
        if element.tag not in SVG_TAGS | SHEET_TAGS and not FILTER_TAG.match(element.tag):
            self._use_macro(element, values, view, depth)
        for child in written.children:
            element.children += self.expand(child, values, view, depth)
        return element

    def _use_macro(self, call, values, view, depth):
        self.needs.add("macros " + call.tag)
        macro = self.own.macros.get(call.tag) or self.library.macros.get(call.tag)
        if not macro:
            raise Mistake(call.place, f"no element or macro <{call.tag}>" + (": use <words>" if call.tag == "text" else ""))
        inner = {"W": view[2], "H": view[3]}
        for name, default in macro.attributes.items():
            if name != "id":
                given = call.attributes.pop(name, None)
                inner[name] = _value(_fill_in(default, inner, macro.place) if given is None else given)
        call.tag = "g"
        for child in macro.children:
            call.children += self.expand(child, inner, view, depth)

    def _wording(self, words):
        text = words.need("text")
        if not text.startswith("@"):
            return text.replace("\\n", "\n")
        self.needs.add("text " + text[1:])
        if not self.edition:
            raise Mistake(words.place, "in shared/, words from the tables belong into a macro")
        if text[1:] not in self.library.texts:
            raise Mistake(words.place, f"no text key {text[1:]}")
        return getattr(self.library.texts[text[1:]], self.edition)

    def svg(self, width, height, elements):
        """A whole SVG file of these elements, with the shapes and rules that they use."""
        known = {e.get("id") for element in elements for e in element.walk()}
        borrowed, classes, waiting = [], set(), list(elements)

        def borrow(name, place):
            if name in known:
                return
            known.add(name)
            if name not in self.own.ids:
                self.needs.add("ids " + name)
            shape = self.own.ids.get(name) or self.library.ids.get(name)
            if not shape:
                raise Mistake(place, f"no shape #{name}")
            borrowed.append(shape)
            waiting.append(shape)

        while waiting:
            for element in waiting.pop().walk():
                sources = list(element.attributes.values())
                for name in element.get("class", "").split():
                    if name not in classes:
                        classes.add(name)
                        self.needs.add("class " + name)
                        rules = [rule for needed, rule in self.library.rules + self.own.rules if name in needed]
                        if not rules:
                            raise Mistake(element.place, f"no class {name}")
                        sources += rules
                for name in REFERENCE.findall(" ".join(sources)):
                    borrow(name, element.place)
                if element.get("href", "").startswith("#"):
                    borrow(element.get("href")[1:], element.place)

        style = Element("style", text="\n".join(self.library.rules_for(classes) + self.own.rules_for(classes)))
        size = {"xmlns": "http://www.w3.org/2000/svg", "width": short(width), "height": short(height)}
        return str(Element("svg", size, [style, Element("defs", {}, borrowed), *elements]))
