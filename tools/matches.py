"""Matches that the game plays by itself, and what they print."""
import itertools
import re
import subprocess
import tempfile

LONGEST = 300  # seconds that a match may take
REBOUND = 2.5  # seconds between two shots
SAME_BEGINNING = 4  # events


class Match:
    """What a match printed: each line is its name and a dictionary."""

    def __init__(self, printed):
        found = (line.split(" ", 1) for line in printed.splitlines() if " " in line)
        self.lines = [(name, dict(re.findall(r'(\w+)=("[^"]*"|\S+)', rest))) for name, rest in found]
        self.shots = self.all("shot")

    def all(self, name):
        return [values for found, values in self.lines if found == name]

    def value(self, name, key):
        return float(self.all(name)[-1][key])

    def both(self, key):
        """The sum of a figure of both teams."""
        return sum(float(team[key]) for team in self.all("team"))

    def beginning(self):
        events = [(name, *values.values()) for name, values in self.lines if "clock" in values and name != "restart"]
        return tuple(events[1 : 1 + SAME_BEGINNING])  # without the kick-off

    def rebounds(self):
        """Goals by a shot that came soon after another one."""
        times, goals = [], 0
        for name, values in self.lines:
            if name == "shot": times.append(float(values["at"]))
            if name == "restart": times.clear()
            if name == "goal": goals += len(times) > 1 and times[-1] - times[-2] <= REBOUND
        return goals

    def keeper_kicks(self):
        """For each kick of a goalkeeper, whether it reached a mate."""
        ends = [(name, values.get("by")) for name, values in self.lines
                if name in ("pass", "arrival", "interception", "restart", "goal", "period")]
        return [after[0] == "arrival" for kick, after in itertools.pairwise(ends) if kick == ("pass", "keeper")]

    def corners_to_mates(self, team=None):
        """For each corner that somebody got, whether it was a mate; of one team or of both."""
        return [corner["first"] == corner["team"] for corner in self.all("corner") if team in (None, corner["team"])]

    def kickoffs(self):
        """For each kick-off of the person, unless his period ended, whether the receiver's pass reached a mate."""
        team = self.human()
        ends = [(name, values.get("team")) for name, values in self.lines
                if name in ("kickoff", "pass", "arrival", "interception", "tackle", "shot", "restart", "goal", "period")]
        kept = [("pass", team), ("arrival", team)] * 2
        after = [ends[i + 1 : i + 5] for i, end in enumerate(ends) if end == ("kickoff", team)]
        return [found == kept for found in after if ("period", None) not in found]

    def robberies(self):
        """The most in a row."""
        return max((len(list(row)) for name, row in itertools.groupby(self.lines, lambda line: line[0])
                    if name == "tackle"), default=0)

    def human(self):
        return self.all("sides")[0]["human"]

    def score(self):
        """The goals of the person, and those against him."""
        goals = [int(each) for each in self.all("result")[0]["score"].split("-")]
        return goals if self.human() == "home" else goals[::-1]

    def shots_of(self, is_human):
        """With blocked ones, which the result leaves out."""
        return sum((shot["team"] == self.human()) == is_human for shot in self.shots)

    def won(self, sign=1):
        ours, theirs = self.score()
        return (ours - theirs) * sign > 0


def play(name, game, scene, seed):
    """Plays a match by a build of the game; problems are told with its name."""
    with tempfile.TemporaryDirectory(prefix="football-") as data:
        command = [game, "--headless", "--scene", scene, "--seed", str(seed), "--data", data]
        try:
            run = subprocess.run(command, capture_output=True, text=True, timeout=LONGEST,
                                 start_new_session=True)  # or else Ctrl+C ends it before it is asked for
        except subprocess.TimeoutExpired:
            raise RuntimeError(f"{name} takes longer than {LONGEST} seconds for {scene} --seed {seed}") from None
    match = Match(run.stdout)
    if not match.all("result"):
        raise RuntimeError(f"{name} has not finished {scene} --seed {seed}\n{run.stderr[-2000:]}")
    return match
