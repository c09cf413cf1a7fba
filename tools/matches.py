"""Runs headless matches and parses their output."""
import itertools
import re
import subprocess
import tempfile

TIMEOUT = 300  # seconds per match
REBOUND = 2.5  # most seconds between a shot and a rebound
START = 4  # events that make up the start of a match


class Match:
    """The output of a match: for each line, its name and a dictionary of its values."""

    def __init__(self, printed):
        found = (line.split(" ", 1) for line in printed.splitlines() if " " in line)
        self.lines = [(name, dict(re.findall(r'(\w+)=("[^"]*"|\S+)', rest))) for name, rest in found]
        self.shots = self.all("shot")

    def all(self, name):
        return [values for found, values in self.lines if found == name]

    def value(self, name, key):
        return float(self.all(name)[-1][key])

    def both(self, key):
        """The sum of a value for both teams."""
        return sum(float(team[key]) for team in self.all("team"))

    def start(self):
        events = [(name, *values.values()) for name, values in self.lines if "clock" in values and name != "restart"]
        return tuple(events[1 : 1 + START])  # without the kick-off

    def rebounds(self):
        """The number of goals by a shot soon after another shot."""
        times, goals = [], 0
        for name, values in self.lines:
            if name == "shot": times.append(float(values["at"]))
            if name == "restart": times.clear()
            if name == "goal": goals += len(times) > 1 and times[-1] - times[-2] <= REBOUND
        return goals

    def keeper_kicks(self):
        """For each kick by a goalkeeper, whether it reached a teammate."""
        ends = [(name, values.get("by")) for name, values in self.lines
                if name in ("pass", "arrival", "interception", "restart", "goal", "period")]
        return [after[0] == "arrival" for kick, after in itertools.pairwise(ends) if kick == ("pass", "keeper")]

    def corners_to_teammates(self, team=None):
        """For each corner that reached somebody, whether it was a teammate. Covers one team, or both without `team`."""
        return [corner["first"] == corner["team"] for corner in self.all("corner") if team in (None, corner["team"])]

    def kickoffs(self):
        """For each kick-off by the bot's team, whether the receiver's pass reached a teammate. It leaves out kick-offs
        cut short by the end of a period."""
        team = self.human()
        ends = [(name, values.get("team")) for name, values in self.lines
                if name in ("kickoff", "pass", "arrival", "interception", "tackle", "shot", "restart", "goal", "period")]
        kept = [("pass", team), ("arrival", team)] * 2
        after = [ends[i + 1 : i + 5] for i, end in enumerate(ends) if end == ("kickoff", team)]
        return [found == kept for found in after if ("period", None) not in found]

    def tackles_in_a_row(self):
        """The longest series of tackles without another event."""
        return max((len(list(row)) for name, row in itertools.groupby(self.lines, lambda line: line[0])
                    if name == "tackle"), default=0)

    def human(self):
        return self.all("sides")[0]["human"]

    def score(self):
        """The goals of the bot's team and of its opponents."""
        goals = [int(each) for each in self.all("result")[0]["score"].split("-")]
        return goals if self.human() == "home" else goals[::-1]

    def shots_of(self, is_human):
        """The number of shots, with blocked ones, which the result leaves out."""
        return sum((shot["team"] == self.human()) == is_human for shot in self.shots)

    def won(self, sign=1):
        ours, theirs = self.score()
        return (ours - theirs) * sign > 0


def play(name, game, scene, seed):
    """Plays a match with a build of the game, whose name is only for error messages."""
    with tempfile.TemporaryDirectory(prefix="football-") as data:
        command = [game, "--headless", "--scene", scene, "--seed", str(seed), "--data", data]
        try:
            run = subprocess.run(command, capture_output=True, text=True, timeout=TIMEOUT,
                                 start_new_session=True)  # so that Ctrl+C only reaches this script
        except subprocess.TimeoutExpired:
            raise RuntimeError(f"{name} took longer than {TIMEOUT} seconds for {scene} --seed {seed}") from None
    match = Match(run.stdout)
    if not match.all("result"):
        raise RuntimeError(f"{name} didn't finish {scene} --seed {seed}\n{run.stderr[-2000:]}")
    return match
