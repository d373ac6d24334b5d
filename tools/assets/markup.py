"""XML with line numbers, and the mistake that names one."""

from xml.parsers import expat
from xml.sax.saxutils import escape, quoteattr


class Mistake(Exception):
    """Something that an author must mend. Its text begins with the file and the line."""

    def __init__(self, place, what):
        super().__init__(f"{place}: {what}")


class Element:
    def __init__(self, tag, attributes=(), children=(), place="", text=""):
        self.tag = tag
        self.attributes = dict(attributes)
        self.children = list(children)
        self.place = place
        self.text = text

    def get(self, name, otherwise=None):
        return self.attributes.get(name, otherwise)

    def need(self, name):
        if name not in self.attributes:
            raise Mistake(self.place, f"<{self.tag}> needs {name}")
        return self.attributes[name]

    def numbers(self, name, count, otherwise=None):
        """So many numbers; a single one stands for all."""
        if name not in self.attributes and otherwise is not None:
            return list(otherwise)
        try:
            found = [float(word) for word in self.need(name).split()]
        except ValueError:
            found = []
        if len(found) not in (1, count):
            raise Mistake(self.place, f"{name} of <{self.tag}> needs {count} number(s)")
        return found * (count // len(found))

    def number(self, name, otherwise=None):
        return self.numbers(name, 1, None if otherwise is None else [otherwise])[0]

    def allow_only(self, names):
        for name in self.attributes.keys() - names.split():
            raise Mistake(self.place, f"<{self.tag}> has no attribute {name}")

    def walk(self):
        yield self
        for child in self.children:
            yield from child.walk()

    def __str__(self):
        attributes = "".join(f" {name}={quoteattr(value)}" for name, value in self.attributes.items())
        inside = escape(self.text.strip()) + "".join(map(str, self.children))
        return f"<{self.tag}{attributes}>{inside}</{self.tag}>"


def parse(data, file):
    parser = expat.ParserCreate()
    open_elements = [Element("")]

    def start(tag, attributes):
        element = Element(tag, attributes, place=f"{file}:{parser.CurrentLineNumber}")
        open_elements[-1].children.append(element)
        open_elements.append(element)

    def text(characters):
        open_elements[-1].text += characters

    parser.StartElementHandler = start
    parser.EndElementHandler = lambda tag: open_elements.pop()
    parser.CharacterDataHandler = text
    try:
        parser.Parse(data, True)
    except expat.ExpatError as error:
        raise Mistake(f"{file}:{error.lineno}", expat.ErrorString(error.code)) from None
    return open_elements[0].children[0]


def short(number):
    """A number without needless digits."""
    return f"{round(number, 3) + 0:g}"


def property_list(entries):
    """The file for a dictionary of texts, numbers, switches and dictionaries."""

    def value(entry):
        if isinstance(entry, dict):
            return "<dict>\n" + "".join(f"<key>{escape(k)}</key>{value(v)}\n" for k, v in entry.items()) + "</dict>"
        if isinstance(entry, bool):
            return "<true/>" if entry else "<false/>"
        return f"<string>{escape(entry)}</string>" if isinstance(entry, str) else f"<real>{entry}</real>"

    return f'<?xml version="1.0" encoding="UTF-8"?>\n<plist version="1.0">{value(entries)}</plist>\n'
