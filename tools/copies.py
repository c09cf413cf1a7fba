"""Creates and builds temporary copies of the project, so that tools don't change your checkout."""
import contextlib
import os
import pathlib
import shutil
import signal
import subprocess


def copy(source, to):
    """Copies a commit of this project, or a folder with a checkout, except for files that git ignores."""
    to.mkdir()
    if not os.path.isdir(source):
        here = pathlib.Path(__file__).resolve().parents[1]
        packed = subprocess.run(["git", "-C", here, "archive", f"{source}^{{commit}}:"], capture_output=True)
        if packed.returncode: raise RuntimeError(f"{source} is neither a folder nor a commit")
        subprocess.run(["tar", "x", "-C", to], input=packed.stdout, check=True)
        return
    listed = subprocess.run(["git", "ls-files", "-z", "--cached", "--others", "--exclude-standard"], cwd=source,
                            capture_output=True, text=True)
    if listed.returncode: raise RuntimeError(f"{source} is not a git checkout")
    for name in filter(None, listed.stdout.split("\0")):
        if os.path.isfile(f"{source}/{name}"):  # git also lists deleted files
            (to / name).parent.mkdir(parents=True, exist_ok=True)
            shutil.copy2(f"{source}/{name}", to / name)


children = set()  # running commands


def run(command, folder, seconds=None, **environment):
    """Runs a command in a folder. Returns its output and its exit code, which is None if it took too long."""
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
        child.communicate()  # waits until it has ended, because its folder is about to be deleted
        raise
    finally:
        children.discard(child)


def stop(child):
    """Ends a command and all processes that it started, such as compilers."""
    with contextlib.suppress(ProcessLookupError):
        os.killpg(child.pid, signal.SIGTERM)


def build(folder):
    """Builds the game. Returns the build's output if it failed, otherwise an empty string."""
    printed, code = run(["tools/build", "build", "", "game"], folder)
    return printed.decode(errors="replace") if code else ""
