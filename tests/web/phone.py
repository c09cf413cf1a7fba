"""Drives Debian's Chromium as a phone that is touched, over the WebDriver protocol."""
import base64
import json
import os
import subprocess
import urllib.request


class Phone:
    def __init__(self, width, height):
        self.driver = subprocess.Popen(["chromedriver", "--port=0"], stdout=subprocess.PIPE, text=True)
        for line in self.driver.stdout:
            if "started successfully on port" in line:
                self.address = f"http://127.0.0.1:{line.split()[-1].rstrip('.')}/session"
                break
        arguments = ["--headless=new", "--use-angle=swiftshader", "--enable-unsafe-swiftshader"]
        if os.geteuid() == 0:
            arguments.append("--no-sandbox")  # Chromium refuses to start for root with it
        screen = {"width": width, "height": height, "pixelRatio": 1, "touch": True, "mobile": True}
        answer = self.ask("POST", "", {"capabilities": {"alwaysMatch": {
            "goog:loggingPrefs": {"browser": "ALL"},
            "goog:chromeOptions": {"args": arguments, "mobileEmulation": {"deviceMetrics": screen}}}}})
        self.address += "/" + answer["sessionId"]

    def __enter__(self):
        return self

    def __exit__(self, *_):
        self.ask("DELETE", "")
        self.driver.terminate()
        self.driver.wait()

    def ask(self, method, path, body=None):
        data = json.dumps(body or {}).encode() if method == "POST" else None
        with urllib.request.urlopen(urllib.request.Request(self.address + path, data, method=method), timeout=120) as answer:
            return json.load(answer)["value"]

    def open(self, address):
        self.ask("POST", "/url", {"url": address})

    def log(self):
        """What the page wrote since the last call: level and text of each line."""
        return [(entry["level"], entry["message"]) for entry in self.ask("POST", "/se/log", {"type": "browser"})]

    def picture(self):
        """The screen as PNG."""
        return base64.b64decode(self.ask("GET", "/screenshot"))

    def colors(self, x, y, width, height):
        """Red, green and blue of each pixel in a part of the screen, as the browser itself reads its picture."""
        return self.ask("POST", "/execute/async", {"args": [self.ask("GET", "/screenshot"), x, y, width, height], "script": """
            const [picture, x, y, width, height, answer] = arguments, image = new Image();
            image.onload = () => {
                const context = new OffscreenCanvas(width, height).getContext('2d');
                context.drawImage(image, -x, -y);
                answer([...context.getImageData(0, 0, width, height).data].filter((_, i) => i % 4 < 3));
            };
            image.src = 'data:image/png;base64,' + picture;"""})

    def touch(self, *way, seconds=0.1):
        """Puts a finger down at the first point, draws it through the others, each for so many seconds, and lifts it."""
        steps = []
        for number, (x, y) in enumerate(way):
            steps.append({"type": "pointerMove", "x": x, "y": y, "duration": 100 if number else 0})
            if not number:
                steps.append({"type": "pointerDown", "button": 0})
            steps.append({"type": "pause", "duration": int(seconds * 1000)})
        steps.append({"type": "pointerUp", "button": 0})
        self.ask("POST", "/actions", {"actions": [
            {"type": "pointer", "id": "finger", "parameters": {"pointerType": "touch"}, "actions": steps}]})
