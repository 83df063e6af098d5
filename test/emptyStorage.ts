// Each test file has a page of its own, but finds the storage of the one before.
localStorage.clear()
