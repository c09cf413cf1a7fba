"""Copies of the project, in which tools build what nobody wants to have in his own checkout."""
import contextlib
import os
import pathlib
import shutil
import signal
import subprocess


def copy(wanted, to):
    """Copies a commit of this project, or the files of a checkout without what git ignores."""
    to.mkdir()
    if not os.path.isdir(wanted):
        here = pathlib.Path(__file__).resolve().parents[1]
        packed = subprocess.run(["git", "-C", here, "archive", f"{wanted}^{{commit}}:"], capture_output=True)
        if packed.returncode: raise RuntimeError(f"{wanted} is neither a folder nor a commit")
        subprocess.run(["tar", "x", "-C", to], input=packed.stdout, check=True)
        return
    listed = subprocess.run(["git", "ls-files", "-z", "--cached", "--others", "--exclude-standard"], cwd=wanted,
                            capture_output=True, text=True)
    if listed.returncode: raise RuntimeError(f"{wanted} is no checkout")
    for name in filter(None, listed.stdout.split("\0")):
        if os.path.isfile(f"{wanted}/{name}"):  # else it has been deleted
            (to / name).parent.mkdir(parents=True, exist_ok=True)
            shutil.copy2(f"{wanted}/{name}", to / name)


children = set()  # commands that run now


def run(command, folder, seconds=None, **environment):
    """Runs a command in a folder. Answers all that it printed, and its exit code, or none if it took too long."""
    child = subprocess.Popen(command, cwd=folder, env=os.environ | environment, stdout=subprocess.PIPE,
                             stderr=subprocess.STDOUT, start_new_session=True)
    children.add(child)
    try:
        return child.communicate(timeout=seconds)[0], child.returncode
    except subprocess.TimeoutExpired:
        stop(child)
        return child.communicate()[0], None
    except KeyboardInterrupt:
        stop(child)
        child.communicate()  # or else it might still write into a folder that goes now
        raise
    finally:
        children.discard(child)


def stop(child):
    """Ends a command, and all that it has started: asked like this, ninja ends its compilers."""
    with contextlib.suppress(ProcessLookupError):
        os.killpg(child.pid, signal.SIGTERM)


def build(folder):
    """Answers all that was printed if it went wrong, or nothing."""
    printed, code = run(["tools/build", "build", "", "game"], folder)
    return printed.decode(errors="replace") if code else ""
