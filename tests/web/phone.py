"""A simulated phone: a browser, controlled over the WebDriver protocol. It finds texts on the screen by OCR, and
touches them. Chromium emulates a phone's display and touches. WebKit, the engine of all iPhones, uses a window of the
same size and a mouse."""
import base64
import difflib
import io
import json
import os
import re
import socket
import subprocess
import time
import urllib.error
import urllib.request
from collections import namedtuple
from concurrent.futures import ThreadPoolExecutor

from PIL import Image, ImageChops, ImageStat

PLATE = (21, 201, 128)
Word = namedtuple("Word", "text line left top right bottom")


def letters(text):
    return re.sub(r"\W", "", text).upper()


class Died(Exception):
    """The browser or its page has crashed, or no longer responds."""
    SIGNS = "invalid session id", "tab crashed", "unknown error"  # WebKit only reports "unknown error" at first


class Phone:
    def __init__(self, driver, width, height, ratio=1):
        """`driver` is the browser's WebDriver program, `width` and `height` are in CSS pixels, `ratio` is the device
        pixel ratio."""
        with socket.create_server(("127.0.0.1", 0)) as free:
            port = free.getsockname()[1]
        # WebKit 2.50 may lose a value when it replaces a running loop with machine code. 1 start of 100 failed.
        self.driver = subprocess.Popen([driver, f"--port={port}"], stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL,
                                       env={**os.environ, "JSC_useWasmIPIntLoopOSR": "false"})
        self.address = f"http://127.0.0.1:{port}"
        while self.driver.poll() is None and not self.is_ready():
            time.sleep(0.1)
        arguments = ["--headless=new", "--use-angle=swiftshader", "--enable-unsafe-swiftshader", "--lang=en"]
        if os.geteuid() == 0:
            arguments.append("--no-sandbox")  # Chromium doesn't start as root with its sandbox
        screen = {"width": width, "height": height, "pixelRatio": ratio, "touch": True, "mobile": True}
        try:
            answer = self.ask("POST", "/session", {"capabilities": {"firstMatch": [
                {"browserName": "chrome", "goog:loggingPrefs": {"browser": "ALL"},
                 "goog:chromeOptions": {"args": arguments, "mobileEmulation": {"deviceMetrics": screen}}}, {}]}})
        except Died:  # about 1 in 200 WebKit windows never opens
            self.close_driver()
            raise
        self.address += "/session/" + answer["sessionId"]
        self.is_webkit = answer["capabilities"]["browserName"] == "MiniBrowser"
        if self.is_webkit:  # its window has a toolbar
            bar = self.run("arguments[0](outerHeight - innerHeight)")
            self.ask("POST", "/window/rect", {"width": width, "height": height + bar})
        self.picture = None
        self.words = None  # the bright and the dark words in the picture; None until the next search

    def is_ready(self):
        try:
            return self.ask("GET", "/status")["ready"]
        except urllib.error.URLError:
            return False

    def __enter__(self):
        return self

    def __exit__(self, *_):
        try:
            self.ask("DELETE", "")
        finally:
            self.close_driver()

    def close_driver(self):
        self.driver.terminate()
        self.driver.wait()

    def ask(self, method, path, body=None):
        data = json.dumps(body or {}).encode() if method == "POST" else None
        request = urllib.request.Request(self.address + path, data, method=method)
        try:
            with urllib.request.urlopen(request, timeout=120) as answer:
                return json.load(answer)["value"]
        except urllib.error.HTTPError as refusal:
            problem = json.load(refusal)["value"]
            kind = Died if problem["error"] in Died.SIGNS else RuntimeError
            raise kind((problem["message"] or problem["error"]).splitlines()[0]) from None
        except TimeoutError:
            raise Died("it doesn't respond") from None

    def open(self, address):
        self.ask("POST", "/url", {"url": address})

    def log(self):
        """The page's console messages since the last call, as level and text. Empty in WebKit, which doesn't support
        this."""
        if self.is_webkit:
            return []
        return [(entry["level"], entry["message"]) for entry in self.ask("POST", "/se/log", {"type": "browser"})]

    def run(self, script, *arguments):
        """Runs a script in the page. The script's last argument is a callback, which it calls with the result."""
        return self.ask("POST", "/execute/async", {"script": script, "args": arguments})

    # ---- Screen ----

    def look(self):
        """Takes a screenshot, which the functions below examine."""
        self.picture = Image.open(io.BytesIO(base64.b64decode(self.ask("GET", "/screenshot")))).convert("RGB")
        self.words = None
        return self.picture

    def read(self, is_bright):
        """All words in bright or in dark letters, with their positions."""
        size = [2 * side for side in self.picture.size]
        red, green, blue = self.picture.resize(size, Image.Resampling.BICUBIC).split()
        if is_bright:  # white, yellow
            writing = ImageChops.darker(red, green).point(lambda value: (230 - value) * 3)
        else:  # not bluish, like the dark background behind dialogs
            writing = ImageChops.add(ImageChops.lighter(red, green).point(lambda value: (value - 70) * 3),
                                     ImageChops.subtract(blue, red).point(lambda value: value * 10))
        file = io.BytesIO()
        writing.save(file, "PNG", compress_level=1)
        table = subprocess.run(["tesseract", "-", "-", "--psm", "11", "tsv"], input=file.getvalue(), capture_output=True,
                               check=True, env={**os.environ, "OMP_THREAD_LIMIT": "1"}).stdout.decode()
        words = []
        for row in table.splitlines()[1:]:
            _, _, block, part, line, _, left, top, width, height, _, text = row.split("\t")
            if letters(text):
                left, top, width, height = (int(value) // 2 for value in (left, top, width, height))
                words.append(Word(text, (block, part, line), left, top, left + width, top + height))
        return words

    def find(self, text):
        """The centre of a text on the screen, or None. Tolerates misread letters."""
        if self.words is None:
            with ThreadPoolExecutor() as workers:
                self.words = list(workers.map(self.read, (True, False)))
        for words in self.words:
            for first in range(len(words)):
                for last in range(first, min(first + len(text.split()) + 1, len(words))):
                    some = words[first:last + 1]
                    found = "".join(letters(word.text) for word in some)
                    if some[0].line == some[-1].line and \
                            difflib.SequenceMatcher(None, found, letters(text)).ratio() > 0.8:
                        return (some[0].left + some[-1].right) // 2, (some[0].top + some[-1].bottom) // 2
        return None

    def differs(self, other):
        """True if much of the screenshot differs from another one, as after a camera movement."""
        change = ImageChops.difference(self.picture, other).convert("L").point(lambda value: 255 * (value > 20))
        return ImageStat.Stat(change).mean[0] > 255 * 0.05

    def sees_grass(self):
        red, green, blue = ImageStat.Stat(self.picture.crop((0, self.picture.height // 2, *self.picture.size))).mean
        return green > 1.3 * max(red, blue)

    def clock(self):
        """The bounds of the match clock, a green box at the top: left, top, right, bottom. None if there is no
        clock."""
        width, height = self.picture.size
        top = self.picture.crop((0, 0, width, height // 14))
        near = [channel.point(lambda value, own=own: 255 * (abs(value - own) < 25)) for channel, own in zip(top.split(), PLATE)]
        place = ImageChops.darker(ImageChops.darker(*near[:2]), near[2]).getbbox()
        if not place or not 25 < place[2] - place[0] < 80:
            return None
        left, top, right, bottom = place
        return left + 3, top + 3, right - 3, bottom - 3  # without its translucent edge

    # ---- Touches ----

    def touch(self, *way, seconds=0.1):
        """Puts a finger down at the first point, moves it to the others, rests `seconds` at each, and lifts it."""
        steps = []
        for number, (x, y) in enumerate(way):
            steps.append({"type": "pointerMove", "x": x, "y": y, "duration": 100 if number else 0})
            if not number:
                steps.append({"type": "pointerDown", "button": 0})
            steps.append({"type": "pause", "duration": int(seconds * 1000)})
        steps.append({"type": "pointerUp", "button": 0})
        self.ask("POST", "/actions", {"actions": [
            {"type": "pointer", "id": "finger", "parameters": {"pointerType": "touch"}, "actions": steps}]})
